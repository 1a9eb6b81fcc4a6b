import { make, register } from '../../foundation/component';
import { route, router } from '../../foundation/router';
import { user } from '../../data/session/current';
import { goToAccount, goToAccountDetails, goToForgotPage, goToSignIn, goToSignOut } from './links';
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

const load = () => import('./open-page');
const isCustomer = () => user.isTqComUser;

router.add(
  route(goToSignIn, { page: async () => (await load()).toggleSignIn }),
  route(goToSignOut, { before: () => user.isLoggedIn, page: async () => (await load()).offerSignOut }),
  route(goToAccount, { before: isCustomer, page: () => make('management') }),
  route(goToAccountDetails, { before: isCustomer, page: () => make('accountdetails') }),
  route(goToForgotPage, { page: async () => (await load()).openForgotPage }),
  route('account/forgot/:language/:token', {
    isSecret: true,
    page: async ({ language, token }) => {
      const { followResetLink } = await load();
      return () => followResetLink(language, token);
    },
  }),
);
