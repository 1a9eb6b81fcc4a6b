import type { Scan } from '../device/abilities';
import { device } from '../device/device';
import { DeviceError, isRefused } from '../device/device-error';
import { webStoreDomain } from '../foundation/settings';
import { notice } from '../data/request/notice';
import { holdMask } from '../data/request/view-mask';

const accessDenied = {
  title: 'Access Denied',
  message:
    'Torvek Mobile was deined access to the camera. If you did not get a request for access, you will need to enable access in the Settings app.',
};

export const barcode = {
  /** Opens the device's scanner. Who closes it without a code gets one that is marked as cancelled. */
  async scan(): Promise<Scan> {
    const { scanner } = device;
    if (!scanner) throw new DeviceError('Barcode scanner plugin is not present', 'unavailable');
    const unmask = holdMask();
    try {
      return await scanner.scan();
    } catch (error) {
      unmask();
      if (isRefused(error)) await notice.alert(accessDenied);
      throw error;
    } finally {
      unmask();
    }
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
