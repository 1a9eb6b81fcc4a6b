import type { RequestOptions } from '../request/request';
import { authentication } from '../services/authentication';
import type { Session } from './session';
import { first } from './silent';
import { tabs } from './tabs';
import { TqCom, type Account } from './tq-com';
import { customerFrom } from './user-records';

/** Lets a customer act for another of their accounts. */
export class AccountChange {
  /** Whom the server may hold at another of their accounts. */
  #untold: number | null = null;
  #isChanging = false;
  #telling: Promise<void> | null = null;

  constructor(private readonly session: Session) {}

  /** Then it hears of theirs before anything else. */
  get isBehind() {
    return !this.#isChanging && this.#untold !== null && this.#untold === this.session.user.person;
  }

  async changeTo(account: Account, options: RequestOptions = {}) {
    const { user } = this.session;
    const { person } = user;
    this.#isChanging = true;
    const outcome = await tabs.change(() => authentication.switchAccount({ ...account }, options));
    this.#isChanging = false;
    if (outcome.success && user.person === person)
      user.renewUserData(customerFrom(outcome.data, this.session.sessionId, account));
    if (outcome.success) this.#untold = null;
    // Without an answer the server may have switched all the same.
    else if (outcome.fate === 'unknown') {
      this.#untold = person;
      void this.tellMissed();
    }
    return outcome;
  }

  /** The server hears for which account the customer sees themselves act: the connection failed when they changed it. */
  tellMissed(): Promise<void> {
    this.#telling ??= this.#tell().finally(() => (this.#telling = null));
    return this.#telling;
  }

  async #tell() {
    const { userData } = this.session.user;
    if (!this.isBehind || !(userData instanceof TqCom)) return;
    const outcome = await authentication.switchAccount({ ...userData.currentAccount }, first);
    if (outcome.success || outcome.fate === 'refused') this.#untold = null;
  }
}
