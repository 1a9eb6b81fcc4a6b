import { parseDate, weekdays } from '../../foundation/date-pattern';

/** As the server writes them: a clock time, "CLOSED", "NOT AVAILABLE", "0" or nothing. */
export interface DayHours {
  readonly day: string;
  readonly open: string;
  readonly close: string;
}

/** The server's members "sunOpen", "sunClose" and so on as a week that begins with Sunday. */
export const weekOf = (hours: Readonly<Record<string, string>> | null | undefined): readonly DayHours[] =>
  weekdays.map((day) => {
    const name = day.slice(0, 3).toLowerCase();
    return { day, open: hours?.[`${name}Open`] ?? '', close: hours?.[`${name}Close`] ?? '' };
  });

const unknown = 'NOT AVAILABLE';

/** Whether the company knows when the branch is open. */
export const areKnown = (week: readonly DayHours[]) => week[1]!.open !== unknown;

/** What people read for a day. */
export function textOf({ open, close }: DayHours) {
  if (!open || open === 'CLOSED') return 'Closed';
  return open === unknown ? 'Unavailable' : `${open} - ${close}`;
}

/** How far the clocks of a place are ahead of those of Greenwich, in seconds; the second is null where nobody knows it. */
export interface Zone {
  readonly standard: number;
  readonly summerTime: number | null;
}

/** By how much this device's own clock is ahead of its standard time. */
function summerTimeHere(now: Date) {
  const offsets = [0, 6].map((month) => new Date(now.getFullYear(), month, 1).getTimezoneOffset());
  return (Math.max(...offsets) - now.getTimezoneOffset()) * 60;
}

function minutesOf(clock: string): number | null {
  const time = ['g:i A', 'G:i', 'g A'].map((pattern) => parseDate(clock.trim(), pattern)).find(Boolean);
  return time ? time.getHours() * 60 + time.getMinutes() : null;
}

/** Whether a branch is open at a moment, with that day's hours there; null where its hours don't tell. */
export function openingAt(week: readonly DayHours[], now: Date, { standard, summerTime }: Zone) {
  // Its UTC members are what the branch's clock shows.
  const there = new Date(now.getTime() + (standard + (summerTime ?? summerTimeHere(now))) * 1000);
  const today = week[there.getUTCDay()]!;
  const { open, close } = today;
  if (!open || !close || open === '0' || close === '0' || open === unknown) return null;
  if (open === 'CLOSED') return { isOpen: false, today };
  const [from, to] = [minutesOf(open), minutesOf(close)];
  if (from === null || to === null) return null;
  const minute = there.getUTCHours() * 60 + there.getUTCMinutes();
  return { isOpen: from <= minute && minute <= to, today };
}
