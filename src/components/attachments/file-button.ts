import { notice } from '../../data/request/notice';
import { holdMask } from '../../data/request/view-mask';
import { pageFile } from '../../device/page-file';
import { define } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { AddButton } from '../entries';

/**
 * Cameras and galleries call many pictures the same, of which a document could have only one. Where the name has no
 * ending, as from Android's gallery, it comes from the type: nothing would open the file.
 */
export function nameByTime({ name, type }: File, time = new Date()) {
  const ending = name.includes('.') ? name.split('.').at(-1)! : type.split('/').at(-1)!;
  return `${writeDate(time, 'Y-m-d H.i.s')}.${ending}`;
}

/** An iPhone calls whatever its browser takes "image.jpg". */
const named = (file: File) =>
  /^image\.\w+$/i.test(file.name)
    ? new (pageFile())([file], nameByTime(file, new Date(file.lastModified)), file)
    : file;

/** Opens the device's file chooser; fires "file_chosen", also for the same file again. */
export class FileButton extends define(AddButton, {
  type: 'file_button',
  settings: {
    text: 'Add Attachment',
    /** File types that can be chosen, as in ".pdf,image/*". */
    accept: '',
  },
  events: {} as { file_chosen: [file: File] },
}) {
  readonly #input = document.createElement('input');

  protected override ready() {
    super.ready();
    const input = this.#input;
    input.type = 'file';
    input.onchange = () => {
      const [file] = input.files ?? [];
      input.value = '';
      if (file) this.fire('file_chosen', named(file));
    };
    this.on('tap', () => this.choose());
  }

  protected choose(): unknown {
    return this.#input.click();
  }

  updateAccept(types: string) {
    this.#input.accept = types;
  }

  /** For tests: what the chooser would have brought. */
  get input() {
    return this.#input;
  }
}

const addressOf = (file: File) =>
  new Promise<string>((done) => {
    const reader = new FileReader();
    reader.onload = () => done(reader.result as string);
    reader.onerror = () => done('');
    reader.readAsDataURL(file);
  });

/**
 * A file's content as a record keeps it; null, after a word about it, where not all of it can be read. Meanwhile the page
 * is covered: nobody saves without it.
 */
export async function readFile(file: File) {
  const { name, type, size } = file;
  const uncover = holdMask();
  const address = await addressOf(file).finally(uncover);
  const FILE_DATA = address.slice(address.indexOf(',') + 1);
  // Of what is too large some browsers read nothing, and call that a success.
  if (Math.floor((FILE_DATA.replace(/=+$/, '').length * 3) / 4) !== size) {
    void notice.alert({ title: 'Error', message: `${name} could not be read. It may be too large.` });
    return null;
  }
  return { USER_FILE: name, FILE_DATA, CONTENT_TYPE: type };
}
