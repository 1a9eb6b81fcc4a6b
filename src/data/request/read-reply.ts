import {
  ERROR_GENERAL,
  ERROR_NO_CONNECTION,
  ERROR_TIMEOUT,
  errorsOf,
  getErrorCode,
  isObject,
  Refusal,
} from './error-codes';
import type { AnyReply } from './operation';
import type { Failure, Outcome } from './outcome';
import type { Asked } from './request';
import { sessionLink } from './session-link';
import type { HttpReply } from './transport';

/** Under which name the token against forged requests travels, both ways. */
export const TOKEN = 'CSRF_AUTH_TOKEN';

export const failure = (asked: Asked, code: number, more: Partial<Failure> = {}): Failure => ({
  success: false,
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
    return JSON.parse(text);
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

export function outcomeOf(asked: Asked, response: HttpReply, reply: AnyReply | undefined): Outcome {
  const failed = { data: reply ?? null, errors: errorsOf(reply), response };
  const code = codeOf(response.status, reply);
  if (code !== null) return failure(asked, code, failed);
  try {
    const data = dataOf(asked, response) as AnyReply | undefined;
    if (data !== undefined)
      return { success: true, code: null, data, errors: null, response, params: asked.params };
  } catch (error) {
    if (error instanceof Refusal) return failure(asked, error.code, failed);
  }
  return failure(asked, ERROR_GENERAL, failed);
}
