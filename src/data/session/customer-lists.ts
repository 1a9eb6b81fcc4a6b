import { Addresses } from '../common/address-book';
import { FreightAccounts } from '../common/freight-account';
import { PaymentCards } from '../common/payment-card';
import type { TqCom } from './tq-com';

function makeLists({ userId, branchNum, customerNum }: TqCom) {
  const params = { TQ_LOC: branchNum, CUSTOMER_NO: customerNum };
  return {
    addresses: new Addresses({ params: { mroUserID: userId, tqLoc: branchNum, custNo: customerNum } }),
    freightAccounts: new FreightAccounts({ params }),
    paymentCards: new PaymentCards({ params, filters: [{ property: 'CORRUPTED', value: false }] }),
  };
}

export type CustomerLists = ReturnType<typeof makeLists>;

/** What a customer has stored at the server for the account; each list loads when a screen asks for it. */
export const listsOf = (customer: TqCom): CustomerLists => (customer.lists ??= makeLists(customer));
