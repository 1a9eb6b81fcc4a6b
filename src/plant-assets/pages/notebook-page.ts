import { FormFooter, inputsOf, TextArea } from '../../components/fields';
import '../../components/notebooks/text-page.css';
import { ActionPanel } from '../../components/panels/action-panel';
import { submit } from '../../components/submit';
import { device } from '../../device/device';
import { bindings, Container, define, element } from '../../foundation/component';
import { mayChange } from '../access';
import { kindOf, kinds } from '../kinds';
import { nameOf, recordsIn } from '../place';
import { QEL } from '../qel';
import type { PlantRecord } from '../records/fields';
import { Notebook } from '../records/notebook';
import { deleteRecord } from '../tools/delete-record';

const note = inputsOf(Notebook);

class NotebookForm extends define(note.Form, {
  type: 'notebook_text_form',
  eConfig: { txtaNotebook: note(TextArea, 'NOTEBOOK_TEXT', { label: 'Notebook Text' }) },
}) {}

/** The one long text that is kept for a site or a record of it. */
export class NotebookPage extends define(Container, {
  type: 'plant_page_notebook',
  settings: { title: 'Notebook', layout: 'fit' as const, record: null as PlantRecord | null },
  eConfig: {
    form: element(NotebookForm),
    footer: element(FormFooter),
    actionPanel: element(ActionPanel),
  },
}) {
  static bindings = bindings<NotebookPage>({
    subTitle: (me) => nameOf(me.getRecord()!),
    form: { readOnly: (me) => me.isReadOnly },
    footer: { when: (me) => !me.isReadOnly, btnSave: (me) => ({ handler: () => me.save() }) },
    actionPanel: {
      when: (me) => !me.isReadOnly && !!me.notebook,
      actions: (me) => [
        {
          text: 'Delete',
          icon: 'trash-alt',
          kind: 'stop',
          // It stays where a colleague has written into it since, which people see then.
          handler: () => deleteRecord(me.notebook!, me).then(() => me.#renew()),
        },
      ],
    },
  });

  get isReadOnly() {
    return !mayChange(kindOf(this.getRecord()!));
  }

  /** What is kept already. */
  get notebook(): Notebook | null {
    return recordsIn(this.getRecord()!, 'notebooks')[0] ?? null;
  }

  protected override ready() {
    super.ready();
    this.#show();
    // A device has the note as of the last synchronisation, and doesn't make anybody wait.
    void QEL.loadNotebook(this.getRecord()!, device.isNative).then(() => this.#renew());
  }

  /** Whoever has begun to write goes on with their own text. */
  #renew() {
    if (!this.isEnded && !this.getForm()!.getValue().isDirty) this.#show();
  }

  /** Copies what is kept now. */
  #show() {
    const record = this.getRecord()!;
    const site = record.within!;
    const begun = {
      NOTEBOOK_NO: record.id,
      NOTEBOOK_TYPE: kinds[kindOf(record)].notebook,
      TQ_LOC: site.site.PRIMARY_TQ_LOC,
    };
    this.getForm()!.setOriginal(this.notebook?.deepClone() ?? QEL.createRecord(site, 'notebooks', begun));
  }

  save() {
    return submit<Notebook>({
      form: this.getForm()!,
      send: (edited) => QEL.saveSiteEntity(edited, this.notebook ? 'update' : 'create'),
      leave: this,
    });
  }
}
