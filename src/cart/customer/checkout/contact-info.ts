/*
 * Lays out the inputs for name, company, email, phone and fax, each tied by name to a field of the
 * checkout order. The two email inputs share a panel, and so do phone, extension and fax. `fillIn`
 * writes the same fields, apart from the fax, from what is known of the customer, and takes an
 * empty `CONTACT_NAME` as the sign that it has yet to do so.
 */
import { fieldPanel } from '../../../components/field-panels';
import { Email, Extension, inputsOf, Phone, Text } from '../../../components/fields';
import { define, element } from '../../../foundation/component';
import { CheckoutOrder } from './checkout-order';

/**
 * Gives both the base class and the inputs, so that the form and its fields work on the same kind
 * of record.
 */
const order = inputsOf(CheckoutOrder);

/** Whom the company asks about the order. */
export class ContactInfo extends define(order.Form, {
  type: 'om_form_contact_info',
  settings: { title: 'Contact Information' },
  eConfig: {
    txtName: order(Text, 'CONTACT_NAME', {
      placeholder: 'Contact Name',
      required: true,
      autocomplete: 'name',
    }),
    txtCompany: order(Text, 'COMPANY_NAME', {
      placeholder: 'Company Name',
      required: true,
      autocomplete: 'organization',
    }),
    email: element(fieldPanel.Confirm, {
      input: order(Email, 'CONTACT_EMAIL', {
        placeholder: 'Email Address',
        errorName: 'Email',
        required: true,
        autocomplete: 'email',
      }),
      confirmInput: order(Email, 'CONTACT_EMAIL_CONFIRM', {
        placeholder: 'Confirm Email Address',
        errorName: 'Confirm Email',
        autocomplete: 'email',
      }),
    }),
    phonePanel: element(fieldPanel.Phone, {
      txtPhone: order(Phone, 'CONTACT_PHONE', { errorName: 'Phone Number', required: true }),
      txtExt: order(Extension, 'CONTACT_PHONE_EXT', { errorName: 'Phone Ext.' }),
      txtFax: order(Phone, 'CONTACT_FAX', { errorName: 'Fax Number' }),
    }),
  },
}) {}
