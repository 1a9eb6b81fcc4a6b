/*
 * Describes a plain browser as a device, with null for what only the native shell offers. Position
 * is the ability with logic of its own: it wraps the callbacks of geolocation in a promise with a
 * second time limit.
 */
import type { Browser, Device, Network, Point, Position } from './abilities';
import { DeviceError } from './device-error';

const network: Network = {
  isKnown: false,
  isOnline: true,
  type: 'Unknown connection',
  watch: () => () => {},
};

const browser: Browser = {
  open(address, { isSystem } = {}) {
    // Addresses such as mailto: or tel: go to the system from this page, without leaving an empty
    // window behind.
    if (isSystem && !/^https?:/i.test(address)) location.assign(address);
    else window.open(address, '_blank', 'noopener');
    // With noopener the page gets no handle on the new window.
    return null;
  },
};

const refused = 1;

export function positionOf(geolocation: Geolocation | undefined): Position | null {
  if (!geolocation) return null;
  return {
    async get(timeout) {
      let giveUp: ReturnType<typeof setTimeout> | undefined;
      const found = new Promise<Point>((resolve, reject) => {
        geolocation.getCurrentPosition(
          ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }),
          ({ code, message }) =>
            reject(new DeviceError(message, code === refused ? 'refused' : 'unavailable')),
          { timeout },
        );
        // A browser counts only from the moment at which the person has allowed it.
        const unanswered = new DeviceError('Nobody has allowed the position yet', 'unavailable');
        // With 10000, a permission prompt left open for ten seconds rejects as unavailable;
        // whatever the browser answers later changes nothing, since a promise settles once.
        // Without a timeout no timer starts.
        if (timeout !== undefined) giveUp = setTimeout(() => reject(unanswered), timeout);
      });
      // Runs on success and failure alike, so no timer outlives the request.
      return found.finally(() => clearTimeout(giveUp));
    },
  };
}

/** A desktop or mobile browser: everything that needs the native shell is missing. */
export const browserDevice = (): Device => ({
  isNative: false,
  ready: Promise.resolve(),
  info: { platform: '', version: '', manufacturer: '', model: '' },
  network,
  browser,
  position: positionOf(globalThis.navigator?.geolocation),
  database: null,
  fingerprint: null,
  vault: null,
  scanner: null,
  camera: null,
  files: null,
  calendar: null,
  orientation: null,
  shake: null,
  keyboard: null,
  apps: null,
  links: null,
  tracker: null,
  captureBackButton: () => () => {},
});
