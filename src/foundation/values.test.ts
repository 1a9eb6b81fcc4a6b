/*
 * Pins how values are pruned, merged, joined into lists and compared, and that the inputs stay
 * unchanged.
 */
import { expect, test } from 'vitest';
import { cleanMerge, cleanPush, areEqual, mergeAndPrune, pruneEmpty, pruneNil, type Kept } from './values';

const date = new Date(2024, 2, 7);

// Members are pruned before they are judged: { c: null } becomes {} and then goes too, unless
// objects are kept. Within a list only the objects flag counts, so the last row still loses '' and
// [].
test.each<[unknown, Kept, unknown]>([
  [{ a: '', b: { c: null }, d: 0, e: false, f: date }, {}, { d: 0, e: false, f: date }],
  [{ a: '', b: { c: null }, d: [] }, { objects: true }, { b: {} }],
  [
    { a: '', b: { c: null }, d: [''] },
    { strings: true, arrays: true },
    { a: '', d: [] },
  ],
  [['', 'x', [], {}, null], {}, ['x']],
  [['', 'x', [], {}, null], { objects: true }, ['x', {}]],
  [['', 'x', [], {}, null], { strings: true, arrays: true }, ['x']],
])('%j without what is empty, but keeping %j', (value, kept, expected) => {
  const before = structuredClone(value);
  expect(pruneEmpty(value, kept)).toEqual(expected);
  expect(value).toEqual(before);
});

test('only missing members go', () => {
  expect(pruneNil({ a: null, b: undefined, c: '', d: [], e: { f: null } })).toEqual({ c: '', d: [], e: {} });
});

test('values lie over defaults, which stay as they are and reach no prototype', () => {
  const defaults = { price: { amount: 1, unit: 'EA' }, date: 'soon' };
  // JSON.parse makes __proto__ an own member, which an object literal would not, so the merge
  // really meets that name.
  const values = JSON.parse(
    '{"price":{"amount":2},"date":"","__proto__":{"spoilt":1},"constructor":{"a":1}}',
  );
  // The empty date replaces 'soon' first and is pruned afterwards, so the default does not come
  // back.
  expect(mergeAndPrune(values, defaults)).toEqual({ price: { amount: 2, unit: 'EA' } });
  expect(defaults).toEqual({ price: { amount: 1, unit: 'EA' }, date: 'soon' });
  expect('spoilt' in {}).toBe(false);
});

test('lists become one', () => {
  expect(cleanMerge<unknown>([1, '', 2], [2, null, 3], undefined, 0)).toEqual([1, 2, 3, 0]);
  expect(cleanPush<unknown>([1, '', 2], [2, []], 1)).toEqual([1, 2, 2, 1]);
});

// Both objects with an undefined member have one name each; only the check for an own member tells
// them apart.
test.each<[unknown, unknown, boolean]>([
  [{ a: [1, date] }, { a: [1, new Date(date)] }, true],
  [{ a: undefined }, { b: undefined }, false],
  [null, undefined, false],
  [1, '1', false],
  [0, -0, true],
  [[], {}, false],
])('whether %j equals %j', (a, b, expected) => {
  expect(areEqual(a, b)).toBe(expected);
});
