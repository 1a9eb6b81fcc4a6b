import { expect, test } from 'vitest';
import { Corporate, Local } from '../../data/common/customer-summary';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { Opportunity } from '../records/opportunity';
import { CustomerForm } from './customer-form';

test('another account with the same number is another customer', () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const after = (before: object, chosen: Local | Corporate) => {
    const value = new Opportunity({ ...before, CUSTOMER_OWNER: 'Kim' });
    const form = mount(CustomerForm, { value });
    settle();
    form.getSelCustomer()!.pick(chosen);
    settle();
    return [value.CUSTOMER_NUMBER || value.CORPORATE_ACCOUNT, value.CUSTOMER_OWNER];
  };
  const local = (TQ_LOC: string) => new Local({ TQ_LOC, CUSTOMER_NO: '10000100' });
  expect(after({ CUSTOMER_NUMBER: 'TX1310000100' }, local('TX13'))).toEqual(['TX1310000100', 'Kim']);
  expect(after({ CUSTOMER_NUMBER: 'TX1310000100' }, local('GA10'))).toEqual(['GA1010000100', '']);
  const corporate = (PA_TQ_LOC: string) => new Corporate({ PA_TQ_LOC, NATL_ACCT_NO: '000700' });
  expect(after({ CORPORATE_ACCOUNT: 'TX13000700' }, corporate('TX13'))).toEqual(['TX13000700', 'Kim']);
  expect(after({ CORPORATE_ACCOUNT: 'TX13000700' }, corporate('GA10'))).toEqual(['GA10000700', '']);
});
