import type { DataRecord } from '../../data/record';
import type { Store } from '../../data/store';

export interface Marks<R> {
  /** Also those that aren't loaded at the moment. */
  readonly all: readonly R[];
  clear(): void;
}

const keyOf = (record: DataRecord) => record.rowKey ?? record;

/**
 * What people mark in a list by the member SELECTED of its records is known by its key: it stays marked when the list is
 * sorted or loaded again, also while it stands further down than has been loaded.
 */
export function keepMarks<R extends DataRecord>(store: Store<R>): Marks<R> {
  const marked = new Map<unknown, R>();
  store.on('record_changed', (_store, record) => {
    if (record.get('SELECTED')) marked.set(keyOf(record), record as R);
    else marked.delete(keyOf(record));
  });
  store.on('beforedata_changed', () => {
    if (!marked.size) return;
    const here = new Set(store.allRows);
    for (const record of here) {
      const before = marked.get(keyOf(record));
      // What is still here stands for no other one, though nothing may tell them apart.
      if (!before || here.has(before)) continue;
      record.setAny({ SELECTED: true }, { silent: true, dirty: false });
      marked.set(keyOf(record), record);
    }
  });
  return {
    get all() {
      return [...marked.values()];
    },
    clear() {
      marked.clear();
      for (const record of store.allRows) record.setAny({ SELECTED: false });
    },
  };
}
