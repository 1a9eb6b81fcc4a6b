import { operation } from './request/operation';
import type { PublicKey } from './session/encrypt';

// What several features ask of the server. `session/operations.ts` has what everybody loads at the start.

// Look-ups.
export const customerContacts = operation({ name: 'customer.Contacts', required: ['TQ_LOC', 'CUSTOMER_NO'] });
export const employees = operation({ name: 'FastFind.Employees', required: ['QUERY'] });
export const geoCodes = operation({
  name: 'lists.geoCodesByCityState',
  required: ['addr', 'state', 'city', 'zip'],
  token: true,
  rows: 'taidArray',
  count: 'taidArray.length',
});
export const productGroupsByMfr = operation({
  name: 'Manufacturer.ProductGroupsByMFR',
  required: ['mfrCtlNo'],
});
export const manufacturers = operation({ name: 'Manufacturer.Search', required: ['query'] });
export const suppliers = operation({ name: 'SupplierSearch.FastFind' });
export const corporateCustomers = operation({
  name: 'TorvekMobileCustomer.CorporateCustomerSearch',
  required: ['STARTS_WITH', 'CLIENT_LOC', 'CLIENT_ROLE', 'tqLoc', 'pcvdRole'],
  count: 'total_rows',
});
export const localCustomers = operation({
  name: 'TorvekMobileCustomer.Search',
  required: ['query', 'CLIENT_LOC', 'CLIENT_ROLE', 'tqLoc', 'SEARCH_ROLE'],
});
export const branchAccountReps = operation({ name: 'ValidCodesList.BranchAccountReps' });
export const securityQuestions = operation({ name: 'registration.securityQuestions' });

// Code lists.
export const activityTypes = operation({ name: 'Activity.ActivityTypes' });
export const manufacturerCodes = operation({ name: 'Manufacturer.List', rows: 'manufacturers' });
export const costSavingsCodes = operation({ name: 'TorvekMobileCostSavings.Codes' });
export const carrierCodes = operation({ name: 'ValidCodesList.CarrierCodes' });
export const validCodes = operation({ name: 'ValidCodesList.List' });
export const orderSourceTypes = operation({ name: 'ValidCodesList.OMOrderSourceTypes' });
export const orderSourceCodes = operation({ name: 'ValidCodesList.OrderSourceCodes' });
export const productGroups = operation({ name: 'ValidCodesList.ProductGroups' });
export const shipChargesCodes = operation({ name: 'ValidCodesList.ShipChargesCodes' });
export const shipMethodCodes = operation({ name: 'ValidCodesList.ShipMethodCodes' });

// Attachments and notebooks.
export const attachFile = operation({ name: 'Attachment.AttachFile' });
export const attachments = operation({ name: 'Attachment.AttachmentList', required: ['ctlNo', 'entity'] });
export const deleteAttachment = operation({ name: 'Attachment.Delete' });
export const customerNotebook = operation({
  name: 'Notebook.CustomerNotebook',
  required: ['tqLoc', 'customerNo'],
});
export const updateCustomerNotebook = operation({
  name: 'Notebook.CustomerNotebookUpdate',
  required: ['tqLoc', 'customerNo', 'customerNotebook_Action'],
});
export const leadNotebook = operation({ name: 'Notebook.LeadNotebook', required: ['leadId'] });
export const updateLeadNotebook = operation({
  name: 'Notebook.LeadNotebookUpdate',
  required: ['leadId', 'leadNotebook_Action', 'leadNotebook_LastUpdTmstmp'],
});
export const notebooks = operation({
  name: 'Notebook.Notebooks',
  required: ['notebook_Source', 'keyCtlNo', 'keyLineNo'],
});
export const updateNotebook = operation({ name: 'Notebook.NotebookUpdate' });

// The account of a customer.
export const publicKey = operation({ name: 'users.PublicKey', reply: {} as PublicKey });
export const insertAddress = operation({
  name: 'AccountProfile.InsertUserAddressBookEntry',
  required: ['mroUserID'],
  token: true,
});
export const updateAddress = operation({
  name: 'AccountProfile.UpdateUserAddressBookEntry',
  required: ['mroUserID', 'addressID'],
  token: true,
});
export const deleteAddress = operation({
  name: 'AccountProfile.DeleteUserAddressBookEntry',
  required: ['mroUserID', 'addressID'],
  token: true,
});
export const updateBillingAddress = operation({
  name: 'AccountProfile.UpdateOlasAddresses',
  required: ['userID', 'tqLoc', 'billingCustomerNo'],
  params: { addressType: 'billing' },
  token: true,
});
