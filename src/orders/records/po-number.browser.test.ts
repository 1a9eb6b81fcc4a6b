/*
 * Checks that a PO number which finds nothing is looked for once more without its dashes, for
 * customers and staff alike. The fake server knows only `JAN27` and `LS-5567`, so one number is
 * found at the second try, one at the first and one not at all.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { FoundOrders } from '../history/found-orders';
import { storeOf } from '../transactions/asked-store';

const askedByStaff = (customerPoNo: string) => {
  const store = storeOf({ tqLoc: 'TX13', orderTypeCd: 'O' }, () => 'TX13');
  store.setParams({ tabType: 'lines' });
  store.setFilterModel({ customerPoNo });
  return store;
};
const askedByCustomers = (ORDER_SEARCH_PO: string) => new FoundOrders({ params: { ORDER_SEARCH_PO } });

test.each([
  ['customers', askedByCustomers, 'ORDER_SEARCH_PO'],
  ['staff', askedByStaff, 'OM_ORDER_SRCH_CPO'],
])('%s find an order by the PO number that lost its dashes at the checkout', async (_who, storeFor, name) => {
  fakeSession();
  const server = fakeServer(({ fields }) => {
    const isThere = ['JAN27', 'LS-5567'].includes(fields[name]!);
    return { success: true, orders: isThere ? [{ ocn: '7', ORDER_CTL_NO: '7' }] : [] };
  });
  const asked = async (number: string) => {
    // The array is emptied in place because the fake server goes on adding to this same one; each
    // call then reports only its own requests.
    server.sent.length = 0;
    const store = storeFor(number);
    await store.load();
    const { count } = store;
    store.end();
    return [count, ...server.sent.map(({ fields }) => fields[name])];
  };
  // The count comes first, then the numbers in the order they were sent. `LS-5567` is found as
  // written and `FEB27` has nothing to strip, so neither is asked for twice.
  expect(await asked('JAN-27')).toEqual([1, 'JAN-27', 'JAN27']);
  expect(await asked('LS-5567')).toEqual([1, 'LS-5567']);
  expect(await asked('FEB27')).toEqual([0, 'FEB27']);
});
