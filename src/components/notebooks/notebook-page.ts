import { Notebook as NotebookRecord } from '../../data/common/notebook';
import { notebooks } from '../../data/operations';
import { notice } from '../../data/request/notice';
import { request } from '../../data/request/request';
import type { NewOptions } from '../../data/request/service';
import { notebook } from '../../data/services/notebook';
import { bindings, Container, define, element } from '../../foundation/component';
import { Checkbox, FormFooter, inputsOf, NotebookType, TextArea } from '../fields';
import { latestOrGiveUp } from '../catch-up';
import { findListed } from '../find-created';
import { sendNew } from '../send-new';
import { submit } from '../submit';
import { joinTheirs } from './join-theirs';
import './notebook-page.css';

const note = inputsOf(NotebookRecord);

class NoteForm extends define(note.Form, {
  type: 'notebook_form',
  eConfig: {
    rdoNotebookType: note(NotebookType, 'NOTEBOOK_TYPE', { title: 'Notebook Type', required: true }),
    txtaNotebook: note(TextArea, 'NOTEBOOK_TEXT', { label: 'Notebook', placeholder: 'Enter Notes' }),
    chkInclude: note(Checkbox, 'QUOTE_PRINT_FLAG', { label: 'Send to Cust Quote/Ack' }),
    chkSendToSupplier: note(Checkbox, 'PRINT_FAX_FLAG', { label: 'Send to Supplier' }),
  },
}) {}

/** Writes a note on a document, or changes one. */
export class Notebook extends define(Container, {
  type: 'tq_page_notebook',
  settings: {
    scrollable: true,
    /** Edited as a copy; a new one without it. */
    notebook: null as NotebookRecord | null,
    /** The kind of document, such as "OCN". */
    notebookSource: null as string | null,
    keyCtlNo: '0' as string | null,
    keyLineNo: null as string | null,
    tqLoc: null as string | null,
    /** Asked before a new one is saved: what it is about may be gone, and another thing have its number. */
    mayAdd: null as (() => Promise<boolean>) | null,
    /** The notes that are there already: another one that says the same isn't the new one. */
    known: [] as readonly NotebookRecord[],
  },
  eConfig: { form: element(NoteForm), footer: element(FormFooter) },
}) {
  static bindings = bindings<Notebook>({
    form: { original: (me) => me.getNotebook() },
    footer: { btnSave: (me) => ({ handler: () => me.save() }) },
  });

  get #place() {
    return {
      keyCtlNo: this.getKeyCtlNo(),
      keyLineNo: this.getKeyLineNo(),
      tqLoc: this.getTqLoc(),
      notebook_Source: this.getNotebookSource(),
    };
  }

  get #params() {
    const edited = this.getForm()!.getValue();
    return {
      nbType: edited.NOTEBOOK_TYPE,
      notebook_Text: edited.NOTEBOOK_TEXT,
      ...(edited.QUOTE_PRINT_FLAG && { nbQuote: 'on' }),
      ...(edited.PRINT_FAX_FLAG && { nbFaxPrt: 'on' }),
      nbMicro: edited.NOTEBOOK_CTL_MICRO,
      nbDate: edited.NOTEBOOK_CTL_DATE,
      nbTime: edited.NOTEBOOK_CTL_TIME,
      ...this.#place,
    };
  }

  /** Without an answer the document says whether there is one more note by now. */
  #findAdded(added: NotebookRecord) {
    const known = this.getKnown().map(keyOf);
    return findListed<object>(notebooks, this.#place, said(added), (row) => {
      const note = NotebookRecord.read(row);
      return known.includes(keyOf(note)) ? [] : said(note);
    });
  }

  save() {
    const form = this.getForm()!;
    return submit({
      form,
      check: null,
      confirm: form.getValue().NOTEBOOK_TEXT
        ? undefined
        : { title: 'Empty Note', message: 'This notebook text is empty. Do you wish to proceed?' },
      send: async (edited) => {
        if (!edited.NOTEBOOK_CTL_MICRO) {
          const mayAdd = this.getMayAdd();
          if (mayAdd && !(await mayAdd())) return { success: false };
          const send = (options: NewOptions) => notebook.addNotebook(this.#params, options);
          return sendNew('note', this, send, this.#findAdded(edited));
        }
        const kept = await latestOrGiveUp((options) => request(notebooks, this.#place, options));
        const readers = readersOf(edited);
        const isJoined = joinTheirs(form, kept, ({ rows }) =>
          rows?.find((row: object) => keyOf(NotebookRecord.read(row)) === keyOf(edited)),
        );
        if (isJoined) return { success: false };
        if (readersOf(edited) === readers) return notebook.updateNotebook(this.#params);
        void notice.alert(otherReaders);
        return { success: false };
      },
      leave: this,
    });
  }
}

/** Notes have no name: whatever else has been written since may be it, too. */
const said = (note: NotebookRecord) => ['', note.NOTEBOOK_TYPE, readersOf(note), note.NOTEBOOK_TEXT];

/** Who gets the note beside colleagues: what is written for these alone isn't for a customer. */
const readersOf = ({ QUOTE_PRINT_FLAG, PRINT_FAX_FLAG }: NotebookRecord) =>
  [QUOTE_PRINT_FLAG, PRINT_FAX_FLAG].join();

const otherReaders = {
  title: 'Notebook Changed',
  message:
    'Somebody else has changed meanwhile to whom this note is sent. Please look at that, and save again.',
};

const keyOf = ({ NOTEBOOK_CTL_DATE, NOTEBOOK_CTL_TIME, NOTEBOOK_CTL_MICRO }: NotebookRecord) =>
  [NOTEBOOK_CTL_DATE, NOTEBOOK_CTL_TIME, NOTEBOOK_CTL_MICRO].join(' ');
