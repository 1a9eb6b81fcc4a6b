/*
 * Loads, edits, saves and deletes one free text, while subclasses say how it is read and sent.
 * `load` puts the reply into the `notebook` setting, from which the form takes its original.
 * Saving and deleting both go through `#sendSeen`, which reads the text once more and sends only
 * if nothing there has to be joined first. Text that was typed but not saved is never replaced by
 * a load.
 */
import { record, text } from '../../data/record';
import { notice } from '../../data/request/notice';
import type { Outcome } from '../../data/request/outcome';
import type { ServiceOptions } from '../../data/request/service';
import type { NotebookText as Reply } from '../../data/services/notebook';
import { bindings, Container, define, element } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { latestOrGiveUp } from '../catch-up';
import { FormFooter, inputsOf, TextArea } from '../fields';
import { ActionPanel } from '../panels/action-panel';
import { renewWhenOld } from '../renew-when-changed';
import { submit } from '../submit';
import { joinTheirs } from './join-theirs';
import './text-page.css';

/** What staff keep about somebody, as it was last saved. */
export class NotebookText extends record('notebook_text', {
  NOTEBOOK_TEXT: text({ trim: false }),
  /** In the server's words. */
  LAST_UPD_TMSTMP: text(),
}) {}

const note = inputsOf(NotebookText);

class TextForm extends define(note.Form, {
  type: 'notebook_text_form',
  eConfig: {
    txtNotebook: note(TextArea, 'NOTEBOOK_TEXT', { label: 'Notebook Text', errorName: 'Notebook Text' }),
  },
}) {}

const notes = { shows: ['notes'] } as const;
const failureMessage = 'There was a problem loading the notebook data';

/** The one text that staff keep about somebody. `load` it before it is shown. */
export abstract class TextPage extends define(Container, {
  type: 'notebook_text_page',
  settings: {
    title: 'Notebook',
    layout: 'fit' as const,
    notebook: null as NotebookText | null,
    readOnly: false,
  },
  eConfig: {
    form: element(TextForm),
    footer: element(FormFooter, { btnCancel: null }),
    actionPanel: element(ActionPanel, { title: 'Notebook Actions' }),
  },
}) {
  /**
   * Read-only takes away the footer and the action panel together, and so the ways to save and
   * delete that the page itself offers.
   */
  static bindings = bindings<TextPage>({
    form: { original: (me) => me.getNotebook(), readOnly: (me) => me.getReadOnly() },
    footer: { when: (me) => !me.getReadOnly(), btnSave: (me) => ({ handler: () => me.save() }) },
    actionPanel: {
      when: (me) => !me.getReadOnly(),
      actions: (me) => [
        { text: 'Delete Notebook', icon: 'trash-alt', kind: 'stop', handler: () => me.delete() },
      ],
    },
  });

  protected abstract read(options: ServiceOptions): Promise<Outcome<Reply>>;
  /** `now` is when it is sent. */
  protected abstract send(action: 'Save' | 'Delete', text: string, now: string): Promise<Outcome>;

  /**
   * A changed form ends the expression before `load` is called. Otherwise the text is read again
   * without a mask, though `told` can override that because it is spread last.
   */
  protected override ready() {
    super.ready();
    // Whoever has begun to write goes on with their own text.
    renewWhenOld(
      this,
      () => notes,
      (told) => this.getForm()?.isChanged || this.load({ mask: false, ...told }),
    );
  }

  /** False, after a word about it, where the text doesn't come. */
  async load(options: ServiceOptions = {}): Promise<boolean> {
    // A caller's options come after the general message and may replace it.
    const { success, data } = await this.read({ failureMessage, ...options });
    // Success without data gets its own alert, since the request itself didn't fail; the answer is
    // then false. With data but a changed form, the record stays as it was and the answer is still
    // true.
    if (success && data) {
      if (!this.getForm()?.isChanged) this.setNotebook(NotebookText.read(data));
    } else if (success) void notice.alert({ title: 'Error', message: failureMessage });
    return success && !!data;
  }

  /** Nobody writes over what they haven't seen. */
  async #sendSeen(action: 'Save' | 'Delete', text: string, seen?: string) {
    // Read immediately before sending, so that the comparison is with what the server holds now
    // and not with what the page loaded earlier.
    const kept = await latestOrGiveUp((options) => this.read(options));
    // A truthy answer from `joinTheirs` stops the sending and gives `success: false`. Only
    // otherwise does the text go out, with the time taken at that moment.
    return joinTheirs(this.getForm()!, kept, undefined, seen)
      ? { success: false }
      : this.send(action, text, now());
  }

  save() {
    // Before a notebook has been loaded there is nothing to compare with, so nothing is submitted.
    if (!this.getNotebook()) return undefined;
    return submit<NotebookText>({
      form: this.getForm()!,
      send: ({ NOTEBOOK_TEXT }) => this.#sendSeen('Save', NOTEBOOK_TEXT),
      done: 'The notebook was successfully saved.',
      leave: this,
    });
  }

  delete() {
    // Taken before the confirmation is asked, so it is the text that stood in the form when the
    // person chose to delete.
    const seen = this.getForm()!.getValue().NOTEBOOK_TEXT;
    return submit({
      confirm: { title: 'Delete Notebook', message: 'Are you sure you want to delete this notebook?' },
      // The text sent is empty; `seen` goes along only for the comparison in `#sendSeen`.
      send: () => this.#sendSeen('Delete', '', seen),
      done: 'The notebook was successfully deleted.',
      leave: this,
    });
  }
}

/**
 * Called only when something is sent, long after the module has run, so it may stand below the
 * class that uses it.
 */
const now = () => writeDate(new Date(), 'Y-m-d H:i:s.u');
