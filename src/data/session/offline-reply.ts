import type { AnyReply } from '../request/operation';
import type { SignInReply } from './sign-in-reply';
import type { OfflineAccount } from './sign-in-shell';

/** What the server would have answered, made from the account that the device keeps. */
export function offlineReply({ USER_TYPE, ...account }: OfflineAccount): SignInReply {
  const rollup = JSON.parse(account.ROLLUP) as AnyReply | AnyReply[] | null;
  const rolluptree = [rollup ?? []].flat();
  return {
    USER_TYPE,
    user: {
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: rolluptree[0]?.PERCEIVED_USER_ROLE ?? null } },
      accessControl: JSON.parse(account.ACCESS_CONTROL),
      contactInfo: JSON.parse(account.CONTACT_INFO),
      rolluptree,
      offline_logged_in: true,
    },
  };
}
