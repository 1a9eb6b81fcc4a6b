/*
 * Checks that a branch opens and closes by its own clock, not the device's, and how its hours
 * read.
 */
import { expect, test } from 'vitest';
import { openingAt, textOf, weekOf } from './hours';

const week = weekOf({
  sunOpen: 'CLOSED',
  sunClose: 'CLOSED',
  monOpen: '7:30 AM',
  monClose: '5:00 PM',
  tueOpen: 'NOT AVAILABLE',
  tueClose: 'NOT AVAILABLE',
  wedOpen: 'CLOSED',
  wedClose: '',
  thuOpen: '0',
  thuClose: '0',
  friOpen: '7:30',
  friClose: '17:00',
});
/**
 * Seconds from UTC; summer time is added to the standard offset.
 */
const chicago = { standard: -6 * 3600, summerTime: 0 };
const inSummer = { ...chicago, summerTime: 3600 };

// In Chicago 13:30 UTC is 7:30 in winter, and 12:30 UTC is 7:30 in summer. On January 6 at 00:30
// UTC it is still Monday there, 18:30, so the answer is closed and not Tuesday's null.
test.each([
  ['before it opens', '2026-01-05T13:29:00Z', chicago, false],
  ['from the minute when it opens', '2026-01-05T13:30:00Z', chicago, true],
  ['in the minute when it closes', '2026-01-05T23:00:00Z', chicago, true],
  ['after that', '2026-01-05T23:01:00Z', chicago, false],
  ['an hour earlier in summer', '2026-07-06T12:30:00Z', inSummer, true],
  ['on its own Sunday, while it is Monday elsewhere', '2026-01-05T03:00:00Z', chicago, false],
  ['on its own Monday, while it is Tuesday elsewhere', '2026-01-06T00:30:00Z', chicago, false],
  ['on a day without hours', '2026-01-06T18:00:00Z', chicago, null],
  ['on a closed day without a closing time', '2026-01-07T18:00:00Z', chicago, null],
  ['whose hours are written without AM and PM', '2026-01-09T13:30:00Z', chicago, true],
  ['on a day of which nothing is known', '2026-01-08T18:00:00Z', chicago, null],
])('a branch %s', (_when, now, zone, isOpen) => {
  // False means closed at that time; null means that the day gives no opening at all.
  expect(openingAt(week, new Date(now), zone)?.isOpen ?? null).toBe(isOpen);
});

test('without a word about summer time the device’s own counts', () => {
  const unknown = { standard: -6 * 3600, summerTime: null };
  const now = new Date('2026-07-06T12:45:00Z');
  // The offset counts minutes behind UTC, so it is smaller in summer time. 12:45 UTC is 7:45 with
  // that hour and 6:45 without, before the branch opens.
  const isSummerHere = now.getTimezoneOffset() < new Date(2026, 0, 1).getTimezoneOffset();
  expect(openingAt(week, now, unknown)!.isOpen).toBe(isSummerHere);
});

test('people read the hours of a day in words', () => {
  expect(week.slice(0, 4).map(textOf)).toEqual(['Closed', '7:30 AM - 5:00 PM', 'Unavailable', 'Closed']);
});
