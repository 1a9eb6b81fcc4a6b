import { operation } from '../request/operation';
import { service } from '../request/service';

/** The address book and the billing address of a web-store customer. */
export const accountProfile = service({
  insertUserAddress: operation({
    name: 'AccountProfile.InsertUserAddressBookEntry',
    required: ['mroUserID'],
    token: true,
  }),
  updateUserAddress: operation({
    name: 'AccountProfile.UpdateUserAddressBookEntry',
    required: ['mroUserID', 'addressID'],
    token: true,
  }),
  deleteUserAddress: operation({
    name: 'AccountProfile.DeleteUserAddressBookEntry',
    required: ['mroUserID', 'addressID'],
    token: true,
  }),
  updateBillingAddress: operation({
    name: 'AccountProfile.UpdateOlasAddresses',
    required: ['userID', 'tqLoc', 'billingCustomerNo'],
    params: { addressType: 'billing' },
    token: true,
  }),
});
