/*
 * Checks the calendar's date arithmetic: which days a month page holds, where turning pages lands,
 * and which day is picked under limits. Days go in and come out as local dates in text form.
 */
import { expect, test } from 'vitest';
import { writeDate } from '../../foundation/date-pattern';
import { isAllowed, itemsOf, nearestDay, turn, type Limits } from './calendar';

/**
 * Without the time, the text would be read as midnight UTC, which is the day before west of
 * Greenwich.
 */
const day = (text: string) => new Date(`${text}T00:00`);
const text = (date: Date) => writeDate(date, 'Y-m-d');
const free: Limits = { minDate: null, maxDate: null, disableWeekends: false };

// February 2015 begins on a Sunday, yet the week before it is shown too: 7 + 28 = 35.
test.each([
  ['2024-09-12', '2024-08-25', '2024-10-05', 42],
  ['2015-02-10', '2015-01-25', '2015-02-28', 35],
  // Clocks change on two of these months' Sundays.
  ['2026-03-15', '2026-02-22', '2026-04-04', 42],
  ['2026-11-15', '2026-10-25', '2026-12-05', 42],
])('the month of %s goes from %s to %s', (month, first, last, count) => {
  const days = itemsOf(day(month), 'D');
  // The set is smaller than the list if a day comes twice.
  expect([text(days[0]!), text(days.at(-1)!), days.length, new Set(days.map(text)).size]).toEqual([
    first,
    last,
    count,
    count,
  ]);
});

test('pages turn to the same day or the last one', () => {
  const turned = [
    turn(day('2026-01-31'), 'D', 1),
    turn(day('2024-01-31'), 'D', 1),
    turn(day('2026-01-31'), 'D', -1),
    turn(day('2024-02-29'), 'M', 1),
    turn(day('2024-02-29'), 'Y', -1),
  ];
  // A page of years turns by 120 months, so 2024 leads to 2014.
  expect(turned.map(text)).toEqual(['2026-02-28', '2024-02-29', '2025-12-31', '2025-02-28', '2014-02-28']);
});

test('limits and weekends move a day to the nearest one that can be picked', () => {
  const weekdays = { ...free, disableWeekends: true };
  const until14 = { ...weekdays, maxDate: day('2024-06-14') };
  const moved = [
    nearestDay(day('2024-06-01'), weekdays),
    nearestDay(day('2024-06-15'), weekdays),
    nearestDay(day('2024-06-02'), weekdays),
    nearestDay(day('2024-06-15'), until14),
    nearestDay(day('2024-06-01'), { ...weekdays, maxDate: day('2024-06-02') }),
  ];
  // Saturday 1 June goes on to Monday, as Friday is in May; with Monday beyond the limit, Friday
  // is taken after all.
  expect(moved.map(text)).toEqual(['2024-06-03', '2024-06-14', '2024-06-03', '2024-06-14', '2024-05-31']);
  const from15 = { ...free, minDate: day('2024-03-15') };
  expect([isAllowed(day('2024-03-14'), 'D', from15), isAllowed(day('2024-03-01'), 'M', from15)]).toEqual([
    false,
    true,
  ]);
});
