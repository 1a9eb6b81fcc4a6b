/*
 * Fits the shell's plugins to the abilities that the application knows. Calls that answer go
 * through `pluginCall`, so they become promises with uniform errors. The camera does more: it
 * notes in `localStorage` what a picture is for, and if the application is ended meanwhile, the
 * shell's `resume` event brings the picture back to be kept until the right person asks for it at
 * the right page.
 */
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
  Wanted,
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

/**
 * Works before the device plugin has loaded: the platform is then judged by the page's address,
 * where one containing "android" in any case means Android and any other iOS. The remaining fields
 * are empty strings until then.
 */
export const infoOf = ({ device, document }: ShellPage): Info => ({
  platform: (device?.platform ?? (/android/i.test(document.URL) ? 'Android' : 'iOS')) as Platform,
  version: device?.version ?? '',
  manufacturer: device?.manufacturer ?? '',
  model: device?.model ?? '',
});

/**
 * Builds the window plugin's option text: `{ location: false, title: 'Help' }` becomes
 * "location=no,title=Help". Values aren't escaped, so a comma in one would begin a new option.
 */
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
    // Without the window plugin nothing was opened, which callers learn from null rather than from
    // an exception.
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
    // The plugin may report cancelling as a number, so 0 and 1 become false and true. Cancelling
    // comes as an answer here, not as an error.
    return { text, cancelled: !!cancelled };
  },
});

const pictureSources: Record<PictureSource, number> = { library: 0, camera: 1, album: 2 };
const jpeg = 0;
const asFileAddress = 1;

/** Android turns pictures upright in a copy, whose address has the plain name and then the time. */
const encoded = (address: string) =>
  address.replace(
    /^file:\/\/(.*)\?\d+$/,
    (_all, path: string) => `file://${path.split('/').map(encodeURIComponent).join('/')}`,
  );

/** Where it outlives the application for what a picture is taken, and one that has come since. */
const WANTED = 'wantedPicture';
/**
 * There is one place for a missed picture, so a later one replaces an earlier one that nobody
 * took.
 */
const MISSED = 'missedPicture';

/** The camera, also when the system ends the application while it is open. */
export const cameraOf =
  ({ document, localStorage }: ShellPage) =>
  (plugin: CameraPlugin): Camera => {
    // A missing entry is read as the text "null", which parses to null, so callers have one empty
    // case to handle.
    const read = <T>(name: string) => JSON.parse(localStorage.getItem(name) ?? 'null') as T | null;
    const missed = () => read<Wanted & { readonly picture: string }>(MISSED);
    // Both page and person must match, so a picture isn't shown to somebody else who signs in on
    // the same device. With nothing missed, `found` is null and so is the result.
    const missedAt = ({ page, person }: Wanted) => {
      const found = missed();
      return found?.page === page && found.person === person ? found : null;
    };
    return {
      getPicture(source, wanted) {
        // The note must be written before the camera opens, because the application may not live
        // to do it afterwards. `finally` removes it on success and on failure alike, so a note
        // found at a later start belongs to a call that was cut off.
        try {
          localStorage.setItem(WANTED, JSON.stringify(wanted));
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
        )
          .then(encoded)
          .finally(() => localStorage.removeItem(WANTED));
      },
      get missed() {
        return missed();
      },
      watchMissed: (come) =>
        // The shell repeats the event for those who listen late.
        listen<ResumeEvent>(document, 'resume', ({ pendingResult }) => {
          const wanted = read<Wanted>(WANTED);
          // A resume without a camera result leaves the note in place, as the picture may still be
          // under way.
          if (!wanted || pendingResult?.pluginServiceName !== 'Camera') return;
          // Removing the note makes a repeated event harmless: it finds nothing wanted and stops
          // above. It goes before the status is checked, so a cancelled or failed picture doesn't
          // leave it behind.
          localStorage.removeItem(WANTED);
          if (pendingResult.pluginStatus !== 'OK') return;
          localStorage.setItem(
            MISSED,
            JSON.stringify({ ...wanted, picture: encoded(String(pendingResult.result)) }),
          );
          // Comes after the picture is stored, so the listener can read `missed` or take it at
          // once.
          come();
        }),
      // Lets the picture wait at another page for the same person, for instance when what it
      // belongs to gets a new address. Nothing happens if `from` doesn't match the missed picture.
      moveMissed(from, page) {
        const found = missedAt(from);
        if (found && from.page !== page) localStorage.setItem(MISSED, JSON.stringify({ ...found, page }));
      },
      // Hands the picture out once: it is removed as it is taken, and the next call gives null. A
      // call that doesn't match removes nothing.
      takeMissed(at) {
        const found = missedAt(at);
        if (found) localStorage.removeItem(MISSED);
        return found?.picture ?? null;
      },
    };
  };

export const calendarOf = (plugin: CalendarPlugin): Calendars => ({
  list: () => pluginCall((answer, fail) => plugin.list(answer, fail)),
  // Dates go to the plugin as milliseconds and the calendar as the text of its id; the remaining
  // fields pass unchanged in `texts`. Trimming the name keeps a person with an empty last name
  // from ending in a space.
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
  // The sale is announced first and its items follow one by one. Every item is sent with the `id`
  // and `currency` it carries itself, not with those of the sale.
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
