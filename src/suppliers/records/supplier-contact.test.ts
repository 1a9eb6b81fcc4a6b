/*
 * Changes one field of a contact and checks the phone number that would be saved: ten digits lose
 * their punctuation, while a foreign number or an extension stays as written.
 */
import { expect, test } from 'vitest';
import { SupplierContact } from './supplier-contact';

test.each([
  ['(242) 555-0131', '2425550131'],
  ['+49 89 12345672', '+49 89 12345672'],
  ['242-555-0131 x45', '242-555-0131 x45'],
])('a contact who is reached at %s still is once something of them was changed', (phone, sent) => {
  const contact = SupplierContact.read({ SEQUENCE_NO: '1', CONTACT_PHONE_NO: phone });
  contact.DESCRIPTION = 'Sales';
  expect(contact.formatForSave().phoneNo).toBe(sent);
});
