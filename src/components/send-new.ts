import { unanswered } from '../data/request/failure-message';
import { notice } from '../data/request/notice';
import type { Outcome } from '../data/request/outcome';
import type { ServiceOptions } from '../data/request/service';

export const tellUnanswered = (what: string) => notice.alert(unanswered(what));

/** Sends something new, which may be there also without an answer: people read that before they send it again. */
export async function sendNew<Reply>(
  what: string,
  send: (options: ServiceOptions) => Promise<Outcome<Reply>>,
): Promise<Outcome<Reply>> {
  const outcome = await send({ showTimeoutPopup: false });
  if (outcome.fate === 'unknown') await tellUnanswered(what);
  return outcome;
}
