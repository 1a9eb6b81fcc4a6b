/*
 * Checks the pure functions between a scanned badge and the sent form: reading the text, merging
 * it with known values, choosing what to ask and writing the answers. No page or scanner is
 * needed, as plain objects and bare field records serve as input.
 */
import { expect, test } from 'vitest';
import { ScannerOptionField } from '../records/meeting';
import { answerOf, formatForSubmit, isAsked, parseBarcodeText, valuesOf, welcomeOf } from './badge';

/**
 * String.raw keeps the backslashes; in an ordinary template `\w` would become a plain w.
 */
const pattern = String.raw`^(?<firstName>\w+)\|(?<email>.+)$`;

// `[1]` is valid JSON but no plain object, and `(?<broken` makes the RegExp constructor throw;
// both end as an empty object.
test.each([
  ['{"firstName":"Jo"}', 'JSON firstName', { firstName: 'Jo' }],
  ['[1]', 'JSON firstName', {}],
  ['Jo|a@b.example', 'JSON firstName', {}],
  ['Jo|a@b.example', pattern, { firstName: 'Jo', email: 'a@b.example' }],
  ['012345', pattern, {}],
  ['Jo', '(?<broken', {}],
])('the badge %s with the mask %s', (text, mask, values) => {
  expect(parseBarcodeText(text, mask)).toEqual(values);
});

test('whoever is scanned is recorded, not whoever scans', () => {
  const known = { userId: 'SALES', employeeId: '1', scannerName: 'Sam' };
  const badge = { userId: 'BEA', employeeId: '', name: 'Jo' };
  expect(valuesOf(badge, known)).toEqual({ ...known, userId: 'BEA', name: 'Jo' });
  // toString is inherited, not an own property of the badge, so its placeholder becomes an empty
  // text.
  expect(welcomeOf('Hi {name} of {company}{toString}!', badge)).toBe('Hi Jo of !');
  expect(welcomeOf('Hi {name} of {company}!', {})).toBe('');
  expect(welcomeOf('Hello!', {})).toBe('Hello!');
});

test('what the scan should have brought is asked where it did not', () => {
  const field = (name: string, display = true) => new ScannerOptionField({ name, display });
  const asked = (name: string, values: object) => isAsked(field(name), 'JSON firstName', { ...values });
  expect([asked('firstName', { firstName: 'Jo' }), asked('firstName', {}), asked('other', {})]).toEqual([
    false,
    true,
    true,
  ]);
  // employeeId is left out by its name, the other field by its display flag, whatever the mask
  // holds.
  expect([asked('employeeId', {}), isAsked(field('other', false), '', {})]).toEqual([false, false]);
});

test('an untouched box says no, any other field an empty text', () => {
  const fields = [
    new ScannerOptionField({ id: '1', type: 'CHECK' }),
    new ScannerOptionField({ id: '2', type: 'CHECK' }),
    new ScannerOptionField({ id: '3', type: 'TEXT' }),
  ];
  // Box 1 has no answer and becomes N; the text field falls back to an empty text.
  expect(JSON.parse(formatForSubmit('9', fields, { 2: true }).data)).toEqual({
    responses: [
      { value: 'N', fieldId: '1' },
      { value: 'Y', fieldId: '2' },
      { value: '', fieldId: '3' },
    ],
    meetingId: '9',
  });
});

test.each([
  ['CHECK', 'N', false],
  ['CHECK', 'y', true],
  ['CHECK', true, true],
  ['PHONE', 5125550188, '5125550188'],
  ['TEXT', { first: 'Ida' }, ''],
])('a field of the kind %s takes %j from a badge as %j', (type, value, answer) => {
  expect(answerOf({ type } as ScannerOptionField, value)).toBe(answer);
});
