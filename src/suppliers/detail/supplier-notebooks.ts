/*
 * Loads, edits and deletes the notes on a supplier, on its manufacturer and on its contacts, in
 * one tab each, for the branch where the user acts. The tabs share one component and differ in the
 * kind, which picks the server operations, and in the number they pass. A loaded text lands in the
 * notebook setting, which fills and unlocks the form; saving and deleting both end in #send. The
 * branch of the text is remembered apart from the user's location, because the two may differ
 * while something unsaved stands in the form.
 */
import { SimpleNotebook } from '../../data/common/notebook';
import type { ServiceOptions } from '../../data/request/service';
import { user } from '../../data/session/current';
import { inputsOf, TextArea } from '../../components/fields';
import { Waiting } from '../../components/displays/waiting';
import { latestOrGiveUp } from '../../components/catch-up';
import { joinTheirs } from '../../components/notebooks';
import { renewWhenOld } from '../../components/renew-when-changed';
import { submit } from '../../components/submit';
import { bindings, Container, define, element } from '../../foundation/component';
import { Button, Footer, TabPanel } from '../../foundation/controls';
import { dashed } from '../../foundation/text';
import { supplierNotebook as server } from '../operations';
import type { Supplier } from '../records/supplier';

/**
 * What a save or a deletion sends beside the number: the branch, the text, and the timestamp that
 * came with the text when it was loaded.
 */
interface Change {
  readonly tqLoc: string;
  readonly notebook_Text: string;
  readonly notebook_LastUpdTmstmp: string;
}

/** Reads and changes each of the three texts, by the number of whom it is about. */
const kinds = {
  supplier: {
    load: (supLocNo: string, tqLoc: string, options?: ServiceOptions) =>
      server.getSupplierNotebook({ supLocNo, tqLoc }, options),
    save: (supLocNo: string, change: Change) => server.updateSupplierNotebook({ supLocNo, ...change }),
    delete: (supLocNo: string, change: Change) => server.deleteSupplierNotebook({ supLocNo, ...change }),
  },
  manufacturer: {
    load: (mfrCtlNo: string, tqLoc: string, options?: ServiceOptions) =>
      server.getManufacturerNotebook({ mfrCtlNo, tqLoc }, options),
    save: (mfrCtlNo: string, change: Change) => server.updateManufacturerNotebook({ mfrCtlNo, ...change }),
    delete: (mfrCtlNo: string, change: Change) => server.deleteManufacturerNotebook({ mfrCtlNo, ...change }),
  },
  contacts: {
    load: (supLocNo: string, tqLoc: string, options?: ServiceOptions) =>
      server.getSupplierContactNotebook({ supLocNo, tqLoc }, options),
    // Unlike the other two kinds, the contacts' updates carry the branch twice, as EMULATION_LOC
    // and as tqLoc.
    save: (supLocNo: string, change: Change) =>
      server.updateSupplierContactNotebook({ supLocNo, EMULATION_LOC: change.tqLoc, ...change }),
    delete: (supLocNo: string, change: Change) =>
      server.deleteSupplierContactNotebook({ supLocNo, EMULATION_LOC: change.tqLoc, ...change }),
  },
};

const note = inputsOf(SimpleNotebook);

class NoteForm extends define(note.Form, {
  type: 'vendors_form_note',
  eConfig: {
    txtNotebook: note(TextArea, 'NOTEBOOK_TEXT', { label: 'Notebook Text', errorName: 'Notebook Text' }),
  },
}) {}

/** One text, empty and locked until it has come. */
class SupplierNotebook extends define(Container, {
  type: 'vendors_form_notebook',
  settings: {
    scrollable: true,
    kind: 'supplier' as keyof typeof kinds,
    ctlNo: '',
    notebook: null as SimpleNotebook | null,
  },
  eConfig: {
    waiting: element(Waiting, { what: 'The notebook' }),
    form: element(NoteForm),
    footer: element(Footer),
    btnDelete: element(Button, { text: 'Delete', kind: 'stop' }),
    btnSave: element(Button, { text: 'Save', kind: 'go' }),
  },
  eLayout: ['waiting', 'form', { name: 'footer', children: ['btnDelete', 'btnSave'] }],
}) {
  /** The branch whose text it is: what somebody has begun to write stays there when they change their location. */
  #branchOfText = '';

  static bindings = bindings<SupplierNotebook>({
    // Some suppliers have no manufacturer.
    waiting: {
      // Without a number there is nothing to load, so the form stays empty and locked and no wait
      // is shown that couldn't end.
      when: (me) => !me.getNotebook() && !!me.getCtlNo(),
      // Hands over a function and not a running load, so that the same load can be started again
      // on a retry.
      load: (me) => me.#loadOf(me.getCtlNo(), me.#branch),
    },
    form: {
      original: (me) => me.getNotebook(),
      readOnly: (me) => !me.getNotebook() || !me.#mayWrite,
      // After a move from TX13 to TX14 with something unsaved, the label reads "Notebook Text -
      // TX13"; otherwise nothing is added to it.
      txtNotebook: (me) => ({ label: dashed('Notebook Text', me.#elsewhere) }),
    },
    footer: { when: (me) => me.#mayWrite },
    btnDelete: { disabled: (me) => !me.getNotebook(), handler: (me) => () => me.delete() },
    btnSave: { disabled: (me) => !me.getNotebook(), handler: (me) => () => me.save() },
  });

  protected override ready() {
    super.ready();
    // Another number or branch drops the text, which brings back the waiting display and with it
    // the next load. If something has been written, the text stays, together with the branch it
    // was written for.
    this.follow(
      () => [this.getCtlNo(), this.#branch],
      () => void (this.getForm()!.isChanged || this.setNotebook(null)),
    );
    // A change made elsewhere renews the text only while nothing is being written. Otherwise no
    // request is made, and the callback yields true, as a load that succeeded would.
    renewWhenOld(
      this,
      () => server.getSupplierNotebook.operation,
      (told) => this.getForm()!.isChanged || this.#loadOf(this.getCtlNo(), this.#branch, told)(),
    );
  }

  get #mayWrite() {
    return user.hasAccess(['OP_ORDER_ENTRY_UPD', 'OP_INVOICE_UPD']);
  }

  /**
   * Empty above the branches, so whoever acts there reads and writes under an empty tqLoc and not
   * under the id of their region.
   */
  get #branch() {
    return user.isBranch ? (user.currentRollup?.id ?? '') : '';
  }

  /** The branch whose text stands here while its author acts for another. */
  get #elsewhere() {
    return this.getNotebook() && this.#branch !== this.#branchOfText ? this.#branchOfText : '';
  }

  get #kind() {
    return kinds[this.getKind()];
  }

  /**
   * Makes a load for a fixed number and branch, so that its answer can be compared with what is
   * wanted by the time it arrives.
   */
  readonly #loadOf = (ctlNo: string, branch: string, told?: ServiceOptions) => async () => {
    // What another branch has written isn't taken for its own, should that not come.
    if (branch !== this.#branchOfText) this.setNotebook(null);
    // Set before the request goes out: should the text of TX14 fail to come, the empty form
    // already counts as that of TX14.
    this.#branchOfText = branch;
    if (!ctlNo) return true;
    const { success, data } = await this.#kind.load(ctlNo, branch, told);
    // While the request was under way the component may have ended, or the number or branch may
    // have changed. Such an answer is dropped, as is one that would overwrite something written
    // meanwhile. The request's own success is still returned, so a dropped answer doesn't look
    // like a failure.
    const isWanted = !this.isEnded && ctlNo === this.getCtlNo() && branch === this.#branch;
    if (success && isWanted && !this.getForm()!.isChanged) this.setNotebook(SimpleNotebook.read(data));
    return success;
  };

  /** An emptied text is one that is deleted. */
  async save() {
    const text = this.getForm()!.getValue().NOTEBOOK_TEXT;
    if (text) await this.#send('save', text);
    else await this.delete();
  }

  /** The server wants the text that is to go. */
  async delete() {
    // Takes the text as loaded and not as typed, since the box may have been emptied or altered.
    // Where nothing was loaded, or the loaded text is empty, nobody is asked and nothing is sent.
    const text = this.getNotebook()?.NOTEBOOK_TEXT;
    if (text) await this.#send('delete', text);
  }

  /**
   * The common path of both actions: ask if it is a deletion, make sure the branch is still the
   * same, compare with the latest text, then send. A notebook must have been loaded, which the
   * disabled buttons ensure.
   */
  async #send(action: 'save' | 'delete', text: string) {
    const [ctlNo, notebook, form] = [this.getCtlNo(), this.getNotebook()!, this.getForm()!];
    // Everything up to submit is read before the question is put, because the user may move on or
    // a new text may arrive while it is open. The branch is that of the text and not the current
    // location: what was written for TX13 is saved for TX13 even after a move to TX14.
    const tqLoc = this.#branchOfText;
    // What the user saw on pressing the button. By the time they agree, the form may already show
    // a colleague's text, and comparing that with the server's would find no difference.
    const { NOTEBOOK_TEXT: seen } = form.getValue();
    await submit({
      form,
      confirm:
        action === 'delete'
          ? { title: 'Delete Notebook', message: 'Are you sure you want to delete this notebook?' }
          : undefined,
      send: async () => {
        // While that was asked, another tab may have led to another branch, whose text stands here by now.
        if (tqLoc !== this.#branchOfText) return { success: false };
        const load = (options: ServiceOptions) => this.#kind.load(ctlNo, tqLoc, options);
        // Fetches the text as the server has it now, for the branch remembered above. If somebody
        // else has changed it, nothing is sent and the user has to decide again.
        const kept = await latestOrGiveUp(load);
        if (joinTheirs(form, kept, undefined, seen)) return { success: false };
        // The timestamp belongs to the notebook that stood here when the button was pressed, not
        // to the one just fetched.
        const notebook_LastUpdTmstmp = notebook.LAST_UPD_TMSTMP;
        return this.#kind[action](ctlNo, { tqLoc, notebook_Text: text, notebook_LastUpdTmstmp });
      },
      // Should it not load again, people would take it for still there.
      made: () => (action === 'delete' ? { NOTEBOOK_TEXT: '' } : {}),
    });
  }
}

/** What staff keep in mind about a supplier, about its manufacturer, and about the people there. */
export class SupplierNotebooks extends define(TabPanel, {
  type: 'vendors_page_supplier_notebooks',
  settings: { title: 'Notebooks', bar: 'top' as const, supplier: null as Supplier | null },
  eConfig: {
    supplierNotebook: element(SupplierNotebook, { title: 'Supplier' }),
    manufacturerNotebook: element(SupplierNotebook, { title: 'Manufacturer', kind: 'manufacturer' }),
    contactNotebook: element(SupplierNotebook, { title: 'Contacts', kind: 'contacts' }),
  },
}) {
  /**
   * The supplier's and the contacts' notes go by the same number and are told apart by their kind
   * alone. A supplier without a MFR_CTL_NO leaves the manufacturer's tab empty and locked.
   */
  static bindings = bindings<SupplierNotebooks>({
    subTitle: (me) => me.getSupplier()?.display,
    supplierNotebook: { ctlNo: (me) => me.getSupplier()?.SUP_LOC_NO },
    manufacturerNotebook: { ctlNo: (me) => me.getSupplier()?.MFR_CTL_NO },
    contactNotebook: { ctlNo: (me) => me.getSupplier()?.SUP_LOC_NO },
  });
}
