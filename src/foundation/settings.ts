// What a build may set for itself: `scripts/settings.ts` describes it all.

/** "BRELDA" for the sister company's edition. */
export const edition: string | null = import.meta.env.VITE_EDITION || null;

/** The servers that the device's application asks: "https://…", without a slash at its end. */
export const mobileHost: string = import.meta.env.VITE_MOBILE_HOST;

/** The company's mail domains. */
export const mailDomains: readonly string[] = import.meta.env.VITE_MAIL_DOMAINS.toLowerCase().split(',');

/** Whom people ask for help. */
export const helpDesk: Readonly<Record<'accounts' | 'phone' | 'email', string>> = {
  /** For suspended accounts. */
  accounts: import.meta.env.VITE_HELP_DESK_ACCOUNTS,
  phone: import.meta.env.VITE_HELP_DESK_PHONE,
  email: import.meta.env.VITE_HELP_DESK_EMAIL,
};

export const phoneFormat: string = import.meta.env.VITE_PHONE_FORMAT;

const monthFirst = {
  date: 'm/d/Y',
  dateShort: 'n/j/y',
  dateLong: 'F j, Y',
  dateLongWithDay: 'l, F j, Y',
  dateTime: 'm/d/Y g:i A',
  time: 'g:i A',
  hour: 'g A',
  monthDayShort: 'n/j',
  monthDayLong: 'F j',
};

/** In Australia, 01/04 is the first of April. */
const dayFirst: typeof monthFirst = {
  date: 'd/m/Y',
  dateShort: 'j/n/y',
  dateLong: 'j F Y',
  dateLongWithDay: 'l, j F Y',
  dateTime: 'd/m/Y g:i A',
  time: 'g:i A',
  hour: 'g A',
  monthDayShort: 'j/n',
  monthDayLong: 'j F',
};

/** As people read them; servers have patterns of their own. */
export const dateFormats = import.meta.env.VITE_EDITION === 'BRELDA' ? dayFirst : monthFirst;

/** Where the web store stands: codes on its goods hold addresses of product pages there. */
export const webStoreDomain: string = import.meta.env.VITE_WEB_STORE_DOMAIN;

/** The number that people reach by the link "call". */
export const customerServicePhone: string = import.meta.env.VITE_CUSTOMER_SERVICE_PHONE;

/** Where the carrier shows the way of a parcel. */
export const parcelTracking: string = import.meta.env.VITE_PARCEL_TRACKING;

/** What people without a connection are asked to look for. */
export const mobileSite: string = import.meta.env.VITE_MOBILE_SITE;

/** The tag manager's script, up to the container's id; nothing is loaded for an environment without an id. */
export const tagManagerScript: string = import.meta.env.VITE_TAG_MANAGER_SCRIPT;

/** Ids at the web-analytics services by environment: of the tag manager's container, and of the device's tracker. */
export const analyticsAccounts = {
  dev: { container: import.meta.env.VITE_TAG_MANAGER_DEV, property: import.meta.env.VITE_TRACKER_DEV },
  qat: { container: import.meta.env.VITE_TAG_MANAGER_QAT, property: import.meta.env.VITE_TRACKER_QAT },
  prod: { container: import.meta.env.VITE_TAG_MANAGER_PROD, property: import.meta.env.VITE_TRACKER_PROD },
} as const;

/** The pictures of which maps are made, with {z}, {x} and {y}; without them maps show their markers only. */
export const mapTiles: string = import.meta.env.VITE_MAP_TILES;
/** Whom maps name for their pictures. */
export const mapCredits: string = import.meta.env.VITE_MAP_CREDITS;
