import { USER } from '../constants';
import { any, boolean, flag, record, text } from '../record';
import type { AnyReply } from '../request/operation';
import { Organisation } from './organisation';
import { homeOf } from './rollup-info';
import { identity, trimmed } from './user-fields';

/** A member of staff. */
export class Ulda extends record('user_ulda', {
  ...identity,
  /** Rights by their codes, and the person's id. */
  accessControl: any<AnyReply>({ default: {} }),
  active: boolean(),
  attribute: any<AnyReply>({ default: {} }),
  commissionSecurity: trimmed(),
  contactInfo: trimmed(),
  /** Ids of locations. */
  currentRollup: text(),
  defaultRollup: text(),
  previousRollup: text(),
  /** From where an order has led them to the current one, or back; empty once they choose one themselves. */
  ledFrom: text(),
  features: any<unknown>(),
  notifications: any<AnyReply | null>(),
  prospectsUser: flag(),
  /** The organisation as the server sends it. */
  rolluptree: any<readonly AnyReply[]>({ default: [] }),
  team: boolean(),
  userRealm: trimmed(),
}) {
  readonly type = USER.ULDA;
  #organisation: Organisation | null = null;

  get userId(): string {
    return this.accessControl.USERID ?? '';
  }

  get userName() {
    return this.userId;
  }

  /** The locations that the person may see. */
  get organisation() {
    const { rolluptree } = this;
    if (this.#organisation?.source !== rolluptree) this.#organisation = new Organisation(rolluptree);
    return this.#organisation!;
  }

  /** Begins at the default location unless one that the person may see has been chosen. */
  settleLocations() {
    const known = (id: string | null) => this.organisation.find(id)?.id ?? null;
    const defaultRollup = known(this.defaultRollup) ?? known(homeOf(this.attribute));
    this.set({ defaultRollup, currentRollup: known(this.currentRollup) ?? defaultRollup });
  }
}
