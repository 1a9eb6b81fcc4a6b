/*
 * Connects the account links to their pages and puts off loading the pages' code until somebody
 * needs it. Two pages are registered by name, so that make() can build them here and elsewhere;
 * the others are reached through functions of open-page, which is imported when a route is
 * followed. The pages of a customer's own account have a check in front and get a menu beside
 * them.
 */
import { element, make, register } from '../../foundation/component';
import { route, router } from '../../foundation/router';
import {
  goToAccount,
  goToAccountDetails,
  goToForgotPage,
  goToSignIn,
  goToSignOut,
} from '../../components/links';
import { user } from '../../data/session/current';
import type { AccountDetails } from './account-details';
import type { Management } from './account-summary';

// Pages that other packages show too.
register('management', () => import('./account-summary').then((each) => each.Management));
register('accountdetails', () => import('./account-details').then((each) => each.AccountDetails));

declare module '../../foundation/component/registry' {
  interface Types {
    management: Management;
    accountdetails: AccountDetails;
  }
}

/**
 * A module is evaluated once, so later calls get the same one without loading it again.
 */
const load = () => import('./open-page');
const isCustomer = () => user.isTqComUser;

/** The menu that leads to a customer's own pages. */
async function besideMenu() {
  const { InformationView } = await import('../../information/menu/information-view');
  return { beside: element(InformationView) };
}

router.add(
  route(goToSignIn, { page: async () => (await load()).toggleSignIn }),
  route(goToSignOut, { page: async () => (user.isLoggedIn ? (await load()).offerSignOut : null) }),
  route(goToAccount, { before: isCustomer, page: async () => make('management', await besideMenu()) }),
  route(goToAccountDetails, {
    before: isCustomer,
    // A link without "change" gives false here, not undefined.
    page: async ({ change }) => make('accountdetails', { isChanging: !!change, ...(await besideMenu()) }),
  }),
  route(goToForgotPage, { page: async () => (await load()).openForgotPage }),
  route('account/forgot/:language/:token', {
    isSecret: true,
    // The result is a function, as with the other routes that use open-page, but with the language
    // and token of this link bound in.
    page: async ({ language, token }) => {
      const { followResetLink } = await load();
      return () => followResetLink(language, token);
    },
  }),
);
