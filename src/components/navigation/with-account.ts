import { signIn } from '../../data/session/current';
import type { Component } from '../../foundation/component';
import { leavePage } from './leave-page';
import { isChanged, mayEnd } from './unsaved';

/** The account for which a customer acts, for what follows it. */
export const accountKey = () => signIn.actsFor;

/** Whether a customer has gone over to another account. Whoever signs in again may have none meanwhile. */
export const isOtherAccount = (before: string | null, now = accountKey()) =>
  !!before && !!now && now !== before;

const aboutAccount = new Set<Component>();

/** What stands on the page is about the account for which a customer acts: it ends when they act for another. */
export function leaveWithAccount(page: Component) {
  aboutAccount.add(page);
  page.keep(() => aboutAccount.delete(page));
  const account = accountKey();
  page.follow(accountKey, (now) => {
    if (isOtherAccount(account, now)) void leavePage(page);
  });
}

/** Whether somebody has begun to write on such a page. */
export const writesAboutAccount = (page: Component) => aboutAccount.has(page) && isChanged(page);

/** Asks whoever would lose changes on such a page. */
export const mayLeaveAccount = () => mayEnd([...aboutAccount]);
