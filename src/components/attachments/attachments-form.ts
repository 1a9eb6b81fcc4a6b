import { bindings, Container, define, element } from '../../foundation/component';
import { alert } from '../../foundation/controls';
import { Attachment, Attachments } from '../../data/common/attachment';
import { ERROR_GENERAL, ERROR_INSUFFICIENT_ACCESS } from '../../data/request/error-codes';
import { isForNobody } from '../../data/request/failure-message';
import { type Failure, mayHaveArrived } from '../../data/request/outcome';
import { attachments } from '../../data/operations';
import { attachment, canUpload } from '../../data/services/attachment';
import { signIn } from '../../data/session/current';
import type { Store } from '../../data/store';
import { findListed } from '../find-created';
import { sendNew } from '../send-new';
import { AttachmentList } from './attachment-list';
import { FileButton, readFile } from './file-button';

function complaintOf({ code, errors }: Failure): string {
  if (code === ERROR_INSUFFICIENT_ACCESS) return 'You do not have sufficient access to upload attachments.';
  const reason = code === ERROR_GENERAL ? errors?.reason : null;
  return reason || 'There was a problem uploading the file to the server.';
}

/**
 * The files of a document. "remote" keeps them at the server, "local" collects them in the store for somebody
 * who sends them later.
 */
export class AttachmentsForm extends define(Container, {
  type: 'attachments_form',
  settings: {
    title: 'Attachments',
    layout: 'column' as const,
    ctlNo: '',
    tqLoc: '',
    /** The kind of document, such as "order". */
    entity: '',
    lineNo: 0 as number | string,
    seqNo: 0,
    mode: 'remote' as 'remote' | 'local',
    readOnly: false,
    hideListWhenEmpty: false,
    store: null as Store<Attachment> | null,
    /** Asked before a file goes to the server: what it belongs to may be gone, and another one have its number. */
    mayAdd: null as (() => Promise<boolean>) | null,
  },
  events: {} as {
    store_data_changed: [store: Store<Attachment> | null];
    attachment_viewed: [attachment: Attachment];
  },
  eConfig: {
    btnAddAttachment: element(FileButton),
    list: element(AttachmentList, { flex: 1 }),
  },
}) {
  static bindings = bindings<AttachmentsForm>({
    // Whoever shows a store of the document's own gives it instead.
    store: (me) => me.#ownStore,
    btnAddAttachment: { when: (me) => !me.isFixed && (!me.isRemote || !!me.getCtlNo()) },
    list: {
      store: (me) => me.getStore(),
      readOnly: (me) => me.isFixed,
      // Where the files didn't come, it offers to ask for them again.
      hidden: (me) => me.getHideListWhenEmpty() && !me.getStore()?.count && !me.getStore()?.hasFailed,
    },
  });

  #ownStore: Store<Attachment> = new Attachments();

  get isRemote() {
    return this.getMode() === 'remote';
  }

  /** Who may not upload only looks. */
  get isFixed() {
    return this.getReadOnly() || !canUpload();
  }

  get #place() {
    return {
      ctlNo: this.getCtlNo(),
      tqLoc: this.getTqLoc(),
      entity: this.getEntity(),
      lineNo: this.getLineNo(),
      seqNo: this.getSeqNo(),
    };
  }

  protected override ready() {
    super.ready();
    this.keep(this.#ownStore);
    this.follow(
      () => [this.getStore(), this.isRemote, this.#place] as const,
      ([store, isRemote, place]) => {
        store?.setAutoLoad(isRemote, true);
        store?.setParams(place);
      },
    );
    this.follow(
      () => this.getStore()?.rows,
      () => void this.fire('store_data_changed', this.getStore()),
    );
    this.getList()!.on('remove', (_list, each) => void this.#remove(each));
    this.getList()!.addEventPT(this, 'attachment_viewed');
  }

  updateBtnAddAttachment(button: FileButton | null) {
    button?.on('file_chosen', (_button, file) => void this.#add(file));
  }

  async #add(file: File) {
    const store = this.getStore();
    if (!this.isRemote) {
      const read = await readFile(file);
      if (read) store?.add(read);
      return;
    }
    const mayAdd = this.getMayAdd();
    if (mayAdd && !(await mayAdd())) return;
    const quietly = { showErrorPopup: false, showNoConnectionPopup: false };
    const known = store?.hasLoaded ? store.rows.map(({ USER_FILE }) => USER_FILE) : null;
    const sending = sendNew(
      'file',
      file,
      (options) => attachment.attachFile(this.#place, { ...options, ...quietly, formData: { file } }),
      // Without an answer the list says whether it has arrived. Before that has come, one of its name may be an earlier one.
      findListed<object>(attachments, this.#place, [file.name], (row) => {
        const { USER_FILE } = Attachment.read(row);
        if (!known) return [''];
        return known.includes(USER_FILE) ? [] : [USER_FILE];
      }),
    );
    // Whoever closes the page now is asked: a large file takes its time on a poor line.
    signIn.stayFor(sending);
    const outcome = await sending;
    if (!outcome.success && !mayHaveArrived(outcome) && !isForNobody(outcome))
      await alert({ title: 'Error', message: complaintOf(outcome) });
  }

  async #remove(each: Attachment) {
    const body = { recordsToDelete: [each.getFormatted()], recordCount: 1 };
    const failureMessage = 'There was a problem removing the attachment.';
    // Of files that wait here, two may be the same.
    if (!this.isRemote) this.getStore()?.remove(each);
    // Until the list has loaded again, people would remove it a second time.
    else if ((await attachment.deleteFile(body, { failureMessage })).success)
      this.getStore()?.removeSame(each);
  }
}
