import { expect, test } from 'vitest';
import { StaffOrder } from '../../order/staff-order';
import { UnlistedItem } from './unlisted-item';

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
  expect(new UnlistedItem({ ...shaft, ...given }).getValidationErrors()).toEqual(problems);
});

test('an item outside the catalogue is sent with its own numbers, and its cost where it is known', () => {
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
