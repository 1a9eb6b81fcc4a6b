/**
 * What a build may set for itself; the values here are the distributor's own. The page may reach the hosts of
 * all addresses that stand here, and run scripts from those whose name ends in "Script".
 */
const env = import.meta.env ?? {};

/** "BRELDA" for the sister company's edition. */
export const edition: string | null = env.VITE_EDITION ?? null;

/** The servers that the device's application asks: "https://…", without a slash at its end. */
export const mobileHost: string = env.VITE_MOBILE_HOST ?? '';

/** The company's mail domains. */
export const mailDomains: readonly string[] = (
  env.VITE_MAIL_DOMAINS ?? 'torvek.example,torvek-industries.example'
)
  .toLowerCase()
  .split(',');

/** Whom people ask for help. */
export const helpDesk: Readonly<Record<'accounts' | 'phone' | 'email', string>> = {
  /** For suspended accounts. */
  accounts: env.VITE_HELP_DESK_ACCOUNTS ?? '8005550142',
  phone: env.VITE_HELP_DESK_PHONE ?? '8005550177',
  email: env.VITE_HELP_DESK_EMAIL ?? 'helpdesk@torvek.example',
};

export const phoneFormat: string = env.VITE_PHONE_FORMAT ?? '(###) ###-####';

export const dateFormats = {
  date: 'm/d/Y',
  dateShort: 'n/j/y',
  dateLong: 'F j, Y',
  dateLongWithDay: 'l, F j, Y',
  dateTime: 'm/d/Y g:i A',
  time: 'g:i A',
  hour: 'g A',
  monthDayShort: 'n/j',
  monthDayLong: 'F j',
} as const;

/** Where the web store stands: codes on its goods hold addresses of product pages there. */
export const webStoreDomain: string = env.VITE_WEB_STORE_DOMAIN ?? 'torvek.example';

/** The number that people reach by the link "call". */
export const customerServicePhone: string = env.VITE_CUSTOMER_SERVICE_PHONE ?? '8005550123';

/** Where the carrier shows the way of a parcel. */
export const parcelTracking: string = env.VITE_PARCEL_TRACKING ?? 'https://ups.example/WebTracking';

/** What people without a connection are asked to look for. */
export const mobileSite: string = env.VITE_MOBILE_SITE ?? 'mobile.torvek.example';

/** The tag manager's script, up to the container's id; nothing is loaded for an environment without an id. */
export const tagManagerScript: string = env.VITE_TAG_MANAGER_SCRIPT ?? '';

/** Ids at the web-analytics services by environment: of the tag manager's container, and of the device's tracker. */
export const analyticsAccounts = {
  dev: { container: env.VITE_TAG_MANAGER_DEV ?? '', property: env.VITE_TRACKER_DEV ?? '' },
  qat: { container: env.VITE_TAG_MANAGER_QAT ?? '', property: env.VITE_TRACKER_QAT ?? '' },
  prod: { container: env.VITE_TAG_MANAGER_PROD ?? '', property: env.VITE_TRACKER_PROD ?? '' },
} as const;

/** The pictures of which maps are made, with {z}, {x} and {y}; without them maps show their markers only. */
export const mapTiles: string = env.VITE_MAP_TILES ?? '';
/** Whom maps name for their pictures. */
export const mapCredits: string = env.VITE_MAP_CREDITS ?? '';
