import { trackEvent } from '../foundation/analytics';
import { leaveTrays } from '../foundation/component';
import { takeBackQuestions } from '../foundation/controls';
import { report } from '../foundation/reactive';
import { router } from '../foundation/router';
import { signIn } from '../data/session/current';
import type { SignInShell } from '../data/session/sign-in-shell';
import type { TqMain } from './main/main-view';

/**
 * What happens on the screen when people sign in and out. Whatever covers the tabs or was slid in over them is
 * left after signing in.
 */
export function signInShell(main: TqMain): SignInShell {
  /** Without the dialog, what waits for the person to sign in again would wait for ever. */
  const giveUp = (error: unknown) => {
    report(error);
    main.openingFailed();
    return signIn.giveUp();
  };
  return {
    openSignInDialog: (dialog) =>
      void import('./account/sign-in-dialog').then((each) => each.openSignInDialog(dialog)).catch(giveUp),
    openChangePassword: (userName) =>
      import('./account/open-page').then((each) => each.openChangePassword(userName)).catch(report),
    leaveSignIn: () => void main.reset(),
    resetMainView() {
      takeBackQuestions();
      void main.reset();
    },
    showLocation: () =>
      void import('./location/location-rollup').then((each) => each.showLocationRollup(), report),
    showOfflineWork() {
      leaveTrays();
      void router.redirectTo('more', { force: true });
    },
    trackLogin: (userType) => trackEvent('Login', [userType]),
  };
}
