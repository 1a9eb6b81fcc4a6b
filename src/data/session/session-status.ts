import { ERROR_BAD_SESSION, Refusal } from '../request/error-codes';
import type { AnyReply } from '../request/operation';
import type { Outcome } from '../request/outcome';
import { request, type RequestOptions } from '../request/request';
import * as server from './operations';

/** Succeeds only while the server knows the expected session. */
export function askStatus(isExpected: (sessionId: string) => boolean, options: RequestOptions) {
  const complete = (reply: AnyReply) => {
    if (!reply.sessionId || !isExpected(reply.sessionId)) throw new Refusal(ERROR_BAD_SESSION);
    return reply;
  };
  return request({ ...server.checkStatus, complete }, {}, options);
}

/** What can't be read, such as the sign-in page of a hotel, says nothing of the session. */
export const hasEnded = ({ success, fate, response }: Outcome) =>
  !success && fate !== 'unknown' && response?.status === 200;
