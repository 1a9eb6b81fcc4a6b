/*
 * Checks which members Item sends when it is created or changed, and by which key a store tells
 * savings apart.
 */
import { expect, test } from 'vitest';
import { Store } from '../../data/store';
import { Item } from './item';

test('a change sends what the code asks for, and nothing else that only the server knows', () => {
  const item = Item.read({
    VAS_CTL_NO: '7',
    TEMPLATE: [{ COLUMN_NAME: 'OLD_UNIT_PRICE' }],
    OLD_UNIT_PRICE: '12.50',
    ROW_VERSION: 4,
  });
  const sent = item.updateBody();
  // CUST_TITLE wasn't in the data read, yet it is sent as '': declared fields go out even when
  // empty.
  expect(sent).toMatchObject({ VAS_CTL_NO: '7', OLD_UNIT_PRICE: '12.50', CUST_TITLE: '' });
  expect(sent).not.toHaveProperty('ROW_VERSION');
});

test('what is sent of a saving are the members that the server knows', () => {
  const item = Item.read({
    VAS_CTL_NO: '7',
    BU_DESC: 'Mill',
    CUST_APPROVED: 'P',
    CUST_NAME: 'Ida',
  });
  // The server's names are in capitals throughout, so a name with a small letter is one of the
  // code's own; txtCustomerContact is the one exception, in new records.
  const isOurs = (name: string) => name !== name.toUpperCase();
  expect(Object.keys(item.updateBody()).filter(isOurs)).toEqual([]);
  expect(Object.keys(item.createBody()).filter(isOurs)).toEqual(['txtCustomerContact']);
  expect(item.updateBody()).toMatchObject({
    VAS_CTL_NO: '7',
    IS_BUSINESS_UNIT: true,
    APPROVAL_STATUS: 'Pending',
    CUST_NAME: 'Ida',
  });
});

test('each page of a list adds its savings, also where other locations or units have the same number', () => {
  const store = new Store({ model: Item });
  const units = ['100', '101'].map((BU_CTL_NO) => ({ TQ_LOC: 'TX13', BU_CTL_NO }));
  const savings = ['TX13', 'TX14'].map((TQ_LOC) => ({ TQ_LOC, VAS_CTL_NO: '7' }));
  for (const row of [...savings, ...units, savings[0]!]) store.loadRawData([row], true);
  // Two locations with number 7 and two units without a number make four; the fifth row repeats
  // the first and adds nothing.
  expect(store.count).toBe(4);
});
