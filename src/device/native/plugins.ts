import type {
  Browser,
  Calendars,
  Camera,
  Info,
  PictureSource,
  Platform,
  Scan,
  Scanner,
  Tracker,
  Vault,
} from '../abilities';
import { pluginCall } from './plugin-call';
import { listen } from './shell-events';
import type {
  CalendarPlugin,
  CameraPlugin,
  ResumeEvent,
  ScannerPlugin,
  ShellPage,
  TrackerPlugin,
  VaultPlugin,
  WindowPlugin,
} from './shell-page';

export const infoOf = ({ device, document }: ShellPage): Info => ({
  platform: (device?.platform ?? (/android/i.test(document.URL) ? 'Android' : 'iOS')) as Platform,
  version: device?.version ?? '',
  manufacturer: device?.manufacturer ?? '',
  model: device?.model ?? '',
});

const featureText = (features: Readonly<Record<string, boolean | string>>) =>
  Object.entries(features)
    .map(([name, value]) => `${name}=${typeof value === 'string' ? value : value ? 'yes' : 'no'}`)
    .join(',');

export const browserOf = (page: ShellPage): Browser => ({
  open(address, { isSystem, features = {} } = {}) {
    const target = isSystem ? '_system' : '_blank';
    const opened: WindowPlugin | undefined = page.cordova?.InAppBrowser?.open(
      address,
      target,
      featureText(features),
    );
    if (!opened) return null;
    return {
      close: () => opened.close(),
      onLoad: (loaded) => opened.addEventListener('loadstop', loaded),
    };
  },
});

export const scannerOf = (plugin: ScannerPlugin): Scanner => ({
  async scan(): Promise<Scan> {
    const { text, cancelled } = await pluginCall<{ text: string; cancelled: boolean | number }>(
      (answer, fail) => plugin.scan(answer, fail),
    );
    return { text, cancelled: !!cancelled };
  },
});

const pictureSources: Record<PictureSource, number> = { library: 0, camera: 1, album: 2 };
const jpeg = 0;
const asFileAddress = 1;

/** Where the address of the page that takes a picture outlives the application. */
const takenFrom = 'pageOfPicture';

/** The camera, also when the system ends the application while it is open. */
export function cameraOf({ document, localStorage }: ShellPage) {
  let missed: string | null = null;
  return (plugin: CameraPlugin): Camera => ({
    getPicture(source) {
      try {
        localStorage.setItem(takenFrom, new URL(document.URL).hash.slice(1));
      } catch {
        // A full storage costs the picture only if the system ends the application.
      }
      return pluginCall<string>((answer, fail) =>
        plugin.getPicture(answer, fail, {
          encodingType: jpeg,
          destinationType: asFileAddress,
          quality: 50,
          correctOrientation: true,
          sourceType: pictureSources[source],
        }),
      ).finally(() => localStorage.removeItem(takenFrom));
    },
    watchMissed: (come) =>
      // The shell repeats the event for those who listen late.
      listen<ResumeEvent>(document, 'resume', ({ pendingResult }) => {
        const page = localStorage.getItem(takenFrom);
        if (page === null || pendingResult?.pluginServiceName !== 'Camera') return;
        localStorage.removeItem(takenFrom);
        if (pendingResult.pluginStatus !== 'OK') return;
        missed = String(pendingResult.result);
        come(page);
      }),
    takeMissed() {
      const picture = missed;
      missed = null;
      return picture;
    },
  });
}

export const calendarOf = (plugin: CalendarPlugin): Calendars => ({
  list: () => pluginCall((answer, fail) => plugin.list(answer, fail)),
  createEvent: ({ start, end, attendees, calendar, ...texts }) => {
    const event = {
      ...texts,
      calendarId: String(calendar.id),
      start: start.getTime(),
      end: end.getTime(),
      attendees: attendees.map(({ firstName, lastName, emailAddress }) => ({
        name: `${firstName} ${lastName}`.trim(),
        email: emailAddress,
      })),
    };
    return pluginCall<string>((answer, fail) => plugin.createEvent(event, answer, fail));
  },
});

export const vaultOf = (plugin: VaultPlugin): Vault => ({
  read: (name) => pluginCall((answer, fail) => plugin.read(name, answer, fail)),
  write: (name, text) => pluginCall((answer, fail) => plugin.write(name, text, answer, fail)),
});

export const trackerOf = (plugin: TrackerPlugin): Tracker => ({
  start: (property) => plugin.startTrackerWithId(property),
  addView: (page) => plugin.trackView(page),
  addSale({ id, affiliation, revenue, tax, shipping, currency }, items) {
    plugin.addTransaction(id, affiliation, revenue, tax, shipping, currency);
    for (const item of items)
      plugin.addTransactionItem(
        item.id,
        item.name,
        item.sku,
        item.category,
        item.price,
        item.quantity,
        item.currency,
      );
  },
});
