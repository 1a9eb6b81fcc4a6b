/*
 * Describes a contact by the server's own fields, and turns one into the body of a save request.
 * The field definitions convert and check what is entered; formatForSave then renames the values
 * by the table of sent members. The store reads the same model from the supplierContacts
 * operation.
 */
import { bodyOf, check, each, type Members, presence, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { plainPhone } from '../../foundation/phone-number';
import { toLower, toProperCase } from '../../foundation/text';
import { supplierContacts } from '../operations';

const priorities: Readonly<Record<string, string>> = { P: 'Primary', S: 'Secondary' };

/**
 * On the left stand the names in the request, on the right the record's fields that fill them.
 * `satisfies` has the compiler compare both with the class and still keeps the literal names.
 */
const sent = [
  { seqNo: 'SEQUENCE_NO', contactName: 'CONTACT_NAME', emailAddr: 'CONTACT_INTNET_ID' },
  { phoneNo: 'CONTACT_PHONE_NO', faxNo: 'CONTACT_FAX_NO', pagerNo: 'CONTACT_PAGER_NO' },
  { priSecCde: 'PRI_SEC_CD', tqLoc: 'TQ_LOC', supLocNo: 'SUP_LOC_NO' },
  { desc: 'DESCRIPTION', contactType: 'CONTACT_TYPE' },
] as const satisfies Members<SupplierContact>;

/** A person at a supplier with whom one of the branches deals. */
export class SupplierContact extends record('supplier_contact', {
  CONTACT_NAME: text({
    convert: toProperCase,
    // Some that the server knows have none.
    validators: [check((name, { SEQUENCE_NO }) => !!name || !!SEQUENCE_NO, 'Contact Name is required')],
  }),
  CONTACT_INTNET_ID: text({ convert: toLower }),
  CONTACT_PHONE_NO: text({ serialize: plainPhone }),
  ...each(text(), ['CONTACT_FAX_NO', 'CONTACT_PAGER_NO', 'DESCRIPTION', 'SUP_LOC_NO']),
  CONTACT_TYPE: text({ default: 'X', validators: [presence('Contact Type is required')] }),
  PRI_SEC_CD: text({ default: 'S', validators: [presence('Primary/Secondary Code is required')] }),
  TQ_LOC: text({ validators: [presence('TQ Location is required')] }),
  /** Empty until the server has given one. */
  SEQUENCE_NO: text(),
  LAST_UPD_TMSTMP: text(),
}) {
  get PRI_SEC_CD_DESC() {
    // S, the default, gives "Secondary"; an empty or unknown code gives an empty text, not
    // undefined.
    return priorities[this.PRI_SEC_CD] ?? '';
  }

  /** As the server wants it. */
  formatForSave() {
    // LAST_UPD_TMSTMP has no place in the table; lastUpdate goes out empty instead.
    return { ...bodyOf(this, sent), lastUpdate: '' };
  }
}

export const SupplierContacts = store({ model: SupplierContact, source: serverSource(supplierContacts) });
