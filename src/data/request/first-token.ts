import { ERROR_BAD_SESSION } from './error-codes';
import { parseReply, takeToken } from './read-reply';
import { serverRoots } from './server-roots';
import { sessionLink } from './session-link';
import { send } from './transport';

async function askStatus(): Promise<number | null> {
  const { number, person } = sessionLink();
  const url = `${serverRoots.samRoot}tqMobileLog.checkStatus`;
  const response = await send({ url, method: 'POST', params: {}, timeout: 30_000 });
  if (sessionLink().number !== number) return ERROR_BAD_SESSION;
  if (response.status !== 200) return response.status;
  const reply = parseReply(response);
  takeToken(response, reply);
  return person === null || reply?.user?.logged_in !== false ? null : ERROR_BAD_SESSION;
}

let asking: Promise<number | null> | null = null;

/** A page that was just opened has no token yet: the session's status brings one. Answers what went wrong, or null. */
export function fetchFirstToken(): Promise<number | null> {
  asking ??= askStatus().finally(() => (asking = null));
  return asking;
}

/** Whether a token is refused because the person's session is over, which the server tells only of its status. */
export async function hasLostSession(): Promise<boolean> {
  sessionLink().csrfToken = null;
  return (await fetchFirstToken()) === ERROR_BAD_SESSION;
}
