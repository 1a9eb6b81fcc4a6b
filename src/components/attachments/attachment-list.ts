/*
 * Draws files as rows and turns taps into events, but leaves the store alone: whoever owns the
 * list listens for "remove" and takes the file out.
 */
import { define, html, nothing } from '../../foundation/component';
import { confirm, icon } from '../../foundation/controls';
import { attachments } from '../../data/attachments';
import type { Attachment } from '../../data/common/attachment';
import { List } from '../list/list';
import './attachments.css';

/** Files by name: a tap opens one that lies at the server, "REMOVE" asks and fires "remove". */
export class AttachmentList extends define(List<Attachment>, {
  type: 'attachment_list',
  settings: { emptyText: 'No Attachments', backgroundLoad: true, readOnly: false },
  events: {} as {
    remove: [attachment: Attachment];
    attachment_viewed: [attachment: Attachment];
  },
}) {
  protected override row(attachment: Attachment) {
    const remove = () => void this.#remove(attachment);
    return html`<span class=${attachment.FILE_NAME ? 'link' : ''}>${attachment.USER_FILE}</span>${
        this.getReadOnly()
          ? nothing
          : html`<button type="button" class="button bare end" @click=${remove}>
              ${icon('trash-alt')}REMOVE
            </button>`
      }`;
  }

  async #remove(attachment: Attachment) {
    const isSure = await confirm({
      title: 'Remove Attachment',
      message: 'Are you sure you want to remove this attachment?',
    });
    // This is the record that was tapped. The store may have loaded again behind the question, and
    // then hold another object for the same file.
    if (isSure) this.fire('remove', attachment);
  }

  protected override async onListItemTap(attachment: Attachment) {
    // Without a `FILE_NAME` there is nothing to open, and `row` doesn't make the name look like a
    // link.
    if (!attachment.FILE_NAME) return;
    await attachments.viewAttachment(attachment);
    // Fired only once `viewAttachment` has resolved, not when it rejects.
    this.fire('attachment_viewed', attachment);
  }

  updateReadOnly() {
    this.redraw();
  }
}
