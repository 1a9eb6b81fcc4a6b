import { getEnvironmentDetails } from '../../foundation/environment-details';
import { notice } from '../../data/request/notice';
import { request } from '../../data/request/request';
import { session } from '../../data/session/current';
import { unnoticed } from '../../data/session/silent';
import * as server from '../operations';

const incompatible = {
  title: 'Incompatible Device',
  message: 'Your device is not supported by \n the Inventory Count application',
};
/** Milliseconds after which nobody waits any more for a server that doesn't answer. */
const PATIENCE = 5000;

/**
 * Whether inventory can be counted on this device; the person is told why not. Without a connection it can, which also
 * the device may not notice: the count that somebody goes on with is here.
 */
export async function isDeviceCompatible(): Promise<boolean> {
  const { environment, platform, make, model } = getEnvironmentDetails();
  if (platform === 'Desktop' || !session.isOnline) return true;
  const outcome = await request(
    server.checkDeviceCompatibility,
    { environment, platform, make, model },
    { ...unnoticed, timeout: PATIENCE },
  );
  if (outcome.data?.success === undefined || (outcome.success && outcome.data.success)) return true;
  await notice.alert(incompatible);
  return false;
}
