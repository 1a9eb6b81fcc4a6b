import type { AnyReply } from '../request/operation';
import type { Accepted } from './authenticate';
import { Organisation } from './organisation';
import { ROLLUP_INFO } from './rollup-info';
import type { SignInReply } from './sign-in-reply';
import type { OfflineAccount } from './sign-in-shell';
import { userSettings } from './user-settings';

/** What the device keeps of somebody who has signed in. */
export function accountToKeep({ reply, userName, password }: Accepted) {
  const { rolluptree, contactInfo, accessControl } = reply.user ?? reply.userInfo ?? {};
  return { userName, password, rolluptree, contactInfo, accessControl, userType: reply.USER_TYPE ?? '' };
}

/** What the server would have answered, made from the account that the device keeps. */
export function offlineReply({ USER_TYPE, ...account }: OfflineAccount): SignInReply {
  const rolluptree: AnyReply[] = [JSON.parse(account.ROLLUP) ?? []].flat();
  const accessControl: AnyReply | null = JSON.parse(account.ACCESS_CONTROL);
  const { nodes, find } = new Organisation(rolluptree);
  // Above the person's own places stands the way to them.
  const home =
    find(userSettings.find(accessControl?.USERID)?.home) ??
    nodes.find(({ hasRollupAccess }) => hasRollupAccess) ??
    nodes[0];
  return {
    USER_TYPE,
    user: {
      attribute: { [ROLLUP_INFO]: { PERCEIVED_ROLE: home?.userRole ?? null } },
      accessControl,
      contactInfo: JSON.parse(account.CONTACT_INFO),
      rolluptree,
      defaultRollup: home?.id,
      offline_logged_in: true,
    },
  };
}
