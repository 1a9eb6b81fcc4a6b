import type { AnyReply } from '../request/operation';
import { Organisation } from './organisation';
import { ROLLUP_INFO } from './rollup-info';
import type { SignInReply } from './sign-in-reply';
import type { OfflineAccount } from './sign-in-shell';

/** What the server would have answered, made from the account that the device keeps. */
export function offlineReply({ USER_TYPE, ...account }: OfflineAccount): SignInReply {
  const rolluptree: AnyReply[] = [JSON.parse(account.ROLLUP) ?? []].flat();
  const { nodes } = new Organisation(rolluptree);
  // Above the person's own place stands the way to it.
  const home = nodes.find(({ hasRollupAccess }) => hasRollupAccess) ?? nodes[0];
  return {
    USER_TYPE,
    user: {
      attribute: { [ROLLUP_INFO]: { PERCEIVED_ROLE: home?.userRole ?? null } },
      accessControl: JSON.parse(account.ACCESS_CONTROL),
      contactInfo: JSON.parse(account.CONTACT_INFO),
      rolluptree,
      defaultRollup: home?.id,
      offline_logged_in: true,
    },
  };
}
