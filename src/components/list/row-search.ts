import { define } from '../../foundation/component';
import type { DataRecord } from '../../data/record';
import type { Store } from '../../data/store';
import { searchable } from '../../foundation/searchable';
import { plainMarks } from '../../foundation/text';
import { Search } from '../fields/search';

interface Texts {
  readonly each: readonly string[];
  /** All of them as they are compared. */
  readonly plain: string;
}

/** Keeps the rows in which the text stands, while it is typed; nothing is asked for. */
export class RowSearch extends define(Search, {
  type: 'list_row_search',
  settings: {
    docked: 'top' as const,
    cls: 'searchbox',
    /** The fields in which the text may stand; without them it finds nothing. */
    searched: [] as readonly string[],
    /** Takes the text for a regular expression, too. */
    asPattern: false,
    store: null as Store<any> | null,
  },
}) {
  /** What is searched of each record: read once for all letters, until one of them changes. */
  #texts = new Map<DataRecord, Texts>();
  #unfollow = () => {};

  protected override ready() {
    super.ready();
    this.on('value_changed', () => this.#search());
    this.keep(() => this.#unfollow());
  }

  updateSearched() {
    this.#texts = new Map();
  }

  updateStore(store: Store<any> | null) {
    this.#unfollow();
    this.#unfollow = store?.on('record_changed', () => (this.#texts = new Map())) ?? (() => {});
    if (this.isConfigured) this.#search();
  }

  #textsOf(record: DataRecord) {
    let texts = this.#texts.get(record);
    if (!texts) {
      const each = this.getSearched().map((name) =>
        plainMarks(String((record.get(name) as string | null) ?? '')),
      );
      texts = { each, plain: each.map(searchable).join('\n') };
      this.#texts.set(record, texts);
    }
    return texts;
  }

  #search() {
    const text = (this.getValue() ?? '').trim();
    const isFound = testFor(text, this.getAsPattern());
    const filterFn = (record: DataRecord) => isFound(this.#textsOf(record));
    const store = this.getStore();
    if (text) store?.filter({ property: 'row-search', filterFn });
    else store?.removeFilter('row-search');
  }
}

function patternOf(text: string): RegExp | null {
  try {
    return new RegExp(text, 'i');
  } catch {
    // A bracket on its own, say, is just what somebody looks for.
    return null;
  }
}

/** What stands there letter by letter is always found: names have brackets, and scanned codes a plus. */
function testFor(text: string, asPattern: boolean): (texts: Texts) => boolean {
  // Letters and digits alone are no more as a pattern.
  const pattern = asPattern && /[^\w ]/.test(text) ? patternOf(text) : null;
  const wanted = searchable(text);
  return ({ each, plain }) =>
    plain.includes(wanted) || (!!pattern && each.some((value) => value !== '' && pattern.test(value)));
}
