/*
 * Shows the attachments of one record, and lets people open, upload or delete them. The store made
 * in `ready` is chained to the site's whole list of attachments and filtered down to the record,
 * so the rows come from what the site already holds while QEL loads more. Whether a row can be
 * uploaded, and what it says of itself, hangs on the site still having a change for it. Uploads
 * and deletions go through QEL.
 */
import type { Action } from '../../components/actions';
import { List } from '../../components/list/list';
import { attachments } from '../../data/attachments';
import { ChainedStore } from '../../data/store';
import { session } from '../../data/session/current';
import { device } from '../../device/device';
import { bindings, define, element, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { mayChange } from '../access';
import { AddAttachment } from '../forms/add-attachment';
import { kindOf } from '../kinds';
import { isFileOf, nameOf } from '../place';
import { QEL } from '../qel';
import type { Attachment } from '../records/attachment';
import type { PlantRecord } from '../records/fields';

/** A copy on the device is opened also without a connection. */
async function open({ LOCAL_PATH, CACHE_PATH, FULL_FILE_NAME }: Attachment) {
  // An empty path counts as none, because of `||`: with only CACHE_PATH and FULL_FILE_NAME filled,
  // the cached copy is opened. With none of the three, the tap does nothing.
  const address = LOCAL_PATH || CACHE_PATH || FULL_FILE_NAME;
  if (address) await attachments.openFromUrl(address);
}

/**
 * The attachment must belong to a site already, as `within` is taken for granted here.
 */
const isWaiting = (attachment: Attachment) => !!attachment.within!.changeOf(attachment);

const actionsWhen = (isOnline: boolean): readonly Action<Attachment>[] => [
  {
    text: 'Upload',
    icon: 'cloud-upload-alt',
    when: (attachment) => isOnline && isWaiting(attachment),
    handler: (attachment) => QEL.uploadAttachment(attachment),
  },
  {
    text: 'Delete',
    icon: 'trash-alt',
    kind: 'stop',
    handler: (attachment) => QEL.saveSiteEntity(attachment, 'delete'),
  },
];

/** The documents of a site or a record of it. */
export class PlantAttachments extends define(List<Attachment>, {
  type: 'plant_list_attachments',
  settings: { title: 'Attachments', record: null as PlantRecord | null },
  eConfig: { add: element(AddAttachment, { docked: 'top' }) },
}) {
  static bindings = bindings<PlantAttachments>({
    subTitle: (me) => nameOf(me.getRecord()!),
    add: { record: (me) => me.getRecord(), disabled: (me) => !me.mayChange },
    // The state of the connection is handed over as a plain value when this is worked out, and the
    // Upload action holds on to that value.
    swipeActions: (me) => (me.mayChange ? actionsWhen(session.isOnline) : []),
  });

  get mayChange() {
    // The record must be set by now, and be of one of the kinds in the table, since `kindOf`
    // throws for any other.
    return mayChange(kindOf(this.getRecord()!));
  }

  protected override ready() {
    super.ready();
    const record = this.getRecord()!;
    const of = record.within!.list('attachments') as never;
    const filters = [{ property: 'owner', filterFn: isFileOf(record) }];
    this.setStore(this.keep(new ChainedStore<Attachment>({ of, filters })));
    // A device has them as of the last synchronisation, and doesn't make anybody wait.
    void QEL.loadAttachments(record, undefined, device.isNative);
  }

  protected override row(attachment: Attachment) {
    const state = isWaiting(attachment) ? html`<span class="small">Not uploaded yet</span>` : nothing;
    return html`${icon('file-alt')}<span class="main"
        ><span class="name">${attachment.USER_FILE}</span>${state}</span
      >`;
  }

  protected override async onListItemTap(attachment: Attachment) {
    // Without a connection a tap opens something only on a native device, and only where
    // HAS_OFFLINE is set; otherwise it passes without a message.
    if (session.isOnline || (device.isNative && attachment.HAS_OFFLINE)) await open(attachment);
  }
}
