import { device } from '../../device/device';
import { fileNameOf } from './file-name';
import { notice } from './notice';
import type { HttpReply } from './transport';

/** Some browsers ask the person first, and read the file only then. */
const kept = 10 * 60_000;

function offerInBrowser(file: Blob, name: string) {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.hidden = true;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(link.href), kept);
}

/** Saves the bytes of a reply as a file; a device opens it as well. */
export async function downloadFromResponse({ bytes, headers }: HttpReply) {
  if (!bytes) return;
  try {
    const name = fileNameOf(headers);
    if (device.files) await device.files.open(bytes, name);
    else offerInBrowser(bytes, name);
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    void notice.alert({ title: 'Error', message: `There was a problem opening the file. ${reason}` });
  }
}
