import { expect, test } from 'vitest';
import { CustomerProduct, TopProduct } from './customer-product';

test.each([
  [CustomerProduct, ''],
  [TopProduct, 'T_'],
])('products are read under the names of their list', (model, prefix) => {
  const row = { ITEM_NO: '7', MFR_CTL_NO: '100', GROUP_SERIAL: 'X1', MFR_NAME: 'HALVORN', UNIT_PRICE: 2 };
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
  const read = (MFG_PART_NO: string) => CustomerProduct.read({ ITEM_NO: '99999999', MFG_PART_NO });
  expect(read('SHAFT 12').isSameAs(read('SHAFT 14'))).toBe(false);
});
