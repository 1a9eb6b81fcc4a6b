import { attachmentAddress } from '../../data/attachments';
import {
  any,
  boolean,
  date,
  record,
  text,
  type DataRecord,
  type Field,
  type FieldSettings,
} from '../../data/record';
import { writeDate } from '../../foundation/date-pattern';
import type { PlantSite } from '../plant-site';

/** Base of everything that is kept of a customer's site. */
export class PlantRecord extends record('plant record', {
  /** Deleted here; the server is still to hear of it. */
  DELETED: boolean({ internalOnly: true }),
}) {
  /** The site that holds it; a form's copy has none. */
  within: PlantSite | null = null;

  /** For a form: what the device hasn't stored yet of a record is no change of whoever edits the copy. */
  override deepClone(): this {
    if (!this.within) return super.deepClone();
    return Object.assign(this.deepCopy(), { phantom: this.phantom });
  }

  /** Fields that say something only together, such as where it is: nobody's half of that goes with somebody else's. */
  get groups(): readonly (readonly string[])[] {
    return [this.kind.together];
  }

  /** Made on this device, and not numbered by the server yet. */
  get IS_LOCAL(): boolean {
    return !/^\d+$/.test(String(this.id));
  }
}

export const sent = { forActions: 'CU' } as const;
/** The number by which the server knows the record. */
export const key = { fieldOption: 'PRIMARY KEY', forActions: 'CUD' } as const;
/** The site of whatever belongs to one of its assets or machines; the server doesn't name it. */
export const siteOfOwner = { PARENT_SITE_ID: text({ internalOnly: true }) };

/** Another record's number, which the server writes as 0 where there is none. */
export const otherKey = (settings: { readonly serialize?: (id: string) => string } = {}) =>
  text({ ...sent, convert: (id) => (id === '0' ? '' : id), ...settings });

/** A text or number as it was given. The device reads an `any` that says "[0, 10]" as a list. */
export const plain = <T = any>(settings?: FieldSettings<T>): Field<T> => ({ ...any(settings), type: 'blob' });

const noDay = '1900-01-01';

/** A day; the server wants a text also where there is none. */
export const day = (empty: string): Field<Date | null> => ({
  ...date('Y-m-d', { ...sent, convert: (value) => (writeDate(value, 'Y-m-d') === noDay ? null : value) }),
  serialize: (value) => (value ? writeDate(value, 'Y-m-d') : empty),
});
export const assetDay = day(noDay);

/** A key made of other fields. */
export const joined = (names: readonly string[], join: (record: any) => string) =>
  text({
    fieldOption: 'PRIMARY KEY',
    internalOnly: true,
    depends: names,
    convert: (_id, record: DataRecord) => join(record),
  });

/** The number that people read: the customer's own stands before the server's. */
export const shownNumber = (record: { readonly id: unknown; readonly IS_LOCAL: boolean }, own: string) =>
  own || (record.IS_LOCAL ? '' : (record.id as string));

/** Where a file of the server is found. */
export const fullPath = (path: string) => attachmentAddress({ FILE_NAME: path }) ?? '';
