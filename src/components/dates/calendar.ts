import { parseDate } from '../../foundation/date-pattern';
import { isValidDate } from '../../foundation/values';

/** What a page of the calendar shows: the days of a month, the months of a year, the years of a decade. */
export const levels = ['D', 'M', 'Y'] as const;
export type Level = (typeof levels)[number];

export interface Limits {
  readonly minDate: Date | null;
  readonly maxDate: Date | null;
  readonly disableWeekends: boolean;
}

/** A valid date as it is, or what a time stamp such as "2024-03-05T10:00:00" or a day such as "2024-03-05" names. */
export function dateOf(value: unknown): Date | null {
  if (value instanceof Date) return isValidDate(value) ? value : null;
  if (typeof value !== 'string') return null;
  return parseDate(value, 'Y-m-dTH:i:s') ?? parseDate(value, 'Y-m-d');
}

export const dayOf = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate());

const day = 86_400_000;

/** A day begins 13 hours before Greenwich's midnight in Auckland's summer, and 10 hours after it in Honolulu. */
const earliest = 13.5 * 3_600_000;

/**
 * The day that an address names by the millisecond in which it began. For whoever made the address in another time zone
 * that was another moment: the midnight of Greenwich that belongs to it tells the day.
 */
export function dayBegunAt(time: number): Date | null {
  const date = new Date(time);
  if (!isValidDate(date)) return null;
  if (+dayOf(date) === time) return date;
  const there = new Date(Math.floor((time + earliest) / day) * day);
  return new Date(there.getUTCFullYear(), there.getUTCMonth(), there.getUTCDate());
}

/** The first day of the unit that one item of a level stands for. */
export function startOf(date: Date, level: Level): Date {
  if (level === 'D') return dayOf(date);
  return new Date(date.getFullYear(), level === 'M' ? date.getMonth() : 0, 1);
}

/** The first day of the page on which a date stands. */
export function pageOf(date: Date, level: Level): Date {
  const year = date.getFullYear();
  if (level === 'D') return new Date(year, date.getMonth(), 1);
  return new Date(level === 'M' ? year : year - (year % 10), 0, 1);
}

export const isWeekend = (date: Date) => date.getDay() % 6 === 0;

/** Whether some of the unit lies within the limits. */
export function isWithin(date: Date, level: Level, { minDate, maxDate }: Limits): boolean {
  return !(minDate && date < startOf(minDate, level)) && !(maxDate && date > startOf(maxDate, level));
}

export const isAllowed = (date: Date, level: Level, limits: Limits) =>
  isWithin(date, level, limits) && !(level === 'D' && limits.disableWeekends && isWeekend(date));

export const addDays = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

/** The working day beside a weekend, in the same month; on the other side when a limit is in the way. */
function offWeekend(date: Date, limits: Limits): Date {
  const isSaturday = date.getDay() === 6;
  const [friday, monday] = [addDays(date, isSaturday ? -1 : -2), addDays(date, isSaturday ? 2 : 1)];
  const [first, second] = date.getDate() < 3 ? [monday, friday] : [friday, monday];
  return isWithin(first, 'D', limits) ? first : second;
}

/** The day that is picked when somebody asks for this one. */
export function nearestDay(date: Date, limits: Limits): Date {
  const { minDate, maxDate, disableWeekends } = limits;
  let day = dayOf(date);
  if (minDate && day < dayOf(minDate)) day = dayOf(minDate);
  else if (maxDate && day > dayOf(maxDate)) day = dayOf(maxDate);
  return disableWeekends && isWeekend(day) ? offWeekend(day, limits) : day;
}

const monthsOf: Record<Level, number> = { D: 1, M: 12, Y: 120 };

/** The same day some pages further or back; at the end of a shorter month its last one. */
export function turn(date: Date, level: Level, by: number): Date {
  const first = new Date(date.getFullYear(), date.getMonth() + by * monthsOf[level], 1);
  const last = new Date(first.getFullYear(), first.getMonth() + 1, 0).getDate();
  return new Date(first.getFullYear(), first.getMonth(), Math.min(date.getDate(), last));
}

const columnsOf: Record<Level, number> = { D: 7, M: 3, Y: 5 };

/** The item beside a date, or above or below it; days that can't be picked are left out. */
export function beside(date: Date, level: Level, key: string, limits: Limits): Date | null {
  const columns = columnsOf[level];
  const by = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns }[key];
  if (!by) return null;
  if (level !== 'D') return turn(date, 'D', by * (level === 'M' ? 1 : 12));
  let next = addDays(date, by);
  while (limits.disableWeekends && isWeekend(next)) next = addDays(next, by);
  return next;
}

/** Weeks from Sunday, beginning with the one that ends the month before; months; years. */
export function itemsOf(date: Date, level: Level): Date[] {
  const first = pageOf(date, level);
  const year = first.getFullYear();
  if (level === 'M') return Array.from({ length: 12 }, (_, month) => new Date(year, month, 1));
  if (level === 'Y') return Array.from({ length: 10 }, (_, each) => new Date(year + each, 0, 1));
  const before = addDays(first, -1);
  const last = new Date(year, first.getMonth() + 1, 0);
  const start = addDays(before, -before.getDay());
  const end = addDays(last, 6 - last.getDay());
  const count = Math.round((end.getTime() - start.getTime()) / day) + 1;
  return Array.from({ length: count }, (_, at) => addDays(start, at));
}
