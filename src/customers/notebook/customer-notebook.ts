import { record, text } from '../../data/record';
import { notebook as notebooks } from '../../data/services/notebook';
import { ActionPanel } from '../../components/panels/action-panel';
import { FormFooter, inputsOf, TextArea } from '../../components/fields';
import { submit } from '../../components/submit';
import { bindings, Container, define, element } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import './customer-notebook.css';

/** What staff keep about an account, as it was last saved. */
export class CustomerNotebookText extends record('customer_notebook', {
  NOTEBOOK_TEXT: text({ trim: false }),
  /** In the server's words. */
  LAST_UPD_TMSTMP: text(),
}) {}

const note = inputsOf(CustomerNotebookText);

class NoteForm extends define(note.Form, {
  type: 'customer_notebook_form',
  eConfig: {
    txtNotebook: note(TextArea, 'NOTEBOOK_TEXT', { label: 'Notebook Text', errorName: 'Notebook Text' }),
  },
}) {}

/** The one text that staff keep about an account. `load` it before it is shown. */
export class CustomerNotebook extends define(Container, {
  type: 'customer_notebook',
  settings: {
    title: 'Notebook',
    layout: 'fit' as const,
    tqLoc: '',
    custNo: '',
    custName: '',
    notebook: null as CustomerNotebookText | null,
    readOnly: false,
  },
  eConfig: {
    form: element(NoteForm),
    footer: element(FormFooter, { btnCancel: null }),
    actionPanel: element(ActionPanel, { title: 'Notebook Actions' }),
  },
}) {
  static bindings = bindings<CustomerNotebook>({
    subTitle: (me) => me.getCustName(),
    form: { original: (me) => me.getNotebook(), readOnly: (me) => me.getReadOnly() },
    footer: { when: (me) => !me.getReadOnly(), btnSave: (me) => ({ handler: () => me.save() }) },
    actionPanel: {
      when: (me) => !me.getReadOnly(),
      actions: (me) => [
        { text: 'Delete Notebook', icon: 'trash-alt', kind: 'stop', handler: () => me.delete() },
      ],
    },
  });

  get #account() {
    return { tqLoc: this.getTqLoc(), customerNo: this.getCustNo() };
  }

  /** False, after a word about it, where the text doesn't come. */
  async load(): Promise<boolean> {
    const { success, data } = await notebooks.getCustomerNotebook(
      { ...this.#account, EMULATION_LOC: this.getTqLoc() },
      { failureMessage: 'There was a problem loading the notebook data' },
    );
    if (success) this.setNotebook(CustomerNotebookText.read(data));
    return success;
  }

  save() {
    if (!this.getNotebook()) return undefined;
    return submit<CustomerNotebookText>({
      form: this.getForm()!,
      send: ({ NOTEBOOK_TEXT, LAST_UPD_TMSTMP }) =>
        notebooks.updateCustomerNotebook({
          ...this.#account,
          customerNotebook_Action: 'Save',
          customerNotebook_Text: NOTEBOOK_TEXT,
          customerNotebook_LastUpdTmstmp: LAST_UPD_TMSTMP,
        }),
      done: 'The notebook was successfully saved.',
      leave: this,
    });
  }

  delete() {
    return submit({
      confirm: { title: 'Delete Notebook', message: 'Are you sure you want to delete this notebook?' },
      send: () =>
        notebooks.updateCustomerNotebook({
          ...this.#account,
          customerNotebook_Action: 'Delete',
          customerNotebook_Text: '',
          customerNotebook_LastUpdTmstmp: writeDate(new Date(), 'Y-m-d H:i:s.u'),
        }),
      done: 'The notebook was successfully deleted.',
      leave: this,
    });
  }
}
