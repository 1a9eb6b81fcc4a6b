import { link } from '../foundation/router';

/** What a search looks for, "corp" or "local" accounts, and its text by `Base64`. */
export const goToCustomerSearch = link('customer/search/:type/:value');
/** The people of a local account. */
export const goToContacts = link(
  'customer/contacts',
  {} as { TQ_LOC: string; CUSTOMER_NO: string; CUSTOMER_NAME?: string },
);
export const goToContactsOf = link('customer/contacts/:tqLoc/:customerNo');
