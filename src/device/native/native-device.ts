/*
 * Puts together the device that the application works with, out of what the shell has added to the
 * page. Most abilities are getters that look at the page anew on each access, so one that is null
 * early on may be there once `ready` has resolved. What has to listen from the start or is shared,
 * such as the links and the browser, is made once when the function runs.
 */
import { positionOf } from '../browser-device';
import type { Device } from '../abilities';
import { databases } from './database';
import { filesOf } from './files';
import { pluginCall } from './plugin-call';
import { fingerprintOf } from './fingerprint';
import { browserOf, calendarOf, cameraOf, infoOf, scannerOf, trackerOf, vaultOf } from './plugins';
import { keyboardOf, linksOf, listen, networkOf, shakeOf } from './shell-events';
import type { ShellPage } from './shell-page';

/** A plugin counts as missing until the shell has loaded it, so each ability is looked up when it is asked for. */
const ifThere = <Plugin, Ability>(plugin: Plugin | undefined, make: (plugin: Plugin) => Ability) =>
  plugin ? make(plugin) : null;

/** The shell's bridge remembers the event for those who listen late. */
const readyOf = ({ cordova, document }: ShellPage) =>
  new Promise<void>((resolve) =>
    cordova ? document.addEventListener('deviceready', () => resolve()) : resolve(),
  );

export function nativeDevice(page: ShellPage): Device {
  // The shell looks whether its page has come up.
  page.BOOTSTRAP_OK = true;
  // One browser serves both callers and the files ability. It can be made before the plugins have
  // loaded, because `browserOf` looks for the window plugin only when something is opened.
  const browser = browserOf(page);
  // This already sets `handleOpenURL` on the page, so a link that arrives before anybody watches
  // is queued. Made on first access, it would miss such links.
  const links = linksOf(page);
  // Binds the page only; the getter below hands in the plugin. Each access makes another camera
  // object, but they agree, since what they remember is in `localStorage`.
  const camera = cameraOf(page);
  return {
    isNative: true,
    ready: readyOf(page),
    browser,
    links,
    network: networkOf(page),
    get info() {
      return infoOf(page);
    },
    get database() {
      return ifThere(page.sqlitePlugin, databases);
    },
    get fingerprint() {
      return ifThere(page.Fingerprint, (plugin) => fingerprintOf(plugin, page));
    },
    get vault() {
      return ifThere(page.plugins?.vault, vaultOf);
    },
    get scanner() {
      return ifThere(page.cordova?.plugins?.barcodeScanner, scannerOf);
    },
    get camera() {
      return ifThere(page.navigator.camera, camera);
    },
    get files() {
      return filesOf(page, browser);
    },
    get calendar() {
      return ifThere(page.plugins?.calendar, calendarOf);
    },
    get position() {
      return positionOf(page.navigator.geolocation);
    },
    get orientation() {
      const { orientation } = page.screen;
      // The async function turns an exception thrown by `lock` into a rejected promise. Calling it
      // on `orientation` keeps its `this`.
      return orientation?.lock ? { lock: async (way: string) => void (await orientation.lock!(way)) } : null;
    },
    shake: shakeOf(page),
    get keyboard() {
      return keyboardOf(page);
    },
    get apps() {
      return ifThere(page.appAvailability, (plugin) => ({
        // Every failure of the check counts as not installed, so this promise doesn't reject.
        isInstalled: (identifier: string) =>
          pluginCall((answer, fail) => plugin.check(identifier, answer, fail)).then(
            () => true,
            () => false,
          ),
      }));
    },
    get tracker() {
      return ifThere(page.ga, trackerOf);
    },
    captureBackButton: (pressed = () => {}) => listen(page.document, 'backbutton', pressed),
  };
}
