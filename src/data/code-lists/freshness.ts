const minute = 60_000;

/** How old a list is, and whether it is being brought up to date. */
export class Freshness<Outcome> {
  lastUpdate: Date | null = null;
  #refreshing: Promise<Outcome> | null = null;

  /** The age is counted in whole minutes. */
  constructor(readonly maxAge = 1440) {}

  /** So is a list that would come from the future: the clock was wrong then. */
  get isOutOfDate() {
    if (!this.lastUpdate) return true;
    return Math.floor(Math.abs(Date.now() - this.lastUpdate.getTime()) / minute) >= this.maxAge;
  }

  /** Calls in the meantime share one refresh. */
  refresh(step: () => Promise<Outcome>): Promise<Outcome> {
    this.#refreshing ??= step().finally(() => (this.#refreshing = null));
    return this.#refreshing;
  }
}
