import type { Databases } from './database';

/** Ends what was started. */
export type Stop = () => void;

export type Platform = 'Android' | 'iOS' | '';

export interface Info {
  /** Empty in a browser, whatever it runs on. */
  readonly platform: Platform;
  readonly version: string;
  readonly manufacturer: string;
  readonly model: string;
}

export interface Network {
  /** False when nothing is known about the connection: it then counts as online. */
  readonly isKnown: boolean;
  readonly isOnline: boolean;
  /** In the platform's words. */
  readonly type: string;
  /** Tells when the device goes online or offline. */
  watch(changed: () => void): Stop;
}

/** Keeps secrets that only a finger on the sensor gives back. */
export interface Fingerprint {
  /** The sensor is there and knows a finger. */
  isAvailable(): Promise<boolean>;
  /** Answers what to store in place of the secret. Asks for the finger only for the device's first one. */
  protect(secret: string): Promise<string>;
  /** Asks for the finger. */
  reveal(token: string): Promise<string>;
}

/** Keeps texts encrypted, by a key that never leaves the device. Unlike a secret behind the finger, they need nobody. */
export interface Vault {
  /** Null when nothing is kept under the name. */
  read(name: string): Promise<string | null>;
  write(name: string, text: string): Promise<void>;
}

export interface Scan {
  readonly text: string;
  readonly cancelled: boolean;
}

export interface Scanner {
  /** Fails with the reason "refused" when the application may not use the camera. */
  scan(): Promise<Scan>;
}

export type PictureSource = 'camera' | 'library' | 'album';

/** Where a picture is wanted, and who takes it. */
export interface Wanted {
  readonly page: string;
  readonly person: string | null;
}

export interface Camera {
  /**
   * Answers the address of the picture's file. The system may end the application while the camera is open: then the
   * picture waits for the same person at the same page.
   */
  getPicture(source: PictureSource, wanted: Wanted): Promise<string>;
  /** Where such a picture waits, and for whom. */
  readonly missed: Wanted | null;
  /** Tells when one has come. */
  watchMissed(come: () => void): Stop;
  /** The page at which it waits has another address by now. */
  moveMissed(from: Wanted, page: string): void;
  /** Gives it to whom it is for, once. */
  takeMissed(at: Wanted): string | null;
}

export interface StoredFile {
  readonly file: File;
  /** Where the device keeps it. */
  readonly address: string;
  /** An address that the page itself may show. */
  readonly internalPath: string;
}

export interface Files {
  /** Lets the person choose an application that shows the file. */
  open(file: Blob, name: string): Promise<void>;
  /** Keeps a file in the application's own folder. */
  keep(file: Blob, name: string): Promise<StoredFile>;
  /** Either address of a kept file as it is now: each update of the application gives its folder on an iPhone another name. */
  addressNow(address: string): string;
  read(address: string): Promise<StoredFile>;
  /** Deletes a file of that folder; others, such as the person's photos, aren't the application's to delete. */
  remove(address: string): Promise<void>;
}

export interface DeviceCalendar {
  readonly id: string | number;
  readonly name: string;
  readonly type?: string;
  readonly account?: string;
}

export interface CalendarEvent {
  readonly title: string;
  readonly location: string;
  readonly notes: string;
  readonly start: Date;
  readonly end: Date;
  readonly calendar: DeviceCalendar;
  readonly attendees: readonly {
    readonly firstName: string;
    readonly lastName: string;
    readonly emailAddress: string;
  }[];
}

export interface Calendars {
  list(): Promise<readonly DeviceCalendar[]>;
  /** Answers the new event's id. */
  createEvent(event: CalendarEvent): Promise<string>;
}

export interface Point {
  readonly latitude: number;
  readonly longitude: number;
}

export interface Position {
  /** Gives up after so many milliseconds. */
  get(timeout?: number): Promise<Point>;
}

export interface Orientation {
  lock(orientation: 'portrait' | 'landscape'): Promise<void>;
}

export interface Shake {
  watch(sensitivity: number, shaken: () => void): Stop;
}

export interface Keyboard {
  /** Tells the height that the keyboard covers, 0 when it is hidden. */
  watch(changed: (height: number) => void): Stop;
}

export interface BrowserOptions {
  /** In the system's own browser, or whatever application the address belongs to. */
  readonly isSystem?: boolean;
  /** Settings of a window inside the application, such as `location` or `closebuttoncaption`. */
  readonly features?: Readonly<Record<string, boolean | string>>;
}

export interface BrowserWindow {
  close(): void;
  onLoad(loaded: () => void): void;
}

export interface Browser {
  /** Null when the page has no hold on the window. */
  open(address: string, options?: BrowserOptions): BrowserWindow | null;
}

export interface Apps {
  /** Takes a package name on Android, the scheme of an application's addresses elsewhere. */
  isInstalled(identifier: string): Promise<boolean>;
}

export interface Links {
  /** Tells the links that opened the application, also the one that started it. */
  watch(opened: (link: string) => void): Stop;
}

export interface Sale {
  readonly id: string;
  readonly affiliation: string;
  readonly revenue: number;
  readonly tax: number;
  readonly shipping: number;
  readonly currency: string;
}

export interface SaleItem {
  readonly id: string;
  readonly name: string;
  readonly sku: string;
  readonly category: string;
  readonly price: number;
  readonly quantity: number;
  readonly currency: string;
}

export interface Tracker {
  start(property: string): void;
  addView(page: string): void;
  addSale(sale: Sale, items: readonly SaleItem[]): void;
}

/** What the device can do; an ability that it lacks is null. */
export interface Device {
  /** Whether the application runs inside the native shell: nothing else decides it. */
  readonly isNative: boolean;
  /** Abilities of the native shell are there from now on. */
  readonly ready: Promise<void>;
  readonly info: Info;
  readonly network: Network;
  readonly browser: Browser;
  readonly database: Databases | null;
  readonly fingerprint: Fingerprint | null;
  readonly vault: Vault | null;
  readonly scanner: Scanner | null;
  readonly camera: Camera | null;
  readonly files: Files | null;
  readonly calendar: Calendars | null;
  readonly position: Position | null;
  readonly orientation: Orientation | null;
  readonly shake: Shake | null;
  readonly keyboard: Keyboard | null;
  readonly apps: Apps | null;
  readonly links: Links | null;
  readonly tracker: Tracker | null;
  /** Takes the device's back button from the shell, which would close the application. */
  captureBackButton(pressed?: () => void): Stop;
}
