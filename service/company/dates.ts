/** "2024-05-31" */
export const dayText = (date: Date) => {
  const two = (part: number) => String(part).padStart(2, '0');
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
};

/** So many days from today; the past has a minus. */
export function inDays(days: number, hour = 9): Date {
  const now = new Date();
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, hour, 5);
}
export const dayIn = (days: number) => dayText(inDays(days));

/** "2024-05-31-13:45:12", or with a blank and parts of the second. */
export const stamp = (at: Date, gap: '-' | ' ' = '-') =>
  `${dayText(at)}${gap}${at.toTimeString().slice(0, 8)}${gap === ' ' ? '.000' : ''}`;
