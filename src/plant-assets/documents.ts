import { isHeard } from '../data/session/is-heard';
import { quiet } from '../data/session/silent';
import { device } from '../device/device';
import { kindOf, kinds } from './kinds';
import { plantAttachments, plantNotebook } from './operations';
import type { PlantSite } from './plant-site';
import { Attachment } from './records/attachment';
import type { PlantRecord } from './records/fields';
import { notebookNo } from './records/notebook';
import { PATIENCE, leftOver, orRefused, refuse, shownAnyway, siteOf, synchronise } from './save';
import { savedHere } from './sync/failure-texts';
import { freeName, keepFile, sendFile } from './sync/files';
import { merge } from './sync/merge';

// The files and the notebook of a site and its records.

const silent = { ...quiet, mask: false };

/** What nobody waits for lets the site's own news come first. */
function mergeIn(site: PlantSite, reply: object, isSilent: boolean) {
  const step = async () => {
    merge(site, reply as Record<string, unknown>);
    await site.store();
  };
  return shownAnyway(site, isSilent ? site.aside(step) : site.inTurn(step));
}

/** Asks the server what files a record has now; does nothing without a connection. */
export async function loadAttachments(
  record: PlantRecord,
  entity = kinds[kindOf(record)].files,
  isSilent = false,
): Promise<void> {
  const site = siteOf(record);
  if (!device.network.isOnline || record.IS_LOCAL) return;
  const params = { ctlNo: record.id, tqLoc: site.site.PRIMARY_TQ_LOC, entity };
  const { success, data } = await plantAttachments.getAttachments(params, isSilent ? silent : {});
  if (success) await mergeIn(site, { attachments: data.rows }, isSilent);
}

/** The same with its notebook. */
export async function loadNotebook(record: PlantRecord, isSilent = false): Promise<void> {
  const site = siteOf(record);
  if (!device.network.isOnline || record.IS_LOCAL) return;
  const TQ_LOC = site.site.PRIMARY_TQ_LOC;
  const NOTEBOOK_TYPE = kinds[kindOf(record)].notebook;
  const NOTEBOOK_NO = notebookNo(record.id as string);
  const params = { tqLoc: TQ_LOC, itemNotebookNo: NOTEBOOK_NO, itemNotebook_Type: NOTEBOOK_TYPE };
  const { success, data } = await plantNotebook.getNotebook(params, isSilent ? silent : {});
  const lines = (success && Array.isArray(data.rows) ? data.rows : []) as Record<string, string>[];
  const NOTEBOOK_TEXT = lines.map(({ LINE_TEXT }) => LINE_TEXT ?? '').join('');
  if (!NOTEBOOK_TEXT) return;
  const { LAST_UPD_TMSTMP } = lines.at(-1)!;
  const notebook = { TQ_LOC, NOTEBOOK_NO, NOTEBOOK_TYPE, NOTEBOOK_TEXT, LAST_UPD_TMSTMP };
  await mergeIn(site, { notebooks: [notebook] }, isSilent);
}

export interface NewAttachment {
  readonly owner: PlantRecord;
  readonly file: File;
  /** Its own unless given. */
  readonly name?: string;
  /** Unless it is one of the owner's documents. */
  readonly entity?: string;
  readonly description?: string;
  /** Of a picture: the names of those whose place it takes. */
  readonly replaces?: readonly string[];
}

async function attach({ owner, file, name = file.name, entity, description = '', replaces }: NewAttachment) {
  const site = siteOf(owner);
  const attachment = new Attachment({
    ENTITY: entity ?? kinds[kindOf(owner)].files,
    CTL_NO: owner.id,
    TQ_LOC: site.site.PRIMARY_TQ_LOC,
    LINE_NO: '0',
    SEQ_NO: '1',
    DESCRIPTION: description,
    FILE: file,
    USER_FILE: name,
    CONTENT_TYPE: file.type,
    REPLACES: replaces ?? null,
    PARENT_SITE_ID: site.id,
  });
  const refused = await site.inTurn(async () => {
    site.renumber(attachment);
    if (site.isLeftOver(attachment)) return refuse(leftOver);
    const known = site.find('attachments', attachment.id);
    if (known && !known.DELETED && !replaces) return refuse(`File is already attached - ${name}`);
    attachment.set({ USER_FILE: freeName(site, attachment) });
    if (device.files) {
      const { address, internalPath } = await keepFile(file, name);
      attachment.set({ LOCAL_PATH: address, INTERNAL_PATH: internalPath });
    }
    site.add('attachments', [attachment]);
    site.setChange(attachment, {
      action: 'create',
      before: {},
      timestamp: Date.now(),
      creation: null,
      sent: site.unanswered.get(attachment.id)?.sent ?? [],
    });
    try {
      await site.store();
      return null;
    } catch (error) {
      site.remove(attachment);
      // Nobody would find it any more.
      await device.files?.remove(attachment.LOCAL_PATH).catch(() => {});
      throw error;
    }
  });
  if (refused) return refused;
  return upload(attachment);
}

async function upload(attachment: Attachment) {
  const site = siteOf(attachment);
  const owner = site.ownerOf(attachment);
  const isOffline = device.isNative && !device.network.isOnline;
  // A plant's network may lead nowhere: nobody stands there for each photo until its upload is given up.
  const isUnheard = device.isNative && !isOffline && !(await isHeard(PATIENCE));
  const mustWait = isOffline || isUnheard;
  // The server keeps files of what it knows.
  if (owner?.IS_LOCAL && !mustWait) await synchronise(site, () => [owner]);
  const outcome = mustWait ? 'waiting' : await site.inTurn(() => sendFile(site, attachment));
  if (outcome === 'missing') return { success: false } as const;
  if (outcome === 'refused' && !device.isNative) {
    await site.inTurn(async () => {
      site.unanswered.set(attachment.id, site.changeOf(attachment)!);
      site.remove(attachment);
      await site.store();
    });
    return { success: false } as const;
  }
  if (outcome === 'refused' || isUnheard) refuse(savedHere);
  if (outcome === 'sent' && owner) await loadAttachments(owner, attachment.ENTITY, true);
  return { success: true, data: attachment } as const;
}

/** Attaches a file. On a device it is kept until it can be sent. */
export const createAttachment = (given: NewAttachment) =>
  orRefused(attach(given), 'There was a problem saving the attachment');

/** Sends the file of an attachment that was made here. */
export const uploadAttachment = (attachment: Attachment) => orRefused(upload(attachment));
