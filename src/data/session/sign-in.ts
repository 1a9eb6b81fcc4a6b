import { device } from '../../device/device';
import { isTyping } from '../../foundation/typing';
import { MODE } from '../constants';
import { ERROR_BAD_SESSION } from '../request/error-codes';
import { defaultTexts, sameWords } from '../request/failure-message';
import { notice, type Words } from '../request/notice';
import type { Outcome } from '../request/outcome';
import type { RequestOptions } from '../request/request';
import { requestQueue } from '../request/request-queue';
import type { Expiry, SessionLink } from '../request/session-link';
import { holdMask } from '../request/view-mask';
import { authentication } from '../services/authentication';
import { AccountChange } from './account-change';
import type { Accepted, Credentials } from './authenticate';
import { facade } from './facade';
import { idleTime, InactivityTimer } from './inactivity-timer';
import { LocationChange } from './location-change';
import * as network from './network';
import { OtherTabs } from './other-tabs';
import { PlaceChange } from './place-change';
import type { Session } from './session';
import { leaveSession } from './session-cookie';
import { askForKept, askStatus } from './session-status';
import {
  noCaches,
  noShell,
  type CredentialCaches,
  type LastSession,
  type SignInShell,
} from './sign-in-shell';
import { quiet, silent } from './silent';
import { placeOf, tabs } from './tabs';
import { TqCom } from './tq-com';
import { Guest, storedUser, userFrom, type UserRecord } from './user-records';
import { userSettings, type Settings } from './user-settings';
import { userStorage } from './user-storage';

/** How long a sign-out that nobody waits for may take. */
const idleSignOutTime = 5000;

/** To be called before somebody signs in: the connection may be gone by then. */
export const prepareSignIn = () => import('./entry');

export interface LoginOptions {
  readonly fromTouchId?: boolean;
  /** Begins on the first tab, where they can have their finger taken and staff learn their location. */
  readonly isWelcomed?: boolean;
}

interface OpenDialog {
  readonly userName: string;
  readonly closing: AbortController;
  readonly expiry: Expiry;
  /** Whether the server had yet to hear of the person's place before they tried to go on. */
  isUntold?: boolean;
}

/** Signs people in and out, and again in place when the server has lost their session. */
export class SignIn
  extends facade({
    /** Why the last sign-in failed; open sign-in forms show it. */
    errorMsg: null as Words | null,
  })
  implements SessionLink
{
  shell: SignInShell = noShell;
  caches: CredentialCaches = noCaches;
  last: LastSession | null = null;
  readonly place: PlaceChange;
  readonly location: LocationChange;
  readonly account: AccountChange;
  readonly otherTabs: OtherTabs;
  readonly timer: InactivityTimer;
  #number = 1;
  #dialog: OpenDialog | null = null;
  #showPage = () => {};
  #changing: Promise<unknown> | null = null;
  #ending = new AbortController();
  /** Each may still send something before somebody signs out. */
  readonly lastSteps = new Set<() => unknown>();
  readonly #work = new Set<Promise<boolean>>();

  constructor(readonly session: Session) {
    super();
    const { user } = session;
    this.place = new PlaceChange(user, () => (user.isUldaUser ? this.location : this.account).tellAgain());
    this.location = new LocationChange(user, this.place);
    this.account = new AccountChange(session, this.place);
    this.otherTabs = new OtherTabs(session, {
      alone: (step) => this.#alone(step),
      beginAnew: (goesOn) => (goesOn ? this.#closeDialog() : this.#beginAnew()),
      hidePage: () => this.#hidePage(),
      askToSignIn: (expiry) => this.#askUnseen(expiry),
      resetScreens: () => {
        this.shell.resetMainView();
        this.#showPage();
      },
      restartTimer: () => this.timer.start(),
    });
    this.timer = new InactivityTimer({
      isCounting: () => session.user.isLoggedIn && session.isOnline,
      isSuppressed: () => session.suppressTimeoutNotification || tabs.isUsedElsewhere(idleTime),
      isTyping,
      hideLockedOut: () => {
        const expiry = this.#dialog?.expiry;
        if (expiry) this.#askUnseen(expiry);
        return !!expiry;
      },
      hidePage: () => this.shell.hidePage(),
      stay: () => void this.restartTimeoutTimer(),
      signOut: () => this.logout({ isIdle: true }),
    });
    let { person } = this;
    session.user.on('user_changed', () => {
      if (this.person !== person) {
        requestQueue.clear();
        // What nobody waits for any more may never end.
        this.#work.clear();
      }
      ({ person } = this);
      tabs.tell(session.user.userData);
    });
    session.user.on('rollup_changed', () => tabs.tell(session.user.userData));
  }

  // What requests ask.

  get number() {
    return this.#number;
  }

  get person() {
    return this.session.user.person;
  }

  get actsFor() {
    const { userData } = this.session.user;
    return userData instanceof TqCom ? placeOf(userData) : null;
  }

  get isOnline() {
    return network.isOnline();
  }

  get ending() {
    return this.#ending.signal;
  }

  get changing(): Promise<unknown> | null {
    this.otherTabs.follow();
    if (this.#changing) return this.#changing;
    if (tabs.changing) return tabs.changing.then(() => this.changing);
    if (this.last?.isOpen) return this.last.end().then((isOver) => isOver && this.changing);
    return this.place.isBehind ? this.place.tellMissed() : null;
  }

  get csrfToken() {
    return this.session.csrfToken;
  }

  set csrfToken(token: string | null) {
    this.session.csrfToken = token;
  }

  userHasAccess(codes: readonly string[], all?: boolean) {
    return this.session.userHasAccess(codes, all);
  }

  noteRequest() {
    if (!this.session.user.isLoggedIn) return;
    // A page that comes back into view asks for news by itself: that is no sign of the person.
    this.timer.look();
    // Nor is one behind the question who they are.
    if (this.#dialog) return;
    this.timer.start();
    if (!this.timer.isInDoubt) tabs.noteUse();
  }

  /** The server has lost the session: the person signs in again in a dialog, and the page stays as it is. */
  invalidSession(expiry: Expiry) {
    const { user } = this.session;
    if (!user.isLoggedIn || this.#dialog) return;
    const userName = user.userName ?? '';
    const closing = new AbortController();
    this.#dialog = { userName, closing, expiry };
    if (this.timer.isInDoubt) this.#hidePage();
    this.timer.end();
    this.timer.start();
    this.shell.openSignInDialog({ ...expiry, userName, signal: closing.signal });
  }

  /** The same while the page is hidden: whoever sits there may be somebody else. */
  #askUnseen(expiry: Expiry) {
    this.#closeDialog();
    this.#hidePage();
    this.invalidSession(expiry);
    this.timer.end();
  }

  // Signing in.

  /** True when the person has been signed in; otherwise they have been told why not. */
  async login(
    userName: string,
    password: string,
    { fromTouchId = false, isWelcomed = false }: LoginOptions = {},
  ): Promise<boolean> {
    if (device.isNative && !network.isOnline())
      return this.#alone(() => this.#loginOffline({ userName, password }));
    const accepted = await this.#alone(async () => {
      const answer = await this.#authenticate({ userName, password }, fromTouchId);
      if (answer) this.#enter(answer);
      return answer;
    });
    if (accepted && isWelcomed) await this.#welcome(accepted);
    return !!accepted;
  }

  /** For the dialog of an expired session: whoever it names goes on where they were. */
  async loginAgain(password: string, userName?: string): Promise<boolean> {
    const dialog = this.#dialog;
    const fromTouchId = userName !== undefined;
    if (!dialog || (fromTouchId && userName.toUpperCase() !== dialog.userName.toUpperCase())) return false;
    return this.#alone(async () => {
      if (this.#dialog !== dialog) return false;
      if (device.isNative && !network.isOnline() && this.session.user.isUldaUser)
        return this.#goOnOffline({ userName: dialog.userName, password });
      const answer = await this.#authenticate({ userName: dialog.userName, password }, fromTouchId);
      if (!answer || !(await this.#resume(answer, dialog))) return false;
      if (fromTouchId) void this.#keepForFinger(answer);
      return true;
    });
  }

  /** "Cancel" in that dialog: the person leaves, and what waited is given up. */
  async giveUp() {
    const dialog = this.#dialog;
    await this.#alone(async () => {
      if (!dialog || this.#dialog !== dialog) return;
      if (tabs.hasNews) await this.otherTabs.takeOver();
      else this.#leave(false);
    });
  }

  /** One after the other: the last to finish would otherwise decide who is signed in. */
  #alone<T>(step: () => Promise<T>): Promise<T> {
    const taken = this.#changing ? this.#changing.then(step) : step();
    const changing = taken
      .catch(() => {})
      .then(() => {
        if (this.#changing === changing) this.#changing = null;
      });
    this.#changing = changing;
    return taken;
  }

  async #authenticate(given: Credentials, fromTouchId: boolean): Promise<Accepted | null> {
    this.errorMsg = null;
    const { authenticate, LOGIN_ERRORS, loginMessage } = await prepareSignIn();
    // The browser takes the cookie of a late answer even while the reply to the sign-in comes.
    if (this.person === null) this.#beginAnew();
    if (this.last?.isOpen) await this.last.end();
    const answer = await tabs.change(() => authenticate(given, fromTouchId, this.last));
    if (!answer || 'reply' in answer) return answer;
    if (answer.code === LOGIN_ERRORS.TQ_COM_EXPIRE) {
      void this.#renewPassword(given.userName);
      return null;
    }
    const message = loginMessage(answer.code);
    this.errorMsg = message;
    void notice.alert({ title: 'Alert', message });
    return null;
  }

  /** Whoever was about to go on after a lost session is asked again once the page has been left. */
  async #renewPassword(userName: string) {
    const { person } = this;
    const dialog = this.#dialog;
    this.#closeDialog();
    try {
      await this.shell.openChangePassword(userName);
    } finally {
      if (dialog && this.person === person) this.invalidSession(dialog.expiry);
    }
  }

  /** Somebody begins a session of their own. */
  #enter(accepted: Accepted) {
    this.#beginAnew();
    this.session.setUserFacade(accepted.reply);
    this.#begin(accepted);
  }

  /** What belongs to the session before is over. */
  #beginAnew() {
    this.#endSession();
    this.#closeDialog();
  }

  #endSession() {
    this.#ending.abort();
    this.#ending = new AbortController();
    this.#number++;
  }

  #begin(accepted: Accepted) {
    const { session } = this;
    const { reply } = accepted;
    session.currentMode = network.isOnline() ? MODE.ONLINE : MODE.OFFLINE;
    this.last?.note(reply.sessionId);
    if (reply.cookie) userStorage.writeCookie(reply.cookie);
    if (session.user.userId) userSettings.ensure(session.user.userId);
    if (device.isNative) void this.#keepForOffline(accepted);
    this.noteRequest();
    session.fire('login', reply);
  }

  /** The sign-in holds also when the device can't keep it for later. */
  async #keepForOffline(accepted: Accepted) {
    this.setUserSettings({ home: this.session.user.defaultRollup?.id });
    const { accountToKeep } = await prepareSignIn();
    await this.caches.saveUserCredentials(accountToKeep(accepted)).catch(() => {});
  }

  /** Renews the password behind the person's finger, or offers the finger to somebody new. */
  #keepForFinger({ userName, password }: Credentials) {
    return this.caches.checkIfCached(userName, password).catch(() => {});
  }

  async #welcome(credentials: Credentials) {
    const { user } = this.session;
    const { person, userType } = user;
    this.shell.leaveSignIn();
    if (userType) this.shell.trackLogin(userType);
    await this.#keepForFinger(credentials);
    if (user.person === person && user.isUldaUser && this.getUserSettings()?.locationPopup)
      this.shell.showLocation();
  }

  async #loginOffline(given: Credentials) {
    const { session } = this;
    session.currentMode = MODE.OFFLINE;
    const { accountOnDevice, offlineReply } = await prepareSignIn();
    const account = await accountOnDevice(given, this.caches);
    if (!account) return false;
    this.#number++;
    session.isOnline = false;
    session.setUserFacade(offlineReply(account));
    this.shell.showOfflineWork();
    return true;
  }

  // Going on after a lost session.

  /** The connection went, too: what waited fails for want of it, and once it is back the server asks again. */
  async #goOnOffline(given: Credentials) {
    const { accountOnDevice } = await prepareSignIn();
    if (!(await accountOnDevice(given, this.caches))) return false;
    this.#closeDialog();
    requestQueue.clear();
    return true;
  }

  #hidePage() {
    this.#showPage();
    this.#showPage = this.shell.hidePage();
  }

  #closeDialog() {
    // The page shown takes the keyboard back, which the dialog has until then.
    this.#dialog?.closing.abort();
    this.#dialog = null;
    this.#showPage();
  }

  /** The same person goes on at the same place; only then what waited is sent. */
  async #resume(accepted: Accepted, dialog: OpenDialog): Promise<boolean> {
    const { user } = this.session;
    const next = userFrom(accepted.reply);
    if (!user.isSameAs(next)) {
      this.#enter(accepted);
      this.shell.leaveSignIn();
      return true;
    }
    this.#number++;
    // Whoever loads the page anew before that is taken back, or goes on in another tab, would order for the usual place.
    dialog.isUntold ??= userStorage.readUntold() === user.userId;
    userStorage.writeUntold(user.userId);
    const { takeBackPlace } = await prepareSignIn();
    // Until then the server answers the other tabs as for the usual place, at the prices there.
    const taken = await tabs.change(() => takeBackPlace(user, next));
    if (!taken) return false;
    // They may have been about to leave that place when the session was over.
    userStorage.writeUntold(dialog.isUntold ? user.userId : null);
    if (taken.isPlaceLost) requestQueue.clear();
    this.#closeDialog();
    user.renewUserData(taken.user);
    this.#begin(accepted);
    void requestQueue.process();
    return true;
  }

  // Signing out.

  /** For changes that are sent one after the other: nobody signs out before the last of them. */
  stayFor(work: Promise<unknown>) {
    const done = work
      .then((outcome) => (outcome as Partial<Outcome> | undefined)?.success !== false)
      .catch(() => false)
      .finally(() => this.#work.delete(done));
    this.#work.add(done);
  }

  /** A page that is loaded anew now may lose changes. */
  get isAtWork(): boolean {
    return this.#work.size > 0;
  }

  /** False when something of it failed, of which the person has been told. */
  async #finishWork(): Promise<boolean> {
    for (const step of this.lastSteps) step();
    let isDone = true;
    while (this.#work.size) if ((await Promise.all(this.#work)).includes(false)) isDone = false;
    return isDone;
  }

  /**
   * False when the server refuses that or a last change: the person then stays signed in, but after idle time only once
   * they have signed in again.
   */
  async logout({ isIdle = false } = {}): Promise<boolean> {
    const { person, number } = this;
    const finished = this.#finishWork();
    if (isIdle) {
      const late = new Promise((resolve) => setTimeout(resolve, idleSignOutTime));
      const isDone = await Promise.race([finished, late]);
      if (this.#number !== number) return false;
      if (!isDone || this.#dialog) return this.#lockOut();
    } else if (!(await finished.finally(holdMask()))) return false;
    return this.#alone(async () => {
      this.otherTabs.follow();
      if (this.person !== person || tabs.hasNews) return false;
      const told = network.isOnline() ? await tabs.change(() => this.#tellSignOut(isIdle)) : null;
      const isOver = !told || told.success || told.code === ERROR_BAD_SESSION;
      if (!isOver && !isIdle) return false;
      this.#leave(!!told?.success, isIdle);
      return true;
    });
  }

  /** What couldn't be sent stays on the hidden page until they have signed in again, or somebody else gives it up. */
  #lockOut() {
    if (!this.#dialog) {
      leaveSession();
      // Without a session the server answers as it does guests, who pay other prices.
      requestQueue.close();
      this.#askUnseen({ title: defaultTexts.expireTitle, message: defaultTexts.expireMessage });
    }
    return false;
  }

  #tellSignOut(isIdle: boolean): Promise<Outcome> {
    const texts = sameWords('Error logging out. Please try again');
    return authentication.logout(
      {},
      isIdle ? { ...silent, timeout: idleSignOutTime } : { ...texts, showExpirePopup: false },
    );
  }

  #leave(isConfirmed: boolean, isIdle = false) {
    const { session } = this;
    if (isConfirmed) this.last?.note();
    else leaveSession();
    this.#endSession();
    this.timer.end();
    session.setUserFacade(null);
    session.currentMode = network.isOnline() ? MODE.ONLINE : MODE.OFFLINE;
    this.shell.resetMainView();
    this.#closeDialog();
    session.fire('logout', { isIdle });
  }

  // While signed in.

  /** Succeeds only while the server knows the session: the given one, or whichever is current by then. */
  checkStatus(options: RequestOptions = {}, sessionId?: string | null) {
    const isExpected = (known: string) => {
      const expected = sessionId ?? this.session.sessionId;
      return expected ? known === expected : tabs.isSession(known);
    };
    return askStatus(isExpected, options);
  }

  /** The person stays: tells the server, which counts idle time too. */
  async restartTimeoutTimer() {
    const outcome = await this.checkStatus({ ...quiet, mask: false });
    if (outcome.success) this.timer.start();
  }

  getUserSettings(): Settings | null {
    return userSettings.find(this.session.user.userId);
  }

  setUserSettings(changes: Partial<Omit<Settings, 'userId'>>) {
    const settings = this.getUserSettings();
    if (settings) userSettings.write({ ...settings, ...changes });
  }

  /** After a reload of the page: whoever was signed in goes on, unless somebody has signed in meanwhile. */
  async restoreUser(): Promise<void> {
    const { session } = this;
    const number = this.#number;
    const { mark } = tabs;
    const stored = storedUser();
    const user =
      (!tabs.knows(stored) && (await this.otherTabs.sharedUser())) || (await this.#checked(stored));
    if (this.#number !== number) return;
    // Another tab has chosen another place meanwhile: what this one tells would take that back.
    if (tabs.mark !== mark && !tabs.knows(user)) return this.restoreUser();
    if (!user) userStorage.clear();
    session.user.setUserData(user ?? new Guest());
    void this.place.tellMissed();
    this.timer.start();
  }

  /** Whom this tab has stored, unless their session has ended. */
  async #checked(stored: UserRecord | null) {
    if (!stored || stored instanceof Guest) return stored;
    const isTrusted = device.isNative
      ? stored instanceof TqCom || device.network.isKnown
      : stored instanceof TqCom && tabs.knows(stored) && tabs.wasUsedWithin(idleTime);
    return isTrusted || (await askForKept((known) => known === stored.sessionId)).goesOn ? stored : null;
  }
}
