import { router } from '../../foundation/router';

const key = 'listBeside';

/** The addresses of a page and of the list beside which it stood. */
export interface KeptList {
  readonly page: string;
  readonly list: string;
}

/** Remembers for a reload beside which list the page that is seen stands, unless its address goes on from the list's. */
export function keepList(list: string) {
  const page = router.hash;
  if (!page.startsWith(list)) sessionStorage.setItem(key, JSON.stringify({ page, list } satisfies KeptList));
}

/** Null when the person has come to another page since. */
export function takeKeptList(): KeptList | null {
  const kept: KeptList | null = JSON.parse(sessionStorage.getItem(key) ?? 'null');
  sessionStorage.removeItem(key);
  return kept && location.hash === `#${kept.page}` ? kept : null;
}
