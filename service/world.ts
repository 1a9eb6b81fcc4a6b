import { Company } from './company/company.ts';
import { Faults } from './faults.ts';
import { Session } from './session.ts';

const IDLE_LIMIT = 30 * 60_000;

/** One company with its visitors. Tests that run side by side name a world each and leave the others alone. */
export class World {
  company = new Company();
  readonly faults = new Faults();
  readonly sessions = new Map<string, Session>();
  /** Whether replies come in their widest form. */
  isWide = false;

  /** The session of a cookie. */
  session(id = ''): Session | undefined {
    const known = this.sessions.get(id);
    if (!known) return undefined;
    if (Date.now() - known.lastUsed > IDLE_LIMIT) this.end(known);
    known.lastUsed = Date.now();
    return known;
  }

  open(): Session {
    const session = new Session();
    this.sessions.set(session.id, session);
    return session;
  }

  close(session: Session): void {
    this.sessions.delete(session.id);
  }

  /** As after too long a silence: whoever was signed in here must sign in again. */
  end(session: Session): void {
    session.hasEnded ||= session.user !== undefined;
    session.user = undefined;
    session.rights = [];
  }

  reset(): void {
    this.company = new Company();
    this.isWide = false;
    this.faults.clear();
    this.sessions.clear();
  }
}

const MOST_WORLDS = 40;

export class Worlds {
  private readonly worlds = new Map<string, World>();

  get(name: string): World {
    const world = this.worlds.get(name) ?? new World();
    this.worlds.delete(name);
    this.worlds.set(name, world);
    const [oldest] = this.worlds.keys();
    if (this.worlds.size > MOST_WORLDS && oldest !== undefined) this.worlds.delete(oldest);
    return world;
  }
}
