/*
 * Runs a table of sums, formulas and malformed texts through `calculate`, and expects either the
 * exact number or null.
 */
import { expect, test } from 'vitest';
import { calculate } from './arithmetic';

const values: Record<string, number> = { OLD: 12.5, NEW: -2, QTY: 4, _: 1 };

test.each<[string, number | null]>([
  ['12+12+6', 30],
  ['-.5 + 5.', 4.5],
  ['10+05', 15],
  ['2 + 3 * 4 - 8 / 2 / 2', 12],
  ['(2 + 3) * -(4 - 1)', -15],
  ['({OLD}-{NEW})*{QTY}', 58],
  ['0.1 + 0.2', 0.1 + 0.2],
  ['{MISSING}', null],
  ['{OLD PRICE}', null],
  ['1 / 0', null],
  ['1.2.3', null],
  ['.', null],
  ['', null],
  ['12+', null],
  ['(1', null],
  ['1 2', null],
  ['alert(1)', null],
])('%s is %s', (text, result) => {
  // A name that isn't in `values` becomes NaN, which `calculate` turns into null.
  expect(calculate(text, (name) => values[name] ?? NaN)).toBe(result);
});
