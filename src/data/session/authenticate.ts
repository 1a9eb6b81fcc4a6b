import { device } from '../../device/device';
import { USER } from '../constants';
import { notice } from '../request/notice';
import { sessionLink } from '../request/session-link';
import { uncovered } from '../request/view-mask';
import { authentication } from '../services/authentication';
import { LOGIN_ERRORS } from './login-failure';
import { dropSessionCookie, keepSession } from './session-cookie';
import type { SignInReply } from './sign-in-reply';
import type { LastSession } from './sign-in-shell';
import { silent } from './silent';
import { userFrom } from './user-records';

export interface Credentials {
  readonly userName: string;
  readonly password: string;
}

export interface Accepted extends Credentials {
  readonly reply: SignInReply;
}

export interface Refused {
  readonly code: number;
  /** No answer could be read: the server may have signed them in. */
  readonly isUnclear: boolean;
}

/** The password behind the fingerprint is out of date; null when the person doesn't tell the new one. */
async function askForNewPassword() {
  let password: string | null = '';
  while (password === '')
    password = await notice.prompt({
      title: 'Alert',
      message: 'Enter your current LAN password to synchronize TouchID',
      placeholder: 'Password',
      isPassword: true,
    });
  return password;
}

async function ask(given: Credentials, fromTouchId: boolean): Promise<Accepted | Refused | null> {
  const goBack = keepSession();
  dropSessionCookie();
  // The browser may have the new session's cookie by then, but the page that is loaded anew is a guest's.
  const leave = () => {
    dropSessionCookie();
    goBack();
  };
  globalThis.addEventListener?.('pagehide', leave);
  const params = { username: given.userName, password: given.password };
  const outcome = await authentication.login(params, silent);
  globalThis.removeEventListener?.('pagehide', leave);
  if (outcome.success && userFrom(outcome.data).type !== USER.GUEST) return { ...given, reply: outcome.data };
  goBack();
  const code = outcome.code ?? LOGIN_ERRORS.OTHER;
  if (code !== LOGIN_ERRORS.INVALID_CREDENTIALS || !fromTouchId)
    return { code, isUnclear: outcome.fate === 'unknown' };
  const password = await uncovered(askForNewPassword);
  return password === null ? null : ask({ ...given, password }, true);
}

const canWorkOffline = async () =>
  device.isNative && (await import('../local/offline-account')).getOfflineStatus();

/** Asks the server whether it knows the person; null when they gave up. */
export async function authenticate(given: Credentials, fromTouchId: boolean, last: LastSession | null) {
  const begins = sessionLink().person === null && !last?.isOpen;
  // The application may be ended before the answer comes.
  if (begins) last?.doubt();
  const answer = await ask(given, fromTouchId);
  const isRefused = !answer || ('code' in answer && !answer.isUnclear);
  if (begins && isRefused) last?.note();
  // Also where a hotel's network answers with its own page.
  const isUnheard = !!answer && 'code' in answer && answer.isUnclear;
  return isUnheard && (await canWorkOffline()) ? { ...answer, code: LOGIN_ERRORS.CUT_OFF } : answer;
}
