/*
 * Checks the record of an uncatalogued item without any page: which entries its validators refuse,
 * how it remembers the customer it was described for, and what an order sends for it. The cases
 * start from one valid item and change only what they are about.
 */
import { expect, test } from 'vitest';
import { Customer } from '../../../../customers/records/customer';
import { catalogue } from '../../../../products/contributions';
import { StaffOrder } from '../../order/staff-order';
import { UnlistedItem } from './unlisted-item';

/**
 * The serial number is left out and so falls back to "000".
 */
const shaft = { manufacturerPartNo: 'Shaft', mfrCtlNo: '10013', prodGroupNo: '07' };

test.each([
  [{}, []],
  [{ mfrCtlNo: '1001' }, [expect.stringContaining('five digits')]],
  [
    { prodGroupNo: '7', serialNo: '07' },
    [expect.stringContaining('two digits'), expect.stringContaining('three digits')],
  ],
  [{ qty: 0 }, ['Quantity must be a non-zero value.']],
])('an item outside the catalogue with %o', (given, problems) => {
  // The whole list is compared, so an extra message fails the case as much as a missing one.
  expect(new UnlistedItem({ ...shaft, ...given }).getValidationErrors()).toEqual(problems);
});

test('an item that was described for another customer is known as theirs, and keeps what was typed', () => {
  // The item notes its customer while it is constructed, so customer 100 has to be in the search
  // parameters before that and can be withdrawn right after. The order then belongs to customer
  // 200.
  const stop = catalogue.searchParams.add(() => ({ tqLoc: 'TX13', customerNo: '100' }));
  const item = new UnlistedItem({ ...shaft, customerStockNo: '47' });
  stop();
  const profile = { CUSTOMER_NO: '200', TQ_LOC: 'TX13' };
  const order = StaffOrder.read({ customer: Customer.read({ profile }) });
  expect([order.isOfAnother(item), order.fetchAddItemData(item).custStockNo]).toEqual([true, '47']);
});

test('an item outside the catalogue is sent with its own numbers, and its cost where it is known', () => {
  // The numbers are put together from the parts: "Z" + "07" + "000" gives the group serial, and
  // "10013" before it gives the tqno.
  const sent = new StaffOrder().fetchAddItemData(new UnlistedItem(shaft));
  expect(JSON.parse(JSON.stringify(sent))).toEqual({
    quantity: 1,
    itemNo: '99999999',
    tqno: '10013Z07000',
    mfrCtlNo: '10013',
    groupSerial: 'Z07000',
    mfgPartNo: 'Shaft',
    custStockNo: '',
    custPoLineNo: '',
    unitCost: null,
  });
});
