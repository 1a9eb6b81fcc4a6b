import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { CallPlanCustomers } from './stores';

test('a customer whose contacts stand on two pages of call plans is there once', async () => {
  fakeSession();
  const row = (CUSTOMER_NO: string, CONTACT_NAME: string) => ({ TQ_LOC: 'TX13', CUSTOMER_NO, CONTACT_NAME });
  const pages: Record<string, object[]> = {
    1: [row('10000100', 'Ida'), row('10000100', 'Ned')],
    2: [row('10000100', 'Olga'), row('10000200', 'Ned')],
  };
  fakeServer(({ fields }) => ({ rows: pages[fields.page!], rows_count: 4 }));
  const customers = new CallPlanCustomers({ autoLoad: false, pageSize: 2 });
  await customers.load();
  await customers.loadNextPage();
  expect(customers.rows.map(({ CUSTOMER_NO }) => CUSTOMER_NO)).toEqual(['10000100', '10000200']);
});
