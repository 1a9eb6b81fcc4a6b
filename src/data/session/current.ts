import { device } from '../../device/device';
import { whenIdle } from '../../foundation/idle';
import { report } from '../../foundation/reactive';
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
// The local database comes when it is first needed.
const accounts = () => import('../local/offline-account');
signIn.caches = {
  validateOfflineLogin: async (...login) => (await accounts()).validateOfflineLogin(...login),
  saveUserCredentials: async (account) => (await accounts()).saveUserCredentials(account),
  checkIfCached: async (...login) => (await import('../local/touch-id')).touchId.checkIfCached(...login),
};

/** Once, when the application starts: whoever was signed in before a reload goes on. */
export async function startSession(shell: SignInShell) {
  signIn.shell = shell;
  // Also when the page has slept or comes back from the browser's memory.
  for (const event of ['storage', 'pageshow', 'focus', 'visibilitychange'])
    addEventListener(event, () => {
      signIn.timer.look();
      signIn.otherTabs.follow();
    });
  if (device.isNative) signIn.last = new (await import('./left-session')).LeftSession(session);
  await signIn.restoreUser();
  void readWhatCanWait().catch(report);
}

async function readWhatCanWait() {
  await whenIdle();
  const { validCodes } = await import('../code-lists/valid-codes');
  void validCodes.refreshUsed();
  session.version = await readVersion();
}
