import { device } from '../device/device';
import { createAttachment, loadAttachments } from './documents';
import { kindOf, kinds } from './kinds';
import { isThere, picturesIn } from './place';
import type { PlantSite } from './plant-site';
import { ASSET_IMAGE, type Attachment } from './records/attachment';
import type { PlantRecord } from './records/fields';
import { orRefused, refuse, refuseUnseen, saveSiteEntity, siteOf } from './save';
import { savedHere } from './sync/failure-texts';

// The one picture of an asset or a machine, and the logo of a site: a file whose path stands in the record.

export const picturesOf = (record: PlantRecord) => picturesIn(siteOf(record), record);

async function setPath(record: PlantRecord, path: string) {
  const copy = record.deepClone();
  copy.set({ [kinds[kindOf(record)].imageField!]: path });
  return copy.isDirty ? saveSiteEntity(copy) : { success: true };
}

const notShown = 'The picture has been uploaded, but nobody else sees it yet. Please add it again.';

/** A picture takes the place of those that were there when it was taken, once the server has it and tells where. */
async function replace(record: PlantRecord, picture: Attachment) {
  const site = siteOf(record);
  if (site.changeOf(picture)) return { success: true };
  await loadAttachments(record, picture.ENTITY, true);
  // Whoever has deleted the record meanwhile would find it again.
  if (!isThere(record)) return { success: true };
  // It is at the server, which hasn't told where. A device asks with the next synchronisation.
  if (!picture.FILE_NAME) return refuse(device.isNative ? savedHere : notShown);
  // A newer one may have got the name of one that is gone.
  const isNewer = (each: Attachment) => !!each.REPLACES?.includes(picture.USER_FILE);
  const isReplaced = (each: Attachment) =>
    each !== picture && !!picture.REPLACES?.includes(each.USER_FILE) && !isNewer(each);
  const newest = picturesOf(record).find((each) => each.FILE_NAME && !isReplaced(each));
  // The record first: it never names a file that is gone.
  const outcome = await setPath(record, newest?.FILE_NAME ?? '');
  if (!outcome.success) return outcome;
  // A colleague may have deleted some: that has come with it.
  for (const each of picturesOf(record).filter(isReplaced)) await saveSiteEntity(each, 'delete');
  picture.set({ REPLACES: null });
  await orRefused(site.inTurn(() => site.store()));
  return outcome;
}

/** Gives a record another picture, which is seen at once. */
export async function changePicture(owner: PlantRecord, file: File, name?: string) {
  const { image, files } = kinds[kindOf(owner)];
  const description = image === files ? ASSET_IMAGE : '';
  const before = picturesOf(owner);
  const replaces = before.map(({ USER_FILE }) => USER_FILE);
  const outcome = await createAttachment({ owner, file, name, entity: image, description, replaces });
  if (!outcome.success) return outcome;
  const site = siteOf(owner);
  // Nobody needs one any more that was still to be sent.
  for (const each of before) if (site.changeOf(each)) await saveSiteEntity(each, 'delete');
  return replace(owner, outcome.data);
}

/**
 * With the pictures that it had when people were asked. A colleague may have given it another one meanwhile, which stays
 * unless the person decides for none.
 */
export async function deletePicture(record: PlantRecord, seen: readonly Attachment[]) {
  if (picturesOf(record)[0] !== seen[0]) return refuseUnseen();
  const outcome = await setPath(record, '');
  if (!outcome.success) return outcome;
  const isNone = !record.get(kinds[kindOf(record)].imageField!) && !siteOf(record).conflictsOf(record).length;
  for (const each of picturesOf(record))
    if (isNone || seen.includes(each)) await saveSiteEntity(each, 'delete');
  return outcome;
}

/** Finishes the pictures that have come to the server with a synchronisation. */
export async function finishPictures(site: PlantSite) {
  for (const each of site.list('attachments').rows) {
    const owner = each.REPLACES && !site.changeOf(each) && site.ownerOf(each);
    // Without an answer the others can wait, too.
    if (owner && !(await replace(owner, each)).success) return;
  }
}
