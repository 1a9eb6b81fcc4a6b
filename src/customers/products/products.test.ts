/*
 * Checks how the product models read the rows of their lists, and that a product knows the account
 * for which its store asked. Most of it works on plain objects; only the last test loads stores,
 * and so needs a session and a server.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { AlsoBought, CustomerProduct, FrequentlyPurchased, TopProduct } from './customer-product';

test.each([
  [CustomerProduct, ''],
  [TopProduct, 'T_'],
])('products are read under the names of their list', (model, prefix) => {
  const row = { ITEM_NO: '7', MFR_CTL_NO: '100', GROUP_SERIAL: 'X1', MFR_NAME: 'HALVORN', UNIT_PRICE: 2 };
  // With the prefix `T_` the row has `T_ITEM_NO`, `T_MFR_NAME` and so on, while the expected
  // values stay the same.
  const named = Object.fromEntries(Object.entries(row).map(([name, value]) => [prefix + name, value]));
  const { itemNo, tqno, manufacturerName, price, uom, shortDescription } = model.read({
    ...named,
    T_ITEM_DESCR: 'Ball bearing',
  });
  expect([itemNo, tqno, manufacturerName, price, uom]).toEqual(['7', '100X1', 'Halvorn', 2, 'each']);
  expect(shortDescription).toBe('Ball bearing');
  expect(model.read({}).price).toBeNull();
});

test('two products that stand in no catalogue are not the same one', () => {
  // Both have the item number 99999999, so only the part number can tell them apart.
  const read = (MFG_PART_NO: string) => CustomerProduct.read({ ITEM_NO: '99999999', MFG_PART_NO });
  expect(read('SHAFT 12').isSameAs(read('SHAFT 14'))).toBe(false);
});

test("a product knows whose list it stands in: its stock number and price are no other customer's", async () => {
  fakeServer(() => ({ rows: [{ ITEM_NO: '7', customerStockNo: 'CSN 7' }], rows_count: 1 }));
  fakeSession();
  const theirs = new FrequentlyPurchased({ params: { TQ_LOC: 'TX13', CUSTOMER_NO: '500' } });
  const nobodys = new AlsoBought({ params: { ITEM_NO: '1' } });
  await Promise.all([theirs.load(), nobodys.load()]);
  // Branch and customer number of the store's params, joined by a space; a store without them
  // leaves null.
  expect([theirs, nobodys].map(({ rows }) => rows[0]!.account)).toEqual(['TX13 500', null]);
});
