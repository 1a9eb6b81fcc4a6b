/*
 * Declares requests to the server as constants, each made by `operation` from the server's name
 * for it and a few settings. An entry has either `shows`, the kinds of data it displays, or
 * `changes`, the kinds it alters; the two use the same words, so a reading entry and its writing
 * counterparts must spell them alike. `required` lists parameter names exactly as that request
 * spells them, which differs from one entry to the next. Where a reply keeps its list under
 * another member, `rows` and `count` give the path to it.
 */
import { operation } from './request/operation';
import type { PublicKey } from './session/encrypt';

// What several features ask of the server. `session/operations.ts` has what everybody loads at the start.

// Look-ups.
export const customerContacts = operation({
  name: 'customer.Contacts',
  shows: ['contacts'],
  required: ['TQ_LOC', 'CUSTOMER_NO'],
});
export const employees = operation({ name: 'FastFind.Employees', shows: [], required: ['QUERY'] });
/**
 * Both paths start at the same array: with three entries in `taidArray`, the count is its length,
 * 3.
 */
export const geoCodes = operation({
  name: 'lists.geoCodesByCityState',
  shows: [],
  required: ['addr', 'state', 'city', 'zip'],
  token: true,
  rows: 'taidArray',
  count: 'taidArray.length',
});
export const productGroupsByMfr = operation({
  name: 'Manufacturer.ProductGroupsByMFR',
  shows: [],
  required: ['mfrCtlNo'],
});
/**
 * Small `query` here, capital `QUERY` for employees: the keys are case-sensitive, so parameters
 * can't be passed from one to the other unchanged.
 */
export const manufacturers = operation({ name: 'Manufacturer.Search', shows: [], required: ['query'] });
export const suppliers = operation({ name: 'SupplierSearch.FastFind', shows: [] });
/**
 * `total_rows` is taken out and put first as `rows_count`, so { total_rows: 12 } becomes {
 * rows_count: 12 }. A reply that already has `rows_count` keeps its own, because the spread comes
 * later and wins.
 */
export const corporateCustomers = operation({
  name: 'TorvekMobileCustomer.CorporateCustomerSearch',
  shows: [],
  required: ['STARTS_WITH', 'CLIENT_LOC', 'CLIENT_ROLE', 'tqLoc', 'pcvdRole'],
  // The total goes by either name.
  complete: ({ total_rows, ...reply }) => ({ rows_count: total_rows, ...reply }),
});
export const localCustomers = operation({
  name: 'TorvekMobileCustomer.Search',
  // Whoever has looked for a lead in vain finds it once it is a customer.
  shows: ['customers'],
  required: ['query', 'CLIENT_LOC', 'CLIENT_ROLE', 'tqLoc', 'SEARCH_ROLE'],
});
export const branchAccountReps = operation({ name: 'ValidCodesList.BranchAccountReps', shows: [] });
export const securityQuestions = operation({ name: 'registration.securityQuestions', shows: [] });

// Code lists.
export const activityTypes = operation({ name: 'Activity.ActivityTypes', shows: [] });
/**
 * Unlike the other code lists, this one names the member that holds its rows.
 */
export const manufacturerCodes = operation({ name: 'Manufacturer.List', shows: [], rows: 'manufacturers' });
export const costSavingsCodes = operation({ name: 'TorvekMobileCostSavings.Codes', shows: [] });
export const carrierCodes = operation({ name: 'ValidCodesList.CarrierCodes', shows: [] });
export const validCodes = operation({ name: 'ValidCodesList.List', shows: [] });
export const orderSourceTypes = operation({ name: 'ValidCodesList.OMOrderSourceTypes', shows: [] });
export const orderSourceCodes = operation({ name: 'ValidCodesList.OrderSourceCodes', shows: [] });
export const productGroups = operation({ name: 'ValidCodesList.ProductGroups', shows: [] });
export const shipChargesCodes = operation({ name: 'ValidCodesList.ShipChargesCodes', shows: [] });
export const shipMethodCodes = operation({ name: 'ValidCodesList.ShipMethodCodes', shows: [] });

// Attachments and notebooks.
export const attachFile = operation({ name: 'Attachment.AttachFile', changes: ['attachments'] });
export const attachments = operation({
  name: 'Attachment.AttachmentList',
  shows: ['attachments'],
  required: ['ctlNo', 'entity'],
});
/**
 * Shares the word 'attachments' with attaching and listing; a new operation on attachments needs
 * the same one.
 */
export const deleteAttachment = operation({ name: 'Attachment.Delete', changes: ['attachments'] });
export const customerNotebook = operation({
  name: 'Notebook.CustomerNotebook',
  shows: ['notes'],
  required: ['tqLoc', 'customerNo'],
});
/**
 * 'notes' stands for customer, lead and general notebooks alike, so an update of one kind names
 * the data that all three lists show.
 */
export const updateCustomerNotebook = operation({
  name: 'Notebook.CustomerNotebookUpdate',
  changes: ['notes'],
  required: ['tqLoc', 'customerNo', 'customerNotebook_Action'],
});
export const leadNotebook = operation({
  name: 'Notebook.LeadNotebook',
  shows: ['notes'],
  required: ['leadId'],
});
/**
 * Needs the `leadNotebook_LastUpdTmstmp` value besides the id and the action, which the customer's
 * update doesn't ask for.
 */
export const updateLeadNotebook = operation({
  name: 'Notebook.LeadNotebookUpdate',
  changes: ['notes'],
  required: ['leadId', 'leadNotebook_Action', 'leadNotebook_LastUpdTmstmp'],
});
export const notebooks = operation({
  name: 'Notebook.Notebooks',
  shows: ['notes'],
  required: ['notebook_Source', 'keyCtlNo', 'keyLineNo'],
});
export const updateNotebook = operation({ name: 'Notebook.NotebookUpdate', changes: ['notes'] });

// The account of a customer.
export const publicKey = operation({ name: 'users.PublicKey', shows: [], reply: {} as PublicKey });
/**
 * The one entry marked `adds`; it requires no `addressID`, which updating and deleting do.
 */
export const insertAddress = operation({
  name: 'AccountProfile.InsertUserAddressBookEntry',
  changes: ['addresses'],
  ofAccount: true,
  adds: true,
  required: ['mroUserID'],
  token: true,
});
export const updateAddress = operation({
  name: 'AccountProfile.UpdateUserAddressBookEntry',
  changes: ['addresses'],
  ofAccount: true,
  required: ['mroUserID', 'addressID'],
  token: true,
});
export const deleteAddress = operation({
  name: 'AccountProfile.DeleteUserAddressBookEntry',
  changes: ['addresses'],
  ofAccount: true,
  required: ['mroUserID', 'addressID'],
  token: true,
});
/**
 * Identifies the person by `userID`, not `mroUserID`, and isn't marked `ofAccount` as the address
 * book entries are. The address type is fixed here, so callers needn't give it.
 */
export const updateBillingAddress = operation({
  name: 'AccountProfile.UpdateOlasAddresses',
  changes: ['addresses'],
  required: ['userID', 'tqLoc', 'billingCustomerNo'],
  params: { addressType: 'billing' },
  token: true,
});

// What the web store keeps for a customer.
export const addresses = operation({
  name: 'AccountProfile.Addresses',
  shows: ['addresses'],
  required: ['mroUserID', 'tqLoc', 'custNo'],
  rows: 'addresses',
  count: 'addresses.length',
});
export const paymentCards = operation({
  name: 'CheckoutMain.ChargeCards',
  shows: ['payment cards'],
  required: ['TQ_LOC', 'CUSTOMER_NO'],
  token: true,
});
/**
 * The rows lie two levels deep, and the count is read from the `rows_count` beside them, not from
 * the array's length as with addresses.
 */
export const freightAccounts = operation({
  name: 'CheckoutMain.DefaultShippingOptionsAndFreightAccount',
  shows: [],
  required: ['TQ_LOC', 'CUSTOMER_NO'],
  token: true,
  rows: 'FREIGHT_ACCOUNT.rows',
  count: 'FREIGHT_ACCOUNT.rows_count',
});
