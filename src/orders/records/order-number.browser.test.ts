/*
 * Sends one order number, copied with various labels around it, through the searches of staff,
 * customers and guests, and looks at what reaches the fake server. The three helpers hide how
 * differently these searches are filled in; the table pairs them with the parameter under which
 * the number goes out.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { FoundOrders } from '../history/found-orders';
import { GuestSearch } from '../history/guest-search';
import { OrderSearch } from '../history/order-search';
import { storeOf } from '../transactions/asked-store';

const byStaff = async (orderCtlNo: string) => {
  const store = storeOf({ tqLoc: 'TX13', orderTypeCd: 'O' }, () => 'TX13');
  store.setParams({ tabType: 'lines' });
  store.setFilterModel({ orderCtlNo });
  await store.load();
  store.end();
};
const byCustomers = async (ORDER_SEARCH_OCN: string) => {
  await new FoundOrders({ params: new OrderSearch({ ORDER_SEARCH_OCN }).params }).load();
};
const byGuests = async (ORDER_SEARCH_OCN: string) => {
  const search = mount(GuestSearch);
  search.getFields()!.getValue().set({ ORDER_SEARCH_OCN, ORDER_SEARCH_EMAIL: 'ann@mill.example' });
  settle();
  await search.search();
};

test.each([
  ['staff', byStaff, 'OM_ORDER_SRCH_OCN'],
  ['customers', byCustomers, 'ORDER_SEARCH_OCN'],
  ['guests', byGuests, 'ORDER_SEARCH_OCN'],
])('%s find an order by its number as they copy it', async (_who, find, name) => {
  fakeSession();
  const { sent } = fakeServer(() => ({ success: true, orders: [{ ocn: '183839', ORDER_CTL_NO: '183839' }] }));
  // The fourth spelling has a no-break space after the label. The last has two labels, which
  // `orderNumberIn` cuts together because its match runs on to the last one.
  for (const copied of ['183839', 'OCN 183839', 'OCN # 183839', 'Order\u00A0183839', 'ORDER - OCN 183839'])
    await find(copied);
  // The set folds equal requests into one, so a single other value, or a request without the
  // parameter, makes it differ.
  expect(new Set(sent.map(({ fields }) => fields[name]))).toEqual(new Set(['183839']));
});
