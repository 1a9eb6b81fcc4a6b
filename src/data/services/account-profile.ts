import * as server from '../operations';
import { service } from '../request/service';

/** The address book and the billing address of a web-store customer. */
export const accountProfile = service({
  insertUserAddress: server.insertAddress,
  updateUserAddress: server.updateAddress,
  deleteUserAddress: server.deleteAddress,
  updateBillingAddress: server.updateBillingAddress,
});
