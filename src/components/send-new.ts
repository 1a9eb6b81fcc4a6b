import { DataRecord } from '../data/record';
import { ERROR_ABORTED } from '../data/request/error-codes';
import { unanswered } from '../data/request/failure-message';
import { notice } from '../data/request/notice';
import type { Operation } from '../data/request/operation';
import type { Failure, Outcome, Success } from '../data/request/outcome';
import { failure } from '../data/request/read-reply';
import type { Asked, RequestOptions } from '../data/request/request';
import type { NewOptions } from '../data/request/service';
import { sessionLink } from '../data/request/session-link';
import { uncovered } from '../data/request/view-mask';
import { quiet, silent } from '../data/session/silent';
import { temporary } from '../device/temporary';

export const tellUnanswered = (what: string) => notice.alert(unanswered(what));

/** What the reply would have said; undefined when it isn't there, null when nobody knows. */
type Find<Reply = unknown> = (options: RequestOptions) => Promise<Reply | null | undefined>;

/**
 * Whoever sends it again waits for this, and signs in again if need be. What is sent depends on it: an empty answer
 * doesn't say that nothing is there.
 */
const looking: RequestOptions = { ...quiet, isRead: false };
/** So soon after a failure people are told of it: nothing is waited for, neither a slow server nor a sign-in. */
const quickly: RequestOptions = { ...silent, isRead: false, timeout: 10_000 };

/** What may be there already, as its answer was lost. */
interface Unheard {
  /** By whom it was sent, for which account, and all that was said of it. */
  readonly key: string;
  readonly operation: string;
  readonly draft: object;
  readonly find: Find;
  /** Until when the server may still be at it: what isn't there yet can come. */
  readonly open: number;
}

/** So many times as long as the answer was awaited, the server may go on working: a broken line doesn't make it slow. */
const LONGER = 4;

const GATEWAY_TIMEOUT = 504;

const unheard = new Set<Unheard>();

/** To be called for what was sent without an answer before the application was started anew. */
export const recallSent = (draft: object, { name }: Operation) =>
  void unheard.add({ key: '', operation: name, draft, find: async () => null, open: 0 });

const keyOf = ({ operation, params, options, person, actsFor }: Asked) =>
  JSON.stringify(
    [person, operation.ofAccount && actsFor, operation.name, params, options.formData],
    (_name, value) => {
      // Not `File`, in whose place a device's file plugin puts a type of its own.
      if (!(value instanceof Blob)) return value;
      const { name, size, lastModified } = value as File;
      return [name, size, lastModified];
    },
  );

const mayRepeat = (what: string, hasArrived: boolean, isSame = false) =>
  uncovered(() =>
    notice.confirm({
      title: 'Send Again?',
      message: hasArrived
        ? `The ${what} that you sent before has arrived${isSame ? '' : ', without what you have changed since'}. Would you like to send another one?`
        : `The ${what} that you sent before may have arrived. Would you like to send it again?`,
    }),
  );

/**
 * Sends something new, which may be there also without an answer. `find` looks for it at the server, where that can be
 * told. Otherwise people read that it may have arrived, and are asked before it is sent again: that is, the same, or
 * whatever has become of `draft`, such as the record that they edit.
 */
export async function sendNew<Reply>(
  what: string,
  draft: object,
  send: (options: NewOptions) => Promise<Outcome<Reply>>,
  find: Find<Reply> = async () => null,
): Promise<Outcome<Reply>> {
  let [key, operation] = ['', ''];
  const before = () =>
    [...unheard].find((each) => each.key === key || (each.draft === draft && each.operation === operation));
  const arrived = (facts: object, data: unknown) =>
    ({ ...facts, success: true, fate: 'done', code: null, errors: null, data }) as Success<Reply>;
  const instead = async (asked: Asked): Promise<Outcome | null> => {
    [key, operation] = [keyOf(asked), asked.operation.name];
    const sent = before();
    if (!sent) return null;
    // Whoever begins anew means none of those that they know by then.
    const look = sent.draft === draft ? sent.find : find;
    let found = await look(looking);
    // Whoever leaves in place of signing in again sends nothing, and whoever comes next isn't asked.
    if (asked.person !== null && sessionLink().person !== asked.person) return null;
    if (found === undefined && Date.now() < sent.open) {
      if (!(await mayRepeat(what, false))) return failure(asked, ERROR_ABORTED);
      // It may have come while they read that.
      found = (await look(looking)) ?? undefined;
    }
    if (found && sent.key === key) {
      // Whoever writes it anew may have seen that it is there, and mean another one alike. A file is only chosen again.
      const isWrittenAnew = draft instanceof DataRecord && sent.draft !== draft;
      if (isWrittenAnew && (await mayRepeat(what, true, true))) return null;
      return arrived({ response: null, params: asked.params }, found) as Outcome;
    }
    return found === undefined || (await mayRepeat(what, !!found)) ? null : failure(asked, ERROR_ABORTED);
  };
  const forget = () => {
    for (let sent = before(); sent; sent = before()) unheard.delete(sent);
  };
  const begun = Date.now();
  const { person } = sessionLink();
  const outcome = await send({ showTimeoutPopup: false, instead });
  // Who has answered is done, even where it went wrong; a gateway only says that it waits no longer.
  const { status = 0 } = outcome.response ?? {};
  const isAnswered = status > 0 && status !== GATEWAY_TIMEOUT;
  if (outcome.fate === 'done') forget();
  if (outcome.fate !== 'unknown') return outcome;
  const broken = Date.now();
  const found = await find(quickly);
  // Where the line broke at once, only this answer tells how slow the server is.
  const waited = (found === undefined ? Date.now() : broken) - begun;
  const open = isAnswered ? 0 : Date.now() + LONGER * waited;
  // That may have waited until its person signs in again, who has left instead.
  if (person !== null && sessionLink().person !== person) return { ...outcome, fate: 'left' } as Failure;
  if (found) {
    forget();
    return arrived(outcome, found);
  }
  // The one before may come still, however soon this one was given up.
  const last = Math.max(open, before()?.open ?? 0);
  forget();
  unheard.add({ key, operation, draft, find, open: last });
  temporary(() => unheard.clear());
  await tellUnanswered(what);
  return outcome;
}

/** Where the server has just said that something isn't there: only a slow one may still be making it. */
export const notThere = async () => undefined;

interface Listed {
  readonly changes: { readonly created: readonly unknown[] };
}

/** Sends a change, to which the new rows of these lists belong that the server lacks by now. */
export const sendChange = <Reply>(
  draft: object,
  lists: readonly Listed[],
  send: (options?: NewOptions) => Promise<Outcome<Reply>>,
) =>
  lists.some(({ changes }) => changes.created.length) ? sendNew('change', draft, send, notThere) : send();
