import { notice } from '../request/notice';
import { holdMask } from '../request/view-mask';
import type { Credentials } from './authenticate';
import type { CredentialCaches } from './sign-in-shell';

/** The account that the device keeps; without it the person has been told. */
export async function accountOnDevice({ userName, password }: Credentials, caches: CredentialCaches) {
  const unmask = holdMask();
  const account = await caches.validateOfflineLogin(userName, password).catch(() => null);
  unmask();
  if (!account) void notice.alert({ title: 'Error', message: 'Not Authorized' });
  return account;
}
