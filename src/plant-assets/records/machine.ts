/*
 * Defines a machine of a site, with its place given by department, production line and bay. The
 * record holds just the keys of department and line; the customer's numbers for them are looked up
 * through the site that holds the machine. A form's copy has no such site, so those lookups give
 * an empty text there.
 */
import { each, flag, number, presence, record, text } from '../../data/record';
import { dashed } from '../../foundation/text';
import { day, fullPath, key, otherKey, PlantRecord, sent, shownNumber } from './fields';

export class Machine extends record(
  'plant machine',
  {
    MACHINE_ID: text(key),
    SITE_ID: text({ ...sent, validators: [presence('A Machine must be associated with a Site')] }),
    ...each(otherKey(), ['DEPARTMENT_ID', 'PROD_LINE_ID']),
    CUST_MACHINE_ID: text(sent),
    MACHINE_DESCR: text({ ...sent, validators: [presence('Description is required')] }),
    ...each(text(sent), ['SERIAL_NO', 'MODEL_NO', 'MFR_CTL_NO', 'ASSET_NUMBER', 'BAY_LOCATION']),
    ...each(text(sent), ['CUST_STOCK_NBR', 'GROUP_SERIAL', 'SUP_LOC_NO', 'DEPARTMENT_DESCR']),
    BUILD_DT: day(''),
    /** The picture's path at the server. */
    MACHINE_FILE_NAME: text(sent),
    PROD_LINE_DESCR: text(),
    ...each(flag(), ['HAS_ATTACHMENT', 'NOTEBOOK_FLG']),
    NO_OF_ASSET: number(),
  },
  { base: PlantRecord, idProperty: 'MACHINE_ID' },
) {
  /** Where it is. */
  static override readonly together = ['DEPARTMENT_ID', 'PROD_LINE_ID', 'BAY_LOCATION'];

  /**
   * With CUST_MACHINE_ID M7 and id 120 this gives M7; without the former, 120.
   */
  get SHOWN_NUMBER() {
    return shownNumber(this, this.CUST_MACHINE_ID);
  }
  get FULL_DISPLAY() {
    return dashed(this.SHOWN_NUMBER, this.MACHINE_DESCR);
  }
  get FULL_IMAGE_PATH() {
    return fullPath(this.MACHINE_FILE_NAME);
  }
  /**
   * Also empty when the site has no department with that id.
   */
  get CUST_DEPARTMENT_ID() {
    return this.within?.find('departments', this.DEPARTMENT_ID)?.CUST_DEPARTMENT_ID ?? '';
  }
  /**
   * Read anew at each call, so a renumbered line shows at once.
   */
  get CUST_PROD_LINE_ID() {
    return this.within?.find('productionLines', this.PROD_LINE_ID)?.CUST_PROD_LINE_ID ?? '';
  }
}
