import { validCodes } from '../code-lists/valid-codes';
import { saveUserCredentials, validateOfflineLogin } from '../local/offline-account';
import { touchId } from '../local/touch-id';
import { linkSession } from '../request/session-link';
import { Session } from './session';
import { SignIn } from './sign-in';
import type { SignInShell } from './sign-in-shell';
import { readVersion } from './version';

/** The one session of the page, its person, and how people sign in and out. */
export const session = new Session();
export const { user } = session;
export const signIn = new SignIn(session);

linkSession(signIn);
signIn.caches = {
  validateOfflineLogin,
  saveUserCredentials,
  checkIfCached: (userName, password) => touchId.checkIfCached(userName, password),
};

/** Once, when the application starts: whoever was signed in before a reload goes on. */
export async function startSession(shell: SignInShell) {
  signIn.shell = shell;
  void readVersion().then((version) => {
    session.version = version;
  });
  await signIn.restoreUser();
  void validCodes.refreshUsed();
}
