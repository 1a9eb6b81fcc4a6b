/*
 * Checks how a criterion begins anew when its field or its operator changes, and which fields
 * alerts show after a tap or once criteria are chosen. The criteria and types are plain objects
 * with just the members that the functions read.
 */
import { expect, test } from 'vitest';
import { comparing, ONE_OF, testing } from './criterion';
import { choose, newRule, showCriteria, toggleField } from './rule';

const amount = { ID: 2, NAME: 'Amount', TYPE: 'NUMBER', VALID_OPS: [8, 3], DEFAULT: 100 };
const customer = { ID: 3, NAME: 'Customer', TYPE: 'FAST_FIND', VALID_OPS: [1, ONE_OF] };

test('another field begins anew, and so does a list of values', () => {
  // VALUE 7 and OPERATOR 3 are dropped first; then the default 100 and the first allowed operator,
  // 8, take their places.
  expect(testing({ ...amount, VALUE: 7, OPERATOR: 3 })).toMatchObject({ OPERATOR: 8, VALUE: 100 });
  expect(comparing({ ...amount, VALUE: 7 }, 3)).toMatchObject({ OPERATOR: 3, VALUE: 7 });
  expect(testing({ ID: 5, TYPE: 'BOOLEAN', DEFAULT: false }).VALUE).toBe('false');
  expect(comparing({ ...customer, VALUE: '10000100' }, ONE_OF).VALUE).toBeNull();
});

test('alerts show the chosen fields in the order of their type, and always what it needs', () => {
  const place = { ID: 1, REQUIRED: true };
  const gone = { ID: 4, IS_DELETED: true };
  const type = { ID: 7, CATEGORY_CD: 1, FIELDS: [place, amount, customer, gone] };
  // The tap adds 2, REQUIRED brings 1, and 4 goes although it was shown, since it is deleted.
  expect(toggleField(type, [3, 4], amount)).toEqual([1, 2, 3]);
  expect(toggleField(type, [1, 2, 3], customer)).toEqual([1, 2]);
  expect(toggleField(type, [2], place)).toEqual([1, 2]);
});

test('a rule made in few steps shows what it tests, then what is usual', () => {
  const [usual, other] = [
    { ...amount, DEFAULT_DISPLAY: true },
    { ID: 5, DEFAULT_DISPLAY: true },
  ];
  const type = { ID: 7, CATEGORY_CD: 1, FIELDS: [usual, customer, other] };
  const rule = choose(newRule(null), type);
  const CONDITIONS = [{ COMBINATOR: 'AND', CONDITIONS: [customer, usual] }];
  // The type has set 2 and 5 as usual; 2 is tested as well and appears once, among the tested
  // ones.
  expect(showCriteria({ ...rule, CONDITIONS }).DISPLAY_FIELDS).toEqual([3, 2, 5]);
});
