/*
 * Describes a changed field of an asset with its values before and after, and takes the words for
 * it from `historyFields`. The id joins asset and field, so two changes of the same field share
 * one id.
 */
import { date, each, record, text } from '../../data/record';
import { historyFields } from './asset-history-fields';
import { joined, plain, PlantRecord, siteOfOwner } from './fields';

/** One field of an asset that has changed, and why; kept until the server has it. */
export class AssetHistory extends record(
  'plant asset history',
  {
    id: joined(['ASSET_NO', 'FIELD_NAME'], (each) => `${each.ASSET_NO}-${each.FIELD_NAME}`),
    ASSET_NO: text({ forCreate: true }),
    FIELD_NAME: text(),
    ...each(plain({ forCreate: true }), ['AFTER_VALUE', 'BEFORE_VALUE']),
    ...each(text({ forCreate: true }), ['UPDATE_TRAN_NO', 'UPDATE_TRAN_TYPE']),
    ...each(text(), ['UPDATE_USERID', 'UPDATE_USERNAME']),
    UPDATE_DT: date('Y-m-d'),
    ...siteOfOwner,
  },
  { base: PlantRecord },
) {
  /**
   * A field without a label shows its raw name.
   */
  get FIELD() {
    return historyFields.get(this.FIELD_NAME)?.label ?? this.FIELD_NAME;
  }
  /**
   * Unlisted fields gather under "Other", so none is without a section.
   */
  get SECTION() {
    return historyFields.get(this.FIELD_NAME)?.section ?? 'Other';
  }
}
