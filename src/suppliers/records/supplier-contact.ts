import { check, each, presence, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { digitsOf, toLower, toProperCase } from '../../foundation/text';
import { supplierContacts } from '../operations';

const priorities: Readonly<Record<string, string>> = { P: 'Primary', S: 'Secondary' };

/** A person at a supplier with whom one of the branches deals. */
export class SupplierContact extends record('supplier_contact', {
  CONTACT_NAME: text({
    convert: toProperCase,
    // Some that the server knows have none.
    validators: [check((name, { SEQUENCE_NO }) => !!name || !!SEQUENCE_NO, 'Contact Name is required')],
  }),
  CONTACT_INTNET_ID: text({ convert: toLower }),
  ...each(text(), ['CONTACT_PHONE_NO', 'CONTACT_FAX_NO', 'CONTACT_PAGER_NO', 'DESCRIPTION', 'SUP_LOC_NO']),
  CONTACT_TYPE: text({ default: 'X', validators: [presence('Contact Type is required')] }),
  PRI_SEC_CD: text({ default: 'S', validators: [presence('Primary/Secondary Code is required')] }),
  TQ_LOC: text({ validators: [presence('TQ Location is required')] }),
  /** Empty until the server has given one. */
  SEQUENCE_NO: text(),
  LAST_UPD_TMSTMP: text(),
}) {
  get PRI_SEC_CD_DESC() {
    return priorities[this.PRI_SEC_CD] ?? '';
  }

  /** As the server wants it. */
  formatForSave() {
    return {
      seqNo: this.SEQUENCE_NO,
      contactName: this.CONTACT_NAME,
      phoneNo: digitsOf(this.CONTACT_PHONE_NO),
      faxNo: this.CONTACT_FAX_NO,
      pagerNo: this.CONTACT_PAGER_NO,
      emailAddr: this.CONTACT_INTNET_ID,
      priSecCde: this.PRI_SEC_CD,
      tqLoc: this.TQ_LOC,
      supLocNo: this.SUP_LOC_NO,
      desc: this.DESCRIPTION,
      contactType: this.CONTACT_TYPE,
      lastUpdate: '',
    };
  }
}

export const SupplierContacts = store({ model: SupplierContact, source: serverSource(supplierContacts) });
