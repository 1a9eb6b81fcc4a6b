/*
 * Registers the supplier contact types under the store id by which the contact form's type field
 * refers to them.
 */
import { validCodes } from '../data/code-lists/valid-codes';

validCodes.addStore({
  supplierContactTypeCodes: {
    storeId: 'valid_codes_supplier_contact_type_codes',
    codeType: 'CONTYPE',
  },
});
