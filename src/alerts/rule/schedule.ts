import { dayOf } from '../../components/dates/calendar';
import { dayNames, dayOfMonth, times } from '../../components/dates/recurrence';
import { shortZone } from '../../data/common/timezone';
import { months, parseDate, writeDate, writeMoment } from '../../foundation/date-pattern';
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

/** What somebody entered for a day of the month, and for a weekday (0 to 6) of one of its weeks. */
interface OfMonth extends Timed {
  /** The day of the month counts. */
  readonly SPECIFIC: boolean;
  readonly DAY_SPECIFIC: number;
  readonly DAY_RELATIVE: number;
  readonly WHICH_RELATIVE: string;
}
export interface Monthly extends OfMonth {
  readonly FREQUENCY_SPECIFIC: number;
  readonly FREQUENCY_RELATIVE: number;
}
export interface Yearly extends OfMonth {
  readonly FREQUENCY: number;
  /** From 0. */
  readonly MONTH_SPECIFIC: number;
  readonly MONTH_RELATIVE: number;
}

/** What has been entered for each type. */
export interface Frequencies {
  readonly D: Daily;
  readonly W: Weekly;
  readonly M: Monthly;
  readonly Y: Yearly;
}

/** What counts of it, as it travels: without WHICH the day is that of the month. */
interface SentOfMonth extends Timed {
  readonly SPECIFIC: boolean;
  readonly FREQUENCY: number;
  readonly DAY: number;
  readonly WHICH?: string | null;
}
interface Sent {
  readonly D: Daily;
  readonly W: Weekly;
  readonly M: SentOfMonth;
  readonly Y: SentOfMonth & { readonly MONTH: number };
}

const texts: { readonly [Type in keyof Sent]: (frequency: Sent[Type]) => string } = {
  D: ({ FREQUENCY, WEEKDAYS_ONLY }) => (WEEKDAYS_ONLY ? 'Weekday' : times(FREQUENCY, 'Day')),
  W: ({ DAYS }) =>
    dayNames
      .filter((name) => DAYS[name])
      .map((name) => name.charAt(0) + name.slice(1).toLowerCase())
      .join(', '),
  M: (frequency) => `${times(frequency.FREQUENCY, 'Month')} on the ${dayOfMonth(frequency)} of the Month`,
  Y(frequency) {
    const { FREQUENCY, DAY, WHICH, MONTH } = frequency;
    // Full tens stand alone: "20 of March".
    const day = WHICH || DAY % 10 ? dayOfMonth(frequency) : DAY;
    return `${times(FREQUENCY, 'Year')} on the ${day} of ${months[MONTH]}`;
  },
};

const hourText = (hour: number) => writeDate(new Date(2000, 0, 1, hour), dateFormats.hour);

/** "8 PM CST" */
export const timeText = ({ HOUR, TIMEZONE }: Timed) =>
  [hourText(HOUR), TIMEZONE && shortZone(TIMEZONE)].filter(Boolean).join(' ');

export const hours = Array.from({ length: 24 }, (_, value) => ({ text: hourText(value), value }));

export interface Schedule {
  readonly TYPE: ScheduleType;
  readonly START_DATE: Date | null;
  readonly END_DATE: Date | null;
  /** One of each type, so that another choice forgets nothing; that of the type counts. */
  readonly frequencies: Frequencies;
}

/** Begins on the day on which it is made, at eight in the evening. The server keeps no time of that day. */
export function newSchedule(now = new Date()): Schedule {
  const timed = { HOUR: 20, TIMEZONE: Intl.DateTimeFormat().resolvedOptions().timeZone };
  const ofMonth = {
    ...timed,
    SPECIFIC: true,
    DAY_SPECIFIC: now.getDate(),
    DAY_RELATIVE: now.getDay(),
    WHICH_RELATIVE: '1',
  };
  const month = now.getMonth();
  const DAYS = Object.fromEntries(dayNames.map((name, day) => [name, day === now.getDay()]));
  return {
    TYPE: 'R',
    START_DATE: dayOf(now),
    END_DATE: null,
    frequencies: {
      D: { ...timed, FREQUENCY: 1, WEEKDAYS_ONLY: false },
      W: { ...timed, DAYS: DAYS as Weekly['DAYS'] },
      M: { ...ofMonth, FREQUENCY_SPECIFIC: 1, FREQUENCY_RELATIVE: 1 },
      Y: { ...ofMonth, FREQUENCY: 1, MONTH_SPECIFIC: month, MONTH_RELATIVE: month },
    },
  };
}

const [specific, relative] = ['_SPECIFIC', '_RELATIVE'];

/** The frequency that counts, as it travels; null where alerts come as things happen. */
function sentFrequency({ TYPE, frequencies }: Schedule): Sent[keyof Sent] | null {
  if (TYPE === 'R') return null;
  const entered = frequencies[TYPE];
  if (!('SPECIFIC' in entered)) return entered;
  const [own, other] = entered.SPECIFIC ? [specific, relative] : [relative, specific];
  const counting = Object.entries(entered).filter(([name]) => !name.endsWith(other));
  return Object.fromEntries(counting.map(([name, value]) => [name.replace(own, ''), value])) as never;
}

/** The server may know more of a frequency, which it refuses when that comes back. */
const knownIn = (entered: object, given: object) =>
  Object.fromEntries(Object.entries(given).filter(([name]) => name in entered));

/** The other way: what came takes the place of what was entered in the same way. */
function taken(entered: Frequencies[keyof Frequencies], given: Partial<Sent[keyof Sent]>) {
  if ('DAYS' in entered) {
    const { DAYS = entered.DAYS } = given as Partial<Weekly>;
    return {
      ...entered,
      ...knownIn(entered, given),
      DAYS: Object.fromEntries(dayNames.map((name) => [name, !!DAYS?.[name]])),
    };
  }
  if (!('SPECIFIC' in entered)) return { ...entered, ...knownIn(entered, given) };
  const { SPECIFIC = !(given as Partial<SentOfMonth>).WHICH, ...rest } = given as Partial<SentOfMonth>;
  const ending = SPECIFIC ? specific : relative;
  const named = Object.entries(rest).map(([name, value]) => [
    name + ending in entered ? name + ending : name,
    value,
  ]);
  return { ...entered, ...knownIn(entered, Object.fromEntries(named) as object), SPECIFIC };
}

/** How a schedule recurs, behind "Repeat Every"; empty where alerts come as things happen. */
export function recurrenceText(schedule: Schedule): string {
  const { TYPE } = schedule;
  return TYPE === 'R' ? '' : texts[TYPE](sentFrequency(schedule) as never);
}

/** As the server writes a schedule: the frequency of its type only, and days with or without a time. */
export interface ScheduleRow {
  readonly TYPE?: ScheduleType;
  readonly START_DATE?: string | null;
  readonly END_DATE?: string | null;
  readonly FREQUENCY?: Partial<Sent[keyof Sent]> | null;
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
  return { ...read, frequencies: { ...frequencies, [TYPE]: taken(frequencies[TYPE], FREQUENCY) } };
}

/** As the server takes it. */
export const scheduleBody = (schedule: Schedule) => ({
  TYPE: schedule.TYPE,
  START_DATE: schedule.START_DATE && writeMoment(schedule.START_DATE),
  END_DATE: schedule.END_DATE && writeMoment(schedule.END_DATE),
  FREQUENCY: sentFrequency(schedule),
});
