/*
 * Has the server create count groups and stores them on the device together with their items. The
 * reply brings items and groups apart: each entry of items is matched to its group row, made into
 * a Group and kept. A mask lies over the view from the check of the connection until the end, and
 * listeners for counts are told whatever the outcome.
 */
import { trackEvent } from '../foundation/analytics';
import { report } from '../foundation/reactive';
import { changes } from '../data/changes';
import { isObject } from '../data/request/error-codes';
import { notice } from '../data/request/notice';
import type { AnyReply, Values } from '../data/request/operation';
import { holdMask } from '../data/request/view-mask';
import { user } from '../data/session/current';
import { ofTeam } from '../data/session/place-of-page';
import { sendNew } from '../components/send-new';
import { keepOnDevice } from './group-content';
import { isHeardOr } from './heard';
import { torvekMobileInventory } from './operations';
import { Group } from './records/group';

const offline = {
  title: 'No Connection',
  message: 'No connection to Torvek found. Unable to create the count.',
};

const forCustomer = ['countPlanName', 'countPlanLocation', 'countPlanType', 'countPlanCustNo', 'records'];

/**
 * The ids are compared as text, so an entry's 12 fits a row's "12"; location and storeroom must be
 * equal as they are.
 */
const isGroupOf = (row: AnyReply, { tqLoc, groupId, planId, storeroomNo }: AnyReply) =>
  row.TQ_LOC === tqLoc &&
  row.GROUP_ID === String(groupId) &&
  row.COUNT_PLAN_ID === String(planId) &&
  row.STOREROOM_NO === storeroomNo;

function groupFrom(entry: AnyReply, rows: readonly AnyReply[]): Group | null {
  const row = rows.find((each) => isGroupOf(each, entry));
  if (!row) return null;
  const { id: _, ...data } = row;
  const group = new Group(data, true);
  group.phantom = true;
  group.set({
    PLAN_OPTIONS: entry.planOptions ?? null,
    SORT_FIELDS: entry.sortFields ?? null,
    ...ofTeam(user),
  });
  group.ITEMS.loadRawData(entry.rows ?? []);
  // Tells openCountGroup that the items are already here, so it loads neither the group nor its
  // items again.
  group.isJustCreated = true;
  return group;
}

/** The groups of a reply, kept on the device with their items. */
export async function saveNewCounts({ items, groups }: AnyReply): Promise<readonly Group[]> {
  // The groups come either as a plain array or as an object with the array in its rows.
  const rows = isObject(groups) && !Array.isArray(groups) ? groups.rows : groups;
  if (!Array.isArray(items) || !items.length || !Array.isArray(rows) || !rows.length)
    throw new Error('The reply lacks the new groups or their items');
  // An entry without a matching row is dropped; it is an error only when no entry has one.
  const made = items.map((entry) => groupFrom(entry, rows)).filter((group) => group !== null);
  if (!made.length) throw new Error('The new items belong to none of the new groups');
  // One group that can't be kept fails the whole call, even if others were stored.
  await Promise.all(made.map(keepOnDevice));
  return made;
}

/**
 * Has the server make new QUARN counts: staff say of what, customers get their own. Null when it refused; the person
 * has been told. The groups that could not be kept here can be downloaded from the list.
 */
export async function createNewCount(params: Values = {}): Promise<readonly Group[] | null> {
  const unmask = holdMask();
  try {
    if (!(await isHeardOr(offline))) return null;
    // Customers name nothing, so nothing is required of them; for others all five parameters must
    // be there.
    const requiredParams = user.isTqComUser ? [] : forCustomer;
    const outcome = await sendNew('count', params, (options) =>
      torvekMobileInventory.createInventoryPlanAndGroups(params, { ...options, mask: false, requiredParams }),
    );
    if (!outcome.success) return null;
    trackEvent('Count-Create-Group');
    // The await matters: without it a failure to store would pass by the catch below and reach the
    // caller.
    return await saveNewCounts(outcome.data);
  } catch (error) {
    report(error);
    void notice.alert({
      title: 'Error',
      message:
        'The count has been created, but could not be stored on this device. You can open it from the list.',
    });
    return [];
  } finally {
    unmask();
    changes.tell('counts');
  }
}
