import {
  ERROR_GENERAL,
  ERROR_INSUFFICIENT_ACCESS,
  ERROR_NO_CONNECTION,
} from '../../data/request/error-codes';
import { notice } from '../../data/request/notice';
import type { Failure } from '../../data/request/outcome';
import { request } from '../../data/request/request';
import { quiet } from '../../data/session/silent';
import { device } from '../../device/device';
import { plantAttachments } from '../operations';
import type { PlantSite } from '../plant-site';
import type { Attachment } from '../records/attachment';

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

function reasonOf({ code, errors }: Failure) {
  if (code === ERROR_GENERAL && errors?.reason) return errors.reason;
  if (code === ERROR_INSUFFICIENT_ACCESS) return 'You do not have sufficient access to upload attachments.';
  return code === ERROR_NO_CONNECTION ? '' : 'There was a problem uploading the file to the server.';
}

/** Uploads the file of an attachment that was made here; it waits until its owner has a number at the server. */
export async function sendFile(
  site: PlantSite,
  attachment: Attachment,
): Promise<'sent' | 'waiting' | 'missing' | 'refused'> {
  const change = site.changeOf(attachment);
  if (!change) return 'sent';
  if (site.ownerOf(attachment)?.IS_LOCAL) return 'waiting';
  const file = await fileOf(attachment);
  if (!file) {
    tell('No file found');
    return 'missing';
  }
  const isRepeated = change.sent.length > 0;
  site.setChange(attachment, { ...change, sent: [{}] });
  await site.store();
  // It lies here under a name of its own.
  const formData = new FormData();
  formData.set('file', file, attachment.USER_FILE);
  const outcome = await plantAttachments.attachFile(attachment.formatFor('C'), {
    ...quiet,
    formData,
  });
  const reason = outcome.success ? '' : reasonOf(outcome);
  const isThere = outcome.success || reason.includes('already attached');
  if (isThere) {
    if (!outcome.success && !isRepeated) tell(`File is already attached - ${attachment.USER_FILE}`);
    site.setChange(attachment, null);
    await site.store();
  } else if (reason) tell(reason);
  return isThere ? 'sent' : 'refused';
}

/** Fetches a copy of a file for the time without a connection. */
export async function cacheFile(attachment: Attachment) {
  const { HAS_OFFLINE, FULL_FILE_NAME, USER_FILE } = attachment;
  if (!device.files || !device.network.isOnline || HAS_OFFLINE || !FULL_FILE_NAME) return;
  const asked = { isAddress: true, method: 'GET', binary: true, downloadFiles: false, mask: false } as const;
  const { response } = await request({ name: FULL_FILE_NAME }, {}, { ...asked, showErrorPopup: false });
  if (!response?.bytes) return;
  const { address, internalPath } = await keepFile(response.bytes, USER_FILE);
  attachment.set({ CACHE_PATH: address, INTERNAL_PATH: internalPath });
}
