import { changes } from '../changes';
import { findMissingParams, joinRequirements, type Requirements } from '../required-params';
import {
  ERROR_ABORTED,
  ERROR_BAD_CSRF,
  ERROR_BAD_SESSION,
  ERROR_INSUFFICIENT_ACCESS,
  ERROR_MISSING_PARAMS,
  ERROR_NO_CONNECTION,
  ERROR_TIMEOUT,
} from './error-codes';
import { defaultTexts, definedOnly, type FailureTexts } from './failure-message';
import { fetchFirstToken, hasLostSession } from './first-token';
import type { Operation, ReplyOf, Values } from './operation';
import type { Failure, Outcome } from './outcome';
import { failure, outcomeOf, parseReply, takeToken, TOKEN } from './read-reply';
import { requestQueue } from './request-queue';
import { serverRoots } from './server-roots';
import { sessionLink } from './session-link';
import { showFailure } from './show-failure';
import { send } from './transport';
import { holdMask } from './view-mask';

export const TIMEOUT = 30_000;

/** Something that can cover itself while it waits. */
export interface Maskable {
  mask(text?: string): void;
  unmask(): void;
}

export interface RequestOptions extends FailureTexts {
  /** Covers the whole view (the default), one component, or nothing. */
  readonly mask?: boolean | Maskable;
  readonly timeout?: number;
  /** Names required beyond the operation's own. */
  readonly requiredParams?: Requirements;
  readonly signal?: AbortSignal;
  /** A multipart body, for files. */
  readonly formData?: FormData | Values;
  /** Asks for bytes, which are saved as a file unless `downloadFiles` is false. */
  readonly binary?: boolean;
  readonly downloadFiles?: boolean;
  /** "NONE" keeps the reply's text as it is. */
  readonly parseFunction?: 'NONE' | ((text: string) => unknown);
  readonly method?: 'POST' | 'GET';
  /** The operation's name is an address of its own, not one of the service. */
  readonly isAddress?: boolean;
  /** Leaves once nobody signs in or out any more, also where it is silent otherwise. */
  readonly waits?: boolean;
  /** Its answer serves whoever is signed in by then. */
  readonly isForAnybody?: boolean;
  /** Comes before it is sent, while the page is covered: an outcome takes the place of asking the server. */
  readonly instead?: (asked: Asked) => Promise<Outcome | null>;
}

/** A request on its way. */
export interface Asked {
  readonly operation: Operation;
  readonly params: Values;
  readonly options: RequestOptions;
  /** Its place among all requests. */
  readonly order: number;
  /** For whom it was made. */
  readonly person: number | null;
  /** The same for which of their accounts. */
  readonly actsFor: string | null;
  /** Aborts when nobody waits for the answer any more. */
  readonly signal: AbortSignal;
}

let made = 0;

function refusal(asked: Asked): Failure | null {
  const { operation, params, options } = asked;
  const { rights, allRights, required } = operation;
  if (rights && !sessionLink().userHasAccess(rights, allRights))
    return failure(asked, ERROR_INSUFFICIENT_ACCESS, { errors: { reason: 'Insufficient Access' } });
  const missing = findMissingParams(params, joinRequirements(required, options.requiredParams));
  if (missing) return failure(asked, ERROR_MISSING_PARAMS, { missing });
  return sessionLink().isOnline ? null : failure(asked, ERROR_NO_CONNECTION);
}

/** Covers what an option names; answers how to uncover it. */
export function cover(mask: RequestOptions['mask'], giveUp?: () => void) {
  if (mask === false) return () => {};
  if (mask === undefined || mask === true) return holdMask(undefined, giveUp);
  mask.mask();
  return () => mask.unmask();
}

async function sendOnce(asked: Asked): Promise<Outcome> {
  const { operation, params, options } = asked;
  const session = sessionLink();
  const tokenError = operation.token && !session.csrfToken ? await fetchFirstToken() : null;
  if (tokenError !== null) return failure(asked, tokenError);
  const { number: sentIn, csrfToken } = session;
  const response = await send({
    url: options.isAddress ? operation.name : serverRoots.samRoot + operation.name,
    method: options.method ?? 'POST',
    params: operation.token ? { ...params, [TOKEN]: csrfToken } : params,
    formData: options.formData,
    timeout: options.timeout ?? TIMEOUT,
    signal: asked.signal,
    isRead: options.isForAnybody,
    binary: options.binary,
  });
  const reply = parseReply(response);
  // A late answer of an earlier session brings a token that serves nobody.
  if (!options.isForAnybody && session.number === sentIn) takeToken(response, reply);
  const outcome = outcomeOf(asked, response, reply);
  // Guests have nobody else who renews it: the next request asks for another one.
  if (outcome.code === ERROR_BAD_CSRF && session.csrfToken === csrfToken) session.csrfToken = null;
  return outcome;
}

/** A guest had asked when somebody began to sign in: where that fails, they go on waiting for it. */
const isGivenUp = ({ person, options, signal }: Asked, { code }: Outcome) =>
  person === null && options.isRead && code === ERROR_ABORTED && !signal.aborted;

/** Sends a request, again if need be once the person has signed in again, and answers how it ended. */
async function carry(asked: Asked): Promise<Outcome> {
  const { order, options, signal } = asked;
  const isSilent = options.showExpirePopup === false;
  const changing = isSilent && !options.waits ? null : sessionLink().changing;
  if (changing && (await changing) === false) return failure(asked, ERROR_TIMEOUT);
  // At another location they may not see what they could where they asked; what they save is the server's to refuse.
  const refused = changing && options.isRead ? refusal(asked) : null;
  if (refused) return refused;
  if (isSilent) return sendOnce(asked);
  const { person } = sessionLink();
  let outcome: Outcome = failure(asked, ERROR_BAD_SESSION);
  if (asked.person !== null && asked.person !== person) return outcome;
  // Another tab has chosen another account meanwhile, or signed a guest in.
  if (asked.operation.ofAccount && asked.actsFor !== sessionLink().actsFor) return outcome;
  for (;;) {
    const mustWait = person !== null && requestQueue.isClosed;
    const endTurn = mustWait ? await requestQueue.join({ order, isRead: options.isRead, signal }) : () => {};
    if (!endTurn) {
      if (signal.aborted) return failure(asked, ERROR_ABORTED);
      // Whoever goes on without a connection hears that this wasn't sent.
      const isCutOff = sessionLink().person === person && !sessionLink().isOnline;
      return isCutOff ? failure(asked, ERROR_NO_CONNECTION) : outcome;
    }
    const sentIn = sessionLink().number;
    outcome = await sendOnce(asked);
    endTurn();
    const { code } = outcome;
    const isLost =
      person !== null &&
      (code === ERROR_BAD_SESSION || (code === ERROR_BAD_CSRF && (await hasLostSession())));
    // What was asked for somebody isn't shown to whoever follows them, and may have been done all the same.
    if (person !== null && sessionLink().person !== person)
      return failure(asked, ERROR_BAD_SESSION, {
        fate: outcome.success || outcome.fate === 'unknown' ? 'left' : outcome.fate,
      });
    if (isGivenUp(asked, outcome)) {
      await sessionLink().changing;
      if (sessionLink().person === null) continue;
    }
    if (!isLost) return outcome;
    if (sessionLink().number === sentIn) askToSignIn(options);
  }
}

function askToSignIn({ expireTitle, expireMessage }: RequestOptions) {
  requestQueue.close();
  sessionLink().invalidSession({
    title: expireTitle ?? defaultTexts.expireTitle,
    message: expireMessage ?? defaultTexts.expireMessage,
  });
}

/** Covered from the tap to the last answer, whatever comes between: a second tap does nothing. */
async function carryCovered(asked: Asked, leave: () => void): Promise<Outcome> {
  const { mask, isRead, signal, instead } = asked.options;
  const uncover = cover(mask, isRead ? leave : undefined);
  if (signal?.aborted) leave();
  signal?.addEventListener('abort', leave);
  try {
    return (instead && (await instead(asked))) || (await carry(asked));
  } finally {
    signal?.removeEventListener('abort', leave);
    uncover();
  }
}

/** Asks the server for an operation. The person has been told of a failure unless the options keep it silent. */
export async function request<const Row extends Operation>(
  operation: Row,
  params: Values = {},
  given: RequestOptions = {},
): Promise<Outcome<ReplyOf<Row>>> {
  const options = { isRead: !!operation.shows, ...operation.options, ...definedOnly(given) };
  const allParams = { ...operation.params, ...params };
  const leaving = new AbortController();
  const asked: Asked = {
    operation,
    params: operation.prepare ? operation.prepare(allParams) : allParams,
    options,
    order: ++made,
    person: sessionLink().person,
    actsFor: sessionLink().actsFor,
    signal: leaving.signal,
  };
  const outcome = refusal(asked) ?? (await carryCovered(asked, () => leaving.abort()));
  // Whoever is refused may learn there that somebody else was faster.
  if (outcome.fate !== 'unsent') changes.tell(...(operation.changes ?? []));
  if (!outcome.success && !isRefusedRight(outcome)) showFailure(outcome, options);
  if (outcome.response?.bytes && options.downloadFiles !== false)
    await (await import('./download')).downloadFromResponse(outcome.response);
  return outcome as Outcome<ReplyOf<Row>>;
}

/** A right that is known to be missing is no news: the screen offers nothing that needs it. */
export const isRefusedRight = ({ code, response }: Partial<Pick<Outcome, 'code' | 'response'>>) =>
  code === ERROR_INSUFFICIENT_ACCESS && !response;
