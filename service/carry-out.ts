/*
 * Runs one operation for one call and turns whatever happens into a reply. The checks come first
 * and throw a Refusal when one fails; then the operation's own function answers. A Refusal keeps
 * its code and reason, while any other error is logged under the operation's name and answered in
 * general terms. The session's token is added last, so refusals carry it too.
 */
import {
  BAD_SESSION,
  BAD_TOKEN,
  BAD_TOKEN_REASON,
  type Call,
  Download,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operation,
  Refusal,
} from './operation.ts';

/** Checks a call and answers it; a refusal is an answer too. */
export async function carryOut(name: string, operation: Operation, call: Call): Promise<unknown> {
  const reply = await answer(name, operation, call);
  return tellsToken(operation) && isObject(reply) ? { ...reply, CSRF_AUTH_TOKEN: call.session.token } : reply;
}

/** Whether the reply brings the session's CSRF token. */
export function tellsToken({ token, signedIn }: Operation): boolean {
  return token === true || signedIn === false;
}

async function answer(name: string, operation: Operation, call: Call): Promise<unknown> {
  try {
    check(operation, call);
    // The await has to stand inside the try, or a rejected promise would get past the catch. An
    // operation that returns nothing is answered with plain success.
    return (await operation.answer(call)) ?? { success: true };
  } catch (error) {
    if (error instanceof Refusal) return failure(error.code, error.reason);
    console.error(`${name}:`, error);
    return failure(GENERAL_ERROR, 'A general application error has occurred.');
  }
}

function check({ signedIn, rights, token, required = [] }: Operation, { session, params }: Call): void {
  // An ended session still gets through to operations whose signedIn is false, but not to those
  // that leave it undefined.
  if (session.hasEnded && signedIn !== false) throw new Refusal(BAD_SESSION, 'The session has ended.');
  if ((signedIn || rights) && !session.user) throw new Refusal(BAD_SESSION, 'Nobody is signed in.');
  // As a string, signedIn names the type of user that is let in.
  const isOtherKind = typeof signedIn === 'string' && session.user?.type !== signedIn;
  if (isOtherKind || (rights && !session.hasRight(rights))) {
    throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access.');
  }
  if (token && params.CSRF_AUTH_TOKEN !== session.token) throw new Refusal(BAD_TOKEN, BAD_TOKEN_REASON);

  const missing = missingParams(required, params);
  if (missing.length) throw new Refusal(GENERAL_ERROR, `Missing parameters: ${missing.join(', ')}`);
}

/** The missing names of the alternative that comes first, unless another one is complete. */
function missingParams(required: NonNullable<Operation['required']>, params: Call['params']): string[] {
  // A flat list counts as one alternative. With [['A', 'B'], ['C']] and only A sent, B is
  // reported; with C sent, nothing is. An empty value counts as missing.
  const alternatives = (required.some(Array.isArray) ? required : [required]) as string[][];
  const missing = alternatives.map((names) => names.filter((name) => !params[name]));
  return missing.every((names) => names.length) ? (missing[0] ?? []) : [];
}

/**
 * Numbers the failures since the start of the process: the first is P000001.
 */
let failures = 0;

export function failure(code: number, reason: string) {
  failures += 1;
  const reference = `P${String(failures).padStart(6, '0')}`;
  return { success: false, errors: { reason_code: code, reason, reference_code: reference } };
}

function isObject(reply: unknown): reply is object {
  return typeof reply === 'object' && reply !== null && !Array.isArray(reply) && !(reply instanceof Download);
}
