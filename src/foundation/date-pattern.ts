/**
 * Reads and writes dates by patterns in which single letters stand for parts of a date. Each
 * letter brings the expression it matches, how it writes its part and, where it tells something
 * about the date, how it is read. To parse, a pattern becomes one cached expression with a group
 * for each letter; the letters then fill the parts in that order, and a local date is built and
 * checked. Writing needs no expression: it replaces the pattern character by character.
 */
interface Letter {
  readonly pattern: string;
  read?(text: string, parts: Parts): void;
  write(date: Date): string;
}

interface Parts {
  year: number;
  month: number;
  day: number;
  hours: number;
  minutes: number;
  seconds: number;
  milliseconds: number;
  /**
   * Stays undefined when the pattern has no "A"; the hours then count from 0 to 23.
   */
  isAfternoon?: boolean;
}

export const months =
  'January February March April May June July August September October November December'.split(' ');
const two = (value: number) => String(value).padStart(2, '0');
/**
 * Midnight and noon both leave 0, which becomes 12; 14 becomes 2.
 */
const twelve = (hours: number) => hours % 12 || 12;

const number = (
  name: Exclude<keyof Parts, 'isAfternoon'>,
  pattern: string,
  write: (date: Date) => string | number,
): Letter => ({
  pattern,
  read: (text, parts) => (parts[name] = Number(text)),
  write: (date) => String(write(date)),
});

/**
 * Nine characters are enough for the longest name, September, so a length of 9 keeps every name
 * whole.
 */
const month = (length: number): Letter => ({
  pattern: months.map((name) => name.slice(0, length)).join('|'),
  // The text may be a short or a full name in any case: "mar" first fits March at index 2, which
  // gives month 3.
  read: (text, parts) =>
    (parts.month = 1 + months.findIndex((name) => name.toLowerCase().startsWith(text.toLowerCase()))),
  write: (date) => months[date.getMonth()]!.slice(0, length),
});

export const weekdays = 'Sunday Monday Tuesday Wednesday Thursday Friday Saturday'.split(' ');
/**
 * Without a read, a weekday must be one of the names but has no influence on the date.
 */
const weekday = (length: number): Letter => ({
  pattern: weekdays.map((name) => name.slice(0, length)).join('|'),
  write: (date) => weekdays[date.getDay()]!.slice(0, length),
});

/** The letters of the server's date patterns; every other character stands for itself. */
const letters: Readonly<Record<string, Letter>> = {
  Y: number('year', '\\d{4}', (date) => String(date.getFullYear()).padStart(4, '0')),
  y: {
    pattern: '\\d{2}',
    read: (text, parts) => (parts.year = 2000 + Number(text)),
    write: (date) => two(date.getFullYear() % 100),
  },
  m: number('month', '\\d{2}', (date) => two(date.getMonth() + 1)),
  n: number('month', '\\d{1,2}', (date) => date.getMonth() + 1),
  M: month(3),
  F: month(9),
  d: number('day', '\\d{2}', (date) => two(date.getDate())),
  D: weekday(3),
  l: weekday(9),
  j: number('day', '\\d{1,2}', (date) => date.getDate()),
  H: number('hours', '\\d{2}', (date) => two(date.getHours())),
  G: number('hours', '\\d{1,2}', (date) => date.getHours()),
  h: number('hours', '\\d{2}', (date) => two(twelve(date.getHours()))),
  g: number('hours', '\\d{1,2}', (date) => twelve(date.getHours())),
  i: number('minutes', '\\d{2}', (date) => two(date.getMinutes())),
  s: number('seconds', '\\d{2}', (date) => two(date.getSeconds())),
  u: {
    pattern: '\\d+',
    // The digits are a fraction of a second, however many there are: "5" gives 500 and "123456"
    // gives 123.
    read: (text, parts) => (parts.milliseconds = Math.trunc(Number(`0.${text}`) * 1000)),
    write: (date) => String(date.getMilliseconds()).padStart(3, '0'),
  },
  A: {
    pattern: 'AM|PM',
    read: (text, parts) => (parts.isAfternoon = text.toUpperCase() === 'PM'),
    write: (date) => (date.getHours() < 12 ? 'AM' : 'PM'),
  },
  /** The time zone's short name. Days and hours stay as they were written, wherever they are read. */
  T: {
    pattern: '[A-Z]{1,5}',
    // The zone is the last word of a text such as "2:05:00 PM CST".
    write: (date) => date.toLocaleTimeString('en-US', { timeZoneName: 'short' }).split(' ').at(-1)!,
  },
};

interface Reader {
  readonly expression: RegExp;
  readonly letters: readonly Letter[];
}

/**
 * The expressions carry no state from one match to the next, so one reader can serve every call
 * with its pattern.
 */
const readers = new Map<string, Reader>();

function readerOf(pattern: string): Reader {
  let reader = readers.get(pattern);
  if (!reader) {
    // No letter's own expression may contain a capturing group, or the groups would no longer line
    // up with the letters. Punctuation is escaped, so that the point in "H.i" matches only a
    // point.
    const source = pattern
      .split('')
      .map((each) => (letters[each] ? `(${letters[each].pattern})` : each.replace(/[^\w\s]/, '\\$&')))
      .join('');
    const used = pattern.split('').flatMap((each) => letters[each] ?? []);
    readers.set(pattern, (reader = { expression: new RegExp(`^\\s*${source}\\s*$`, 'i'), letters: used }));
  }
  return reader;
}

/** The date in a text; null where the text doesn't match the pattern or names no real day. */
export function parseDate(text: string, pattern: string): Date | null {
  const { expression, letters: used } = readerOf(pattern);
  const found = expression.exec(text);
  if (!found) return null;
  // What the pattern doesn't name keeps these values: "2 PM" alone means January 1 of this year.
  const parts: Parts = {
    year: new Date().getFullYear(),
    month: 1,
    day: 1,
    hours: 0,
    minutes: 0,
    seconds: 0,
    milliseconds: 0,
  };
  // Group 0 is the whole match, so the first letter has group 1. Letters without a read are passed
  // over but still count.
  used.forEach((letter, index) => letter.read?.(found[index + 1]!, parts));
  const { year, month: number, day, minutes, seconds, milliseconds, isAfternoon } = parts;
  // 12 AM gives 0, 12 PM gives 12 and 2 PM gives 14.
  const hours = isAfternoon === undefined ? parts.hours : (parts.hours % 12) + (isAfternoon ? 12 : 0);
  // Date would carry these over, 9:75 to 10:15, and the check of the day below wouldn't notice.
  if (hours > 23 || minutes > 59 || seconds > 59) return null;
  const date = new Date(2000, 0, 1, hours, minutes, seconds, milliseconds);
  // The constructor takes the year 1 for 1901.
  date.setFullYear(year, number - 1, day);
  // A day that doesn't exist rolls on: February 30, 2026 becomes March 2, so the month differs and
  // the answer is null.
  return date.getMonth() === number - 1 && date.getDate() === day ? date : null;
}

/** Whatever text is understood as a date; a bare day is that day in every time zone, and not its midnight in London. */
export function readDate(text: string): Date | null {
  // Only the first attempt sees dashes for slashes; Date gets the text as it came.
  const date = parseDate(text.replaceAll('/', '-'), 'Y-m-d') ?? new Date(text);
  return Number.isNaN(+date) ? null : date;
}

export const writeDate = (date: Date, pattern: string) =>
  pattern
    .split('')
    .map((each) => letters[each]?.write(date) ?? each)
    .join('');

/** "2026-05-31T13:45:12", whose "T" is none of the patterns' letters. */
export const writeMoment = (date: Date) => `${writeDate(date, 'Y-m-d')}T${writeDate(date, 'H:i:s')}`;
