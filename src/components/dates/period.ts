import { addDays, dayOf, isWeekend, startOf, turn, type Level } from './calendar';
import { today } from './today';

export interface PeriodRules {
  readonly level: Level;
  readonly minDate: Date | null;
  readonly maxDate: Date | null;
  readonly disableWeekends: boolean;
}

export const isSameMonth = (a: Date, b: Date) => +startOf(a, 'M') === +startOf(b, 'M');

/**
 * The day from which a step is taken and by which periods are compared: the month that is still going on is known
 * up to yesterday, any other is named by its first day.
 */
export function adjustedDate(date: Date, level: Level, now = today()): Date {
  if (level === 'D') return dayOf(date);
  // On its first day nothing of a month is known, and the one just ended comes with a step back.
  return isSameMonth(date, now) && now.getDate() > 1 ? addDays(now, -1) : startOf(date, 'M');
}

/** The day for which figures are asked once a period is chosen: those of the running month go up to yesterday. */
export function chosen(date: Date, { level, maxDate, disableWeekends }: PeriodRules): Date {
  const now = today();
  if (level === 'D') return date;
  const yesterday = addDays(now, -1);
  // In Australia a month is over before it is for the company: until then its figures go up to the day that is asked for.
  if (now.getDate() === 1 && isSameMonth(date, yesterday))
    return maxDate && maxDate < yesterday ? maxDate : yesterday;
  if (!isSameMonth(date, now)) return date;
  const known = adjustedDate(date, level);
  // On the Monday after it, a month that began with a weekend has only that day's.
  const isIdle = disableWeekends && !isSameMonth(workingDay(known), known);
  return isIdle && (!maxDate || maxDate >= now) ? now : known;
}

/** The same day of the period before or after; years are passed month by month. */
const neighbour = (date: Date, level: Level, by: 1 | -1) => {
  const from = adjustedDate(date, level);
  return level === 'D' ? addDays(from, by) : turn(from, 'D', by);
};

/** Whether a step would leave the limits. */
export function isAtEnd(date: Date, by: 1 | -1, { level, minDate, maxDate }: PeriodRules): boolean {
  const limit = by < 0 ? minDate : maxDate;
  if (!limit) return false;
  const next = adjustedDate(neighbour(date, level, by), level);
  return by < 0 ? next < adjustedDate(limit, level) : next > adjustedDate(limit, level);
}

/** The day to which an arrow leads: over a weekend, in a month to a working day of the same month. */
export function stepped(date: Date, by: 1 | -1, rules: PeriodRules): Date {
  const { level, minDate, maxDate, disableWeekends } = rules;
  let next = neighbour(date, level, by);
  const isFirst = next.getDate() < 3;
  if (disableWeekends && by < 0 && next.getDay() === 0)
    next = addDays(next, level !== 'D' && isFirst ? 1 : -2);
  if (disableWeekends && by > 0 && next.getDay() === 6)
    next = addDays(next, level === 'D' || isFirst ? 2 : -1);
  if (minDate && next < minDate) return minDate;
  const most = maxDate && adjustedDate(maxDate, level);
  return chosen(most && next > most ? most : next, rules);
}

/** The working day that stands for a day: for a weekend the Friday before. */
export const workingDay = (date: Date) =>
  isWeekend(date) ? addDays(date, date.getDay() === 6 ? -1 : -2) : date;
