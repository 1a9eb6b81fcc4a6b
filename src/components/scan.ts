/*
 * Scans a barcode behind a mask and hands on the result or the failure, after explaining a refused
 * camera.
 */
import type { Scan } from '../device/abilities';
import { device } from '../device/device';
import { DeviceError, isRefused } from '../device/device-error';
import { notice } from '../data/request/notice';
import { holdMask } from '../data/request/view-mask';

const accessDenied = {
  title: 'Access Denied',
  message:
    'Torvek Mobile was deined access to the camera. If you did not get a request for access, you will need to enable access in the Settings app.',
};

/** Opens the device's scanner, and tells whoever has refused it the camera. */
export async function scan(): Promise<Scan> {
  const { scanner } = device;
  if (!scanner) throw new DeviceError('Barcode scanner plugin is not present', 'unavailable');
  const unmask = holdMask();
  try {
    return await scanner.scan();
  } catch (error) {
    // The mask has to go before the alert is waited for, or it could lie over it. finally calls
    // unmask again, so a second call must do no harm.
    unmask();
    if (isRefused(error)) await notice.alert(accessDenied);
    throw error;
  } finally {
    unmask();
  }
}
