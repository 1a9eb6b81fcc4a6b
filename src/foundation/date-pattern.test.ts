/*
 * Checks that dates are written and read by pattern as the settings need it. Round trips cover the
 * application's formats, a table pairs texts and patterns with the expected date or null, and the
 * last tests cover the year 1 and bare days in two time zones.
 */
import { expect, test } from 'vitest';
import { parseDate, writeDate, readDate } from './date-pattern';
import { dateFormats } from './settings';

test('every format of the application reads back what it writes', () => {
  const date = new Date(2026, 11, 3, 14, 5);
  const written = Object.values(dateFormats).map((pattern) => writeDate(date, pattern));
  expect(written).toEqual([
    '12/03/2026',
    '12/3/26',
    'December 3, 2026',
    'Thursday, December 3, 2026',
    '12/03/2026 2:05 PM',
    '2:05 PM',
    '2 PM',
    '12/3',
    'December 3',
  ]);
  for (const pattern of Object.values(dateFormats)) {
    const read = parseDate(writeDate(date, pattern), pattern);
    // The texts are compared, not the dates, since a pattern may leave parts out: "2 PM" is read
    // as January 1 of this year, yet writes "2 PM" again.
    expect(read && writeDate(read, pattern)).toBe(writeDate(date, pattern));
  }
});

test.each([
  ['Thu Mar 07 00:30:00 CST 2024', 'D M d H:i:s T Y', new Date(2024, 2, 7, 0, 30)],
  ['2024-03-07T09:05:00', 'Y-m-dTh:i:s', new Date(2024, 2, 7, 9, 5)],
  ['2024-03-07-14.05.09.123456', 'Y-m-d-H.i.s.u', new Date(2024, 2, 7, 14, 5, 9, 123)],
  ['12:05 am 02/29/2024', 'h:i A m/d/Y', new Date(2024, 1, 29, 0, 5)],
  ['3/7/24', 'n/j/y', new Date(2024, 2, 7)],
  ['02/30/2026', 'm/d/Y', null],
  ['13/01/2026', 'm/d/Y', null],
  ['09:75 AM', 'h:i A', null],
  ['soon', 'm/d/Y', null],
])('%s is read by %s', (text, pattern, date) => {
  expect(parseDate(text, pattern)).toEqual(date);
});

test("the year 1, a database's word for never, stays what it is", () => {
  expect(writeDate(parseDate('0001-01-01', 'Y-m-d')!, 'Y-m-d')).toBe('0001-01-01');
});

test.each(['America/Chicago', 'Asia/Tokyo'])('a bare day is the same day in %s', (zone) => {
  const before = process.env.TZ;
  process.env.TZ = zone;
  expect(writeDate(readDate('2026-11-24')!, 'Y-m-d H:i')).toBe('2026-11-24 00:00');
  // What has no day yet may have the first of all, which browsers take for one of 2001.
  expect(readDate('0001/01/01')?.getFullYear()).toBe(1);
  // A text with a time doesn't match the bare day's pattern, so it names a moment, the same in
  // both zones.
  expect(readDate('2026-11-24T12:00:00Z')?.getTime()).toBe(Date.UTC(2026, 10, 24, 12));
  // Assigning undefined would leave the text "undefined" in the environment, so a zone that wasn't
  // set is deleted.
  if (before === undefined) delete process.env.TZ;
  else process.env.TZ = before;
});
