import type { Account } from '../data/common/account';
import { customer } from './operations';

/** Bookmarks an account, or takes its bookmark away; answers whether it has one then. */
export async function changeBookmark(account: Account, isBookmarked: boolean): Promise<boolean> {
  const { TQ_LOC: tqLoc } = account.params;
  const local = { tqLoc, customerNo: account.number };
  const national = { corpLoc: tqLoc, natlAcctNo: account.number };
  const { addBookmarkedNatlAcct, removeBookmarkedNatlAcct } = customer;
  const { addBookmarkedCustomer, removeBookmarkedCustomer } = customer;
  const { success, data } = account.isNational
    ? await (isBookmarked ? removeBookmarkedNatlAcct : addBookmarkedNatlAcct)(national)
    : await (isBookmarked ? removeBookmarkedCustomer : addBookmarkedCustomer)(local);
  if (!success) return isBookmarked;
  return typeof data.bookmarked === 'boolean' ? data.bookmarked : !isBookmarked;
}
