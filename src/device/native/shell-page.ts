/** What the native shell and its plugins put into the page. */

type Answer<T = void> = (answer: T) => void;
/**
 * Plugins fail with texts, objects or nothing at all, hence unknown; `errorOf` makes an `Error` of
 * it.
 */
type Fail = (error: unknown) => void;

/**
 * `rows` is not an array: its entries are fetched with `item`, from 0 up to `length` - 1. Every
 * field is optional, so a reader has to allow for a result without rows.
 */
export interface PluginResult {
  readonly rows?: { readonly length: number; item(index: number): Record<string, string | number | null> };
  readonly rowsAffected?: number;
  readonly insertId?: number;
}

/**
 * Either bare SQL or SQL with the values for its placeholders, as in `['INSERT INTO T VALUES (?)',
 * ['kept']]`.
 */
export type PluginStatement = string | readonly [sql: string, args: readonly unknown[]];

export interface PluginDatabase {
  readonly openargs?: { readonly name: string };
  /** The state of every database by its name. */
  readonly openDBs?: Record<string, unknown>;
  executeSql(sql: string, args: readonly unknown[], answer: Answer<PluginResult>, fail: Fail): void;
  /**
   * Answers once for the whole list and without a result, so rows have to be read with
   * `executeSql`.
   */
  sqlBatch(statements: readonly PluginStatement[], answer: Answer, fail: Fail): void;
}

export interface SqlPlugin {
  openDatabase(options: { name: string; location: string }, answer: Answer<PluginDatabase>, fail: Fail): void;
  deleteDatabase(options: { name: string; location: string }, answer: Answer, fail: Fail): void;
}

interface FingerprintPrompt {
  readonly description: string;
  /** Unless it is set, who cancels is asked for the PIN of the device. */
  readonly disableBackup: boolean;
}

/** Keeps one secret for the application, which a finger opens. Fingers that the device learns later close it for good. */
export interface FingerprintPlugin {
  isAvailable(answer: Answer<string>, fail: Fail, options: { requireStrongBiometrics: boolean }): void;
  /**
   * Takes no name for the secret, as there is just one; registering again replaces it.
   */
  registerBiometricSecret(
    request: FingerprintPrompt & { secret: string; invalidateOnEnrollment: boolean },
    answer: Answer<unknown>,
    fail: Fail,
  ): void;
  loadBiometricSecret(request: FingerprintPrompt, answer: Answer<string>, fail: Fail): void;
}

export interface ScannerPlugin {
  /**
   * Who cancels still gets an answer, with `cancelled` set, while `fail` is for a scan that
   * couldn't be done.
   */
  scan(answer: Answer<{ text: string; cancelled: boolean | number }>, fail: Fail): void;
}

export interface CameraPlugin {
  /**
   * If the system ends the application while the camera is open, neither function is called; the
   * result then comes with a `ResumeEvent`.
   */
  getPicture(answer: Answer<string>, fail: Fail, options: Record<string, unknown>): void;
}

/** Our own, in `shell/calendar`. */
export interface CalendarPlugin {
  list(answer: Answer<{ id: string; name: string; type: string; account: string }[]>, fail: Fail): void;
  /**
   * Answers with a text on success. The event has to be plain data, so `calendarOf` turns dates
   * into numbers and attendees into pairs of name and address.
   */
  createEvent(
    event: {
      readonly calendarId: string;
      readonly title: string;
      readonly location: string;
      readonly notes: string;
      /** In milliseconds since 1970. */
      readonly start: number;
      /**
       * Counted in milliseconds like `start`.
       */
      readonly end: number;
      readonly attendees: readonly { readonly name: string; readonly email: string }[];
    },
    answer: Answer<string>,
    fail: Fail,
  ): void;
}

/** Our own, in `shell/vault`. */
export interface VaultPlugin {
  /**
   * The answer may be null as well as a text, and both arrive through `answer`, not `fail`.
   */
  read(name: string, answer: Answer<string | null>, fail: Fail): void;
  write(name: string, text: string, answer: Answer, fail: Fail): void;
}

/**
 * `write` returns nothing and takes no callbacks, so both handlers must be set before it is
 * called, or its outcome goes unnoticed.
 */
export interface FileWriterPlugin {
  onwriteend: (() => void) | null;
  onerror: Fail | null;
  write(bytes: Blob): void;
}

export interface FileEntryPlugin {
  readonly name: string;
  /**
   * The address on the device itself, whereas `toURL` gives one that the page may load; the two
   * can differ.
   */
  readonly nativeURL: string;
  toURL(): string;
  /**
   * The `File` may be the plugin's own kind rather than the browser's, and its `type` can be null
   * although the declaration says text.
   */
  file(answer: Answer<File>, fail: Fail): void;
  createWriter(answer: Answer<FileWriterPlugin>, fail: Fail): void;
  remove(answer: Answer, fail: Fail): void;
}

/**
 * With `create` set, a missing directory or file is made; without it, asking for one that is
 * missing is a failure.
 */
export interface DirectoryPlugin {
  getDirectory(name: string, options: { create: boolean }, answer: Answer<DirectoryPlugin>, fail: Fail): void;
  getFile(name: string, options: { create: boolean }, answer: Answer<FileEntryPlugin>, fail: Fail): void;
}

export interface WindowPlugin {
  addEventListener(event: 'loadstop', listener: () => void): void;
  close(): void;
}

/**
 * None of these calls answers, so the application doesn't learn whether a view or a sale was
 * counted.
 */
export interface TrackerPlugin {
  startTrackerWithId(property: string): void;
  trackView(page: string): void;
  addTransaction(
    id: string,
    affiliation: string,
    revenue: number,
    tax: number,
    shipping: number,
    currency: string,
  ): void;
  addTransactionItem(
    id: string,
    name: string,
    sku: string,
    category: string,
    price: number,
    quantity: number,
    currency: string,
  ): void;
}

/** Comes with a result when the system had ended the application while a plugin was at work. */
export interface ResumeEvent {
  /**
   * Missing on an ordinary return to the application. The name of the plugin has to be checked,
   * since one event serves all of them.
   */
  readonly pendingResult?: {
    readonly pluginServiceName: string;
    readonly pluginStatus: string;
    readonly result?: unknown;
  };
}

/**
 * The members that plugins add are optional, because they appear only once the shell has loaded
 * them and not every shell has each one. Check them at the time of use rather than keeping an
 * early undefined.
 */
export interface ShellPage {
  readonly localStorage: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;
  BOOTSTRAP_OK?: boolean;
  readonly device?: { platform: string; version: string; manufacturer: string; model: string };
  readonly navigator: {
    /**
     * 'none' is the type that `networkOf` takes for offline; a missing type means that nothing is
     * known.
     */
    readonly connection?: { readonly type?: string };
    readonly geolocation?: Geolocation;
    readonly camera?: CameraPlugin;
  };
  readonly document: EventTarget & { readonly URL: string };
  /**
   * Both steps are optional: a page can have `orientation` without being able to lock it.
   */
  readonly screen: { readonly orientation?: { lock?(orientation: string): unknown } };
  readonly sqlitePlugin?: SqlPlugin;
  readonly Fingerprint?: FingerprintPlugin;
  readonly plugins?: { readonly calendar?: CalendarPlugin; readonly vault?: VaultPlugin };
  readonly cordova?: {
    readonly file?: { readonly dataDirectory: string };
    readonly plugins?: {
      readonly barcodeScanner?: ScannerPlugin;
      readonly fileOpener2?: {
        /**
         * Takes its two functions as one object, unlike the other plugins, so `answer` and `fail`
         * have to be passed on as `success` and `error`.
         */
        showOpenWithDialog(path: string, type: string, answers: { success: () => void; error: Fail }): void;
      };
    };
    /**
     * `features` is a list such as "location=no,title=Help", which `featureText` builds.
     */
    readonly InAppBrowser?: { open(address: string, target: string, features?: string): WindowPlugin };
  };
  readonly appAvailability?: { check(identifier: string, answer: Answer<unknown>, fail: Fail): void };
  readonly ga?: TrackerPlugin;
  readonly requestFileSystem?: (
    kind: number,
    size: number,
    answer: Answer<{ root: DirectoryPlugin }>,
    fail: Fail,
  ) => void;
  /**
   * What it answers with depends on the address, a directory or a file entry, so the type is left
   * open and the caller must know which it asked for.
   */
  readonly resolveLocalFileSystemURL?: (address: string, answer: Answer<any>, fail: Fail) => void;
  /** The shell calls it with each link that opens the application. */
  handleOpenURL?: (link: string) => void;
  addEventListener(event: string, listener: (event: any) => void): void;
  removeEventListener(event: string, listener: (event: any) => void): void;
  dispatchEvent(event: Event): boolean;
}
