import { define } from '../../foundation/component';
import type { Store } from '../../data/store';
import { Search } from '../fields/text-kinds';

/** Keeps the rows in which the text stands, while it is typed; nothing is asked for. */
export class RowSearch extends define(Search, {
  type: 'list_row_search',
  settings: {
    docked: 'top' as const,
    cls: 'searchbox',
    /** Where the text may stand. */
    searched: [] as readonly string[],
    store: null as Store<any> | null,
  },
}) {
  protected override ready() {
    super.ready();
    this.on('value_changed', () => this.#search());
  }

  updateStore() {
    if (this.isConfigured) this.#search();
  }

  #search() {
    const wanted = (this.getValue() ?? '').toLowerCase();
    const names = this.getSearched();
    const filterFn = (row: { get(name: string): unknown }) =>
      names.some((name) =>
        String((row.get(name) as string | null) ?? '')
          .toLowerCase()
          .includes(wanted),
      );
    const store = this.getStore();
    if (wanted) store?.filter({ property: 'row-search', filterFn });
    else store?.removeFilter('row-search');
  }
}
