import { user } from '../../data/session/current';
import { router } from '../../foundation/router';

const key = 'trailBeside';

/** The address of a page beside a list, and those of the list and of the pages below it. */
export interface KeptTrail {
  readonly page: string;
  readonly before: readonly string[];
  /** Whose pages they are; a guest's are nobody's. */
  readonly owner: string | null;
}

/** Remembers for a reload beside which list and on which pages the one that is seen stands. */
export function keepTrail(list: string | null, below: readonly (string | null)[]) {
  const page = router.hash;
  // An address that goes on from the list's brings that along.
  const before = [list && page.startsWith(list) ? null : list, ...below].filter(
    (each) => each && each !== page,
  );
  if (before.length) sessionStorage.setItem(key, JSON.stringify({ page, before, owner: user.userId }));
}

function read(): KeptTrail | null {
  try {
    return JSON.parse(sessionStorage.getItem(key) ?? 'null');
  } catch {
    return null;
  }
}

/** Null when the person has come to another page since. */
export function takeKeptTrail(): KeptTrail | null {
  const kept = read();
  sessionStorage.removeItem(key);
  return kept && location.hash === `#${kept.page}` ? kept : null;
}
