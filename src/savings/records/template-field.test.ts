import { expect, test } from 'vitest';
import { TemplateField } from './template-field';

test.each([
  // Mask, filter while typing, shortest and longest value, decimals of a formula.
  [String.raw`[0-9]{1,7}\.[0-9]{2}`, String.raw`[0-9]{0,7}\.[0-9]{0,2}`, 4, 10, 2],
  ['[0-9]{1,6}', '[0-9]{0,6}', 1, 6, null],
  ['[A-Z]{3}', '[A-Z]{0,3}', 3, 3, null],
  ['[0-9]{3,}', '[0-9]{3,}', null, null, null],
  ['.*', '.*', null, null, null],
  ['', '', null, null, null],
])('the mask %s', (mask, filter, least, most, decimals) => {
  const field = TemplateField.read({ INPUT_MASK: mask, IS_EXPRESSION: 'Y' });
  expect([field.INPUT_FILTER, field.MIN_LENGTH, field.MAX_LENGTH, field.INPUT_PRECISION]).toEqual([
    filter,
    least,
    most,
    decimals,
  ]);
});

test('a mask that is no pattern leaves its check off; a number is shown as what its name says', () => {
  const field = (COLUMN_NAME: string, more = {}) =>
    TemplateField.read({ COLUMN_NAME, DATA_TYPE: 'DECIMAL', REQUIRED: 'Y', ...more }).input;
  expect(field('A', { INPUT_MASK: '[0-9', VALIDATION_REGEX: '(' })).toMatchObject({
    whileTyped: null,
    pattern: null,
  });
  expect(['UNIT_PRICE_PCT', 'HOUR_COST', 'QTY'].map((name) => field(name).format)).toEqual([
    'percent',
    'money',
    undefined,
  ]);
});
