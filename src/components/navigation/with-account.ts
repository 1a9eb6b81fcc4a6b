import { user } from '../../data/session/current';
import type { Component } from '../../foundation/component';
import { leavePage } from './go-back';

/** What stands on the page is about the account for which a customer acts: it ends when they act for another. */
export function leaveWithAccount(page: Component) {
  const { customerNo } = user;
  page.follow(
    () => user.customerNo,
    (now) => {
      if (customerNo && now && now !== customerNo) void leavePage(page);
    },
  );
}
