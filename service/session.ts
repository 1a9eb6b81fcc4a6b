import { randomBytes } from 'node:crypto';
import type { User } from './company/users.ts';
import { Memory } from './memory.ts';

/** What the service knows of one browser; `session.get(cart)` keeps an area's own state for it. */
export class Session extends Memory {
  readonly id = secret().toUpperCase();
  token = secret();
  user?: User;
  /** The staff user's location in the organisation tree. */
  rollup?: string;
  /** Access-control codes that count at that location, or a customer's flags. */
  rights: readonly string[] = [];
  /** The customer for whom the user orders. */
  customer?: string;
  lastUsed = Date.now();
  /** Somebody was signed in here, for too long without a sign of life. */
  hasEnded = false;

  renewToken(): void {
    this.token = secret();
  }

  hasRight(codes: readonly string[]): boolean {
    return codes.some((code) => this.rights.includes(code));
  }
}

function secret(): string {
  return randomBytes(16).toString('hex');
}
