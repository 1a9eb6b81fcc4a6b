import { user } from '../../data/session/current';
import type { Component } from '../../foundation/component';
import { leavePage } from './go-back';

/** One value for the account for which a customer acts: another branch may use the same number. */
export const accountKey = () => (user.isTqComUser ? `${user.branchNo} ${user.customerNo}` : null);

/** What stands on the page is about the account for which a customer acts: it ends when they act for another. */
export function leaveWithAccount(page: Component) {
  const account = accountKey();
  page.follow(accountKey, (now) => {
    if (account && now && now !== account) void leavePage(page);
  });
}
