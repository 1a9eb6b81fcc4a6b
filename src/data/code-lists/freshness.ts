import { since } from '../../foundation/since';

const minute = 60_000;

/** How old a list is, and whether it is being brought up to date. */
export class Freshness<Outcome> {
  lastUpdate: Date | null = null;
  #refreshing: Promise<Outcome> | null = null;
  /** When somebody first had each code that the list lacks. */
  readonly #met = new Map<unknown, number>();

  /** The age is counted in whole minutes. */
  constructor(readonly maxAge = 1440) {}

  /** So is a list that would come from the future: the clock was wrong then. */
  get isOutOfDate() {
    if (!this.lastUpdate) return true;
    return Math.floor(since(this.lastUpdate.getTime()) / minute) >= this.maxAge;
  }

  /** Only a list that came after the code says that it was withdrawn: an older one can't know a new code. */
  hasComeSince(code: unknown) {
    const met = this.#met.get(code) ?? Date.now();
    this.#met.set(code, met);
    return !!this.lastUpdate && this.lastUpdate.getTime() >= met;
  }

  /** Calls in the meantime share one refresh. */
  refresh(step: () => Promise<Outcome>): Promise<Outcome> {
    this.#refreshing ??= step().finally(() => (this.#refreshing = null));
    return this.#refreshing;
  }
}
