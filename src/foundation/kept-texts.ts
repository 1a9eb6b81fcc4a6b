/** What the browser keeps of the catalogue, and when it came. */
export const CACHE_KEY = 'taxonomy-cache';
export const TIMESTAMP_KEY = 'taxonomy-cache-last-update';

/** The order that somebody is building. Staff have one in each tab, where it waits for them while others work there. */
export const ORDER_KEY = 'orderData';

/** Where there is no room left, what comes again by itself gives way. Throws when that isn't enough. */
export function keepText(key: string, text: string) {
  try {
    localStorage.setItem(key, text);
  } catch {
    for (const each of [TIMESTAMP_KEY, CACHE_KEY]) localStorage.removeItem(each);
    localStorage.setItem(key, text);
  }
}
