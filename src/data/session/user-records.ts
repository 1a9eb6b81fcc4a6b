import { USER } from '../constants';
import { record, text } from '../record';
import { isObject } from '../request/error-codes';
import type { SignInReply } from './sign-in-reply';
import { TqCom, type Account } from './tq-com';
import { Ulda } from './ulda';
import { identity } from './user-fields';
import { userStorage } from './user-storage';

/** Nobody has signed in. */
export class Guest extends record('user_guest', { ...identity, userId: text(), userName: text() }) {
  readonly type = USER.GUEST;
}

export type UserRecord = Guest | Ulda | TqCom;

/** A customer as the server describes them, for one of their accounts. */
export const customerFrom = (reply: SignInReply, sessionId: string | null, account: Account | null) =>
  new TqCom({ sessionId, ...reply.userInfo, account });

/** Whoever a sign-in reply names; a guest when it names nobody. Without a connection staff have no session. */
export function userFrom(reply: SignInReply | null, isOffline = false): UserRecord {
  const { user, userInfo, sessionId, ...rest } = reply ?? {};
  const { cookie, features, notifications } = rest;
  if (isObject(user) && (sessionId || isOffline))
    return new Ulda({ sessionId, cookie, features, notifications, ...user });
  if (isObject(userInfo) && sessionId) return new TqCom({ sessionId, cookie, ...userInfo });
  return new Guest();
}

const kinds = { [USER.ULDA]: Ulda, [USER.TQ_COM]: TqCom, [USER.GUEST]: Guest };

/** A person from their stored data. */
export const recordOf = (data: Record<string, unknown>): UserRecord =>
  new (kinds[data.type as keyof typeof kinds] ?? Guest)(data);

/** The person as they were before a reload; null when nothing usable is stored. */
export function storedUser(): UserRecord | null {
  const data = userStorage.readUser();
  return isObject(data) ? recordOf(data) : null;
}

export const storeUser = (user: UserRecord) =>
  userStorage.writeUser({ ...user.getData({ persist: true }), type: user.type });
