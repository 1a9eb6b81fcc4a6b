import { whenIdle } from '../foundation/idle';
import { CACHE_KEY, TIMESTAMP_KEY } from '../foundation/kept-texts';
import type { AnyReply } from '../data/request/operation';
import type { ServiceOptions } from '../data/request/service';
import { unnoticed } from '../data/session/silent';
import { torvekMobileSOLRSearch } from './operations';
import { since } from '../foundation/since';

const HOUR = 3_600_000;

/** The categories with which the catalogue begins: the server is asked once a day, whoever shows them. */
export class RootTaxonomy {
  /** In hours; 0 asks every time. */
  maxCacheAge = 24;
  #reply: AnyReply | null = null;
  #lastUpdate = NaN;
  #early: Promise<AnyReply | null> | null = null;
  #running: Promise<AnyReply | null> | null = null;

  /** Asks ahead of whoever will need them; that one meets a failure. */
  prepare() {
    this.#restore();
    if (!this.#isFresh) this.#early ??= this.#ask(unnoticed);
  }

  /** Null after a failure, of which the person has been told. */
  async load(options?: ServiceOptions): Promise<AnyReply | null> {
    await this.#early;
    this.#restore();
    if (this.#isFresh) return this.#reply;
    this.#running ??= this.#ask(options).finally(() => {
      this.#running = null;
    });
    return this.#running;
  }

  get #isFresh() {
    // The clock may have been ahead when they came.
    const hours = Math.trunc(since(this.#lastUpdate) / HOUR);
    return this.maxCacheAge > 0 && hours < this.maxCacheAge && !!this.#reply?.taxonomyList?.length;
  }

  async #ask(options?: ServiceOptions) {
    const { data, success } = await torvekMobileSOLRSearch.products({}, options);
    // An answer without them is none: whoever sees none can ask again.
    if (!success || !data.taxonomyList?.length) return null;
    this.#reply = data;
    this.#lastUpdate = Date.now();
    void whenIdle().then(() => this.#store());
    return data;
  }

  /** What an earlier visit left. */
  #restore() {
    if (this.#reply) return;
    try {
      this.#reply = JSON.parse(localStorage.getItem(CACHE_KEY) ?? 'null');
      this.#lastUpdate = Number(localStorage.getItem(TIMESTAMP_KEY) ?? NaN);
    } catch {
      this.#reply = null;
    }
  }

  /** The time comes last: without it the rest doesn't count. */
  #store() {
    try {
      localStorage.removeItem(TIMESTAMP_KEY);
      localStorage.setItem(CACHE_KEY, JSON.stringify(this.#reply));
      localStorage.setItem(TIMESTAMP_KEY, String(this.#lastUpdate));
    } catch {
      // The device has no room for it: it is kept until the page is left.
    }
  }
}

export const rootTaxonomy = new RootTaxonomy();
