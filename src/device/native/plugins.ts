import type {
  Browser,
  Calendars,
  Camera,
  Fingerprint,
  Info,
  PictureSource,
  Platform,
  Scan,
  Scanner,
  Tracker,
} from '../abilities';
import { fingerprintOfAndroid, fingerprintOfIos } from './fingerprint';
import { pluginCall } from './plugin-call';
import type {
  CalendarPlugin,
  CameraPlugin,
  ScannerPlugin,
  ShellPage,
  TrackerPlugin,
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

export function fingerprintOf({ device, FingerprintAuth, plugins }: ShellPage): Fingerprint | null {
  if (device?.platform === 'iOS') return plugins?.touchid ? fingerprintOfIos(plugins.touchid) : null;
  return FingerprintAuth ? fingerprintOfAndroid(FingerprintAuth) : null;
}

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

export const cameraOf = (plugin: CameraPlugin): Camera => ({
  getPicture: (source) =>
    pluginCall<string>((answer, fail) =>
      plugin.getPicture(answer, fail, {
        encodingType: jpeg,
        destinationType: asFileAddress,
        quality: 50,
        correctOrientation: true,
        sourceType: pictureSources[source],
      }),
    ),
});

export const calendarOf = (plugin: CalendarPlugin): Calendars => ({
  list: () => pluginCall((answer, fail) => plugin.listCalendars(answer, fail)),
  createEvent: ({ title, location, notes, start, end, attendees, calendar }) =>
    pluginCall<string>((answer, fail) =>
      plugin.createEventWithOptions(
        title,
        location,
        notes,
        start,
        end,
        { attendees, calendarId: calendar.id, calendarName: calendar.name },
        answer,
        fail,
      ),
    ),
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
