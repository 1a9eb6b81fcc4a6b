import { operation } from '../data/request/operation';
import { reading, service } from '../data/request/service';

export const customer = service({
  ...reading({
    /** An account with its rules for orders. */
    getCustomer: operation({ name: 'Customer.Customer', required: ['customerInfo'] }),
  }),
});

export const contacts = operation({ name: 'CustomerContact.List' });
