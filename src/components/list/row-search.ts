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
    /** Takes the text for a regular expression, unless it isn't one. */
    asPattern: false,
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
    const text = this.getValue() ?? '';
    const names = this.getSearched();
    const isFound = testFor(text, this.getAsPattern());
    const filterFn = (row: { get(name: string): unknown }) =>
      names.some((name) => isFound(String((row.get(name) as string | null) ?? '')));
    const store = this.getStore();
    if (text) store?.filter({ property: 'row-search', filterFn });
    else store?.removeFilter('row-search');
  }
}

function testFor(text: string, asPattern: boolean): (value: string) => boolean {
  try {
    const pattern = asPattern && new RegExp(text, 'i');
    if (pattern) return (value) => value !== '' && pattern.test(value);
  } catch {
    // A bracket on its own, say, is just what somebody looks for.
  }
  const wanted = text.toLowerCase();
  return (value) => value.toLowerCase().includes(wanted);
}
