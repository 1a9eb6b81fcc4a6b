/*
 * Creates the contact list of one account from the parts of an address.
 */
import { create } from '../foundation/component';
import type { AddressOf } from '../foundation/router';
import { ContactList } from './contacts/contact-list';
import type { goToContacts } from './links';

/** Nothing without a customer's number. */
export function contactsPage({ TQ_LOC = '', CUSTOMER_NO, CUSTOMER_NAME }: AddressOf<typeof goToContacts>) {
  if (!CUSTOMER_NO) return null;
  // The location goes on in capitals, tx13 as TX13, and a missing one as an empty string.
  const params = { TQ_LOC: TQ_LOC.toUpperCase(), CUSTOMER_NO };
  return create(ContactList, { params, customerName: CUSTOMER_NAME });
}
