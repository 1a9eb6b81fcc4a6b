import { Deferred } from '../../foundation/deferred';
import { report } from '../../foundation/reactive';
import type { DataRecord } from '../record/data-record';
import type { Loaded, LoadRequest, Params, Source } from './source';

export interface LoadOptions {
  /** For this load only, over the store's own. */
  readonly params?: Params;
  readonly page?: number;
  /** So many pages at once, from the first one. */
  readonly pages?: number;
  /** Also while nobody sees the list that shows them: somebody waits for them elsewhere. */
  readonly unseen?: boolean;
  /** Nobody has asked for it: without a connection it says nothing. */
  readonly byItself?: boolean;
  /** What the person reads of a failure in place of the usual, if anything. */
  readonly told?: Readonly<Record<string, string | boolean | AbortSignal>>;
  /** Adds to the records instead of replacing them. */
  readonly addRecords?: boolean;
}

export interface LoadOutcome<R extends DataRecord = DataRecord> {
  /** False also for a load that was refused: a parameter or a right was missing. */
  readonly success: boolean;
  readonly records: readonly R[];
  readonly reply?: any;
}

type Settle = (outcome: LoadOutcome<any>) => void;

interface Host {
  readonly source: Source | null;
  /** Null when the load may not happen. */
  request(options: LoadOptions, signal: AbortSignal): LoadRequest | null;
  /** Null when the answer is of no use any more. */
  take(loaded: Loaded, options: LoadOptions): LoadOutcome<any> | null;
  stateChanged(): void;
}

const refused: LoadOutcome<never> = { success: false, records: [] };

/** Lets a burst of loads end in one request, and the last one win. */
export class Loader {
  #waiting: Settle[] = [];
  #running: Settle[] = [];
  #next = new Deferred();
  #controller: AbortController | null = null;

  constructor(private readonly host: Host) {}

  get isPending() {
    return this.#next.isPending;
  }

  get isLoading() {
    return this.#controller !== null;
  }

  load(options: LoadOptions, delay: number): Promise<LoadOutcome<any>> {
    this.#next.run(() => this.#flush(options), delay);
    this.host.stateChanged();
    return new Promise((settle) => this.#waiting.push(settle));
  }

  async #flush(options: LoadOptions) {
    const waiting = this.#waiting.splice(0);
    const controller = new AbortController();
    const request = this.host.request(options, controller.signal);
    if (!request) {
      this.host.stateChanged();
      if (!this.#controller) waiting.push(...this.#running.splice(0));
      for (const settle of waiting) settle(refused);
      return;
    }
    this.#controller?.abort();
    this.#controller = controller;
    this.#running.push(...waiting);
    this.host.stateChanged();
    const loaded = await this.host.source!.load(request).catch((error): Loaded => {
      report(error);
      return { success: false, rows: [] };
    });
    if (this.#controller !== controller) return;
    this.#controller = null;
    const settles = this.#running.splice(0);
    const outcome = this.host.take(loaded, options);
    this.host.stateChanged();
    // The load that is about to start answers those who wait for this one, too.
    if (!outcome && this.isPending) this.#running.push(...settles);
    else for (const settle of settles) settle(outcome ?? refused);
  }

  end() {
    this.#next.end();
    this.#controller?.abort();
    this.#controller = null;
    for (const settle of [...this.#waiting.splice(0), ...this.#running.splice(0)]) settle(refused);
  }
}
