/*
 * Lists the contacts of a supplier and lets permitted users add, edit and remove them. The
 * supplier and the rollup from the settings determine what is requested, and the rollup also
 * decides whether rows name their branch. Tapping, editing and adding lead through one method to
 * the contact page in a tab, whereas a removal is sent from here and then taken out of the store.
 */
import { user } from '../../data/session/current';
import type { RollupNode } from '../../data/session/rollup-node';
import type { Action } from '../../components/actions';
import { reached } from '../../components/displays/contact';
import { FormFooter } from '../../components/fields';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { submit } from '../../components/submit';
import { bindings, create, define, element, html, nothing } from '../../foundation/component';
import { dashed } from '../../foundation/text';
import { supplierService } from '../operations';
import type { Supplier } from '../records/supplier';
import { SupplierContact, SupplierContacts } from '../records/supplier-contact';
import { isReplaced, SupplierContactPage } from './contact-page';

/** With whom a branch deals at a supplier; whoever stands above the branches sees the contacts of all. */
export class SupplierContactList extends define(List<SupplierContact>, {
  type: 'vendors_list_supplier_contacts',
  settings: {
    title: 'Supplier Contacts',
    store: SupplierContacts,
    loadOnPainted: true,
    supplier: null as Supplier | null,
    rollup: null as RollupNode | null,
    readOnly: false,
  },
  eConfig: {
    pullRefresh: true,
    rowSearch: { placeholder: 'Search for Contact', searched: ['CONTACT_NAME'] },
    columnHeader: {
      headers: [
        { text: 'Name', sort: 'CONTACT_NAME', flex: '7' },
        { text: 'Type', sort: 'PRI_SEC_CD', flex: '3', isEnd: true },
      ],
    },
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<SupplierContactList>({
    subTitle: (me) => me.getSupplier()?.display,
    // At TX13 only the contacts of TX13 are asked for. Above the branches branch is an empty
    // string, which is sent as null.
    params: (me) => ({ P_SUP_LOC_NO: me.getSupplier()?.SUP_LOC_NO, P_TQ_LOC: me.branch || null }),
    // The tap, the swipe actions and the footer all go by this: unless isUldaUser holds, a contact
    // can't be opened by a tap, edited, removed or created from the list.
    readOnly: () => !user.isUldaUser,
    disableTap: (me) => me.getReadOnly(),
    swipeActions: (me) => (me.getReadOnly() ? null : me.#actions),
    footer: {
      when: (me) => !me.getReadOnly(),
      btnSave: (me) => ({ text: 'Create New Contact', handler: () => me.addContact() }),
    },
  });

  /**
   * The id of the rollup if that is a branch, and an empty string if it stands higher or is not
   * set. The request, the rows and new contacts all rely on this one answer.
   */
  get branch(): string {
    const rollup = this.getRollup();
    return rollup?.isBranch ? rollup.id : '';
  }

  get #actions(): readonly Action<SupplierContact>[] {
    return [
      {
        text: 'Edit',
        icon: 'pencil-alt',
        handler: (contact) => this.#open({ title: 'Edit Suppler Contact', contact }),
      },
      {
        text: 'Remove',
        icon: 'trash-alt',
        kind: 'stop',
        handler: (contact) => this.removeContact(contact),
      },
    ];
  }

  protected override classOf() {
    return 'top';
  }

  /**
   * Builds a row from the name, the priority, a small detail line and the ways to reach the
   * person. With TX13 and Returns the detail reads "TX13 - Returns" above the branches and
   * "Returns" at a branch; if nothing remains of it, the line is left out.
   */
  protected override row(contact: SupplierContact) {
    const { CONTACT_NAME, PRI_SEC_CD_DESC, DESCRIPTION, CONTACT_PHONE_NO, CONTACT_INTNET_ID } = contact;
    // Several branches may deal with the same person, and each has its own entry.
    const detail = dashed(this.branch ? '' : contact.TQ_LOC, DESCRIPTION);
    return html`<span class="main"
      ><span class=${CONTACT_NAME ? 'name' : 'name soft'}>${CONTACT_NAME || 'No Name'}</span
      ><span class="amount per">${PRI_SEC_CD_DESC}</span>${
        detail ? html`<span class="small">${detail}</span>` : nothing
      }${reached(CONTACT_PHONE_NO, CONTACT_INTNET_ID)}</span
    >`;
  }

  /**
   * A tap only shows the contact; to change it, one takes the swipe action.
   */
  protected override onListItemTap(contact: SupplierContact) {
    return this.#open({ title: 'Suppler Contact', contact, readOnly: true });
  }

  /**
   * Lifts the search first, since a new contact needn't match it and would seem to be missing
   * afterwards. Above the branches TQ_LOC starts empty, which makes the form ask for the location.
   * The supplier has to be set by now, as its number is read without a check.
   */
  addContact() {
    this.showAll();
    const contact = new SupplierContact({ SUP_LOC_NO: this.getSupplier()!.SUP_LOC_NO, TQ_LOC: this.branch });
    return this.#open({ title: 'Create Suppler Contact', contact });
  }

  /**
   * Shared by showing, editing and adding, so the page carries the list's subtitle, and thereby
   * the same supplier, in each case.
   */
  #open(given: { title: string; contact: SupplierContact; readOnly?: boolean }) {
    const beside = this.getBeside();
    return pages.addItemToTab(
      create(SupplierContactPage, { ...given, subTitle: this.getSubTitle(), beside }),
    );
  }

  /**
   * The server is told a sequence number, a branch and a supplier, but not the person's name, so
   * it can't tell from the request whom the user meant.
   */
  async removeContact(contact: SupplierContact) {
    const { SEQUENCE_NO: seqNo, TQ_LOC: tqLoc, SUP_LOC_NO: supLocNo } = contact;
    const isRemoved = await submit({
      confirm: { title: 'Delete Contact', message: 'Are you sure you want to delete this contact?' },
      // The check stands in here, after the question, because a colleague may give the entry to
      // somebody else while the user is still deciding. In that case nothing is sent.
      send: async () => {
        if (await isReplaced(contact)) return { success: false };
        return supplierService.removeSupplierContact({ seqNo, tqLoc, supLocNo });
      },
    });
    // If the removal was declined, held back or failed, the row stays.
    if (isRemoved) this.getStore()?.removeSame(contact);
  }
}
