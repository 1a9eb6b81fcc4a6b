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

let moments = 0;

/** "2024-05-31 13:45:12.123456": no two are alike, in the last digit at least. */
export function moment(at = new Date()): string {
  moments = (moments + 1) % 1000;
  const parts = [at.getMilliseconds(), moments].map((part) => String(part).padStart(3, '0'));
  return `${dayText(at)} ${at.toTimeString().slice(0, 8)}.${parts.join('')}`;
}
