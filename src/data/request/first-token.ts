import { parseReply, takeToken } from './read-reply';
import { serverRoots } from './server-roots';
import { sessionLink } from './session-link';
import { send } from './transport';

async function askStatus(): Promise<boolean> {
  const { number, person } = sessionLink();
  const url = `${serverRoots.samRoot}tqMobileLog.checkStatus`;
  const response = await send({ url, method: 'POST', params: {}, timeout: 30_000 });
  if (sessionLink().number !== number) return false;
  const reply = parseReply(response);
  takeToken(response, reply);
  return person === null || reply?.user?.logged_in !== false;
}

let asking: Promise<boolean> | null = null;

/**
 * A page that was just opened has no token yet: the session's status brings one. False when the session has ended
 * meanwhile.
 */
export function fetchFirstToken(): Promise<boolean> {
  asking ??= askStatus().finally(() => (asking = null));
  return asking;
}
