import { any, boolean, date, each, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { dashed, toProperCase } from '../../foundation/text';
import { alertDetail } from '../operations';
import { type Media, readMedia, usualMedia } from '../rule/rule';
import { type AlertField, complete } from './alert-field';
import { readNumbers } from './numbers';

export const STATUS = { read: 'R', unread: 'U' } as const;

const captions: Readonly<Record<string, string>> = {
  1: 'Purchase Control Number',
  2: 'Order Control Number',
  3: 'Shipper Control Number',
  4: 'Order Control Number',
};

/** What a rule has found, for somebody to read. */
export class Alert extends record(
  'alert',
  {
    AMOUNT: number(),
    ...each(text(), ['NAME', 'TYPE_CD', 'TYPE_DESC', 'CATEGORY_CD', 'CATEGORY_DESC', 'CTL_NO', 'TQ_LOC']),
    ...each(text(), ['ID', 'CONFIGURATION_ID', 'PARTNER_ID', 'PARTNER_TYPE']),
    PARTNER_NAME: text({ convert: toProperCase }),
    CREATION_TMSTMP: date('Y-m-d H:i:s'),
    ...each(boolean(), ['IS_READ', 'SMS_ALLOWED']),
    /** Marked to be changed with others, on the device only. */
    SELECTED: boolean({ persist: false }),
    FIELDS: any<readonly AlertField[] | null>({ convert: (all) => readNumbers(all, 'FIELDS') }),
    /** How people hear of what its rule finds. */
    MEDIA: any<Media>({ convert: readMedia, default: usualMedia }),
    /** Fields that the person wants to see, or their numbers. */
    DISPLAY_FIELDS: any<readonly (AlertField | number)[] | null>({
      convert: (all) => readNumbers(all, 'DISPLAY_FIELDS'),
    }),
  },
  { idProperty: 'ID', source: serverSource(alertDetail) },
) {
  get STATUS() {
    return this.IS_READ ? STATUS.read : STATUS.unread;
  }

  /** What CTL_NO is the number of. */
  get CTL_NO_DESC() {
    return captions[this.TYPE_CD] ?? '';
  }

  get partner() {
    return dashed(this.PARTNER_ID, this.PARTNER_NAME);
  }

  /** What every alert of the type tells, then what the person wants to see. */
  get details(): readonly AlertField[] {
    const known = this.FIELDS ?? [];
    const required = known.filter(({ REQUIRED }) => REQUIRED);
    const shown = (this.DISPLAY_FIELDS ?? []).map((each) =>
      complete(typeof each === 'object' ? each : { ID: each }, known),
    );
    return [...required, ...shown.filter(({ ID }) => !required.some((each) => each.ID === ID))];
  }
}
