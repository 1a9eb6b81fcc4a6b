import { ERROR_ABORTED } from '../data/request/error-codes';
import { unanswered } from '../data/request/failure-message';
import { notice } from '../data/request/notice';
import type { Outcome, Success } from '../data/request/outcome';
import { failure } from '../data/request/read-reply';
import type { Asked } from '../data/request/request';
import type { ServiceOptions } from '../data/request/service';
import { uncovered } from '../data/request/view-mask';
import { temporary } from '../device/temporary';

export const tellUnanswered = (what: string) => notice.alert(unanswered(what));

/** What may be there already, as its answer was lost: who sent it, and all that was said of it. */
const unheard = new Set<string>();

const keyOf = ({ operation, params, options, person }: Asked) =>
  JSON.stringify([person, operation.name, params, options.formData], (_name, value) =>
    value instanceof File ? [value.name, value.size, value.lastModified] : value,
  );

const mayRepeat = (what: string) =>
  uncovered(() =>
    notice.confirm({
      title: 'Send Again?',
      message: `The ${what} that you sent before may have arrived. Would you like to send it again?`,
    }),
  );

/**
 * Sends something new, which may be there also without an answer. `find` looks for it at the server, where that can be
 * told: it answers what the reply would have said, undefined when it isn't there, and null when nobody knows. Otherwise
 * people read that it may have arrived, and are asked before the same is sent again.
 */
export async function sendNew<Reply>(
  what: string,
  send: (options: ServiceOptions) => Promise<Outcome<Reply>>,
  find: () => Promise<Reply | null | undefined> = async () => null,
): Promise<Outcome<Reply>> {
  let key = '';
  const arrived = (facts: object, data: Reply) =>
    ({ ...facts, success: true, fate: 'done', code: null, errors: null, data }) as Success<Reply>;
  const instead = async (asked: Asked): Promise<Outcome | null> => {
    key = keyOf(asked);
    if (!unheard.has(key)) return null;
    const found = await find();
    if (found) return arrived({ response: null, params: asked.params }, found) as Outcome;
    return found === undefined || (await mayRepeat(what)) ? null : failure(asked, ERROR_ABORTED);
  };
  const outcome = await send({ showTimeoutPopup: false, instead });
  if (outcome.fate === 'done') unheard.delete(key);
  if (outcome.fate !== 'unknown') return outcome;
  const found = await find();
  if (found) return arrived(outcome, found);
  unheard.add(key);
  temporary(() => unheard.delete(key));
  await tellUnanswered(what);
  return outcome;
}
