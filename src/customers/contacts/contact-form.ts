/*
 * Builds the form in which a contact is edited, each input tied to one field of the contact
 * record. Two inputs share DESCRIPTION, and the session's environment decides which of them is
 * used. Rights and environment reach the form through its bindings, so the page and the tray that
 * show it only hand over the contact as `original`.
 */
import { session, user } from '../../data/session/current';
import { Checkbox, Email, Extension, FieldRow, inputsOf, Phone, Text } from '../../components/fields';
import { Radio } from '../../components/fields/radio';
import { fastFind } from '../../components/lookups';
import { bindings, define, element } from '../../foundation/component';
import { Contact } from '../records/contact';

const contact = inputsOf(Contact);
/** As long as the server takes it. */
const longestDescription = 25;
/**
 * One list serves two inputs. The contact type keeps a code, such as "B", whereas the description
 * takes the words themselves as its value, such as "Buyer".
 */
const contactTypes = 'valid_codes_contact_type_codes';

/** The first person to ask, or another one. */
export class ContactPriority extends define(Radio, {
  type: 'customer_form_contact_priority',
  settings: {
    across: true,
    options: [
      { text: 'Primary', value: 'P' },
      { text: 'Secondary', value: 'S' },
    ],
  },
}) {}

/** Edits a person; who may not change one only reads. */
export class ContactInfo extends define(contact.Form, {
  type: 'customer_form_contact_info',
  eConfig: {
    txtName: contact(Text, 'CONTACT_NAME', { label: 'Contact Name', placeholder: 'Name', required: true }),
    txtDescription: contact(Text, 'DESCRIPTION', {
      label: 'Description',
      placeholder: 'Description',
      maxLength: longestDescription,
    }),
    /** The sister company describes people by what they do. */
    ffDescription: contact(fastFind.ValidCodes, 'DESCRIPTION', {
      label: 'Description',
      placeholder: 'Description',
      store: contactTypes,
      queryParam: 'DESCRIPTION',
      displayField: 'DESCRIPTION',
      valueField: 'DESCRIPTION',
      allowCustomValue: true,
    }),
    phoneRow: element(FieldRow),
    phPhone: contact(Phone, 'CONTACT_PHONE_NO', {
      label: 'Phone Number',
      placeholder: 'Phone',
      required: true,
      flex: 3,
    }),
    txtExt: contact(Extension, 'PHONE_EXT', {
      label: 'Phone Ext.',
      placeholder: 'Ext.',
      flex: 2,
    }),
    phFax: contact(Phone, 'CONTACT_FAX_NO', { label: 'Fax Number', placeholder: 'Fax' }),
    phMobile: contact(Phone, 'CONTACT_PAGER_NO', { label: 'Mobile Number', placeholder: 'Mobile Number' }),
    txtEmail: contact(Email, 'CONTACT_INTNET_ID', {
      label: 'Email Address',
      placeholder: 'Email Address',
      required: true,
    }),
    rdoPriority: contact(ContactPriority, 'PRI_SEC_CD'),
    ffType: contact(fastFind.ValidCodes, 'CONTACT_TYPE', {
      label: 'Contact Type',
      placeholder: 'Select Contact Type',
      store: contactTypes,
      required: true,
    }),
    chkInvoices: contact(Checkbox, 'EMAIL_INVOICES', { label: 'Include Invoice Email' }),
    chkOrders: contact(Checkbox, 'EMAIL_ORDERS', { label: 'Include OCN Email' }),
    chkMarketing: contact(Checkbox, 'MARKETING_MATERIALS', { label: 'Marketing Materials' }),
  },
  eLayout: [
    'txtName',
    'txtDescription',
    'ffDescription',
    { name: 'phoneRow', children: ['phPhone', 'txtExt'] },
    'phFax',
    'phMobile',
    'txtEmail',
    'rdoPriority',
    'ffType',
    'chkInvoices',
    'chkOrders',
    'chkMarketing',
  ],
}) {
  static bindings = bindings<ContactInfo>({
    // The same right decides whether the page and the tray offer to save, so a change here has to
    // be made there too.
    readOnly: () => !user.hasAccess('editCustomerContacts'),
    // These two conditions must stay opposites: both inputs write DESCRIPTION. While the
    // environment is null, the plain text input is the one.
    txtDescription: () => session.env !== 'BRELDA',
    ffDescription: () => session.env === 'BRELDA',
    // Its list may be missing.
    ffType: { displayValue: (me) => me.getValue().CONTACT_TYPE_DESC },
  });

  /**
   * Gets the input, or null when there is none. People may type words of their own here, so this
   * input needs the limit that `txtDescription` has in its settings: typing stops after 25
   * characters.
   */
  updateFfDescription(field: InstanceType<typeof fastFind.ValidCodes> | null) {
    if (field) field.control.maxLength = longestDescription;
  }
}
