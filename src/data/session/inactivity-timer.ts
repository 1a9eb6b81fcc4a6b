import { notice } from '../request/notice';

export const idleTime = 20 * 60_000;
const answerTime = 60_000;
/** A device that sleeps stops every timer, but not the clock. */
const lookInterval = 1000;

export interface InactivityRules {
  /** Whether somebody is signed in over a connection: only then idle time counts. */
  isCounting(): boolean;
  /** A page keeps the session alive by itself, or another tab is in use. */
  isSuppressed(): boolean;
  /** Somebody is within a word. */
  isTyping(): boolean;
  /** Where they have to sign in again, hides what stands behind that question; false where they needn't. */
  hideLockedOut(): boolean;
  /** Whoever sits there may be somebody else; answers how to show the page again. */
  hidePage(): () => void;
  stay(): void;
  signOut(): Promise<unknown>;
}

/** Twenty minutes after the last request the person is asked to stay; a minute without an answer signs out. */
export class InactivityTimer {
  #timer: ReturnType<typeof setInterval> | undefined;
  #since = 0;
  #isAsked = false;
  #question: AbortController | null = null;
  #doubts = 0;

  constructor(private readonly rules: InactivityRules) {}

  /** Whether the person is being asked, or signed out. */
  get isInDoubt() {
    return this.#doubts > 0;
  }

  /** From the beginning; takes back a pending sign-out. */
  start() {
    this.stop();
    if (!this.rules.isCounting()) return;
    this.#since = Date.now();
    this.#isAsked = false;
    this.#timer = setInterval(() => this.look(), lookInterval);
  }

  stop() {
    clearInterval(this.#timer);
    this.#timer = undefined;
  }

  /** Nothing runs and nothing is asked any more. */
  end() {
    this.stop();
    this.#question?.abort();
    this.#question = null;
  }

  /** What the clock says, also when the device has slept meanwhile. */
  look() {
    if (this.#timer === undefined) return;
    const now = Date.now();
    // The clock may have been put back.
    this.#since = Math.min(this.#since, now);
    const idle = now - this.#since;
    if (idle < idleTime) return;
    // They would type into the question, whose minute begins once they pause.
    if (this.rules.isTyping()) this.#since = now - idleTime;
    else if (this.rules.hideLockedOut()) this.end();
    else if (this.rules.isSuppressed()) {
      this.end();
      this.start();
    } else if (idle >= idleTime + answerTime) void this.#signOut();
    else if (!this.#isAsked) void this.#ask();
  }

  #hidePage() {
    const showPage = this.rules.hidePage();
    this.#doubts++;
    return () => {
      this.#doubts--;
      showPage();
    };
  }

  async #ask() {
    this.#question?.abort();
    const question = (this.#question = new AbortController());
    this.#isAsked = true;
    const showPage = this.#hidePage();
    const stays = await notice.confirm({
      title: 'Notice',
      message: 'Would you like to stay logged in?',
      signal: question.signal,
    });
    if (!question.signal.aborted) {
      this.#question = null;
      if (stays) {
        this.start();
        this.rules.stay();
      } else await this.#signOut();
    }
    showPage();
  }

  async #signOut() {
    const showPage = this.#hidePage();
    this.end();
    await this.rules.signOut().finally(showPage);
  }
}
