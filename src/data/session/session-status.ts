import { ERROR_BAD_SESSION, Refusal } from '../request/error-codes';
import type { AnyReply } from '../request/operation';
import type { Outcome } from '../request/outcome';
import { request, type RequestOptions } from '../request/request';
import { sessionLink } from '../request/session-link';
import { idleTime } from './inactivity-timer';
import * as server from './operations';
import { leaveSession } from './session-cookie';
import { whileRestoring } from './silent';
import { tabs } from './tabs';

/** Succeeds only while the server knows the expected session. */
export function askStatus(isExpected: (sessionId: string) => boolean, options: RequestOptions) {
  const complete = (reply: AnyReply) => {
    if (!reply.sessionId || !isExpected(reply.sessionId)) throw new Refusal(ERROR_BAD_SESSION);
    return reply;
  };
  return request({ ...server.checkStatus, complete }, {}, options);
}

/** A page that is being left ends its requests, too: that is no answer, and is kept back unless the page stays. */
async function whileHere<T>(ask: () => Promise<T>): Promise<T> {
  let isLeaving = false;
  const leave = () => void (isLeaving = true);
  for (const event of leavings) globalThis.addEventListener?.(event, leave);
  const answer = await ask();
  for (const event of leavings) globalThis.removeEventListener?.(event, leave);
  if (isLeaving) await new Promise((resolve) => setTimeout(resolve, 10_000));
  return answer;
}

const leavings = ['beforeunload', 'pagehide'];

/**
 * Whether somebody whom the browser has kept goes on, and in which session. Without an answer they do while they were
 * there a moment ago; later it may be somebody else who opens the page.
 */
export async function askForKept(isExpected: (sessionId: string) => boolean) {
  const { number } = sessionLink();
  const isRecent = tabs.wasUsedWithin(idleTime);
  const outcome = await whileHere(() => askStatus(isExpected, whileRestoring));
  if (outcome.success) return { goesOn: true, sessionId: outcome.data.sessionId };
  const isOpen = !hasEnded(outcome);
  if (isOpen && !isRecent && sessionLink().number === number) leaveSession();
  return { goesOn: isOpen && isRecent };
}

/** What can't be read, such as the sign-in page of a hotel, says nothing of the session. */
const hasEnded = ({ success, fate, response }: Outcome) =>
  !success && fate !== 'unknown' && response?.status === 200;
