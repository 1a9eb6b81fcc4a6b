import { since } from '../../foundation/since';
import type { Outcome } from '../request/outcome';
import { cover, type RequestOptions } from '../request/request';
import * as network from './network';
import { tabs } from './tabs';
import type { User } from './user';
import { userStorage } from './user-storage';

/** A server that keeps people waiting may still carry out what they have given up, so many times as long afterwards. */
const LONGER = 4;

/**
 * The location of staff, or the account of a customer, is known here and at the server. Where a change had no answer, a
 * reload came before it, or there was no connection, the server hears of the place that the person sees before anything
 * else is asked.
 */
export class PlaceChange {
  #last: Promise<unknown> = Promise.resolve();
  #isChanging = false;
  #telling: Promise<boolean> | null = null;

  constructor(
    private readonly user: User,
    /** Sends the place that the person sees, if they see one. */
    private readonly tell: () => Promise<Outcome | null>,
  ) {}

  get isBehind() {
    return !this.#isChanging && this.#isUntold;
  }

  get #isUntold() {
    return this.user.isLoggedIn && this.user.userId === userStorage.readUntold();
  }

  /** One change after the other, covered from the beginning. */
  inTurn<T>(change: () => Promise<T>, mask: RequestOptions['mask'] = true): Promise<T> {
    const uncover = cover(mask);
    const changed = this.#last.then(change).finally(uncover);
    this.#last = changed.catch(() => {});
    return changed;
  }

  /** Without a connection the change holds here; otherwise its outcome decides. */
  async send(ask: () => Promise<Outcome>): Promise<Outcome | null> {
    // The answers may come in another order than the server has heard of the places.
    await tabs.changing;
    const untold = userStorage.readUntold() as string | null;
    this.#isChanging = true;
    const outcome = await tabs.change(async () => {
      // The other tabs wait by now: they would tell the server of the place that they still see.
      userStorage.writeUntold(this.user.userId);
      if (!network.isOnline()) return null;
      const asked = Date.now();
      const answer = await ask();
      // Before the other tabs go on, which would tell the server of it, too.
      if (answer.success) this.#noteTold();
      else if (answer.fate !== 'unknown') userStorage.writeUntold(untold);
      else if (since(asked) > 1000) userStorage.writeLate(LONGER * since(asked));
      return answer;
    });
    this.#isChanging = false;
    if (outcome?.fate === 'unknown') void this.tellMissed();
    return outcome;
  }

  /** As long as an earlier change may still come, the server hears of the place again before each request. */
  #noteTold() {
    if (!userStorage.isLate) userStorage.writeUntold(null);
  }

  /** False when the server may still hold the person elsewhere. */
  tellMissed(): Promise<boolean> {
    this.#telling ??= this.inTurn(() => this.#tellNow(), false).finally(() => (this.#telling = null));
    return this.#telling;
  }

  async #tellNow() {
    // Another tab may be telling it of a newer one.
    await tabs.changing;
    if (!this.#isUntold) return true;
    const { fate = 'done', response = null } = (await tabs.change(() => this.tell())) ?? {};
    if (fate === 'done' || fate === 'refused') this.#noteTold();
    // A gateway that turns this away has told the server nothing.
    return fate !== 'unknown' && (response?.status ?? 200) === 200;
  }
}
