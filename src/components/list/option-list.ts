import { bindings, define, html } from '../../foundation/component';
import { List } from './list';

/** Records of which one is chosen; each shows one of its fields unless it has a template. */
export class OptionList extends define(List, {
  type: 'option_list',
  settings: {
    backgroundLoad: true,
    disableSelection: false,
    keepSelectedInView: true,
    displayField: 'text',
    pickerTpl: null as ((record: any) => unknown) | null,
  },
  eConfig: { rows: { rowRole: 'option' } },
}) {
  static css = 'option-list';
  static bindings = bindings<OptionList>({ rows: { label: (me) => me.getTitle() } });

  protected override row(record: any) {
    const template = this.getPickerTpl();
    return template ? template(record) : html`<span>${record.get(this.getDisplayField())}</span>`;
  }
}
