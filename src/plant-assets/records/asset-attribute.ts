/*
 * Describes one attribute value of one asset. Its id joins both keys: asset 12 with attribute
 * COLOR gives "12-COLOR".
 */
import { presence, record, text } from '../../data/record';
import { joined, plain, PlantRecord, siteOfOwner } from './fields';
import { dashed } from '../../foundation/text';

/**
 * For the two halves of the id: they go along with deletions too, unlike the value, and neither
 * may be empty.
 */
const key = (message: string) => text({ forActions: 'CUD', validators: [presence(message)] });

/** Something that is known of an asset beside its own fields. */
export class AssetAttribute extends record(
  'plant asset attribute',
  {
    id: joined(['ASSET_NO', 'ATTRIBUTE_ID'], (each) => `${each.ASSET_NO}-${each.ATTRIBUTE_ID}`),
    ASSET_NO: key('An Attribute must be associated with an Asset'),
    ATTRIBUTE_ID: key('Attribute is required'),
    ATTRIBUTE_NAME: text(),
    ATTRIBUTE_VALUE: plain<string | null>({
      forActions: 'CU',
      validators: [presence('Attribute Value is required')],
    }),
    ...siteOfOwner,
  },
  { base: PlantRecord },
) {
  /**
   * The name has no validator, so only the id is sure to be filled.
   */
  get FULL_DISPLAY() {
    return dashed(this.ATTRIBUTE_ID, this.ATTRIBUTE_NAME);
  }
}
