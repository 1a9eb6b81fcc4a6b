import { deleteCookie } from '../../foundation/cookies';

/** The server then begins a new session. */
export function dropSessionCookie() {
  if (typeof document !== 'undefined') deleteCookie('JSESSIONID');
}
