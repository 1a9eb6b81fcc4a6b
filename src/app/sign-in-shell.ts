import { leaveTrays } from '../foundation/component';
import { hidePage, pageShown, takeBackQuestions } from '../foundation/controls';
import { report } from '../foundation/reactive';
import { user } from '../data/session/current';
import { prepareSignIn } from '../data/session/sign-in';
import type { SignInShell } from '../data/session/sign-in-shell';
import { goToMore } from '../components/links';
import { afterSignIn } from './after-sign-in';
import type { TqMain } from './main/main-view';
import { returnToPicture } from './missed-picture';
import { untilFetched } from '../foundation/until-fetched';

/** Whoever comes next sees the page by then, whatever still leaves it. */
const longestReset = 1000;

/** Before it is needed: when the server has lost a session, the connection may be gone, too. */
export async function fetchSignInDialog() {
  const [dialog] = await Promise.all([import('./account/sign-in-dialog'), prepareSignIn()]);
  return dialog;
}

/**
 * What happens on the screen when people sign in and out. Whatever covers the tabs or was slid in over them is
 * left after signing in.
 */
export function signInShell(main: TqMain): SignInShell {
  return {
    async openSignInDialog(dialog) {
      const code = await untilFetched(fetchSignInDialog, () => !dialog.signal.aborted);
      if (!dialog.signal.aborted) await code?.openSignInDialog(dialog);
    },
    hidePage,
    openChangePassword: (userName) =>
      import('./account/open-page').then((each) => each.openChangePassword(userName)),
    async leaveSignIn() {
      await main.reset();
      await afterSignIn.goOn(main.getTabPanel()!.tabs);
      returnToPicture();
    },
    resetMainView() {
      takeBackQuestions();
      const showPage = pageShown() ? hidePage() : () => {};
      const late = new Promise((show) => setTimeout(show, longestReset));
      void Promise.race([main.reset(), late]).finally(showPage);
    },
    showLocation() {
      const { person } = user;
      void import('./location/location-rollup').then((each) => each.showLocationRollup(person));
    },
    showOfflineWork() {
      leaveTrays();
      void goToMore({}, { force: true }).then(returnToPicture);
    },
    trackLogin: (userType) =>
      void import('../foundation/analytics').then((each) => each.trackEvent('Login', [userType]), report),
  };
}
