import { define, html } from '../../foundation/component';
import { List } from '../list/list';

let lastId = 0;

/** What a look-up offers. The field above keeps the keyboard and says which row is marked. */
export class LookupList extends define(List, {
  type: 'lookup_list',
  settings: {
    backgroundLoad: true,
    disableSelection: false,
    keepSelectedInView: true,
    displayField: 'text',
    pickerTpl: null as ((record: any) => unknown) | null,
  },
}) {
  readonly id = `lookup-${++lastId}`;

  protected override ready() {
    super.ready();
    const rows = this.getRows()!.el;
    rows.id = this.id;
    rows.role = 'listbox';
    this.listen(this.el, 'pointerdown', (event) => event.pointerType === 'mouse' && event.preventDefault());
    this.listen(this.el, 'mousedown', (event) => event.preventDefault());
  }

  protected override row(record: any) {
    const template = this.getPickerTpl();
    return template ? template(record) : html`<span>${record.get(this.getDisplayField())}</span>`;
  }

  protected override prepareRow(el: HTMLElement, record: any, index: number) {
    super.prepareRow(el, record, index);
    el.id = `${this.id}-${index}`;
    el.role = 'option';
    el.tabIndex = -1;
  }

  /** Marks the next row or the one before; the first one when none is. */
  step(by: 1 | -1) {
    const rows = this.getStore()?.rows ?? [];
    const at = rows.indexOf(this.getSelected()!);
    const next = at < 0 ? rows[0] : rows[at + by];
    if (next) this.setSelected(next);
  }

  /** The id of the marked row. */
  get markedId(): string | null {
    const at = this.getStore()?.rows.indexOf(this.getSelected()!) ?? -1;
    return at < 0 ? null : `${this.id}-${at}`;
  }
}
