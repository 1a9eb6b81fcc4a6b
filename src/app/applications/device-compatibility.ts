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
const unknown = {
  title: 'Error',
  message: 'There was a problem communicating with the server. Please try again later.',
};

/** Whether inventory can be counted on this device; the person is told why not. Without a connection it can. */
export async function isDeviceCompatible(): Promise<boolean> {
  const { environment, platform, make, model } = getEnvironmentDetails();
  if (platform === 'Desktop' || !session.isOnline) return true;
  const outcome = await request(
    server.checkDeviceCompatibility,
    { environment, platform, make, model },
    unnoticed,
  );
  if (outcome.success && outcome.data.success) return true;
  await notice.alert(outcome.data?.success === undefined ? unknown : incompatible);
  return false;
}
