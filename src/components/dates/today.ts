import { Reads } from '../../foundation/reactive';
import { dayOf } from './calendar';

const minute = 60_000;
const reads = new Reads();
let known = dayOf(new Date());

function lookAtTheClock() {
  const now = dayOf(new Date());
  if (+now === +known) return;
  known = now;
  reads.changed('day');
}

setInterval(lookAtTheClock, minute);
// Timers stand still while the device sleeps.
globalThis.document?.addEventListener('visibilitychange', lookAtTheClock);

/** The day that it is; a binding that asks is worked out again when the next one begins. */
export function today(): Date {
  reads.read('day');
  return dayOf(new Date());
}

/** Whether the day of a date is over; false without one. */
export const isOver = (date: Date | null) => !!date && today() > dayOf(date);
