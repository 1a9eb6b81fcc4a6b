import type { Panel } from '../foundation/component';
import { trackEvent } from '../foundation/analytics';
import { report } from '../foundation/reactive';
import { router } from '../foundation/router';
import type { SignInShell } from '../data/session/sign-in-shell';
import { showLocationRollup } from './location/location-rollup';
import type { TqMain } from './main/main-view';
import { pageNamed } from './page-named';

/**
 * What happens on the screen when people sign in and out. The account pages are made by their names:
 * "sign_in_dialog", a panel, with `title`, `message` and `userName`; "changepassword", a page, with `username`
 * and `enterOldPw`. Whatever covers the tabs or was slid in over them is left after signing in.
 */
export function signInShell(main: TqMain): SignInShell {
  return {
    openSignInDialog({ signal, ...given }) {
      pageNamed('sign_in_dialog', given).then((made) => {
        const dialog = made as Panel;
        signal.addEventListener('abort', () => dialog.hide());
        if (signal.aborted) dialog.end();
        else dialog.show();
      }, report);
    },
    openChangePassword(username) {
      pageNamed('changepassword', { username, enterOldPw: true }).then((page) => main.cover(page), report);
    },
    leaveSignIn: () => void main.reset(),
    resetMainView: () => void main.reset(),
    showLocation: () => void showLocationRollup(),
    showOfflineWork: () => void router.redirectTo('more', { force: true }),
    trackLogin: (userType) => trackEvent('Login', [userType]),
  };
}
