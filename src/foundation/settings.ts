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
