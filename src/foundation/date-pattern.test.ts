import { expect, test } from 'vitest';
import { parseDate, writeDate } from './date-pattern';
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
    expect(read && writeDate(read, pattern)).toBe(writeDate(date, pattern));
  }
  expect(['02/30/2026', '13/01/2026', 'soon'].map((text) => parseDate(text, 'm/d/Y'))).toEqual([
    null,
    null,
    null,
  ]);
});
