import type { Account } from '../data/common/account';
import { Observable } from '../foundation/events';
import { customer } from './operations';

/** The accounts that somebody has bookmarked: whatever shows one of them listens, so that all say the same. */
class Bookmarks extends Observable {
  declare readonly $events: { changed: [account: Account, isBookmarked: boolean] };

  /** Bookmarks an account, or takes its bookmark away. */
  async toggle(account: Account, isBookmarked: boolean) {
    const { TQ_LOC: tqLoc } = account.params;
    const local = { tqLoc, customerNo: account.number };
    const national = { corpLoc: tqLoc, natlAcctNo: account.number };
    const { addBookmarkedNatlAcct, removeBookmarkedNatlAcct } = customer;
    const { addBookmarkedCustomer, removeBookmarkedCustomer } = customer;
    const { success, data } = account.isNational
      ? await (isBookmarked ? removeBookmarkedNatlAcct : addBookmarkedNatlAcct)(national)
      : await (isBookmarked ? removeBookmarkedCustomer : addBookmarkedCustomer)(local);
    if (!success) return;
    this.fire('changed', account, typeof data.bookmarked === 'boolean' ? data.bookmarked : !isBookmarked);
  }
}

export const bookmarks = new Bookmarks();
