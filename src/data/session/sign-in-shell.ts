import type { UserType } from '../constants';

export interface SignInDialog {
  readonly title: string;
  readonly message: string;
  /** Who has to sign in; can't be changed in the dialog. */
  readonly userName: string;
  /** Closes the dialog. */
  readonly signal: AbortSignal;
}

/** What signing in and out asks of the screens around it. */
export interface SignInShell {
  /** Opens the dialog in which `signIn.loginAgain` is called, or `signIn.giveUp` for "Cancel". */
  openSignInDialog(dialog: SignInDialog): void;
  /** Hides what is on the screen, and opens no other page; answers how to show it again. */
  hidePage(): () => void;
  /** Closes the sign-in page or panel and shows the first tab again. */
  leaveSignIn(): void;
  /** Takes every tab back to its first page, after a sign-out; a hidden page stays hidden until then. */
  resetMainView(): void;
  /** Asks for a new password in place of the expired one; settles when the person has left the page. */
  openChangePassword(userName: string): Promise<unknown>;
  /** Tells staff for which location they act. */
  showLocation(): void;
  /** Shows what can be done without a connection. */
  showOfflineWork(): void;
  trackLogin(userType: UserType): void;
}

/** Credentials kept on the device for signing in without a connection or with a fingerprint. */
export interface CredentialCaches {
  /** The stored account when name and password match, else null. */
  validateOfflineLogin(userName: string, password: string): Promise<OfflineAccount | null>;
  saveUserCredentials(account: {
    userName: string;
    password: string;
    userType: string;
    rolluptree: unknown;
    contactInfo: unknown;
    accessControl: unknown;
  }): Promise<void>;
  /** Renews the fingerprint user's password, or offers the fingerprint to a new one. */
  checkIfCached(userName: string, password: string): Promise<void>;
}

/** The last three as JSON text. */
export interface OfflineAccount {
  readonly USER_TYPE: string;
  readonly ROLLUP: string;
  readonly CONTACT_INFO: string;
  readonly ACCESS_CONTROL: string;
}

export const noShell: SignInShell = {
  openSignInDialog() {},
  hidePage: () => () => {},
  leaveSignIn() {},
  resetMainView() {},
  openChangePassword: async () => {},
  showLocation() {},
  showOfflineWork() {},
  trackLogin() {},
};

export const noCaches: CredentialCaches = {
  validateOfflineLogin: async () => null,
  saveUserCredentials: async () => {},
  checkIfCached: async () => {},
};

/** The server's session that was begun last on this device. A browser's page deletes its cookie instead. */
export interface LastSession {
  /** Its person has gone, and the server may not know. */
  readonly isOpen: boolean;
  /** The server has begun one, or without an id ended it. */
  note(sessionId?: string | null): void;
  /** Somebody asks for one: until the server has said no, it may have begun it. */
  doubt(): void;
  /** False when no answer came. */
  end(): Promise<boolean>;
}
