/*
 * Checks how a schedule is read from the server's form, put into words and written back. The table
 * runs reading and wording together: each row has a type, a frequency as it arrives and the text
 * expected. The other tests cover the hour with its zone, the body that is sent, and the two ways
 * to enter a month.
 */
import { expect, test } from 'vitest';
import {
  newSchedule,
  readSchedule,
  recurrenceText,
  type ScheduleType,
  scheduleBody,
  timeText,
} from './schedule';

/**
 * Members left out come from a new schedule, so an empty daily frequency counts as 1 and reads
 * "Day". DAY is a day of the month, but a weekday once WHICH is given: 5 with "L" is the last
 * Friday. MONTH counts from 0, so 6 is July.
 */
const cases: readonly [ScheduleType, object, string][] = [
  ['R', { FREQUENCY: 3 }, ''],
  ['D', {}, 'Day'],
  ['D', { FREQUENCY: 3 }, '3 Days'],
  ['D', { FREQUENCY: 3, WEEKDAYS_ONLY: true }, 'Weekday'],
  ['W', { DAYS: { MON: true, WED: true, FRI: true } }, 'Mon, Wed, Fri'],
  ['W', { DAYS: {} }, ''],
  ['M', { DAY: 1 }, 'Month on the 1st of the Month'],
  ['M', { DAY: 22, FREQUENCY: 2 }, '2 Months on the 22nd of the Month'],
  ['M', { DAY: 13 }, 'Month on the 13th of the Month'],
  ['M', { DAY: 20 }, 'Month on the 20th of the Month'],
  ['M', { DAY: 5, WHICH: 'L', FREQUENCY: 3 }, '3 Months on the Last Friday of the Month'],
  ['Y', { DAY: 4, MONTH: 6 }, 'Year on the 4th of July'],
  ['Y', { DAY: 12, MONTH: 4 }, 'Year on the 12th of May'],
  ['Y', { DAY: 20, MONTH: 2 }, 'Year on the 20 of March'],
  ['Y', { DAY: 2, WHICH: '2', FREQUENCY: 2, MONTH: 10 }, '2 Years on the Second Tuesday of November'],
];

test.each(cases)('%s with %j recurs every "%s"', (type, given, text) => {
  expect(recurrenceText(readSchedule({ TYPE: type, FREQUENCY: given }))).toBe(text);
});

test('the hour is that of its zone, and unknown zones have no name', () => {
  expect(timeText({ HOUR: 0, TIMEZONE: 'Nowhere/Land' })).toBe('12 AM');
  // Arizona's zone has no daylight saving time, so this abbreviation holds in every season.
  expect(timeText({ HOUR: 20, TIMEZONE: 'America/Phoenix' })).toBe('8 PM MST');
});

test('only the frequency of its type is sent, and days are read with or without a time', () => {
  const FREQUENCY = { FREQUENCY: 3, DAY: 5, WHICH: 'L', HOUR: 8, TIMEZONE: 'America/Chicago' };
  const read = readSchedule({
    TYPE: 'M',
    START_DATE: '2019-03-05T14:07:00',
    END_DATE: '2019-04-05',
    FREQUENCY,
  });
  // Reading keeps the first ten characters of a date, so 14:07 becomes midnight. WHICH makes
  // SPECIFIC false, and DAY 5, held as DAY_RELATIVE, travels as DAY again.
  expect(scheduleBody(read)).toEqual({
    TYPE: 'M',
    START_DATE: '2019-03-05T00:00:00',
    END_DATE: '2019-04-05T00:00:00',
    FREQUENCY: { ...FREQUENCY, SPECIFIC: false },
  });
  expect(scheduleBody({ ...read, TYPE: 'R' }).FREQUENCY).toBeNull();
});

test.each(['D', 'W', 'M', 'Y'] as const)(
  'what only the server knows of a frequency %s stays there',
  (TYPE) => {
    // A new schedule has a member HOUR but no ALERT_ID, and reading drops names that it doesn't
    // have.
    const { FREQUENCY } = scheduleBody(readSchedule({ TYPE, FREQUENCY: { HOUR: 8, ALERT_ID: 7 } as object }));
    expect(FREQUENCY).toMatchObject({ HOUR: 8 });
    expect(FREQUENCY).not.toHaveProperty('ALERT_ID');
  },
);

test('each form of a month keeps what was entered, and a new week begins with its day', () => {
  const read = readSchedule({ TYPE: 'M', FREQUENCY: { DAY: 15, FREQUENCY: 2, WHICH: null } });
  const { M } = read.frequencies;
  // Reading put the 2 into FREQUENCY_SPECIFIC and left FREQUENCY_RELATIVE at 1, hence "Month" in
  // one text and "2 Months" in the other.
  const relative = { ...M, SPECIFIC: false, WHICH_RELATIVE: 'L', DAY_RELATIVE: 5 };
  const textOf = (monthly: object) =>
    recurrenceText({ ...read, frequencies: { ...read.frequencies, M: { ...M, ...monthly } } });
  expect(textOf(relative)).toBe('Month on the Last Friday of the Month');
  expect(textOf({ ...relative, SPECIFIC: true })).toBe('2 Months on the 15th of the Month');
  // The sixth of March 2024 is a Wednesday, the one day that is switched on.
  expect(recurrenceText({ ...newSchedule(new Date(2024, 2, 6)), TYPE: 'W' })).toBe('Wed');
});
