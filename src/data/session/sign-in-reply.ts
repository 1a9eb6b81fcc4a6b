import type { AnyReply } from '../request/operation';

/** What the server answers to a sign-in, or the device in its place. */
export interface SignInReply {
  readonly sessionId?: string | null;
  readonly cookie?: string | null;
  /** A member of staff. */
  readonly user?: AnyReply;
  /** A customer of the web store. */
  readonly userInfo?: AnyReply;
  readonly features?: unknown;
  readonly notifications?: AnyReply;
  readonly USER_TYPE?: string;
}
