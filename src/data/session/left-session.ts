import { digest } from '../../foundation/text';
import { ERROR_BAD_SESSION } from '../request/error-codes';
import { authentication } from '../services/authentication';
import type { Session } from './session';
import { leaveSession } from './session-cookie';
import type { LastSession } from './sign-in-shell';
import { first } from './silent';

const key = 'openSession';
/** In place of a session of which nobody has heard. */
const doubtful = '?';

/**
 * The device's page can't delete the server's cookie, and its system keeps it over a restart. A session whose person has
 * gone without the server's word would serve whoever comes next: it ends there before anything else is asked.
 */
export class LeftSession implements LastSession {
  #ending: Promise<boolean> | null = null;

  constructor(private readonly session: Session) {}

  /** The server has begun a session, or without an id ended the last one. */
  note(sessionId?: string | null) {
    this.#keep(sessionId ? digest(sessionId) : null);
  }

  doubt() {
    this.#keep(doubtful);
  }

  #keep(kept: string | null) {
    try {
      if (kept) localStorage.setItem(key, kept);
      else localStorage.removeItem(key);
    } catch {
      // A full storage costs nobody their sign-in: what is kept of the last session would end the new one.
      localStorage.removeItem(key);
    }
  }

  get isOpen(): boolean {
    const kept = this.session.user.loaded && localStorage.getItem(key);
    return !!kept && kept !== digest(this.session.sessionId ?? '');
  }

  /** False when no answer came. */
  end(): Promise<boolean> {
    return (this.#ending ??= this.#end().finally(() => (this.#ending = null)));
  }

  async #end() {
    // Its own request asks whether one is ending, too.
    await Promise.resolve();
    const { fate, code } = await authentication.logout({}, first);
    // The server may have ended it by itself, as the device was put away.
    const isUnheard = code !== ERROR_BAD_SESSION && (fate === 'unknown' || fate === 'unsent');
    // There may be none: nobody is kept from the catalogue because only the sign-in is out of order.
    if (isUnheard && localStorage.getItem(key) !== doubtful) return false;
    leaveSession();
    this.note();
    return true;
  }
}
