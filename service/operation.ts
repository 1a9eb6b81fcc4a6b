import type { Company } from './company/company.ts';
import type { Session } from './session.ts';

export { contains, page } from './page.ts';

export interface Call {
  /** The form fields as sent; of a repeated field the last one. */
  params: Record<string, string>;
  /** All values of a field that may be sent several times. */
  list(name: string): string[];
  /** A field that was sent as JSON text; nothing when it is missing or unreadable. */
  json<T>(name: string): T | undefined;
  files: { name: string; type: string; data: Buffer }[];
  session: Session;
  company: Company;
  /** Puts another session in place of the caller's, as signing in and out do. */
  renewSession(): Session;
}

export interface Operation {
  /** Fields that must not be empty; in a list of lists, one of them must be complete. */
  required?: readonly string[] | readonly (readonly string[])[];
  /** Who may call: anybody signed in, or one kind of user. `false` also answers when the session has ended. */
  signedIn?: boolean | 'ULDA' | 'TQCOM';
  /** Access-control codes of staff, flags of customers; any of them will do. */
  rights?: readonly string[];
  /** CSRF_AUTH_TOKEN must be the session's. */
  token?: boolean;
  /** May be fetched by an address alone, as downloads are. */
  byAddress?: boolean;
  /** Gives the reply's members (nothing: just its success) or a `Download`, or throws a `Refusal`. */
  answer(call: Call): unknown;
}

/** Operations by "Package.method", to the letter. */
export type Operations = Record<string, Operation>;

/** A failure that the caller is told: `throw new Refusal(4, 'Unknown user or password')`. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    readonly reason: string,
  ) {
    super(reason);
  }
}

/** Refuses what there isn't: `existing(all.find(…), 'activity')`. */
export function existing<T>(found: T | undefined, name: string): T {
  if (!found) throw new Refusal(GENERAL_ERROR, `The ${name} does not exist.`);
  return found;
}

/** A reply that is a file. */
export class Download {
  constructor(
    readonly name: string,
    readonly type: string,
    readonly data: Buffer,
  ) {}
}

export const GENERAL_ERROR = 10000;
export const BAD_SESSION = 90001;
export const INSUFFICIENT_ACCESS = 90002;
/** Comes with `BAD_TOKEN_REASON`, by which callers know it. */
export const BAD_TOKEN = -1;
export const BAD_TOKEN_REASON = 'For your security, we have timed-out your session. Please log in again.';
