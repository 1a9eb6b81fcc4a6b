import { define, Display, html, nothing } from '../../foundation/component';
import type { Sorter, Store } from '../../data/store';

export interface ColumnHeader {
  readonly text: string;
  /** A tap sorts by this property; without one the header only names its column. */
  readonly sort?: string;
  /** The direction in which the first tap sorts; "ASC" unless given. */
  readonly direction?: Sorter['direction'];
  /** Stands above figures, which end on the right. */
  readonly isEnd?: boolean;
  /** Its share of the width, such as "2", or its width, such as "0 0 80px". */
  readonly flex?: string;
}

/** Names the columns of a list and sorts its store; a second tap on the same one turns the order round. */
export class ColumnHeaders extends define(Display, {
  type: 'list_column_headers',
  settings: {
    docked: 'top' as const,
    headers: [] as readonly ColumnHeader[],
    /** What the store is sorted by. */
    sorter: null as Sorter | null,
    store: null as Store<any> | null,
  },
}) {
  static css = 'headers';
  #used = new Set<string>();

  protected override ready() {
    super.ready();
    this.el.role = 'table';
    this.el.ariaLabel = 'Columns';
  }

  override template() {
    return html`<div role="row">${this.getHeaders().map((header) => this.#cell(header))}</div>`;
  }

  #cell(header: ColumnHeader) {
    const { text, sort, isEnd, flex } = header;
    const cls = isEnd ? 'header end' : 'header';
    const style = flex ? `flex: ${flex}` : nothing;
    if (!sort) return html`<div role="columnheader" class=${cls} style=${style}>${text}</div>`;
    const sorter = this.getSorter();
    const order = sorter?.direction === 'DESC' ? 'descending' : 'ascending';
    return html`<button
      type="button"
      role="columnheader"
      class=${cls}
      style=${style}
      aria-sort=${sorter?.property === sort ? order : nothing}
      @click=${() => this.tap(header)}
    >
      ${text}
    </button>`;
  }

  /** Sorts by a column, as a tap on its header does. */
  tap({ sort: property, direction = 'ASC' }: ColumnHeader) {
    if (!property) return;
    const sorter = this.getSorter();
    if (sorter?.property === property)
      return this.setSorter({ property, direction: sorter.direction === 'DESC' ? 'ASC' : 'DESC' });
    if (sorter) this.#used.add(sorter.property);
    this.setSorter({ property, direction: this.#used.has(property) ? 'ASC' : direction });
  }

  updateSorter(sorter: Sorter | null) {
    this.getStore()?.setSorters(sorter ? [sorter] : []);
  }

  updateStore(store: Store<any> | null, old?: Store<any> | null) {
    const sorter = this.getSorter();
    if (!sorter) return;
    old?.removeSort(sorter);
    store?.setSorters([sorter]);
  }

  /** The list that shows the store next finds the store's own order. */
  override end() {
    const [store, sorter] = [this.getStore(), this.getSorter()];
    store?.suspendAutoLoad();
    if (sorter) store?.removeSort(sorter);
    store?.resumeAutoLoad(true);
    super.end();
  }
}
