import { months, weekdays } from '../../foundation/date-pattern';

/** The server's names for the days of a week. */
export const dayNames = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'] as const;

/** Which weekday of a month. */
const weeks: Readonly<Record<string, string>> = {
  1: 'First',
  2: 'Second',
  3: 'Third',
  4: 'Fourth',
  L: 'Last',
};

const numbered = (names: readonly string[]) => names.map((text, value) => ({ text, value }));

/** What people choose from: weeks of a month, days of a week from 0, and months from 0. */
export const weekOptions = ['1', '2', '3', '4', 'L'].map((value) => ({ text: weeks[value]!, value }));
export const dayOptions = numbered(weekdays);
export const monthOptions = numbered(months);

/** "3 Months", or "Month" alone. */
export const times = (count: number | null, unit: string) => ((count ?? 0) > 1 ? `${count} ${unit}s` : unit);

const endings = ['th', 'st', 'nd', 'rd'];

/** "1st", "12th" */
const ordinal = (day: number) => `${day}${day > 10 && day < 14 ? 'th' : (endings[day % 10] ?? 'th')}`;

/** "Second Tuesday", or "12th" without a week. */
export const dayOfMonth = ({ DAY, WHICH }: { DAY: number | null; WHICH?: string | null }) =>
  WHICH ? `${weeks[WHICH] ?? ''} ${weekdays[DAY ?? 0] ?? ''}`.trim() : ordinal(DAY ?? 0);
