import { define } from '../../foundation/component';
import { AddButton } from '../entries';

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
      if (file) this.fire('file_chosen', file);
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

/** A file's content as a record keeps it. */
export async function readFile(file: File) {
  const address = await new Promise<string>((done, fail) => {
    const reader = new FileReader();
    reader.onload = () => done(reader.result as string);
    reader.onerror = () => fail(reader.error);
    reader.readAsDataURL(file);
  });
  return {
    USER_FILE: file.name,
    FILE_DATA: address.slice(address.indexOf(',') + 1),
    CONTENT_TYPE: file.type,
  };
}
