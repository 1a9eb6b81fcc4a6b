import { create } from '../../foundation/component';
import { alert, confirm, type Message } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import type { Outcome } from '../../data/request/outcome';
import { pages } from '../../components/pages';
import { signIn, user } from '../../data/session/current';
import { afterSignIn } from '../after-sign-in';
import { ChangePassword } from './change-password-page';
import { ForgotUsernamePassword } from './forgot-page';
import { account, generalFailure, hasAnswered, hasSucceeded } from './operations';
import { isOpen, isSigningIn, leaveSignInPage, returnToSignInPage, showSignInPage } from './sign-in-pages';
import { Login } from './sign-in-page';

/** Whoever taps "Login" there may have been about to sign in when the connection went. */
const isBehindOfflinePanel = () => !!document.querySelector('.nodataconnection[open]');

/** The same button opens and closes it. */
export async function toggleSignIn() {
  if (isOpen(Login) && isBehindOfflinePanel()) return;
  if (isOpen(Login)) await leaveSignInPage();
  else if (await returnToSignInPage(Login)) return;
  else if (screen.isPhone || !user.isLoggedIn) {
    if (!isSigningIn()) {
      if (!(await pages.mayEndAll())) return afterSignIn.left();
      afterSignIn.returnTo(router.passedLink ?? router.view?.visibleRoute ?? null);
    }
    const page = create(Login);
    // A link takes the place of the panel, which ends only once it has slid out.
    page.on('end', () => isSigningIn() || afterSignIn.left());
    await showSignInPage(page, { animation: 'down' });
  }
}

/** What people have begun to order and leave with the session; without its code there is nothing. */
const leftOrder = () => import('../../cart/current').then(({ order }) => order.leftFor).catch(() => '');

export async function offerSignOut(question = 'Are you sure you want to sign out?') {
  const message = `${question} ${await leftOrder()}`.trim();
  const isSure = await confirm({ title: 'Sign Out?', message });
  // Another tab may hold what they have begun.
  if (isSure && (await pages.mayEndAll())) await signIn.logout();
}

export async function openForgotPage() {
  if (!isOpen(ForgotUsernamePassword)) await showSignInPage(create(ForgotUsernamePassword));
}

/** Settles when the person has left the page, with whether they have a new password. */
export async function openChangePassword(
  username: string,
  proveAgain: (() => Promise<boolean>) | null = null,
) {
  const page = create(ChangePassword, { username, enterOldPw: !proveAgain, proveAgain });
  const left = new Promise<boolean>((resolve) => page.on('end', () => resolve(page.hasNewPassword)));
  await showSignInPage(page);
  return left;
}

const error = (message: string): Message => ({ title: 'Error', message });

/** Why a link doesn't lead to a new password; null where the server wants nothing said. */
const complaints: Readonly<Record<string, Message | null>> = {
  failureCodeUserNotFound: {
    title: 'Notice',
    message: 'An account could not be found using the details you provided.',
  },
  TokenError: error('The password reset verification token is invalid.'),
  5: null,
  6: null,
};

function getErrorMessage(outcome: Outcome): Message | null {
  if (!hasAnswered(outcome)) return error(generalFailure);
  const reason = outcome.data?.error;
  if (!reason) return error('An error occurred during the password token verification process.');
  return Object.hasOwn(complaints, reason) ? complaints[reason]! : error(generalFailure);
}

async function renewForgotten(userName: string, proveAgain: () => Promise<boolean>) {
  const isChanged = await openChangePassword(userName, proveAgain);
  const other = user.isLoggedIn && user.userName?.toUpperCase();
  if (!isChanged || !other || other === userName.toUpperCase()) return;
  // They take themselves for signed in, and would order in the name of whoever is.
  await offerSignOut(`${other} is still signed in here. Would you like to sign out, and go on as yourself?`);
}

/** The link of a mail: whoever holds it may set a new password for the user whom the server names. */
export async function followResetLink(language: string, token: string) {
  const follow = () => account.verifyForgotPasswordToken(language, token);
  const outcome = await follow();
  const userName = outcome.data?.tokenMROUserId;
  if (hasSucceeded(outcome) && userName) {
    void renewForgotten(userName, async () => hasSucceeded(await follow()));
    return;
  }
  const complaint = getErrorMessage(outcome);
  if (complaint) await alert(complaint);
}
