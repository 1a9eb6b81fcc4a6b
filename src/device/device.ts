import type {
  Apps,
  Browser,
  Calendars,
  Camera,
  Files,
  Fingerprint,
  Info,
  Keyboard,
  Links,
  Network,
  Orientation,
  Position,
  Scanner,
  Shake,
  Stop,
  Tracker,
} from './abilities';
import { browserDevice } from './browser-device';
import type { Databases } from './database';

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

/** The device that the application runs on; read it when it is needed, `startDevice` may still choose it. */
export let device: Device = browserDevice();

/** Answers how to go back to the device before. */
export function useDevice(next: Device): Stop {
  const before = device;
  device = next;
  return () => {
    device = before;
  };
}
