import { device } from '../../device/device';
import { create } from '../../foundation/component';
import { watch } from '../../foundation/reactive';
import { MODE } from '../../data/constants';
import { notice } from '../../data/request/notice';
import { holdMask, standAside } from '../../data/request/view-mask';
import { session, signIn, user } from '../../data/session/current';
import { goToSignIn } from '../../components/links';
import { noteNetwork } from './follow-network';
import { NoDataConnection } from './offline-panel';

const found = {
  title: 'Connection Found',
  message: 'Your internet connection has been re-established, would you like to go to online mode?',
};
const lost = {
  title: 'Connection Lost',
  message: 'Your internet connection has been lost, would you like to go to offline mode?',
};

/** Whether the device holds an account to work with. In a browser the code that knows may not come any more. */
const hasAccount = () =>
  import('../../data/local/offline-account').then((each) => each.getOfflineStatus(true)).catch(() => false);

const wait = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));

/** Asks before the application changes between the server and the device, which tears screens down. */
export class Connection {
  #panel: NoDataConnection | null = null;
  #question: AbortController | null = null;
  /** A screen is open that must not be torn down. */
  #isPutOff = false;

  #stops: (() => void)[] = [];

  /** Who waited before the panel begins anew. Whoever would lose changes with their tab may stay there. */
  constructor(
    private readonly begin: () => void,
    private readonly mayGoOffline: () => Promise<boolean> = async () => true,
  ) {}

  /** The connection may have changed since the application began. */
  start() {
    const deferred = watch(
      () => session.deferModeTransition,
      (isDeferred) => {
        if (!isDeferred && this.#isPutOff) void this.#ask();
      },
    );
    // Whoever signs in meanwhile has decided it by that.
    const decided = watch(
      () => session.isOnline !== session.inOfflineMode,
      (isDecided) => {
        if (isDecided) this.#question?.abort();
      },
    );
    // Whoever was asked about it has left, and the server is there for the next one.
    const left = session.on('logout', () => {
      if (!session.inOfflineMode && this.#isCovering) this.#panel!.leave();
    });
    // A link asks for a sign-in above the panel.
    const signedIn = watch(
      () => user.isUldaUser,
      (isStaff) => {
        if (isStaff && this.#isCovering) this.#panel!.leave();
      },
    );
    const followed = device.network.watch(() => this.#changed());
    this.#stops = [followed, left, () => deferred.end(), () => decided.end(), () => signedIn.end()];
    this.#changed();
  }

  end() {
    for (const stop of this.#stops) stop();
    this.#question?.abort();
    this.#panel?.end();
  }

  #changed() {
    if (session.isOnline === session.inOfflineMode) void this.#ask();
    else void this.showPanel();
  }

  /** Nobody is asked any more once the connection and the mode agree. */
  async #ask() {
    const { isOnline } = session;
    this.#isPutOff = session.deferModeTransition;
    if (this.#isPutOff || isOnline !== session.inOfflineMode) return;
    this.#question?.abort();
    const question = (this.#question = new AbortController());
    const isWanted = await notice.confirm({ ...(isOnline ? found : lost), signal: question.signal });
    if (!isWanted || question.signal.aborted) return;
    if (isOnline) await this.#goOnline();
    else if (await this.mayGoOffline()) {
      // Meanwhile the connection may have come back.
      if (device.network.isOnline) return;
      session.currentMode = MODE.OFFLINE;
      await this.showPanel();
    }
  }

  /** Guests have no session that the server could have lost. */
  async #goOnline() {
    const unmask = holdMask();
    session.currentMode = MODE.ONLINE;
    const isReady = !user.isLoggedIn || (await signIn.checkStatus({ mask: false })).success;
    unmask();
    if (!isReady || !this.#isCovering) return;
    this.begin();
    this.#panel!.leave();
  }

  get #isCovering(): boolean {
    return !!this.#panel && !this.#panel.isEnded && this.#panel.getOpen();
  }

  /** Tells that there is no connection; staff go on with what the device holds. */
  async showPanel() {
    const isNeeded = () => session.inOfflineMode && !user.isUldaUser && !session.deferModeTransition;
    if (!isNeeded()) return;
    const allowOfflineLogin = await hasAccount();
    if (!isNeeded()) return;
    if (!this.#isCovering) {
      this.#panel = create(NoDataConnection);
      this.#panel.on('retry', () => void this.#retry());
      this.#panel.on('login', () => void this.#login());
    }
    this.#panel!.setAllowOfflineLogin(allowOfflineLogin);
    this.#panel!.show();
    // What was asked for before holds up nobody here, but what is still being saved covers the page again afterwards.
    this.#panel!.keep(standAside());
  }

  async #retry() {
    const { isOnline } = device.network;
    const unmask = holdMask();
    await wait(500);
    unmask();
    if (!isOnline) return;
    noteNetwork();
    if (session.inOfflineMode) await this.#ask();
    else await this.#goOnline();
  }

  async #login() {
    void goToSignIn({}, { force: true });
    await wait(300);
    this.#panel?.leave();
  }
}
