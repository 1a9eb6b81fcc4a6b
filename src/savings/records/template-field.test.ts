/*
 * Checks how TemplateField turns a mask into lengths, decimals and patterns for an input, both for
 * finished values and for those still being typed.
 */
import { expect, test } from 'vitest';
import { TemplateField } from './template-field';

// In the first row the shortest value is 1 + 2 digits and the point, 4; the longest is 7 + 2 and
// the point, 10. A count without an upper bound, as in {3,}, adds to neither.
test.each([
  // Mask, filter while typing, shortest and longest value, decimals of a formula.
  [String.raw`[0-9]{1,7}\.[0-9]{2}`, String.raw`[0-9]{0,7}\.[0-9]{0,2}`, 4, 10, 2],
  ['[0-9]{1,6}', '[0-9]{0,6}', 1, 6, null],
  ['[A-Z]{3}', '[A-Z]{0,3}', 3, 3, null],
  ['[0-9]{3,}', '[0-9]{3,}', null, null, null],
  ['.*', '.*', null, null, null],
  ['', '', null, null, null],
])('the mask %s', (mask, filter, least, most, decimals) => {
  // IS_EXPRESSION has to be filled in, or INPUT_PRECISION would be null in the first row too.
  const field = TemplateField.read({ INPUT_MASK: mask, IS_EXPRESSION: 'Y' });
  expect([field.INPUT_FILTER, field.MIN_LENGTH, field.MAX_LENGTH, field.INPUT_PRECISION]).toEqual([
    filter,
    least,
    most,
    decimals,
  ]);
});

test.each([
  [String.raw`[0-9]{1,7}\.[0-9]{2}`, '1234567.25', ['12345678', '1.255', 'a']],
  [String.raw`[0-9]{1,7}(\.[0-9]{0,2})?`, '12.5', ['12345678', '1..']],
  ['[A-Z][0-9]{3}-P', 'K104-P', ['1', 'KK', 'K104P']],
  [String.raw`\d{2}/\d{2}`, '12/26', ['123']],
  ['[0-9]{3,}', '1234', ['a']],
])('a text for the mask %s can be typed from its beginning', (INPUT_MASK, whole, wrong) => {
  const { whileTyped } = TemplateField.read({ INPUT_MASK, DATA_TYPE: 'DECIMAL' }).input;
  // '12/26' becomes '1', '12', '12/', '12/2' and '12/26'; the filter must let each through, or the
  // person couldn't type on.
  const typed = Array.from(whole, (_each, at) => whole.slice(0, at + 1));
  expect(typed.filter((text) => !whileTyped!.test(text))).toEqual([]);
  expect(wrong.filter((text) => whileTyped!.test(text))).toEqual([]);
});

test('a mask that is no pattern leaves its check off; a number is shown as what its name says', () => {
  const field = (COLUMN_NAME: string, more = {}) =>
    TemplateField.read({ COLUMN_NAME, DATA_TYPE: 'DECIMAL', REQUIRED: 'Y', ...more }).input;
  expect(field('A', { INPUT_MASK: '[0-9', VALIDATION_REGEX: '(' })).toMatchObject({
    whileTyped: null,
    pattern: null,
  });
  // UNIT_PRICE_PCT contains both PRICE and PCT, and percent wins because it is tested first.
  expect(['UNIT_PRICE_PCT', 'HOUR_COST', 'QTY'].map((name) => field(name).format)).toEqual([
    'percent',
    'money',
    undefined,
  ]);
});
