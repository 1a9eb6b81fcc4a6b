/*
 * Describes a customer account attached to a site. Its id is derived from site, branch and
 * customer number through accountKey, so site 12, branch 01 and number 345 give 12-01345. For
 * creating and deleting, branch and number go out under the names TQ_LOC and CUSTOMER_NO.
 */
import { each, flag, presence, record, text } from '../../data/record';
import { joined, PlantRecord } from './fields';
import { dashed } from '../../foundation/text';

/** Site, branch and number, the last two without anything between them. */
export const accountKey = (siteId: string, tqLoc: string, customerNo: string) =>
  `${siteId}-${tqLoc}${customerNo}`;

/** An account of the customer to whom the site belongs. */
export class CustomerAccount extends record(
  'plant customer account',
  {
    id: joined(['SITE_ID', 'TQ_LOCATION', 'CUSTOMER_NUMBER'], ({ SITE_ID, TQ_LOCATION, CUSTOMER_NUMBER }) =>
      accountKey(SITE_ID, TQ_LOCATION, CUSTOMER_NUMBER),
    ),
    SITE_ID: text(),
    BU_CTL_NO: text({ forActions: 'CD', validators: [presence('Site is required')] }),
    CUSTOMER_NUMBER: text({
      forCreate: 'CUSTOMER_NO',
      forDelete: 'CUSTOMER_NO',
      validators: [presence('Customer is required')],
    }),
    TQ_LOCATION: text({
      forCreate: 'TQ_LOC',
      forDelete: 'TQ_LOC',
      validators: [presence('TQ Location is required')],
    }),
    ...each(text(), ['CUSTOMER_NAME', 'PAYMENT_TERMS']),
    ...each(flag(), ['ASSET_MANAGEMENT', 'CONSIGNMENT', 'COST_SAVINGS_APPROVAL', 'PROJECT_TRACKING']),
    ...each(flag(), ['SOURCING', 'QUARN_VMI', 'STOREROOM_MANAGEMENT', 'VENDING']),
  },
  { base: PlantRecord },
) {
  /**
   * Joined without a separator, exactly as in the second half of accountKey: 01 and 345 give
   * 01345.
   */
  get FULL_CUSTOMER_NO() {
    return this.TQ_LOCATION + this.CUSTOMER_NUMBER;
  }
  /**
   * Leaves out the site, which the id contains.
   */
  get FULL_DISPLAY() {
    return dashed(this.FULL_CUSTOMER_NO, this.CUSTOMER_NAME);
  }
}
