/*
 * Keeps chosen files as the value of a form field and sends none of them itself. A chosen or
 * removed file leads to a new array, which `applyValue` brings into shape and `updateValue` loads
 * into the private store that the list shows. The events follow the change and carry just the file
 * concerned.
 */
import { areEqual } from '../../foundation/values';
import { Attachment } from '../../data/common/attachment';
import { Store } from '../../data/store';
import { bindings, define, element } from '../../foundation/component';
import { Input } from '../fields/input';
import { AttachmentList } from './attachment-list';
import { FileButton, readFile } from './file-button';

/** Collects files for a form that sends them itself: its value is the list of them. */
export class AttachmentManager extends define(Input, {
  type: 'tq_attachment_manager',
  settings: { value: [] as readonly Attachment[] },
  events: {} as {
    attachment_added: [attachments: readonly Attachment[]];
    attachment_removed: [attachments: readonly Attachment[]];
  },
  eConfig: { fileAttachmentInput: element(FileButton), attachmentList: element(AttachmentList) },
}) {
  static bindings = bindings<AttachmentManager>({
    fileAttachmentInput: { when: (me) => !me.getReadOnly() && !me.getDisabled() },
    attachmentList: {
      store: (me) => me.#store,
      readOnly: (me) => me.getReadOnly() || me.getDisabled(),
      hidden: (me) => !me.getValue().length,
    },
  });

  readonly #store = new Store({ model: Attachment });

  protected override ready() {
    super.ready();
    this.keep(this.#store);
  }

  /**
   * The button comes and goes with its `when`, so a new one gets its listener here; null means it
   * has gone.
   */
  updateFileAttachmentInput(button: FileButton | null) {
    button?.on('file_chosen', (_button, file) => void this.#add(file));
  }
  updateAttachmentList(list: AttachmentList | null) {
    list?.on('remove', (_list, removed) => {
      // Compares objects, not names: of two files that look the same, only the tapped one goes.
      this.setValue(this.getValue().filter((each) => each !== removed));
      this.fire('attachment_removed', [removed]);
    });
  }

  async #add(file: File) {
    const read = await readFile(file);
    if (!read || this.isEnded) return;
    const added = new Attachment(read);
    // Reads the value after the wait, so that a file added meanwhile isn't lost.
    this.setValue([...this.getValue(), added]);
    this.fire('attachment_added', [added]);
  }

  applyValue(given: Attachment | readonly Attachment[] | null, old?: readonly Attachment[]) {
    // Null becomes an empty list and a single file a list of one.
    const files = [given ?? []].flat() as readonly Attachment[];
    // For equal files the old array itself comes back, so setting them again is no change.
    return old && areEqual(files, old) ? old : files;
  }

  override updateValue(files: readonly Attachment[], old?: readonly Attachment[]) {
    super.updateValue(files, old);
    this.#store.loadData(files);
  }
}
