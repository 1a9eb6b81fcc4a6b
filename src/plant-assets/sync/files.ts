import {
  ERROR_GENERAL,
  ERROR_INSUFFICIENT_ACCESS,
  ERROR_NO_CONNECTION,
} from '../../data/request/error-codes';
import { isForNobody } from '../../data/request/failure-message';
import { notice } from '../../data/request/notice';
import { type Failure, mayHaveArrived } from '../../data/request/outcome';
import { request } from '../../data/request/request';
import { quiet } from '../../data/session/silent';
import { device } from '../../device/device';
import { kindOf, kinds } from '../kinds';
import { plantAttachments } from '../operations';
import { picturesIn } from '../place';
import type { PlantSite } from '../plant-site';
import { Attachment } from '../records/attachment';
import type { Values } from './change-log';

const tell = (message: string) => void notice.alert({ title: 'Error', message });

/** Lays a file into the application's own folder, under a name that no other file has. */
export const keepFile = (file: Blob, name: string) =>
  device.files!.keep(file, `${crypto.randomUUID()}-${name}`).catch((cause: unknown) => {
    throw new Error('There was a problem saving the attachment', { cause });
  });

async function fileOf({ FILE, LOCAL_PATH }: Attachment): Promise<File | null> {
  if (FILE) return FILE;
  if (!LOCAL_PATH || !device.files) return null;
  return (await device.files.read(LOCAL_PATH).catch(() => null))?.file ?? null;
}

function reasonOf(failed: Failure) {
  const { code, errors } = failed;
  if (code === ERROR_GENERAL && errors?.reason) return errors.reason;
  if (code === ERROR_INSUFFICIENT_ACCESS) return 'You do not have sufficient access to upload attachments.';
  const isUntold = code === ERROR_NO_CONNECTION || isForNobody(failed);
  return isUntold ? '' : 'There was a problem uploading the file to the server.';
}

/** "photo (2).jpg" where another file of the record is called "photo.jpg", one that is just coming, or the server says so. */
export function freeName(
  site: PlantSite,
  file: Pick<Attachment, 'ENTITY' | 'CTL_NO' | 'USER_FILE'>,
  refused: readonly string[] = [],
  coming: readonly Attachment[] = [],
) {
  const isBeside = (each: Attachment) =>
    each !== file && each.ENTITY === file.ENTITY && each.CTL_NO === file.CTL_NO;
  const beside = [...site.list('attachments').allRows, ...coming].filter(isBeside);
  const taken = new Set([...refused, ...beside.map(({ USER_FILE }) => USER_FILE)]);
  const [, stem = '', ending = ''] = /^(.*?)(?: \(\d+\))?(\.[^.]*)?$/s.exec(file.USER_FILE)!;
  let name = file.USER_FILE;
  for (let number = 2; taken.has(name); number++) name = `${stem} (${number})${ending}`;
  return name;
}

/** A colleague's picture that has come since this one was taken stays the picture: this one becomes a document. */
function standBack(site: PlantSite, attachment: Attachment) {
  const { REPLACES, CTL_NO, USER_FILE } = attachment;
  const owner = site.ownerOf(attachment);
  if (!REPLACES || !owner) return;
  const isNews = (each: Attachment) =>
    each !== attachment && !site.changeOf(each) && !REPLACES.includes(each.USER_FILE);
  if (!picturesIn(site, owner).some(isNews)) return;
  const ENTITY = kinds[kindOf(owner)].files!;
  const name = ENTITY === attachment.ENTITY ? USER_FILE : freeName(site, { ENTITY, CTL_NO, USER_FILE });
  attachment.set({ ENTITY, USER_FILE: name, DESCRIPTION: '', REPLACES: null });
}

async function fetchFile(address: string) {
  const asked = {
    isRead: true,
    isAddress: true,
    method: 'GET',
    binary: true,
    downloadFiles: false,
    mask: false,
  } as const;
  const { response } = await request({ name: address }, {}, { ...asked, showErrorPopup: false });
  const file = response?.bytes ?? null;
  // A hotel's network answers everything with its own page.
  return file?.type.startsWith('text/html') && !/\.html?$/i.test(address) ? null : file;
}

/**
 * Whether a file of the server is one that was sent from here: a colleague's may be called the same. Null where it doesn't
 * come.
 */
export async function isFromHere({ FULL_FILE_NAME }: Attachment, sent: readonly Values[]) {
  const sizes = sent.flatMap(({ size }) => size ?? []);
  if (!sizes.length) return true;
  const file = await fetchFile(FULL_FILE_NAME);
  return file && sizes.includes(file.size);
}

/** The same for the one whose name the server doesn't give again. */
async function isThere({ CTL_NO, TQ_LOC, ENTITY, USER_FILE }: Attachment, sent: readonly Values[]) {
  const params = { ctlNo: CTL_NO, tqLoc: TQ_LOC, entity: ENTITY };
  const { success, data } = await plantAttachments.getAttachments(params, { ...quiet, mask: false });
  if (!success) return null;
  const rows = data.rows as readonly { readonly USER_FILE?: string }[];
  const row = rows.find((each) => each.USER_FILE === USER_FILE);
  return !row || isFromHere(Attachment.read(row), sent);
}

/** So many names are tried where colleagues' files have the same. */
const MOST_NAMES = 20;

/** Uploads the file of an attachment that was made here; it waits until its owner has a number at the server. */
export async function sendFile(
  site: PlantSite,
  attachment: Attachment,
  refused: readonly string[] = [],
): Promise<'sent' | 'waiting' | 'missing' | 'refused'> {
  const change = site.changeOf(attachment);
  if (!change) return 'sent';
  if (site.ownerOf(attachment)?.IS_LOCAL) return 'waiting';
  const file = await fileOf(attachment);
  if (!file) {
    tell('No file found');
    return 'missing';
  }
  const { size } = file;
  const isRepeated = change.sent.some((sent) => (sent.size ?? size) === size);
  if (!isRepeated) standBack(site, attachment);
  site.setChange(attachment, { ...change, sent: [{ size }] });
  await site.store();
  // It lies here under a name of its own.
  const formData = new FormData();
  formData.set('file', file, attachment.USER_FILE);
  const outcome = await plantAttachments.attachFile(attachment.formatFor('C'), { ...quiet, formData });
  const reason = outcome.success ? '' : reasonOf(outcome);
  const isNameTaken = reason.includes('already attached');
  const hasArrived =
    outcome.success || (isNameTaken && isRepeated && (await isThere(attachment, change.sent)));
  if (hasArrived) site.setChange(attachment, null);
  if (hasArrived !== false) {
    await site.store();
    return hasArrived ? 'sent' : 'refused';
  }
  if (isNameTaken) site.setChange(attachment, { ...change, sent: [] });
  else if (!mayHaveArrived(outcome)) site.setChange(attachment, change);
  if (isNameTaken && refused.length < MOST_NAMES) {
    const names = [...refused, attachment.USER_FILE];
    attachment.set({ USER_FILE: freeName(site, attachment, names) });
    return sendFile(site, attachment, names);
  }
  await site.store();
  if (reason) tell(reason);
  return 'refused';
}

/** Fetches a copy of a file for the time without a connection. */
export async function cacheFile(attachment: Attachment) {
  const { HAS_OFFLINE, FULL_FILE_NAME, USER_FILE } = attachment;
  if (!device.files || !device.network.isOnline || HAS_OFFLINE || !FULL_FILE_NAME) return;
  const file = await fetchFile(FULL_FILE_NAME);
  if (!file) return;
  const { address, internalPath } = await keepFile(file, USER_FILE);
  attachment.set({ CACHE_PATH: address, INTERNAL_PATH: internalPath });
}
