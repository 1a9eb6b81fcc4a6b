import type { Tracker } from '../device/abilities';
import { device } from '../device/device';
import { countVisits, type TrackedView, type Visit } from './component/visits';
import { getEnvironmentDetails, type EnvironmentDetails } from './environment-details';
import { screen } from './screen';
import { analyticsAccounts, tagManagerScript } from './settings';

/** Who looks at a page: staff, a customer of a branch, one without a branch, a guest. */
export type Viewer = 'e' | 'b' | 'v' | 'g';

/** One visit or event, as the server keeps it. */
export interface EventRecord extends EnvironmentDetails {
  readonly pageName: string;
  readonly linker: readonly unknown[];
  readonly session_id: string | null;
}

export interface AnalyticsLink {
  viewer(): Viewer;
  /** Sends a record to the server; nobody waits for it. */
  report(record: EventRecord): void;
}

const viewers = {
  e: { dimension1: 'ULDA user', userType: 'uLda user', event: 'uldaUser' },
  b: { dimension1: 'branch assigned', userType: 'branch assigned', event: 'branchAssignedUser' },
  v: { dimension1: 'virtual branch', userType: 'virtual branch', event: 'virtualBranchUser' },
  g: { dimension1: 'guest', userType: 'guest', event: 'guestUser' },
};

let link: AnalyticsLink = { viewer: () => 'g', report() {} };

/** The list that the tag manager reads, where there is one. */
function note(entry: object) {
  const page = globalThis as { dataLayer?: object[] };
  (page.dataLayer ??= []).push(entry);
}

/** "Cart/Add Items" as "/Cart/Add-Items". */
export const formatPage = (name: string) => name.replace(/^\/?/, '/').replaceAll(' ', '-');

/** The device's own tracker, once it has an account. */
let tracker: Tracker | null = null;

function noteView(view: Readonly<Record<string, unknown>>) {
  // A device's page has no tag manager.
  if (device.isNative) {
    tracker?.addView(`${String(view.page)} (${screen.isPhone ? 'Phone' : 'Tablet'}) `);
    return;
  }
  const { event, ...viewer } = viewers[link.viewer()];
  note({ event });
  note({ event: 'virtualPageView', ...viewer, ...view });
}

const sessionKeys = ['ga_storage_f_session', 'ga_storage_1_session'];

function sessionId(): string | null {
  return sessionKeys.map((key) => localStorage.getItem(key)).find(Boolean) ?? null;
}

type EventOptions = Omit<TrackedView, 'category' | 'linker'>;

/** Records that a page was seen or something was done, such as "Products/Detail", and with what. */
export function trackEvent(name: string, linker: readonly unknown[] = [], options: EventOptions = {}) {
  const { trackView = true, pageViewCfg, pageOverride } = options;
  if (!trackView) return;
  const pageName = formatPage(name);
  noteView({
    virtualUrl: location.hash.slice(1),
    ...(pageViewCfg ?? { page: pageName, title: name }),
    ...(pageOverride && { page: pageOverride }),
  });
  link.report({ pageName, linker, session_id: sessionId(), ...getEnvironmentDetails() });
}

export const trackVisit = ({ category, linker, ...options }: Visit) => trackEvent(category, linker, options);

function accountsAt(host: string) {
  if (/dev|localhost|127\.0\.0\.1/.test(host)) return analyticsAccounts.dev;
  return host.includes('qat') ? analyticsAccounts.qat : analyticsAccounts.prod;
}

function loadTagManager(container: string) {
  note({ 'gtm.start': Date.now(), event: 'gtm.js' });
  const script = document.createElement('script');
  script.async = true;
  script.src = tagManagerScript + encodeURIComponent(container);
  document.head.append(script);
}

function startTracker(property: string) {
  if (!property) return;
  ({ tracker } = device);
  tracker?.start(property);
}

/** From now on visits of pages count; `host` tells which accounts of the web-analytics services they go to. */
export function startAnalytics(to: AnalyticsLink, host: string) {
  link = to;
  countVisits(trackVisit);
  tracker = null;
  // Visits by the company's test runs are no visits.
  if (host.includes('cucumber')) return;
  const { container, property } = accountsAt(host);
  if (device.isNative) void device.ready.then(() => startTracker(property));
  else if (tagManagerScript && container) loadTagManager(container);
}
