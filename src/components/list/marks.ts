import type { DataRecord } from '../../data/record';
import type { Store } from '../../data/store';

export interface Marks<R> {
  /** Also those that aren't loaded at the moment. */
  readonly all: readonly R[];
  clear(): void;
}

/**
 * What people mark in a list by the field SELECTED of its records is known by its key: it stays marked when the list is
 * sorted or loaded again, also while it stands further down than has been loaded.
 */
export function keepMarks<R extends DataRecord & { SELECTED: boolean }>(store: Store<R>): Marks<R> {
  const marked = new Map<unknown, R>();
  store.on('record_changed', (_store, changed) => {
    const record = changed as R;
    if (record.SELECTED) marked.set(record.rowKey, record);
    else marked.delete(record.rowKey);
  });
  store.on('beforedata_changed', () => {
    for (const record of marked.size ? store.allRows : []) {
      const before = marked.get(record.rowKey);
      if (!before || before === record) continue;
      record.setAny({ SELECTED: true }, { silent: true, dirty: false });
      marked.set(record.rowKey, record);
    }
  });
  return {
    get all() {
      return [...marked.values()];
    },
    clear() {
      marked.clear();
      for (const record of store.allRows) record.SELECTED = false;
    },
  };
}
