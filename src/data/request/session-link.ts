import { temporary } from '../../device/temporary';

export interface Expiry {
  readonly title: string;
  readonly message: string;
}

/** What requests need to know of the session, which itself is built on requests. */
export interface SessionLink {
  /** The token against forged requests; replies bring new ones. */
  csrfToken: string | null;
  /** Another number after each sign-in and sign-out: tells to which session an answer belongs. */
  readonly number: number;
  /** The same number as long as the same person stays signed in; null for a guest. */
  readonly person: number | null;
  /** The account for which a customer acts. */
  readonly actsFor: string | null;
  readonly isOnline: boolean;
  /**
   * Aborts before a guest signs in, and once anybody has signed in or out: a late answer would bring back the cookie of
   * the session before.
   */
  readonly ending: AbortSignal;
  /**
   * While somebody signs in or out: a request sent meanwhile could bring back the cookie of the wrong session. False in
   * the end where the server may still act for another location or account than the person sees.
   */
  readonly changing: Promise<unknown> | null;
  userHasAccess(codes: readonly string[], all?: boolean): boolean;
  /** A request is about to leave: the person isn't idle. */
  noteRequest(): void;
  /** Asks the person to sign in again, once however often it is called meanwhile. */
  invalidSession(expiry: Expiry): void;
}

const nobody: SessionLink = {
  csrfToken: null,
  number: 0,
  person: null,
  actsFor: null,
  isOnline: true,
  ending: new AbortController().signal,
  changing: null,
  userHasAccess: () => false,
  noteRequest() {},
  invalidSession() {},
};

let current = nobody;

export const sessionLink = () => current;

/** Answers how to go back to the session before. */
export function linkSession(session: SessionLink) {
  const before = current;
  current = session;
  return temporary(() => {
    current = before;
  });
}
