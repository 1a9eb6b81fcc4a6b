import * as server from '../operations';
import { any, each, record, text } from '../record';
import { serverSource } from '../request/server-source';
import { store } from '../store';

/** Where a file is downloaded from, under the application's root; known once it lies at the server. */
export function downloadPath({ USER_FILE, FILE_PREFIX }: { USER_FILE: string; FILE_PREFIX: string }) {
  if (!USER_FILE || !FILE_PREFIX) return '';
  const [file, prefix] = [USER_FILE, FILE_PREFIX].map(encodeURIComponent);
  return `torvek3/DownloadAttachment/${file}?FILE_PREFIX=${prefix}&FILE_NAME=${file}`;
}

/** A file that belongs to an order, a line or another document. */
export class Attachment extends record('attachment', {
  ...each(text(), ['CONTENT_TYPE', 'CREATION_USERID', 'CTL_NO', 'DESCRIPTION', 'ENTITY', 'ENTITY_TYPE']),
  /** As it came: it goes back when the file is removed. */
  CREATION_TMSTMP: any<string | null>(),
  /** The content of a file read on the device, in Base64. */
  FILE_DATA: any<string | null>(),
  FILE_NAME: text({
    depends: ['USER_FILE', 'FILE_PREFIX'],
    convert: (path, attachment) => path || downloadPath(attachment),
  }),
  ...each(text(), ['FILE_PREFIX', 'LINE_NO', 'TQ_LOC', 'TQ_ONLY', 'SEQ_NO', 'USER_FILE']),
}) {
  static override readonly keyNames = ['FILE_NAME'];
}

export const Attachments = store({
  model: Attachment,
  source: serverSource(server.attachments),
});
