/**
 * What a build may set for itself; the values here are the distributor's own. The page may reach the hosts of
 * all addresses that stand here, and run scripts from those whose name ends in "Script".
 */
const env = import.meta.env ?? {};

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
