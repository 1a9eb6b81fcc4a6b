/** What the native shell and its plugins put into the page. */

type Answer<T = void> = (answer: T) => void;
type Fail = (error: unknown) => void;

export interface PluginResult {
  readonly rows?: { readonly length: number; item(index: number): Record<string, string | number | null> };
  readonly rowsAffected?: number;
  readonly insertId?: number;
}

export type PluginStatement = string | readonly [sql: string, args: readonly unknown[]];

export interface PluginDatabase {
  readonly openargs?: { readonly name: string };
  /** The state of every database by its name. */
  readonly openDBs?: Record<string, unknown>;
  executeSql(sql: string, args: readonly unknown[], answer: Answer<PluginResult>, fail: Fail): void;
  sqlBatch(statements: readonly PluginStatement[], answer: Answer, fail: Fail): void;
}

export interface SqlPlugin {
  openDatabase(options: { name: string; location: string }, answer: Answer<PluginDatabase>, fail: Fail): void;
}

interface FingerprintRequest {
  readonly clientId: string;
  readonly username: string;
  readonly dialogMessage?: string;
}

/** The fingerprint facility of Android. */
export interface FingerprintPlugin {
  isAvailable(
    answer: Answer<{ isHardwareDetected: boolean; hasEnrolledFingerprints: boolean }>,
    fail: Fail,
  ): void;
  encrypt(
    request: FingerprintRequest & { password: string; encryptNoAuth: boolean },
    answer: Answer<{ token: string }>,
    fail: Fail,
  ): void;
  decrypt(
    request: FingerprintRequest & { token: string },
    answer: Answer<{ password: string }>,
    fail: Fail,
  ): void;
  delete(request: FingerprintRequest, answer: Answer<unknown>, fail: Fail): void;
}

/** The secure key store of iOS, opened with a finger. */
export interface TouchPlugin {
  isAvailable(answer: Answer<unknown>, fail: Fail): void;
  save(key: string, secret: string, needsFinger: boolean, answer: Answer<unknown>, fail: Fail): void;
  verify(key: string, message: string, answer: Answer<string>, fail: Fail): void;
  delete(key: string, answer: Answer<unknown>, fail: Fail): void;
}

export interface ScannerPlugin {
  scan(answer: Answer<{ text: string; cancelled: boolean | number }>, fail: Fail): void;
}

export interface CameraPlugin {
  getPicture(answer: Answer<string>, fail: Fail, options: Record<string, unknown>): void;
}

export interface CalendarPlugin {
  listCalendars(answer: Answer<{ id: string | number; name: string }[]>, fail: Fail): void;
  createEventWithOptions(
    title: string,
    location: string,
    notes: string,
    start: Date,
    end: Date,
    options: Record<string, unknown>,
    answer: Answer<string>,
    fail: Fail,
  ): void;
}

export interface FileWriterPlugin {
  onwriteend: (() => void) | null;
  onerror: Fail | null;
  write(bytes: Blob): void;
}

export interface FileEntryPlugin {
  readonly name: string;
  readonly nativeURL: string;
  toURL(): string;
  toInternalURL(): string;
  file(answer: Answer<File>, fail: Fail): void;
  createWriter(answer: Answer<FileWriterPlugin>, fail: Fail): void;
  remove(answer: Answer, fail: Fail): void;
}

export interface DirectoryPlugin {
  getDirectory(name: string, options: { create: boolean }, answer: Answer<DirectoryPlugin>, fail: Fail): void;
  getFile(name: string, options: { create: boolean }, answer: Answer<FileEntryPlugin>, fail: Fail): void;
}

export interface WindowPlugin {
  addEventListener(event: 'loadstop', listener: () => void): void;
  close(): void;
}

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

export interface ShellPage {
  BOOTSTRAP_OK?: boolean;
  readonly device?: { platform: string; version: string; manufacturer: string; model: string };
  readonly navigator: {
    readonly connection?: { readonly type?: string };
    readonly geolocation?: Geolocation;
    readonly camera?: CameraPlugin;
  };
  readonly document: EventTarget & { readonly URL: string };
  readonly screen: { readonly orientation?: { lock?(orientation: string): unknown } };
  readonly sqlitePlugin?: SqlPlugin;
  readonly FingerprintAuth?: FingerprintPlugin;
  readonly plugins?: { readonly touchid?: TouchPlugin; readonly calendar?: CalendarPlugin };
  readonly cordova?: {
    readonly file?: { readonly dataDirectory: string };
    readonly plugins?: {
      readonly barcodeScanner?: ScannerPlugin;
      readonly fileOpener2?: {
        showOpenWithDialog(path: string, type: string, answers: { success: () => void; error: Fail }): void;
      };
    };
    readonly InAppBrowser?: { open(address: string, target: string, features?: string): WindowPlugin };
  };
  readonly appAvailability?: { check(identifier: string, answer: Answer<unknown>, fail: Fail): void };
  readonly shake?: {
    startWatch(shaken: () => void, sensitivity: number, fail: Fail): void;
    stopWatch(): void;
  };
  readonly ga?: TrackerPlugin;
  readonly requestFileSystem?: (
    kind: number,
    size: number,
    answer: Answer<{ root: DirectoryPlugin }>,
    fail: Fail,
  ) => void;
  readonly resolveLocalFileSystemURL?: (address: string, answer: Answer<any>, fail: Fail) => void;
  /** The shell calls it with each link that opens the application. */
  handleOpenURL?: (link: string) => void;
  addEventListener(event: string, listener: (event: any) => void): void;
  removeEventListener(event: string, listener: (event: any) => void): void;
  dispatchEvent(event: Event): boolean;
}
