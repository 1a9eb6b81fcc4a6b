import { notice } from '../request/notice';
import { requestQueue } from '../request/request-queue';
import type { Expiry } from '../request/session-link';
import { uncovered } from '../request/view-mask';
import type { Session } from './session';
import { askForKept } from './session-status';
import { placeOf, tabs } from './tabs';
import { TqCom } from './tq-com';
import { Guest, type UserRecord } from './user-records';

/** What following another tab asks of the one who signs people in and out here. */
export interface Follower {
  /** Takes its turn among the steps that change the session. */
  alone<T>(step: () => Promise<T>): Promise<T>;
  /** What belongs to the session before is over; one that goes on still brings its answers. */
  beginAnew(goesOn: boolean): void;
  /** The page isn't for whoever sits there now; it is shown again once the session here is theirs. */
  hidePage(): void;
  /** The person decides in the sign-in dialog whether they go on here. */
  askToSignIn(expiry: Expiry): void;
  resetScreens(): void;
  restartTimer(): void;
}

/** What another tab has made of the session counts here, too: nothing of it is sent or shown before. */
export class OtherTabs {
  /** What another tab has made of the session, when the person has been told. */
  #noticed: string | null | undefined;
  /** Takes back what was said of another place, unless it was read. */
  #told = new AbortController();
  /** Each tells whether a guest is at something that they can finish without an account: that comes first. */
  readonly begun = new Set<() => boolean>();

  constructor(
    private readonly session: Session,
    private readonly follower: Follower,
  ) {}

  follow() {
    const { session, follower } = this;
    const { user } = session;
    if (!user.loaded || !tabs.hasNews || tabs.mark === this.#noticed) return;
    if (!user.isLoggedIn && [...this.begun].some((isAtIt) => isAtIt())) return;
    this.#noticed = tabs.mark;
    const other = tabs.user;
    if (other && user.isSameAs(other)) return void follower.alone(() => this.takeOver());
    const name = other?.userName;
    if (user.isLoggedIn) {
      const expiry = name
        ? {
            title: 'Signed In Elsewhere',
            message: `${name} has signed in in another tab. Sign in to go on here, or cancel to go on as ${name}.`,
          }
        : { title: 'Signed Out', message: 'You have signed out in another tab. Sign in to go on here.' };
      requestQueue.close();
      follower.askToSignIn(expiry);
    } else if (name)
      void follower.alone(async () => {
        follower.hidePage();
        const message = `${name} has signed in in another tab. This page goes on with that account.`;
        await uncovered(() => notice.alert({ title: 'Signed In', message }));
        await this.takeOver();
      });
  }

  /** Goes on with the session as another tab has left it. */
  async takeOver() {
    const { session, follower } = this;
    const { user } = session;
    session.csrfToken = null;
    const next = (await this.sharedUser()) ?? new Guest();
    const place = placeOf(user.userData);
    this.#noticed = undefined;
    const isSame = user.isSameAs(next);
    // What a customer orders must not go on for another account; staff name the location in what they send.
    follower.beginAnew(isSame && user.isUldaUser && tabs.isSession(user.sessionId));
    if (isSame) {
      const isMoved = placeOf(next) !== place;
      if (isMoved) requestQueue.clear();
      user.renewUserData(next);
      void requestQueue.process();
      if (isMoved) this.#tellPlace();
    } else {
      follower.hidePage();
      user.setUserData(next);
      follower.resetScreens();
    }
    follower.restartTimer();
  }

  #tellPlace() {
    const { userData, currentRollup } = this.session.user;
    const [title, place] =
      userData instanceof TqCom
        ? ['Account Changed', `${userData.customerName} (${userData.customerNum})`]
        : ['Location Changed', currentRollup?.id];
    const message = `As chosen in another tab, this page now acts for ${place}.`;
    this.#told.abort();
    this.#told = new AbortController();
    void notice.alert({ title, message, signal: this.#told.signal });
  }

  /** Whose session the other tabs say it is, unless the server knows better. */
  async sharedUser(): Promise<UserRecord | null> {
    const { mark, user: shared } = tabs;
    if (!shared) return null;
    const { goesOn, sessionId } = await askForKept(tabs.isSession);
    // Another tab has chosen another account or location meanwhile.
    if (tabs.mark !== mark) return this.sharedUser();
    if (sessionId) shared.sessionId = sessionId;
    return goesOn ? shared : null;
  }
}
