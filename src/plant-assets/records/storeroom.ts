/*
 * Defines a storeroom of a site, optionally placed in a department. A missing site or department
 * is an empty text here but 0 at the server, so both keys are converted on the way in and out.
 * Number and description of the department are looked up in the holding site.
 */
import { each, flag, presence, record, text } from '../../data/record';
import { dashed } from '../../foundation/text';
import { key, otherKey, PlantRecord, sent, shownNumber } from './fields';

/**
 * Turns an empty key into 0 and leaves 17 as 17.
 */
const orZero = (id: string) => id || '0';

/** A store of the customer's; people read "Store". */
export class Storeroom extends record(
  'plant storeroom',
  {
    STORE_ID: text(key),
    SITE_ID: text({
      ...sent,
      // Reverses orZero, as otherKey does for DEPARTMENT_ID.
      convert: (id) => (id === '0' ? '' : id),
      serialize: orZero,
      validators: [presence('A Store must be associated with a Site')],
    }),
    DEPARTMENT_ID: otherKey({ serialize: orZero }),
    CUST_STORE_ID: text(sent),
    STORE_NAME: text({ ...sent, validators: [presence('Store Description is required')] }),
    /** What it is called in the list of customer storerooms. */
    STOREROOM_NO: text(sent),
    ...each(text(sent), ['CUST_BIN_LOCATION', 'INVENTORY_TYPE']),
    ...each(text(), ['STOREROOM_NAME', 'TQ_LOC']),
    ...each(flag(), ['HAS_ATTACHMENT', 'NOTEBOOK_FLG']),
  },
  { base: PlantRecord, idProperty: 'STORE_ID' },
) {
  get SHOWN_NUMBER() {
    return shownNumber(this, this.CUST_STORE_ID);
  }
  get FULL_DISPLAY() {
    return dashed(this.SHOWN_NUMBER, this.STORE_NAME);
  }
  get CUST_DEPARTMENT_ID() {
    return this.within?.find('departments', this.DEPARTMENT_ID)?.CUST_DEPARTMENT_ID ?? '';
  }
  /**
   * Looked up and not stored, so it follows changes to the department.
   */
  get DEPARTMENT_DESCR() {
    return this.within?.find('departments', this.DEPARTMENT_ID)?.DEPARTMENT_DESCR ?? '';
  }
}
