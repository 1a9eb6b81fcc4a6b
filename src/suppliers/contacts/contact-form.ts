/*
 * Declares the form in which a supplier contact is edited: inputs tied to properties of the
 * record, their layout, and two rules that depend on the record as it was handed in. The layout
 * names the inputs by their keys, so a key renamed in one place has to be renamed in the other.
 * Both rules read getOriginal and not what has been typed since, so typing alone doesn't make the
 * location come or go.
 */
import { Email, FieldRow, inputsOf, Phone, Radio, Text } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { user } from '../../data/session/current';
import { bindings, define, element } from '../../foundation/component';
import { SupplierContact } from '../records/supplier-contact';

const contact = inputsOf(SupplierContact);

/** Edits a person at a supplier. */
export class SupplierContactForm extends define(contact.Form, {
  type: 'vendors_form_supplier_contact_info',
  eConfig: {
    ffLocation: contact(fastFind.Location, 'TQ_LOC', {
      label: 'TQ Location',
      placeholder: 'Select TQ Location',
      required: true,
      defaultToCurrent: false,
      store: { filters: [{ property: 'isBranch', value: true }] },
    }),
    txtName: contact(Text, 'CONTACT_NAME', { label: 'Contact Name', placeholder: 'Name' }),
    txtDescription: contact(Text, 'DESCRIPTION', { label: 'Description', placeholder: 'Description' }),
    phones: element(FieldRow),
    phPhone: contact(Phone, 'CONTACT_PHONE_NO', { label: 'Phone Number', placeholder: 'Phone' }),
    phFax: contact(Phone, 'CONTACT_FAX_NO', { label: 'Fax Number', placeholder: 'Fax' }),
    phMobile: contact(Phone, 'CONTACT_PAGER_NO', { label: 'Mobile Number', placeholder: 'Mobile Number' }),
    txtEmail: contact(Email, 'CONTACT_INTNET_ID', { label: 'Email Address', placeholder: 'Email Address' }),
    rdoPriority: contact(Radio, 'PRI_SEC_CD', {
      errorName: 'Primary/Secondary',
      across: true,
      options: [
        { text: 'Primary', value: 'P' },
        { text: 'Secondary', value: 'S' },
      ],
    }),
    ffType: contact(fastFind.ValidCodes, 'CONTACT_TYPE', {
      label: 'Contact Type',
      placeholder: 'Select Contact Type',
      store: 'valid_codes_supplier_contact_type_codes',
      required: true,
    }),
  },
  eLayout: [
    'ffLocation',
    'txtName',
    'txtDescription',
    { name: 'phones', children: ['phPhone', 'phFax'] },
    'phMobile',
    'txtEmail',
    'rdoPriority',
    'ffType',
  ],
}) {
  static bindings = bindings<SupplierContactForm>({
    // Whose contact it is doesn't change; a new one may have no branch yet, or that which its author has left meanwhile.
    ffLocation: {
      // A new contact of TX13 hides the field while its author is at TX13 and shows it once they
      // move to TX14. A saved one, which has a SEQUENCE_NO, shows it only if its TQ_LOC is empty.
      // Without an original the field shows too.
      when: (me) => {
        const { TQ_LOC, SEQUENCE_NO } = me.getOriginal() ?? {};
        return !TQ_LOC || (!SEQUENCE_NO && TQ_LOC !== user.currentRollup?.id);
      },
    },
    // A name that is there can't be taken away.
    txtName: {
      // A saved contact that came without a name may stay nameless, so its other fields can still
      // be corrected; a new one needs a name. The second getOriginal can't be null, since it is
      // reached only where a SEQUENCE_NO was found.
      required: (me) => !me.getOriginal()?.SEQUENCE_NO || !!me.getOriginal()!.CONTACT_NAME,
    },
  });
}
