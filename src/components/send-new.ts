import { ERROR_TIMEOUT } from '../data/request/error-codes';
import { notice } from '../data/request/notice';
import type { Outcome } from '../data/request/outcome';
import type { ServiceOptions } from '../data/request/service';

/** A gateway that gave up waiting doesn't know either. */
const unanswered: readonly number[] = [ERROR_TIMEOUT, 502, 504];

/** It may have arrived all the same. */
export const isUnanswered = ({ code }: { readonly code?: number | null }) =>
  code != null && unanswered.includes(code);

/** Sends something new, which may be there also without an answer: people read that before they send it again. */
export async function sendNew<Reply>(
  what: string,
  send: (options: ServiceOptions) => Promise<Outcome<Reply>>,
): Promise<Outcome<Reply>> {
  const outcome = await send({ showTimeoutPopup: false });
  if (isUnanswered(outcome))
    await notice.alert({
      title: 'No Answer',
      message: `The server has not answered. The ${what} may have arrived all the same: please check that before you save it again.`,
    });
  return outcome;
}
