/** The server's names for the days of a week. */
export const dayNames = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'] as const;

/** Which weekday of a month. */
export const weeks: Readonly<Record<string, string>> = {
  1: 'First',
  2: 'Second',
  3: 'Third',
  4: 'Fourth',
  L: 'Last',
};
