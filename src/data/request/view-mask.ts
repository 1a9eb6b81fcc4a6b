import { notice } from './notice';

/** Who holds the mask, and how each is given up; what is being saved can't be. */
const holds = new Map<symbol, (() => void) | undefined>();

/** Covers the view until the last one who holds the mask lets go; answers how to let go. */
export function holdMask(text?: string, giveUp?: () => void) {
  const hold = Symbol('mask');
  if (!holds.size) notice.mask(text);
  holds.set(hold, giveUp);
  return () => {
    if (holds.delete(hold) && !holds.size) notice.unmask();
  };
}

/** Gives up everything that is awaited; false when something is being saved, which goes on. */
export function giveUpWaiting(): boolean {
  const ways = [...holds.values()];
  if (!ways.every((giveUp) => giveUp)) return false;
  dropMask();
  for (const giveUp of ways) giveUp!();
  return true;
}

/** Uncovers the view at once, whoever had it covered. */
export function dropMask() {
  holds.clear();
  notice.unmask();
}

/** Shows the view while a person is asked, whoever waits for the answer. */
export async function uncovered<T>(ask: () => Promise<T>): Promise<T> {
  notice.unmask();
  try {
    return await ask();
  } finally {
    if (holds.size) notice.mask();
  }
}
