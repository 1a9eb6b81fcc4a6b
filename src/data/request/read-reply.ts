import {
  ERROR_BAD_CSRF,
  ERROR_BAD_SESSION,
  ERROR_GENERAL,
  ERROR_NO_CONNECTION,
  ERROR_TIMEOUT,
  errorsOf,
  getErrorCode,
  isObject,
  Refusal,
} from './error-codes';
import type { AnyReply } from './operation';
import type { Failure, Fate, Outcome } from './outcome';
import type { Asked } from './request';
import { sessionLink } from './session-link';
import type { HttpReply } from './transport';

/** Under which name the token against forged requests travels, both ways. */
export const TOKEN = 'CSRF_AUTH_TOKEN';

/** Before an answer has come, or without asking. */
export const failure = (asked: Asked, code: number, more: Partial<Failure> = {}): Failure => ({
  success: false,
  fate: 'unsent',
  code,
  data: null,
  errors: null,
  response: null,
  params: asked.params,
  ...more,
});

function parse(text: string): unknown {
  if (!text.trim()) return {};
  try {
    // Blanks behind a code aren't part of it; what people have written keeps theirs, also behind a quotation mark.
    return JSON.parse(text.replace(/ +"(?<=(?<!\\)"([^"\sa-z]|\\")* +")/g, '"'));
  } catch {
    return undefined;
  }
}

/** A blank reply is an empty one; undefined stands for what isn't JSON. */
export const parseReply = ({ text }: HttpReply) => parse(text) as AnyReply | undefined;

/** Also a reply that reports an error may bring the next token. */
export function takeToken({ status }: HttpReply, reply: unknown) {
  if (status === 200 && isObject(reply) && TOKEN in reply) sessionLink().csrfToken = reply[TOKEN] as string;
}

/** What the caller gets; undefined when the reply isn't what was asked for. */
function dataOf({ operation, options }: Asked, { text, bytes }: HttpReply): unknown {
  const { parseFunction = parse } = options;
  if (bytes) return {};
  const data = parseFunction === 'NONE' ? text : parseFunction(text);
  return operation.complete ? operation.complete(data) : data;
}

function codeOf(status: number, reply: unknown) {
  const code = getErrorCode(status, reply);
  return code === ERROR_TIMEOUT && !sessionLink().isOnline ? ERROR_NO_CONNECTION : code;
}

/** A page in place of an answer, half of one or none says nothing of what the server has done. */
const isReadable = ({ text, bytes }: HttpReply, reply: unknown) =>
  !!bytes || (!!text.trim() && reply !== undefined);

const notTakenUp: readonly number[] = [ERROR_BAD_SESSION, ERROR_BAD_CSRF];

function fateOf(code: number, response: HttpReply, reply: unknown): Fate {
  const { status } = response;
  if (status >= 400 && status < 500) return 'unsent';
  if (status !== 200 || !isReadable(response, reply)) return 'unknown';
  return notTakenUp.includes(code) ? 'unsent' : 'refused';
}

/** Whoever writes relies on what the answer says; for whoever reads, an empty one is no data. */
function confirms({ operation: { answers }, options }: Asked, response: HttpReply, reply: unknown) {
  const isWhole = !answers || (isObject(reply) && !!reply[answers]);
  return isWhole && (!!options.isRead || isReadable(response, reply));
}

export function outcomeOf(asked: Asked, response: HttpReply, reply: AnyReply | undefined): Outcome {
  const facts = { data: reply ?? null, errors: errorsOf(reply), response };
  const failed = (code: number) => failure(asked, code, { ...facts, fate: fateOf(code, response, reply) });
  const code = codeOf(response.status, reply);
  if (code !== null) return failed(code);
  try {
    const data = confirms(asked, response, reply)
      ? (dataOf(asked, response) as AnyReply | undefined)
      : undefined;
    if (data !== undefined)
      return { success: true, fate: 'done', code: null, data, errors: null, response, params: asked.params };
  } catch (error) {
    if (error instanceof Refusal) return failed(error.code);
  }
  return failure(asked, ERROR_GENERAL, { ...facts, fate: 'unknown' });
}
