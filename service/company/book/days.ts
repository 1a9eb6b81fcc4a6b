/** Days are counted, so that they can be compared and added: 0 is Saturday, 1 January 2000. */
export type Day = number;

const start = Date.UTC(2000, 0, 1);
const length = 86_400_000;

export const dayOf = (date: Date): Day =>
  Math.round((Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) - start) / length);

/** At noon, so that no summer time makes it the day before. */
export function dateOf(day: Day): Date {
  const date = new Date(start + day * length);
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate(), 12);
}

export const isWorkingDay = (day: Day) => day % 7 > 1;

/** So many working days later. */
export function workingDaysAfter(day: Day, count: number): Day {
  let later = day;
  for (let left = count; left > 0;) if (isWorkingDay(++later)) left--;
  return later;
}

/** The same date of another year; the last day of February where that has no 29th. */
export function inYear(day: Day, by: number): Day {
  const date = dateOf(day);
  const other = new Date(date.getFullYear() + by, date.getMonth(), date.getDate(), 12);
  return dayOf(
    other.getMonth() === date.getMonth() ? other : new Date(other.getFullYear(), other.getMonth(), 0),
  );
}
