import { downloadPath } from '../../data/common/attachment';
import { any, each, flag, presence, record, text } from '../../data/record';
import { device } from '../../device/device';
import { writeDate } from '../../foundation/date-pattern';
import { fullPath, joined, PlantRecord, siteOfOwner } from './fields';

const parts = ['ENTITY', 'CTL_NO', 'TQ_LOC', 'LINE_NO', 'SEQ_NO', 'USER_FILE'] as const;
const onDevice = { internalOnly: true } as const;
const uploaded = (name: string, message: string) =>
  text({ forCreate: name, forDelete: true, validators: [presence(message)] });

/** By this description an asset's picture is known among its files. */
export const ASSET_IMAGE = 'ASSET LOGO';

/** A file of a site, or of one of its records. */
export class Attachment extends record(
  'plant attachment',
  {
    id: joined(parts, (attachment) => parts.map((name) => attachment.stored(name) as string).join('-')),
    /** Whose file it is, and which: a document, a picture, a logo. */
    ENTITY: uploaded('entity', 'Entity is required'),
    CTL_NO: uploaded('ctlNo', 'Control Number is required'),
    TQ_LOC: uploaded('tqLoc', 'TQ Location is required'),
    LINE_NO: text({ default: 'P', forCreate: 'lineNo', forDelete: true }),
    SEQ_NO: text({ default: 'P', forCreate: 'seqNo', forDelete: true }),
    DESCRIPTION: text({ forCreate: 'description', forDelete: true }),
    ...each(text({ forDelete: true }), ['USER_FILE', 'FILE_NAME', 'FILE_PREFIX', 'CREATION_USERID']),
    /** As it came: the server knows it by all its digits. Earlier versions kept the moment in milliseconds. */
    CREATION_TMSTMP: text({
      forDelete: true,
      convert: (stamp) => (/^\d+$/.test(stamp) ? writeDate(new Date(Number(stamp)), 'Y-m-d H:i:s.u') : stamp),
    }),
    TQ_ONLY: flag({ forDelete: true }),
    ...each(text(), ['CONTENT_TYPE', 'ENTITY_TYPE']),
    /** Copies in the application's own folder: one that was attached here, one that was fetched. */
    ...each(text(onDevice), ['LOCAL_PATH', 'CACHE_PATH']),
    /** An address of the copy that a page may show; earlier versions kept one that it doesn't show any more. */
    INTERNAL_PATH: text({
      ...onDevice,
      convert: (address) =>
        address.startsWith('cdvfile:') ? '' : (device.files?.addressNow(address) ?? address),
    }),
    /** The names of the pictures whose place this one takes, until it has done so. */
    REPLACES: any<readonly string[] | null>(onDevice),
    /** The file itself, as long as the page has it. */
    FILE: any<File | null>({ persist: false, ...onDevice }),
    ...siteOfOwner,
  },
  { base: PlantRecord },
) {
  override get IS_LOCAL() {
    return !!this.LOCAL_PATH;
  }
  get IS_CACHED() {
    return !!this.CACHE_PATH;
  }
  get HAS_OFFLINE() {
    return this.IS_LOCAL || this.IS_CACHED;
  }
  get OFFLINE_PATH() {
    return this.INTERNAL_PATH || this.LOCAL_PATH || this.CACHE_PATH;
  }
  get IS_ASSET_IMAGE() {
    return this.ENTITY === 'qelsmngt' && this.DESCRIPTION === ASSET_IMAGE;
  }
  get FULL_FILE_NAME() {
    return fullPath(this.FILE_NAME || downloadPath(this));
  }
  get FILE_PATH() {
    return this.OFFLINE_PATH || this.FILE_NAME;
  }
  get FULL_FILE_PATH() {
    return this.OFFLINE_PATH || this.FULL_FILE_NAME;
  }
  get FULL_DISPLAY() {
    return this.USER_FILE;
  }
}
