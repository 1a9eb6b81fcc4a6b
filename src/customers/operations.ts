/*
 * Describes the server calls about customers as data: the name of each, the parameters it requires
 * and the kind of data it shows or changes. The words in shows and changes belong together:
 * updates name the same 'bookmarks' or 'contacts' as the lists they affect, so a new call has to
 * use the same word. Related calls are grouped by service, while the lists stand alone as sources
 * for stores and searches.
 */
import { isObject } from '../data/request/error-codes';
import { operation, type AnyReply, type Values } from '../data/request/operation';
import { service } from '../data/request/service';

const bookmarks = { options: { failureMessage: 'There was a problem updating the bookmark.' } };
/**
 * A pattern for two calls, which differ only in the action that acting adds to their parameters.
 */
const ofCustomer = operation({
  name: 'Customer.UpdateBookmarkedCustomer',
  changes: ['bookmarks'],
  required: ['customerNo', 'tqLoc'],
  ...bookmarks,
});
/**
 * The word for adding isn't the same for both kinds: 'add' here, 'new' for a customer. Both use
 * 'remove' for the other way.
 */
const ofNatlAcct = operation({
  name: 'Customer.UpdateBookmarkedNatlAcct',
  changes: ['bookmarks'],
  required: ['natlAcctNo', 'corpLoc'],
  ...bookmarks,
});
/**
 * The action comes after the spread, so it wins over one among the parameters, and the caller's
 * object stays as it was.
 */
const acting = (action: string) => ({ prepare: (params: Values) => ({ ...params, action }) });

export const customer = service({
  /** An account with its rules for orders. */
  getCustomer: operation({
    name: 'Customer.Customer',
    shows: [],
    required: ['customerInfo'],
    answers: 'profile',
    // Nobody can order for an account that is closed, however often they try.
    options: { showServerError: true },
  }),
  addBookmarkedCustomer: { ...ofCustomer, ...acting('new') },
  removeBookmarkedCustomer: { ...ofCustomer, ...acting('remove') },
  addBookmarkedNatlAcct: { ...ofNatlAcct, ...acting('add') },
  removeBookmarkedNatlAcct: { ...ofNatlAcct, ...acting('remove') },
});

export const bookmarkedCustomers = operation({
  name: 'TorvekMobileCustomer.BookmarkedCustomers',
  shows: ['bookmarks'],
});
export const bookmarkedNatlAccts = operation({
  name: 'TorvekMobileCustomer.BookmarkedNatlAccts',
  shows: ['bookmarks'],
});

/**
 * The required names form two groups, the pair of an account or LEAD_ID, where the other
 * operations have one plain list.
 */
export const contacts = operation({
  name: 'CustomerContact.List',
  shows: ['contacts'],
  required: [['TQ_LOC', 'CUSTOMER_NO'], ['LEAD_ID']],
});

/** The server lists what it has given a contact, name by name. */
const given = ({ updateResults }: AnyReply) =>
  Object.fromEntries(
    [updateResults]
      .flat()
      .filter(isObject)
      .flatMap((each) => ('key' in each ? [[each.key, each.value]] : Object.entries(each))),
  );

/**
 * The reply of a save is built by given, which takes two shapes: an entry with key SEQUENCE_NO and
 * value 3, or an entry whose own field SEQUENCE_NO is 3, both give SEQUENCE_NO 3. If a name comes
 * twice, the later one stays.
 */
export const customerContact = service({
  saveContact: operation({
    name: 'CustomerContact.Update',
    changes: ['contacts'],
    complete: given,
    reply: {} as Readonly<Partial<Record<'SEQUENCE_NO' | 'CUSTOMER_NO' | 'TQ_LOC' | 'LEAD_ID', string>>>,
    // Only about an area code does the server say what a person can mend.
    options: { showServerError: /Area Code/ },
  }),
  deleteContact: operation({ name: 'CustomerContact.Delete', changes: ['contacts'], required: ['seqNo'] }),
});

/** Products as a customer sees them. */
export const alsoBoughtItems = operation({
  name: 'TorvekMobileCustomer.CustomerAlsoBoughtItems',
  shows: [],
  required: ['ITEM_NO'],
});
/**
 * The page of related products leaves empty values out, so CUSTOMER_NO is missing as long as no
 * customer is known.
 */
export const relatedProducts = operation({
  name: 'TorvekMobileCustomer.CustomerRelatedProducts',
  shows: [],
  required: ['TQ_LOC', 'ITEM_NO', 'CUSTOMER_NO'],
});
export const frequentlyPurchasedItems = operation({
  name: 'TorvekMobileCustomer.CustomerFrequentlyPurchasedItems',
  shows: [],
  required: ['TQ_LOC', 'CUSTOMER_NO'],
});
/**
 * TopProduct reads these rows, and expects their columns to begin with T_.
 */
export const addOnItems = operation({
  name: 'TorvekMobileCustomer.CustomerAddOnSalesProductItemList',
  shows: [],
  required: ['TQ_LOC', 'CUSTOMER_NO', 'PROD_TYPE'],
});
