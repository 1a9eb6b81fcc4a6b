/*
 * Checks that a mark made through SELECTED passes to the new record with the same key when raw
 * data loads again. keepMarks listens to the store, so each test calls it before rows load or
 * change.
 */
import { expect, test } from 'vitest';
import { boolean, record, text } from '../../data/record';
import { Store } from '../../data/store';
import { keepMarks } from './marks';

test('what people have marked stays marked when the list loads again, known by its key', () => {
  class Bin extends record('bin', { AISLE: text(), CODE: text(), SELECTED: boolean({ persist: false }) }) {
    static override readonly keyNames = ['AISLE', 'CODE'];
  }
  const store = new Store({ model: Bin });
  const marks = keepMarks(store);
  const rows = ['A1', 'A2', 'B1'].map((name) => ({ AISLE: name[0], CODE: name[1] }));
  store.loadRawData(rows);
  store.rows[1]!.SELECTED = true;
  // The order is now B1, A2, A1, C2: A2 is at index 1 again, and C2 shares only its CODE.
  store.loadRawData([...rows.toReversed(), { AISLE: 'C', CODE: '2' }]);
  expect(store.getWhere('SELECTED', true)).toEqual([store.rows[1]]);
  expect(store.rows[1]).toMatchObject({ AISLE: 'A', CODE: '2', isDirty: false });
  // Once the list is sorted it stands on a later page.
  store.loadRawData(rows.slice(2));
  expect(marks.all).toMatchObject([{ AISLE: 'A', CODE: '2' }]);
  store.loadRawData(rows.slice(0, 2), true);
  expect([marks.all, store.rows[2]!.SELECTED]).toEqual([[store.rows[2]], true]);
  store.rows[2]!.SELECTED = false;
  store.rows[0]!.SELECTED = true;
  // With no rows loaded, clear() can only forget B1 by emptying its own map.
  store.loadRawData([]);
  marks.clear();
  store.loadRawData(rows);
  expect([marks.all, store.getWhere('SELECTED', true)]).toEqual([[], []]);
});

test('of two records that nothing tells apart only the one that was marked is, also once the list loads again', () => {
  class Bin extends record('bin', { CODE: text(), SELECTED: boolean({ persist: false }) }) {
    static override readonly keyNames = ['CODE'];
  }
  const store = new Store({ model: Bin });
  keepMarks(store);
  store.loadRawData([{ CODE: '1' }, { CODE: '1' }]);
  const marked = () => store.rows.map(({ SELECTED }) => SELECTED);
  store.rows[1]!.SELECTED = true;
  expect(marked()).toEqual([false, true]);
  store.loadRawData([{ CODE: '1' }, { CODE: '1' }]);
  // The first new record takes over the mark; the second finds that one present and is skipped.
  // The mark may change places, so only the number is checked.
  expect(marked().filter(Boolean)).toHaveLength(1);
});
