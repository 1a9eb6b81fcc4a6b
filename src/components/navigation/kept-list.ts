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

export function takeKeptList(): KeptList | null {
  const text = sessionStorage.getItem(key);
  sessionStorage.removeItem(key);
  return text ? JSON.parse(text) : null;
}
