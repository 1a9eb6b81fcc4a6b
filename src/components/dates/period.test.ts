import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { writeDate } from '../../foundation/date-pattern';
import type { Level } from './calendar';
import { isAtEnd, stepped } from './period';

const day = (text: string) => new Date(`${text}T00:00:00`);

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

test.each<[string, Level, boolean, string, string]>([
  // Today, level, without weekends, the date, and where each arrow leads; "-" where it leads nowhere.
  ['2024-03-15', 'D', true, '2024-03-11', '2024-03-08 2024-03-12'],
  ['2024-03-15', 'D', true, '2024-03-08', '2024-03-07 2024-03-11'],
  ['2024-03-15', 'D', false, '2024-03-15', '2024-03-14 -'],
  ['2024-03-15', 'M', false, '2024-03-15', '2024-02-14 -'],
  ['2024-03-15', 'M', false, '2024-02-14', '2024-01-01 2024-03-14'],
  ['2024-03-15', 'Y', false, '2024-02-14', '2024-01-01 2024-03-14'],
  ['2024-03-31', 'M', false, '2024-03-31', '2024-02-29 -'],
  // The month that has just ended is one step back, and asked for as a whole: in Chicago it may still go on.
  ['2024-04-01', 'M', false, '2024-04-01', '2024-03-31 -'],
  ['2024-04-01', 'Y', true, '2024-02-01', '2024-01-01 2024-03-31'],
  // A month is known by one of its working days.
  ['2024-11-15', 'M', true, '2024-10-05', '2024-09-02 2024-11-14'],
  // On the Monday after, today is all that a month has but for its first weekend.
  ['2024-09-02', 'M', true, '2024-08-15', '2024-07-01 2024-09-02'],
  ['2024-06-03', 'M', true, '2024-05-15', '2024-04-01 2024-06-03'],
])(
  'on %s, at level %s (weekends left out: %s), %s lies between %s',
  (today, level, disableWeekends, from, ways) => {
    vi.setSystemTime(day(today));
    const rules = { level, minDate: null, maxDate: day(today), disableWeekends };
    const way = (by: 1 | -1) =>
      isAtEnd(day(from), by, rules) ? '-' : writeDate(stepped(day(from), by, rules), 'Y-m-d');
    expect(`${way(-1)} ${way(1)}`).toBe(ways);
  },
);
