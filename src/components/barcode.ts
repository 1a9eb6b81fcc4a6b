import type { Scan } from '../device/abilities';
import { webStoreDomain } from '../foundation/settings';

export const barcode = {
  /** Opens the device's scanner. Who closes it without a code gets one that is marked as cancelled. */
  async scan(): Promise<Scan> {
    return (await import('./scan')).scan();
  },

  /** The text of a scanned code; null when there is none. The scanner says itself what went wrong. */
  async read(): Promise<string | null> {
    const { text, cancelled } = await barcode.scan().catch(() => ({ text: '', cancelled: true }));
    return cancelled ? null : text;
  },
};

/** What to look for: a page of the web store stands for its item; null for any other address. */
export function searchTextOf(code: string): string | null {
  if (!/^http/i.test(code)) return code;
  const host = URL.canParse(code) ? new URL(code).hostname : '';
  const isOurs = `.${host}`.endsWith(`.${webStoreDomain}`);
  const [, sku] = /[?&]sku=([^&#]*)/i.exec(code) ?? [];
  return isOurs && sku !== undefined ? new URLSearchParams(`sku=${sku}`).get('sku') : null;
}
