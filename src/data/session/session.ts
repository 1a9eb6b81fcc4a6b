import { device } from '../../device/device';
import { edition } from '../../foundation/settings';
import { MODE, PHONE, TABLET, type Mode } from '../constants';
import { facade } from './facade';
import type { SignInReply } from './sign-in-reply';
import { User } from './user';
import { userFrom } from './user-records';

/** The state of the page that the whole application follows: the connection, the device, the person. */
export class Session extends facade({
  /** The device's last reported connection. */
  isOnline: true,
  /** Whether the person works with the server or with what the device holds. */
  currentMode: MODE.ONLINE as Mode,
  /** The token against forged requests; never stored. */
  csrfToken: null as string | null,
  /** "Phone" or "Tablet", once the application has started. */
  currentProfile: null as string | null,
  /** A screen that a change of mode must not tear down is open. */
  deferModeTransition: false,
  /** A page keeps the server's session alive by itself. */
  suppressTimeoutNotification: false,
  /** Of the application, "N/A" when nobody knows. */
  version: null as string | null,
  /** "BRELDA" for the sister company's edition. */
  env: edition,
}) {
  declare readonly $events: User['$events'] & {
    login: [reply: SignInReply];
    logout: [how: { readonly isIdle: boolean }];
  };

  constructor(readonly user = new User()) {
    super();
    user.addEventPT(this, ['user_changed', 'rollup_changed']);
  }

  get inOfflineMode() {
    return this.currentMode === MODE.OFFLINE;
  }

  get isPhone() {
    return this.currentProfile === PHONE;
  }

  get isTablet() {
    return this.currentProfile === TABLET;
  }

  get isNative() {
    return device.isNative;
  }

  get isAndroid() {
    return device.isNative && device.info.platform === 'Android';
  }

  get isIOS() {
    return device.isNative && device.info.platform === 'iOS';
  }

  get isBrowser() {
    return !device.isNative;
  }

  get sessionId() {
    return this.user.sessionId;
  }

  /** Somebody signs in, or with null leaves: the user stays the same object. */
  setUserFacade(reply: SignInReply | null) {
    this.user.setUserData(userFrom(reply, !this.isOnline));
  }

  userHasAccess(codes: string | readonly string[], all = false, ignoreCustom = false) {
    return this.user.hasAccess(codes, all, ignoreCustom);
  }
}
