/*
 * Checks which fields an alert tells in its details, in what order, and how the value of a field
 * reads as text.
 */
import { expect, test } from 'vitest';
import { Alert } from './alert';
import { valueText } from './alert-field';

test('an alert tells first what all of its type tell, and nothing twice', () => {
  const fields = [
    { ID: 12, NAME: 'Amount', VALUE: 5 },
    { ID: 15, NAME: 'Location', VALUE: 'TX13', REQUIRED: true },
    { ID: 17, NAME: 'Lines', VALUE: 3 },
  ];
  const details = (DISPLAY_FIELDS: unknown) =>
    Alert.read({ FIELDS: fields, DISPLAY_FIELDS }).details.map(({ NAME, VALUE }) => [NAME, VALUE]);
  // Location is required and comes first. Its number 15 is asked for again but not repeated, and
  // Lines is neither required nor asked for.
  expect(details([12, 15])).toEqual([
    ['Location', 'TX13'],
    ['Amount', 5],
  ]);
  // The field's own 0 wins over the known 5, since only null or undefined gives way; the name
  // comes from FIELDS.
  expect(details([{ ID: 12, VALUE: 0 }])).toEqual([
    ['Location', 'TX13'],
    ['Amount', 0],
  ]);
});

test.each([
  [{ VALUE: '2024-03-10 14:05:09.123' }, '03/10/2024 2:05 PM'],
  [{ VALUE: '2024-03-10 14:05:09' }, '2024-03-10 14:05:09'],
  [{ VALUE: 12, DESCRIPTION: 'Widget' }, 'Widget (12)'],
  [{ VALUE: null }, ''],
])('%j reads "%s"', (field, text) => {
  expect(valueText({ ID: 1, ...field })).toBe(text);
});
