const minute = 60_000;

/** How old a list is, and whether it is being brought up to date. */
export class Freshness<Outcome> {
  lastUpdate: Date | null = null;
  #refreshing: Promise<Outcome> | null = null;

  /** The age is counted in whole minutes. */
  constructor(readonly maxAge = 1440) {}

  get isOutOfDate() {
    if (!this.lastUpdate) return true;
    return Math.floor((Date.now() - this.lastUpdate.getTime()) / minute) >= this.maxAge;
  }

  /** Calls in the meantime share one refresh. */
  refresh(step: () => Promise<Outcome>): Promise<Outcome> {
    this.#refreshing ??= step().finally(() => (this.#refreshing = null));
    return this.#refreshing;
  }
}
