import { temporary } from '../../device/temporary';
import { notice } from './notice';

/** Somebody who awaits an answer, and so holds the mask; only they let go of it. */
interface Hold {
  /** What is being saved can't be given up. */
  readonly giveUp?: () => void;
  /** For how many questions it leaves the view free. */
  aside: number;
}

const holds = new Set<Hold>();
/** While the person is asked, nobody covers the view. */
let questions = 0;

const isCovered = () => !questions && [...holds].some(({ aside }) => !aside);

function change(step: () => void, text?: string) {
  const before = isCovered();
  step();
  if (isCovered() === before) return;
  if (before) notice.unmask();
  else notice.mask(text);
}

/** Covers the view until the last one who holds the mask lets go, also after an error; answers how to let go. */
export function holdMask(text?: string, giveUp?: () => void) {
  const hold: Hold = { giveUp, aside: 0 };
  change(() => holds.add(hold), text);
  return temporary(() => change(() => holds.delete(hold)));
}

/** Gives up everything that is awaited; false when something is being saved, which goes on. */
export function giveUpWaiting(): boolean {
  const awaited = [...holds].filter(({ aside }) => !aside);
  if (!awaited.every(({ giveUp }) => giveUp)) return false;
  change(() => awaited.forEach((each) => holds.delete(each)));
  for (const { giveUp } of awaited) giveUp!();
  return true;
}

/** Whoever holds the mask leaves the view free for what comes first; answers how to cover it for them again. */
export function standAside(): () => void {
  const those = [...holds];
  const step = (by: number) => change(() => those.forEach((each) => (each.aside += by)));
  step(1);
  return () => step(-1);
}

/** Shows the view while a person is asked, whoever waits for the answer. */
export async function uncovered<T>(ask: () => Promise<T>): Promise<T> {
  change(() => questions++);
  try {
    return await ask();
  } finally {
    change(() => questions--);
  }
}
