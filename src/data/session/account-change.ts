import { ERROR_TIMEOUT } from '../request/error-codes';
import type { RequestOptions } from '../request/request';
import { authentication } from '../services/authentication';
import type { Session } from './session';
import { unnoticed } from './silent';
import { tabs } from './tabs';
import { TqCom, type Account } from './tq-com';
import { customerFrom } from './user-records';

/** Lets a customer act for another of their accounts. */
export class AccountChange {
  /** Whom the server may hold at another of their accounts. */
  #untold: number | null = null;

  constructor(private readonly session: Session) {}

  async changeTo(account: Account, options: RequestOptions = {}) {
    const { user } = this.session;
    const { person } = user;
    const outcome = await tabs.change(() => authentication.switchAccount({ ...account }, options));
    if (outcome.success && user.person === person)
      user.renewUserData(customerFrom(outcome.data, this.session.sessionId, account));
    if (outcome.success) this.#untold = null;
    // Without an answer the server may have switched all the same.
    else if (outcome.code === ERROR_TIMEOUT) {
      this.#untold = person;
      void this.tellMissed();
    }
    return outcome;
  }

  /** The server hears for which account the customer sees themselves act: the connection failed when they changed it. */
  async tellMissed() {
    const { userData, person } = this.session.user;
    if (this.#untold === null || this.#untold !== person || !(userData instanceof TqCom)) return;
    const outcome = await authentication.switchAccount({ ...userData.currentAccount }, unnoticed);
    if (outcome.success) this.#untold = null;
  }
}
