import { fileNameOf } from './file-name';
import { notice } from './notice';
import type { HttpReply } from './transport';

/** Puts a file where the person finds it. */
export type SaveFile = (file: Blob, name: string) => Promise<void>;

async function offerInBrowser(file: Blob, name: string) {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.hidden = true;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(link.href));
}

let save: SaveFile = offerInBrowser;

/** Answers how to go back to the way before. */
export function saveFilesWith(next: SaveFile) {
  const before = save;
  save = next;
  return () => {
    save = before;
  };
}

/** Saves the bytes of a reply as a file. */
export async function downloadFromResponse({ bytes, headers }: HttpReply) {
  if (!bytes) return;
  try {
    await save(bytes, fileNameOf(headers));
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    void notice.alert({ title: 'Error', message: `There was a problem opening the file. ${reason}` });
  }
}
