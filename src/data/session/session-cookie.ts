import { deleteCookie, getCookie, setPageCookie } from '../../foundation/cookies';
import { sessionLink } from '../request/session-link';

const name = 'JSESSIONID';
const hasCookies = () => typeof document !== 'undefined';

/** The server then begins a new session. */
export function dropSessionCookie() {
  if (hasCookies()) deleteCookie(name);
}

/** A session that the server may still hold open must not serve the guest who comes next. */
export function leaveSession() {
  dropSessionCookie();
  sessionLink().csrfToken = null;
}

/** Answers how to go back to the session that the browser has now: other tabs work in it. */
export function keepSession(): () => void {
  const id = hasCookies() ? getCookie(name) : '';
  const { csrfToken } = sessionLink();
  return () => {
    if (!id) return;
    setPageCookie(name, id);
    sessionLink().csrfToken = csrfToken;
  };
}
