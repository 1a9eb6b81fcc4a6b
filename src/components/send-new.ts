import { isUnanswered } from '../data/request/error-codes';
import { notice } from '../data/request/notice';
import type { Outcome } from '../data/request/outcome';
import type { ServiceOptions } from '../data/request/service';

export const tellUnanswered = (what: string) =>
  notice.alert({
    title: 'No Answer',
    message: `The server has not answered. The ${what} may have arrived all the same: please check that before you send it again.`,
  });

/** Sends something new, which may be there also without an answer: people read that before they send it again. */
export async function sendNew<Reply>(
  what: string,
  send: (options: ServiceOptions) => Promise<Outcome<Reply>>,
): Promise<Outcome<Reply>> {
  const outcome = await send({ showTimeoutPopup: false });
  if (isUnanswered(outcome)) await tellUnanswered(what);
  return outcome;
}
