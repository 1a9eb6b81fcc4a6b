import { dayNames, weeks } from '../../components/dates/recurrence';
import { months, parseDate, weekdays, writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';

/** "R" as it happens, "D" daily, "W" weekly, "M" monthly, "Y" yearly. */
export type ScheduleType = 'R' | 'D' | 'W' | 'M' | 'Y';

/** The hour isn't converted: it is that of the zone. */
interface Timed {
  readonly HOUR: number;
  readonly TIMEZONE: string;
}
export interface Daily extends Timed {
  readonly FREQUENCY: number;
  readonly WEEKDAYS_ONLY: boolean;
}
export interface Weekly extends Timed {
  readonly DAYS: Readonly<Record<(typeof dayNames)[number], boolean>>;
}

/** On a day of the month, or on the weekday (0 to 6) of one of its weeks. */
interface OfMonth {
  readonly DAY: number;
  readonly WHICH: string | null;
  readonly SPECIFIC: boolean;
}
export interface Monthly extends Timed, OfMonth {
  readonly FREQUENCY: number;
}
export interface Yearly extends Monthly {
  /** From 0. */
  readonly MONTH: number;
}

/** What counts of a schedule, by its type. */
export interface Frequencies {
  readonly D: Daily;
  readonly W: Weekly;
  readonly M: Monthly;
  readonly Y: Yearly;
}

/** "3 Months", or "Month" alone. */
const times = (count: number, unit: string) => (count > 1 ? `${count} ${unit}s` : unit);

const endings = ['th', 'st', 'nd', 'rd'];
const endingOf = (day: number) => (day > 10 && day < 14 ? 'th' : (endings[day % 10] ?? 'th'));

const weekdayText = ({ DAY, WHICH }: OfMonth) => `${weeks[WHICH ?? ''] ?? ''} ${weekdays[DAY] ?? ''}`.trim();

const texts: { readonly [Type in keyof Frequencies]: (frequency: Frequencies[Type]) => string } = {
  D: ({ FREQUENCY, WEEKDAYS_ONLY }) => (WEEKDAYS_ONLY ? 'Weekday' : times(FREQUENCY, 'Day')),
  W: ({ DAYS }) =>
    dayNames
      .filter((name) => DAYS[name])
      .map((name) => name.charAt(0) + name.slice(1).toLowerCase())
      .join(', '),
  M(frequency) {
    const { FREQUENCY, DAY, WHICH } = frequency;
    const day = WHICH ? weekdayText(frequency) : DAY + endingOf(DAY);
    return `${times(FREQUENCY, 'Month')} on the ${day} of the Month`;
  },
  Y(frequency) {
    const { FREQUENCY, DAY, WHICH, MONTH } = frequency;
    // Full tens stand alone: "20 of March".
    const day = WHICH ? weekdayText(frequency) : DAY + (DAY % 10 ? endingOf(DAY) : '');
    return `${times(FREQUENCY, 'Year')} on the ${day} of ${months[MONTH]}`;
  },
};

/** How a schedule recurs, behind "Repeat Every". */
export const recurrenceText = <Type extends keyof Frequencies>(type: Type, frequency: Frequencies[Type]) =>
  texts[type](frequency);

/** The name that a zone has now, such as "CST"; nothing for one that nobody knows. */
function zoneText(timeZone: string): string {
  try {
    const parts = new Intl.DateTimeFormat('en-US', { timeZone, timeZoneName: 'short' }).formatToParts();
    return parts.find(({ type }) => type === 'timeZoneName')?.value ?? '';
  } catch {
    return '';
  }
}

/** "8 PM CST" */
export const timeText = ({ HOUR, TIMEZONE }: Timed) =>
  [writeDate(new Date(2000, 0, 1, HOUR), dateFormats.hour), TIMEZONE && zoneText(TIMEZONE)]
    .filter(Boolean)
    .join(' ');

export interface Schedule {
  readonly TYPE: ScheduleType;
  readonly START_DATE: Date | null;
  readonly END_DATE: Date | null;
  /** One of each type, so that another choice forgets nothing; that of the type counts. */
  readonly frequencies: Frequencies;
}

/** Begins on the day on which it is made, at eight in the evening. */
export function newSchedule(now = new Date()): Schedule {
  const timed = { HOUR: 20, TIMEZONE: Intl.DateTimeFormat().resolvedOptions().timeZone };
  const ofMonth = { ...timed, FREQUENCY: 1, DAY: now.getDate(), WHICH: null, SPECIFIC: true };
  const DAYS = Object.fromEntries(dayNames.map((name, day) => [name, day === now.getDay()]));
  return {
    TYPE: 'R',
    START_DATE: now,
    END_DATE: null,
    frequencies: {
      D: { ...timed, FREQUENCY: 1, WEEKDAYS_ONLY: false },
      W: { ...timed, DAYS: DAYS as Weekly['DAYS'] },
      M: ofMonth,
      Y: { ...ofMonth, MONTH: now.getMonth() },
    },
  };
}

/** As the server writes a schedule: the frequency of its type only, and days with or without a time. */
export interface ScheduleRow {
  readonly TYPE?: ScheduleType;
  readonly START_DATE?: string | null;
  readonly END_DATE?: string | null;
  readonly FREQUENCY?: Partial<Frequencies[keyof Frequencies]> | null;
}

const readDay = (text?: string | null) => (text ? parseDate(text.slice(0, 10), 'Y-m-d') : null);

export function readSchedule({ TYPE = 'R', START_DATE, END_DATE, FREQUENCY }: ScheduleRow): Schedule {
  const made = newSchedule();
  const { frequencies } = made;
  const read = {
    ...made,
    TYPE,
    START_DATE: readDay(START_DATE) ?? made.START_DATE,
    END_DATE: readDay(END_DATE),
  };
  if (TYPE === 'R' || !FREQUENCY) return read;
  const given = TYPE === 'M' || TYPE === 'Y' ? { SPECIFIC: !(FREQUENCY as Partial<Monthly>).WHICH } : {};
  return {
    ...read,
    frequencies: { ...frequencies, [TYPE]: { ...frequencies[TYPE], ...given, ...FREQUENCY } },
  };
}

const written = (date: Date | null) => date && `${writeDate(date, 'Y-m-d')}T${writeDate(date, 'H:i:s')}`;

/** As the server takes it. */
export const scheduleBody = ({ TYPE, START_DATE, END_DATE, frequencies }: Schedule) => ({
  TYPE,
  START_DATE: written(START_DATE),
  END_DATE: written(END_DATE),
  FREQUENCY: TYPE === 'R' ? null : frequencies[TYPE],
});
