/*
 * Defines a production line, which belongs to a site and may belong to a department. The
 * department is kept by its key, from which the customer's number for it is found among the
 * departments of the holding site.
 */
import { each, flag, number, presence, record, text } from '../../data/record';
import { dashed } from '../../foundation/text';
import { key, otherKey, PlantRecord, sent, shownNumber } from './fields';

export class ProductionLine extends record(
  'plant production line',
  {
    PROD_LINE_ID: text(key),
    SITE_ID: text({ ...sent, validators: [presence('A Production Line must be associated with a Site')] }),
    DEPARTMENT_ID: otherKey(),
    CUST_PROD_LINE_ID: text(sent),
    PROD_LINE_DESCR: text({ ...sent, validators: [presence('Description is required')] }),
    DEPARTMENT_DESCR: text(),
    ...each(flag(), ['HAS_ATTACHMENT', 'NOTEBOOK_FLG']),
    ...each(number(), ['NO_OF_ASSET', 'NO_OF_MACHINE']),
  },
  { base: PlantRecord, idProperty: 'PROD_LINE_ID' },
) {
  get SHOWN_NUMBER() {
    return shownNumber(this, this.CUST_PROD_LINE_ID);
  }
  /**
   * Starts with the customer's number for the line, or else the server's.
   */
  get FULL_DISPLAY() {
    return dashed(this.SHOWN_NUMBER, this.PROD_LINE_DESCR);
  }
  /**
   * A copy without a site gives an empty text.
   */
  get CUST_DEPARTMENT_ID() {
    return this.within?.find('departments', this.DEPARTMENT_ID)?.CUST_DEPARTMENT_ID ?? '';
  }
}
