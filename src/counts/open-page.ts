/*
 * Builds the pages behind the links to counts, and decides beforehand whether they may be shown. A
 * link to the list only needs its settings, whereas one to a single group must first find that
 * group in a store of its own.
 */
import type { AddressOf } from '../foundation/router';
import { bound, create } from '../foundation/component';
import { notice } from '../data/request/notice';
import { holdMask } from '../data/request/view-mask';
import { user } from '../data/session/current';
import { checkCountAccess } from './access';
import type { goToCountGroup, goToCounts } from './links';
import { GroupList } from './lists/group-list';
import { openCountGroup } from './open-group';
import { keyOf } from './records/group';
import { Groups } from './records/groups';
import { pruneLocalData } from './tidy';

export const mayCount = checkCountAccess;

export async function mayList(query: AddressOf<typeof goToCounts>) {
  // Runs before access is decided, so local data is pruned even if the list is then denied.
  await pruneLocalData();
  return checkCountAccess(query);
}

/** The groups of the location that a link names, or of the one where the person is. */
export const countsPage = ({ type = '', tqLoc }: AddressOf<typeof goToCounts>) =>
  create(GroupList, {
    countType: type,
    tqLoc: tqLoc ?? bound(() => user.currentRollup?.id ?? null),
  });

export async function countGroupPage(query: AddressOf<typeof goToCountGroup>) {
  const { tqLoc = '', groupId = '', planId = '', storeroomNo = '' } = query;
  // Nothing loads by itself here; the search below asks for the group.
  const groups = new Groups({ autoLoad: false, showConnectionError: true });
  groups.choose(tqLoc);
  const unmask = holdMask();
  const key = keyOf({ TQ_LOC: tqLoc, GROUP_ID: groupId, COUNT_PLAN_ID: planId, STOREROOM_NO: storeroomNo });
  const group = await groups.find(key).finally(unmask);
  // After a failed load the store shows the connection error itself, so a second message is left
  // out.
  if (!group && !groups.hasFailed)
    void notice.alert({ title: 'Error', message: 'Unable to find the count group.' });
  // Gives a function that opens the group when called, or the empty result of the search.
  return group && (() => openCountGroup(group));
}
