import { notice } from '../data/request/notice';
import { holdMask } from '../data/request/view-mask';
import { device } from '../device/device';
import { report } from '../foundation/reactive';
import { sqlite } from '../data/local/sqlite';
import { barcodesOnDevice } from './records/item-barcode';
import type { Group } from './records/group';
import { itemsOnDevice } from './records/item';

/** Nothing of what was sent goes along with the next count of the group, or keeps its plan open. */
const finished = {
  LOCAL_SENT: null,
  LOCAL_SENT_LESS: false,
  LOCAL_UPLOADED: null,
  UPLOADED_ROWS: null,
  EMAIL_RECIPIENTS: [],
  EMAIL_BODY: '',
  EMAIL_CLOSE_COUNT: true,
};

async function saved(saving: Promise<boolean>) {
  if (!(await saving)) throw new Error('Unable to save count group');
}

/** What the device knows of a group is kept there; in a browser it lasts as long as the page. */
export async function keepGroup(group: Group) {
  if (group.LOCAL_COUNT_DOWNLOADED) await saved(group.save());
}

/**
 * Puts a group on the device with what has come with it. The group comes first: what has no group is taken for
 * a leftover, and a group without items gets them anew.
 */
export async function keepOnDevice(group: Group) {
  if (!device.isNative) return;
  group.noteUser();
  group.set({
    LOCAL_COUNT_DOWNLOADED: true,
    LOCAL_DATE_DOWNLOADED: new Date(),
    LINES_UPDATED: group.ITEMS.updatedCount,
  });
  try {
    await saved(group.save());
    await saved(group.ITEM_BARCODES.sync());
    await saved(group.ITEMS.sync());
  } catch (error) {
    await removeCountItems(group).catch(() => {});
    throw error;
  }
}

/** Keeps what has been counted so far; false when the device can't. */
export async function saveCount(group: Group): Promise<boolean> {
  if (!group.LOCAL_COUNT_DOWNLOADED) return true;
  group.LINES_UPDATED = group.ITEMS.updatedCount;
  try {
    return (await group.ITEMS.sync()) && (!group.LOCAL_COUNT_DOWNLOADED || (await group.save()));
  } catch (error) {
    report(error);
    return false;
  }
}

/** The items of a group: from this device, or from the server, and then they are kept here. False when none came. */
export async function loadCountItems(group: Group): Promise<boolean> {
  const { ITEMS: items, ITEM_BARCODES: barcodes } = group;
  const { success, reply } = await items.load();
  if (!success) return false;
  await barcodes.load();
  if (!reply) return true;
  barcodes.removeAll();
  barcodes.loadRawData(reply.itemBarcodes ?? [], true);
  group.set({ PLAN_OPTIONS: reply.planOptions ?? null, SORT_FIELDS: reply.sortFields ?? null });
  await keepOnDevice(group);
  return true;
}

/** Puts rows that the server sent in the place of all items, counts included. */
export async function keepItems(group: Group, rows: readonly object[]) {
  const { ITEMS: items } = group;
  items.change(() => {
    items.removeAll();
    items.loadRawData(rows, true);
  });
  if (!(await items.sync())) throw new Error('Unable to save the items of the count group');
  group.set({ ...finished, LINES_UPDATED: items.updatedCount });
  await keepGroup(group);
}

/** Forgets all that was downloaded and counted; the group can be downloaded again. */
export async function removeCountItems(group: Group): Promise<void> {
  const { table: groups } = group.kind.source as typeof itemsOnDevice;
  const all = [itemsOnDevice.table, barcodesOnDevice.table, groups];
  for (const table of all) await table.syncTable();
  const { id } = group;
  await sqlite.queryBatch(
    [
      ...[itemsOnDevice.table, barcodesOnDevice.table].map(
        ({ name }) => [`DELETE FROM ${name} WHERE groupId = ?`, [id as string]] as const,
      ),
      groups.buildDeleteStatement(id),
    ],
    false,
  );
  group.ITEMS.loadData([]);
  group.ITEM_BARCODES.loadData([]);
  group.set({
    ...finished,
    LOCAL_COUNT_DOWNLOADED: false,
    LOCAL_DATE_DOWNLOADED: null,
    LOCAL_USERS: null,
    LINES_UPDATED: 0,
    TEAM_ID: '',
  });
  group.phantom = true;
}

/** The same for a person, who reads when the device can't. */
export async function removeCount(group: Group): Promise<void> {
  const unmask = holdMask();
  try {
    await removeCountItems(group);
  } catch (error) {
    report(error);
    const message = 'The count could not be removed from this device. Please try again later.';
    void notice.alert({ title: 'Error', message });
  } finally {
    unmask();
  }
}
