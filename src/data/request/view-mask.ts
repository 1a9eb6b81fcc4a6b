import { notice } from './notice';

const holds = new Set<symbol>();

/** Covers the view until the last one who holds the mask lets go; answers how to let go. */
export function holdMask(text?: string) {
  const hold = Symbol('mask');
  if (!holds.size) notice.mask(text);
  holds.add(hold);
  return () => {
    if (holds.delete(hold) && !holds.size) notice.unmask();
  };
}

/** Uncovers the view at once, whoever had it covered. */
export function dropMask() {
  holds.clear();
  notice.unmask();
}
