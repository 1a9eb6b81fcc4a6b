import type { RequestOptions } from '../request/request';
import { authentication } from '../services/authentication';
import * as network from './network';
import type { PlaceChange } from './place-change';
import type { Session } from './session';
import { first } from './silent';
import type { Account, TqCom } from './tq-com';
import { customerFrom } from './user-records';

/** Lets a customer act for another of their accounts. */
export class AccountChange {
  constructor(
    private readonly session: Session,
    private readonly place: PlaceChange,
  ) {}

  changeTo(account: Account, options: RequestOptions = {}) {
    const { user } = this.session;
    return this.place.inTurn(async () => {
      const { person } = user;
      const ask = () => authentication.switchAccount({ ...account }, options);
      // Without a connection nothing changes, and the request says so.
      const outcome = await (network.isOnline() ? this.place.send(ask) : ask());
      if (outcome?.success && user.person === person)
        user.renewUserData(customerFrom(outcome.data, this.session.sessionId, account));
    });
  }

  /** The server hears for which account the customer sees themselves act. */
  tellAgain() {
    return authentication.switchAccount({ ...(this.session.user.userData as TqCom).currentAccount }, first);
  }
}
