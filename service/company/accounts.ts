import type { Company } from './company.ts';
import { SAMPLE_PASSWORD, type User, users } from './users.ts';

/** A user with what changes while the service runs. */
export interface Account {
  user: User;
  password: string;
  /** The code with which a sign-in is refused although the password is right. */
  refusal?: number;
}

/** By sign-in name in capitals. */
export function accounts(_company: Company): Map<string, Account> {
  return new Map(users.map((user) => [accountKey(user.name), open(user)]));
}

export function findAccount(company: Company, name = ''): Account | undefined {
  return company.get(accounts).get(accountKey(name));
}

export function accountKey(name: string): string {
  return name.trim().toUpperCase();
}

function open(user: User): Account {
  return { user, password: SAMPLE_PASSWORD, refusal: user.refusal };
}

/** Eight characters at most and seven at least, with a capital, a small letter and a digit. */
export function isGoodPassword(password: string): boolean {
  return /^.{7,8}$/s.test(password) && [/[A-Z]/, /[a-z]/, /\d/].every((kind) => kind.test(password));
}
