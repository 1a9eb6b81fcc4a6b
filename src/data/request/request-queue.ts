import { standAside } from './view-mask';

type EndTurn = () => void;

export interface Place {
  /** The request's place among all: smaller for what was asked earlier. */
  readonly order: number;
  /** Changes nothing at the server: the next one needn't wait for its answer. */
  readonly isRead?: boolean;
  readonly signal?: AbortSignal;
}

interface Waiting extends Place {
  /** Its turn has come, or null: it is dropped. */
  readonly proceed: (endTurn: EndTurn | null) => void;
}

/**
 * Requests that wait until the person has signed in again. They leave in the order in which they were made, after
 * the answer to the save before, and what is asked meanwhile lines up behind them: an earlier edit must not
 * overtake a later one.
 */
class RequestQueue {
  #waiting: Waiting[] = [];
  #isClosed = false;
  #isProcessing = false;
  #round = 0;
  /** Who holds the mask, but lets the person sign in. */
  #aside: (() => void)[] = [];

  /** True from the first lost session until everything that waited has been answered or dropped. */
  get isClosed() {
    return this.#isClosed;
  }

  /** True while what waited is being sent. */
  get isProcessing() {
    return this.#isProcessing;
  }

  /** Nothing leaves until `process` or `clear`. */
  close() {
    this.#isClosed = true;
    this.#isProcessing = false;
    this.#round++;
    this.#aside.push(standAside());
  }

  /** Answers how to end the turn once it has come; null when the request is dropped. */
  join(place: Place): Promise<EndTurn | null> {
    const { signal } = place;
    if (!this.#isProcessing) this.#aside.push(standAside());
    return new Promise((resolve) => {
      const leave = () => {
        this.#waiting = this.#waiting.filter((each) => each !== waiting);
        resolve(null);
      };
      const waiting: Waiting = {
        ...place,
        proceed: (endTurn) => {
          signal?.removeEventListener('abort', leave);
          resolve(endTurn);
        },
      };
      this.#waiting.push(waiting);
      this.#waiting.sort((a, b) => a.order - b.order);
      signal?.addEventListener('abort', leave);
    });
  }

  /** Sends what waits; stops where the session is lost again. */
  async process() {
    const round = ++this.#round;
    this.#isProcessing = true;
    this.#coverAgain();
    while (round === this.#round) {
      const next = this.#waiting.shift();
      if (!next) return this.#open();
      const answered = new Promise<void>((endTurn) => next.proceed(endTurn));
      if (!next.isRead) await answered;
    }
  }

  #coverAgain() {
    for (const comeBack of this.#aside.splice(0)) comeBack();
  }

  #open() {
    this.#coverAgain();
    this.#isClosed = false;
    this.#isProcessing = false;
  }

  clear() {
    this.#round++;
    this.#open();
    for (const each of this.#waiting.splice(0)) each.proceed(null);
  }
}

export const requestQueue = new RequestQueue();
