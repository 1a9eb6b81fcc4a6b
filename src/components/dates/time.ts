const steps = [60, 30, 20, 15, 10, 5, 1];

/** The largest step of minutes that the sheet knows and that isn't above the given one. */
export const stepOf = (given: number) => steps.find((step) => step <= given) ?? 1;

/** Down to a multiple of the step, without seconds. */
export function onStep(date: Date, step: number): Date {
  const time = new Date(date);
  time.setMinutes(date.getMinutes() - (date.getMinutes() % step), 0, 0);
  return time;
}

export interface Slots {
  readonly hours: number;
  readonly minutes: number;
  readonly ampm: '' | 'AM' | 'PM';
}

export function slotsOf(date: Date, step: number, isTwelveHour: boolean): Slots {
  const hours = date.getHours();
  const minutes = onStep(date, step).getMinutes();
  if (!isTwelveHour) return { hours, minutes, ampm: '' };
  return { hours: hours % 12 || 12, minutes, ampm: hours < 12 ? 'AM' : 'PM' };
}

/** Today at the chosen time. */
export function timeOf({ hours, minutes, ampm }: Slots, now = new Date()): Date {
  const hour = ampm ? (hours % 12) + (ampm === 'PM' ? 12 : 0) : hours;
  return new Date(now.getFullYear(), now.getMonth(), now.getDate(), hour, minutes);
}
