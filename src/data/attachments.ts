import { device } from '../device/device';
import { errorOf } from '../device/native/plugin-call';
import { notice } from './request/notice';
import type { Values } from './request/operation';
import { request } from './request/request';
import { serverRoots } from './request/server-roots';
import { holdMask } from './request/view-mask';

export interface Attachment {
  /** A copy on the device. */
  readonly INTERNAL_PATH?: string | null;
  /** Its path under the application's root. */
  readonly FILE_NAME?: string | null;
}

const isFilled = (text: string | null | undefined): text is string => !!text?.trim();

const isEncoded = (path: string) => /%[\dA-F]{2}/i.test(path);

/** A path may carry a query, but never leads to a place within a page. */
const encodePath = (path: string) => (isEncoded(path) ? path : encodeURI(path)).replaceAll('#', '%23');

export function attachmentAddress({ INTERNAL_PATH, FILE_NAME }: Attachment) {
  if (isFilled(INTERNAL_PATH)) return INTERNAL_PATH;
  return isFilled(FILE_NAME) ? serverRoots.appRoot + encodePath(FILE_NAME.replace(/^\//, '')) : null;
}

/** Shows a file that lies on the device already. */
async function openStored(address: string) {
  const release = holdMask();
  try {
    const { file } = await device.files!.read(address);
    await device.files!.open(file, file.name);
  } catch (error) {
    const message = `There was a problem opening the file. ${errorOf(error).message}`;
    void notice.alert({ title: 'Error', message });
  } finally {
    release();
  }
}

export const attachments = {
  /** Does nothing for an attachment without an address. */
  async viewAttachment(attachment: Attachment): Promise<void> {
    const address = attachmentAddress(attachment);
    if (address) await attachments.openFromUrl(address);
  },

  /** The device downloads the file and opens it with one of its applications, a browser opens a window. */
  async openFromUrl(address: string, method: 'GET' | 'POST' = 'GET', params: Values = {}): Promise<void> {
    if (!device.isNative) device.browser.open(address);
    else if (device.files && !/^(https?:|\/)/i.test(address)) await openStored(address);
    else await request({ name: address }, params, { method, isAddress: true, binary: true, isRead: true });
  },
};
