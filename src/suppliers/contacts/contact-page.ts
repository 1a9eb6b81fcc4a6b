/*
 * Shows one supplier contact in a form and saves it, as a new entry or as a correction depending
 * on whether it has a SEQUENCE_NO. Both ways run through submit, which gets the form, the function
 * that sends and the page to leave. The check for a replaced person is exported because the
 * contact list needs it too, before a removal.
 */
import { FormFooter } from '../../components/fields';
import { isSomebodyElse } from '../../components/catch-up';
import { findPerson } from '../../components/find-created';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { bindings, Container, define, element } from '../../foundation/component';
import { supplierContacts, supplierService } from '../operations';
import type { SupplierContact } from '../records/supplier-contact';
import { SupplierContactForm } from './contact-form';

/** Among whom the person is. */
const placeOf = ({ SUP_LOC_NO, TQ_LOC }: SupplierContact) => ({ P_SUP_LOC_NO: SUP_LOC_NO, P_TQ_LOC: TQ_LOC });

/** Somebody else has taken their place at the supplier. */
export const isReplaced = (contact: SupplierContact) =>
  isSomebodyElse(contact, supplierContacts, placeOf(contact));

/** Adds a person to a supplier, corrects one, or only shows them. */
export class SupplierContactPage extends define(Container, {
  type: 'vendors_page_supplier_contact_info',
  settings: {
    scrollable: true,
    /** Edited as a copy. */
    contact: null as SupplierContact | null,
    readOnly: false,
  },
  eConfig: { form: element(SupplierContactForm), footer: element(FormFooter, { btnCancel: null }) },
}) {
  static bindings = bindings<SupplierContactPage>({
    form: { original: (me) => me.getContact(), readOnly: (me) => me.getReadOnly() },
    footer: { when: (me) => !me.getReadOnly(), btnSave: (me) => ({ handler: () => me.save() }) },
  });

  /**
   * Both operations are taken off supplierService and called on their own, so they mustn't rely on
   * this.
   */
  save() {
    const { addSupplierContact, updateSupplierContact } = supplierService;
    return submit<SupplierContact>({
      form: this.getForm()!,
      send: async (edited) => {
        // A new contact has no entry to compare with. If its answer is lost, it is looked for
        // among the contacts of the same supplier and branch, so one that did arrive isn't
        // reported as failed and entered twice.
        if (!edited.SEQUENCE_NO)
          return sendNew(
            'contact',
            edited,
            (options) => addSupplierContact(edited.formatForSave(), options),
            findPerson(supplierContacts, placeOf(edited), edited),
          );
        // A correction overwrites an existing entry, so it is held back if that has become
        // somebody else's in the meantime.
        if (await isReplaced(edited)) return { success: false };
        return updateSupplierContact(edited.formatForSave());
      },
      leave: this,
    });
  }
}
