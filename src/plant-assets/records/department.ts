/*
 * Defines a site's department, whose own number and description may be edited while its flags and
 * counts have no settings for sending. Machines, production lines and storerooms look it up by
 * DEPARTMENT_ID to show CUST_DEPARTMENT_ID.
 */
import { each, flag, number, presence, record, text } from '../../data/record';
import { dashed } from '../../foundation/text';
import { key, PlantRecord, sent, shownNumber } from './fields';

export class Department extends record(
  'plant department',
  {
    DEPARTMENT_ID: text(key),
    SITE_ID: text({ ...sent, validators: [presence('A Department must be associated with a Site')] }),
    CUST_DEPARTMENT_ID: text(sent),
    DEPARTMENT_DESCR: text({ ...sent, validators: [presence('Description is required')] }),
    ...each(flag(), ['HAS_ATTACHMENT', 'NOTEBOOK_FLG']),
    ...each(number(), ['NO_OF_ASSET', 'NO_OF_MACHINE', 'NO_OF_PROD_LINE']),
  },
  { base: PlantRecord, idProperty: 'DEPARTMENT_ID' },
) {
  /**
   * Empty for a department made here that has no CUST_DEPARTMENT_ID.
   */
  get SHOWN_NUMBER() {
    return shownNumber(this, this.CUST_DEPARTMENT_ID);
  }
  get FULL_DISPLAY() {
    return dashed(this.SHOWN_NUMBER, this.DEPARTMENT_DESCR);
  }
}
