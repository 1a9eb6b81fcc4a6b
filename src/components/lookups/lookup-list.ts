import { TreeStore, type TreeNode } from '../../data/store';
import { define } from '../../foundation/component';
import { OptionList } from '../list/option-list';
import { toggleBranch } from '../list/tree';

let lastId = 0;

/** What a look-up offers. The field above keeps the keyboard and says which row is marked. */
export class LookupList extends define(OptionList, { type: 'lookup_list' }) {
  readonly id = `lookup-${++lastId}`;

  protected override ready() {
    super.ready();
    this.getRows()!.el.id = this.id;
    this.listen(this.el, 'pointerdown', (event) => event.pointerType === 'mouse' && event.preventDefault());
    this.listen(this.el, 'mousedown', (event) => event.preventDefault());
  }

  protected override prepareRow(el: HTMLElement, record: any, index: number) {
    super.prepareRow(el, record, index);
    const id = `${this.id}-${index}`;
    // Also a row that isn't needed at the moment may have had it.
    document.getElementById(id)?.removeAttribute('id');
    el.id = id;
    el.tabIndex = -1;
    const store = this.getStore();
    if (!(store instanceof TreeStore)) return;
    el.ariaLevel = String(store.depthOf(record) + 1);
    el.ariaExpanded = record.children.length ? String(store.isExpanded(record)) : null;
  }

  /** Marks the next row or the one before; the first one when none is. */
  step(by: 1 | -1) {
    const rows = this.getStore()?.rows ?? [];
    const at = rows.indexOf(this.getSelected()!);
    const next = at < 0 ? rows[0] : rows[at + by];
    if (next) this.setSelected(next);
  }

  /** Shows or hides what lies below the marked record; false when that changes nothing. */
  unfold(isOpen: boolean): boolean {
    const store = this.getStore();
    const record = this.getSelected() as TreeNode | null;
    if (!(store instanceof TreeStore) || !record?.children.length || store.isExpanded(record) === isOpen)
      return false;
    toggleBranch(store, record);
    return true;
  }

  /** The id of the marked row. */
  get markedId(): string | null {
    const at = this.getStore()?.rows.indexOf(this.getSelected()!) ?? -1;
    return at < 0 ? null : `${this.id}-${at}`;
  }
}
