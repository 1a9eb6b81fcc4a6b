/*
 * Checks readNumbers on a rule with numbers written as text, then with padded texts.
 */
import { expect, test } from 'vitest';
import { widened } from '../../../service/wide';
import { readNumbers } from './numbers';

test('numbers that came as text are numbers, texts have no blanks around them, and people are still known by text', () => {
  const field = { ID: 2, OPERATOR: 4, VALID_OPS: [3, 4], MIN_VALUE: 0, VALUE: 'P 12' };
  const rule = {
    ID: 31,
    BASE: { ID: 7, FIELDS: [field] },
    SCHEDULE: { TYPE: 'M', FREQUENCY: { FREQUENCY: 2, DAY: 1, WHICH: '3' } },
    CONDITIONS: [{ CONDITIONS: [field] }],
    SUBSCRIBERS: [{ ID: '10004', TYPE: 'E' }],
    DISPLAY_FIELDS: [1, 2],
  };
  // Subscribers are expected as they came in, since readNumbers returns that member untouched.
  expect(readNumbers(widened(rule))).toMatchObject({ ...rule, SUBSCRIBERS: widened(rule.SUBSCRIBERS) });
  // WHICH stays the text "3", as its name isn't among the numeric ones.
  const padded = JSON.parse(JSON.stringify(rule).replaceAll('"M"', '"M  "').replaceAll('"P 12"', '"P 12 "'));
  expect(readNumbers(padded)).toEqual(rule);
});
