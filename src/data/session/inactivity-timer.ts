import { notice } from '../request/notice';

export const idleTime = 20 * 60_000;
const answerTime = 60_000;

export interface InactivityRules {
  /** Whether somebody is signed in over a connection: only then idle time counts. */
  isCounting(): boolean;
  /** A page keeps the session alive by itself, or another tab is in use. */
  isSuppressed(): boolean;
  stay(): void;
  signOut(): void;
}

/** Twenty minutes after the last request the person is asked to stay; a minute without an answer signs out. */
export class InactivityTimer {
  #timer: ReturnType<typeof setTimeout> | undefined;
  #question: AbortController | null = null;

  constructor(private readonly rules: InactivityRules) {}

  /** From the beginning; takes back a pending sign-out. */
  start() {
    this.stop();
    if (this.rules.isCounting()) this.#timer = setTimeout(() => void this.showTimeoutWarning(), idleTime);
  }

  stop() {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }

  /** Nothing runs and nothing is asked any more. */
  end() {
    this.stop();
    this.#question?.abort();
    this.#question = null;
  }

  async showTimeoutWarning() {
    this.end();
    if (this.rules.isSuppressed()) return this.start();
    const question = new AbortController();
    this.#question = question;
    this.#timer = setTimeout(() => this.#unanswered(), answerTime);
    const stays = await notice.confirm({
      title: 'Notice',
      message: 'Would you like to stay logged in?',
      signal: question.signal,
    });
    if (question.signal.aborted) return;
    this.#question = null;
    if (!stays) return this.#signOut();
    this.start();
    this.rules.stay();
  }

  #unanswered() {
    if (!this.rules.isSuppressed()) return this.#signOut();
    this.end();
    this.start();
  }

  #signOut() {
    this.end();
    this.rules.signOut();
  }
}
