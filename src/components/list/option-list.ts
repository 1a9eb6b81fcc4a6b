import { define, html } from '../../foundation/component';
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
}) {
  static css = 'option-list';

  protected override ready() {
    super.ready();
    this.getRows()!.el.role = 'listbox';
  }

  protected override row(record: any) {
    const template = this.getPickerTpl();
    return template ? template(record) : html`<span>${record.get(this.getDisplayField())}</span>`;
  }

  protected override prepareRow(el: HTMLElement, record: any, index: number) {
    super.prepareRow(el, record, index);
    el.role = 'option';
  }
}
