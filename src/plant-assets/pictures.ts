import { createAttachment, loadAttachments } from './documents';
import { kindOf, kinds } from './kinds';
import type { PlantSite } from './plant-site';
import { ASSET_IMAGE, type Attachment } from './records/attachment';
import type { PlantRecord } from './records/fields';
import { saveSiteEntity, siteOf } from './save';

// The one picture of an asset or a machine, and the logo of a site: a file whose path stands in the record.

/** The pictures of a record, the newest first: the old one goes only when the new one is at the server. */
export function picturesOf(record: PlantRecord): Attachment[] {
  const site = siteOf(record);
  const { image, files } = kinds[kindOf(record)];
  const isPicture = (each: Attachment) => each.ENTITY === image && (image !== files || each.IS_ASSET_IMAGE);
  const rank = (each: Attachment) => each.CREATION_TMSTMP || 'later than any';
  return site
    .below(record, 'attachments')
    .filter(isPicture)
    .toSorted((a, b) => rank(b).localeCompare(rank(a)));
}

async function setPath(record: PlantRecord, path: string) {
  const copy = record.deepClone();
  copy.set({ [kinds[kindOf(record)].imageField!]: path });
  return copy.isDirty ? saveSiteEntity(copy) : { success: true };
}

/** The newest picture takes the place of the others, once the server has it and tells where. */
async function replace(record: PlantRecord) {
  await loadAttachments(record, kinds[kindOf(record)].image, true);
  const [newest, ...old] = picturesOf(record);
  if (!newest?.FILE_NAME) return { success: true };
  for (const each of old) await saveSiteEntity(each, 'delete');
  return setPath(record, newest.FILE_NAME);
}

/** Gives a record another picture, which is seen at once. */
export async function changePicture(owner: PlantRecord, file: File, name?: string) {
  const { image, files } = kinds[kindOf(owner)];
  const description = image === files ? ASSET_IMAGE : '';
  const outcome = await createAttachment({ owner, file, name, entity: image, description });
  return outcome.success ? replace(owner) : outcome;
}

export async function deletePicture(record: PlantRecord) {
  for (const each of picturesOf(record)) await saveSiteEntity(each, 'delete');
  return setPath(record, '');
}

/** Finishes the pictures that have come to the server with a synchronisation. */
export function beginPictures(site: PlantSite) {
  const unfinished = site.list('attachments').rows.filter(({ FILE_NAME }) => !FILE_NAME);
  const owners = new Set(unfinished.map((each) => site.ownerOf(each)));
  return async () => {
    for (const owner of owners)
      if (owner && picturesOf(owner).some((each) => unfinished.includes(each))) await replace(owner);
  };
}
