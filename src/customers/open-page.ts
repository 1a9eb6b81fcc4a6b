import { create } from '../foundation/component';
import { Base64 } from '../foundation/base64';
import type { AddressOf } from '../foundation/router';
import { ContactList } from './contacts/contact-list';
import type { goToContacts, goToCustomerSearch } from './links';
import { CustomerSearchResults } from './search/search-list';

export const searchPage = ({ type, value }: AddressOf<typeof goToCustomerSearch>) =>
  create(CustomerSearchResults, {
    customerType: type.toLowerCase() === 'corp' ? 'NATIONAL' : 'LOCAL',
    query: Base64.decode(value),
  });

/** Nothing without a customer's number. */
export function contactsPage({ TQ_LOC = '', CUSTOMER_NO, CUSTOMER_NAME }: AddressOf<typeof goToContacts>) {
  if (!CUSTOMER_NO) return null;
  const params = { TQ_LOC: TQ_LOC.toUpperCase(), CUSTOMER_NO };
  return create(ContactList, { params, customerName: CUSTOMER_NAME });
}
