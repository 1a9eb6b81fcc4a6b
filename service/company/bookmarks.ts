import type { Company } from './company.ts';

/** What names an account in a row. */
export interface Marked {
  TQ_LOC: string;
  CUSTOMER_NO?: string;
  NATL_ACCT_NO: string;
}

/** Location and number of the accounts that people have bookmarked, by their sign-in names. */
const bookmarks = (_company: Company) => new Map<string, Set<string>>();

export function bookmarksOf(company: Company, user = ''): Set<string> {
  const all = company.get(bookmarks);
  const own = all.get(user) ?? new Set();
  all.set(user, own);
  return own;
}

/** National accounts have no customer number, and are known under several locations. */
export const bookmarkKey = ({ TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO }: Marked) =>
  CUSTOMER_NO ? `${TQ_LOC} ${CUSTOMER_NO}` : `national ${NATL_ACCT_NO}`;
