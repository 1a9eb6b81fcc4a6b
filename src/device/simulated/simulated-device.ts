/*
 * Builds a page object with the globals that the native shell and its plugins would provide, and
 * lets the real `nativeDevice` work on it, so the adapter code runs unchanged. Plugins and `hand`
 * share one `answers` object: the hand changes it, and the plugins look at it when they are used.
 * Events go the other way, from the hand through the page or its document to whoever the device
 * has listening. What leaves no other trace is collected in `happenings`.
 */
import type { Device } from '../abilities';
import { nativeDevice } from '../native/native-device';
import type { ShellPage } from '../native/shell-page';
import { usualAnswers, type Answers } from './answers';
import { memoryDisk, type Disk } from './disk';
import { dataDirectory, filePlugin } from './file-plugin';
import { fingerprintPlugin } from './fingerprint-plugin';
import {
  calendarPlugin,
  cameraPlugin,
  geolocation,
  scannerPlugin,
  trackerPlugin,
  type Note,
} from './small-plugins';
import { sqlPlugin } from './sql-plugin';
import { vaultPlugin } from './vault-plugin';

/** What a person, or the world, does to the device. */
export interface Hand {
  /**
   * The same object that the plugins read, so it shows later changes too; change it through
   * `answer`, which also announces the network.
   */
  readonly answers: Readonly<Answers>;
  /** What the device was asked to do where nothing else shows it. */
  readonly happenings: readonly (readonly unknown[])[];
  answer(changes: Partial<Answers>): void;
  shake(): void;
  openLink(link: string): void;
  /** With 0 the keyboard goes. */
  showKeyboard(height: number): void;
  pressBack(): void;
}

/** For tests outside a browser. */
function memoryStorage(): ShellPage['localStorage'] {
  const kept = new Map<string, string>();
  return {
    // `localStorage` gives null for an unknown name, where a Map gives undefined.
    getItem: (name) => kept.get(name) ?? null,
    setItem: (name, text) => void kept.set(name, text),
    removeItem: (name) => void kept.delete(name),
  };
}

/** The page as the native shell and its plugins would furnish it. */
function furnishedPage(answers: Answers, disk: Disk, note: Note): ShellPage {
  const events = new EventTarget();
  const fingerprints = fingerprintPlugin(answers, disk);
  const sqlitePlugin = sqlPlugin(answers, disk);
  const protectedTexts = vaultPlugin(disk);
  const document = Object.assign(new EventTarget(), { URL: 'file:///simulated/index.html' });
  // Stands behind getters, so a plugin can disappear or return while the device runs, once its
  // answer changes to or from 'missing'.
  const unlessMissing = <Plugin>(answer: string, plugin: Plugin) =>
    answer === 'missing' ? undefined : plugin;
  return {
    localStorage: globalThis.localStorage ?? memoryStorage(),
    sqlitePlugin,
    document,
    screen: { orientation: { lock: (way) => note('lock', way) } },
    navigator: {
      // Computed at each reading; a plain value would stay as it was when the page was made.
      get connection() {
        return { type: answers.network === 'online' ? 'wifi' : 'none' };
      },
      geolocation: geolocation(answers),
      camera: cameraPlugin(answers, disk),
    },
    get device() {
      const isIos = answers.platform === 'iOS';
      return {
        platform: answers.platform,
        version: isIos ? '17.4' : '14',
        manufacturer: isIos ? 'Apple' : 'Simulated',
        model: isIos ? 'iPhone' : 'Tablet',
      };
    },
    get Fingerprint() {
      return unlessMissing(answers.fingerprint, fingerprints);
    },
    get plugins() {
      return {
        calendar: unlessMissing(answers.calendar, calendarPlugin(answers, note)),
        vault: protectedTexts,
      };
    },
    cordova: {
      file: { dataDirectory },
      plugins: {
        get barcodeScanner() {
          return unlessMissing(answers.scanner, scannerPlugin(answers));
        },
        fileOpener2: {
          showOpenWithDialog(path, type, { success }) {
            note('file', path, type);
            success();
          },
        },
      },
      InAppBrowser: {
        // Calls the listener for whichever event is asked for, but only after the current code has
        // finished, so the caller has the window in hand by then.
        open(address, target, features) {
          note('window', address, target, features);
          return { addEventListener: (_event, listener) => void setTimeout(listener), close() {} };
        },
      },
    },
    appAvailability: {
      check: (_identifier, answer, fail) => (answers.maps === 'installed' ? answer({}) : fail('Not found')),
    },
    ga: trackerPlugin(note),
    ...filePlugin(answers, disk),
    // Passed on by arrow functions, because the methods of an EventTarget fail when called on
    // another object such as this page.
    addEventListener: (event, listener) => events.addEventListener(event, listener),
    removeEventListener: (event, listener) => events.removeEventListener(event, listener),
    dispatchEvent: (event) => events.dispatchEvent(event),
  };
}

export type SimulatedDevice = Device & { readonly hand: Hand };

/** The native shell with all its plugins, played in a browser or a test, with a real database. */
export function simulatedDevice(given: Partial<Answers> = {}, disk = memoryDisk()): SimulatedDevice {
  // A copy, as `answer` changes it in place; otherwise one device's answers would become the usual
  // ones for the next.
  const answers = { ...usualAnswers, ...given };
  const happenings: (readonly unknown[])[] = [];
  const page = furnishedPage(answers, disk, (...happening) => void happenings.push(happening));
  const device = nativeDevice(page);
  const tell = (event: string) => page.document.dispatchEvent(new Event(event));
  // Must follow `nativeDevice`, since an event reaches only listeners that are already there.
  tell('deviceready');

  const hand: Hand = {
    answers,
    happenings,
    // Compares before and after, so that setting the same network again tells nobody. The answers
    // change first: whoever hears 'offline' already reads the connection type 'none'.
    answer(changes) {
      const before = answers.network;
      Object.assign(answers, changes);
      if (answers.network !== before) tell(answers.network);
    },
    // Two readings, x at 0 and then at 45, dated 200 milliseconds apart though sent at once. A
    // watcher gets a sudden jump without the test having to wait.
    shake() {
      for (const [x, later] of [
        [0, 0],
        [45, 200],
      ]) {
        const motion = new Event('devicemotion');
        const timeStamp = motion.timeStamp + later!;
        // Both values are defined as properties of the event itself, because `timeStamp` is
        // read-only and a plain assignment would not change it.
        page.dispatchEvent(
          Object.defineProperties(motion, {
            accelerationIncludingGravity: { value: { x, y: 0, z: 9.8 } },
            timeStamp: { value: timeStamp },
          }),
        );
      }
    },
    openLink: (link) => page.handleOpenURL?.(link),
    // A height of 0 picks the hiding event; 300 gives 'native.keyboardshow' with `keyboardHeight`
    // 300.
    showKeyboard(height) {
      const event = new Event(height ? 'native.keyboardshow' : 'native.keyboardhide');
      page.dispatchEvent(Object.assign(event, { keyboardHeight: height }));
    },
    pressBack: () => tell('backbutton'),
  };
  // Defined this way the hand is not enumerable, so a copy such as `{ ...device }` leaves it out,
  // and it can't be assigned anew.
  return Object.defineProperty(device, 'hand', { value: hand }) as SimulatedDevice;
}
