/*
 * Follows one order line through sourcing, purchasing and repricing, by calling the operations as
 * a signed-in member of staff. Each test starts with `ordered`, which places a fresh line and
 * returns helpers bound to that order's number. The quantities are derived from the stock of a
 * bearing picked when the module loads, so the expectations hold for whatever product that turns
 * out to be.
 */
import { expect, test } from 'vitest';
import { products } from './company/products/catalogue.ts';
import { stockAt } from './company/products/stock.ts';
import { suppliersOf } from './company/suppliers.ts';
import { visitor } from './testing.ts';
import { World } from './world.ts';

const shoppingCart = 'TorvekMobileShoppingCart.';
const customerInfo = { tqLoc: 'TX13', customerNo: '10000100' };
/**
 * Undefined when the answer carries no errors.
 */
const reason = ({ errors }: any) => errors?.reason;
/** Enough at the branch and in the center to take from both. */
const bearing = products().find(
  (product) =>
    product.price! > 20 &&
    stockAt(product, 'TX13') > 5 &&
    stockAt(product, 'DC05') > stockAt(product, 'TX13'),
)!;
const here = stockAt(bearing, 'TX13');

/** An order with so many bearings on its only line. */
async function ordered(quantity: number) {
  // A new world for each order keeps the orders and purchase orders of one test out of the lists
  // that another reads.
  const { ask, signIn } = visitor(new World());
  await signIn('SALES');
  const item = { itemNo: bearing.itemNo, quantity };
  // No order number is passed here; the one in the answer ties all later calls to this order.
  const { orderCtlNo } = await ask(`${shoppingCart}AddItems`, {
    customerInfo,
    orderInfo: {},
    itemList: [item],
  });
  const orderInfo = { orderCtlNo, tqLoc: 'TX13' };
  // The blocks are spread last, so a caller can put another `orderInfo` in place of this one, as
  // the test of copied orders does.
  const change = (operation: string, blocks: object) =>
    ask(shoppingCart + operation, { customerInfo, orderInfo, ...blocks });
  // Sends the complete list of sources for the first line in one call.
  const source = (...sourcingInfo: object[]) =>
    change('UpdateItemSourcing', { itemInfo: { ORDER_LINE_NO: '0001' }, sourcingInfo });
  /** Where whoever looks the order up reads that its line comes from. */
  const sourcedTo = async () => {
    const line = { ...orderInfo, orderLineNo: '0001', orderTypeCd: 'O' };
    const { SOURCING_DATA } = await ask('TorvekMobileTransactions.OrderManagementLineItemDetail', line);
    return SOURCING_DATA.rows;
  };
  // Fetches the list once and returns a lookup in it by location, so a new call is needed to see
  // the effect of a change.
  const locations = async (orderLineNo = '0001') => {
    const { itemNo, groupSerial, brand } = bearing;
    const { sourcingList } = await ask('TqMobileLists.TorvekMobileSourcingList', {
      ...orderInfo,
      ...customerInfo,
      itemNo,
      groupSerial,
      mfrCtlNo: brand.number,
      prodGroupNo: '1',
      orderLineNo,
    });
    return (name: string) => sourcingList.find(({ location }: any) => location === name);
  };
  return {
    ask,
    orderInfo,
    change,
    source,
    sourcedTo,
    locations,
    add: () => change('AddItems', { itemList: [item] }),
  };
}

test('a line comes from several places, from none more than is there, and not more than was ordered', async () => {
  const { source, sourcedTo, locations, add } = await ordered(here + 2);
  const ours = { sourceLoc: 'TX13', sourceLocType: 'S', transferQty: 4 };
  const center = { sourceLoc: 'DC05', sourceLocType: 'W', transferQty: 1, purchaseQty: 1 };
  const { items, hasOpenRequest } = await source(ours, center);
  // 4 from the branch plus 1 + 1 from the center make 6. That would fill an order of `here + 2`
  // only if `here` were 4, and the bearing was picked with more than 5, so the line is not yet
  // fully sourced.
  expect([items[0].sourcedQty, items[0].isSourced, hasOpenRequest]).toEqual([6, here === 4, true]);
  expect(items[0].itemSourcing).toMatchObject([{ qtyRequested: 4 }, { qtyRequested: 1, purchaseQty: 1 }]);
  expect((await locations())('TX13')).toMatchObject({ qtyAvail: here - 4, transferQty: 4 });

  // One more than the branch has, yet within the `here + 2` ordered, so only the stock can be the
  // reason for refusal.
  expect(reason(await source({ ...ours, transferQty: here + 1 }))).toContain(`only ${here}`);
  // The branch can give `here`, but with 2 + 1 from the center the sum is `here + 3`, one more
  // than was ordered.
  expect(reason(await source({ ...ours, transferQty: here }, { ...center, transferQty: 2 }))).toContain(
    'than was ordered',
  );
  // Both refused calls have left the earlier sources in place.
  expect(await sourcedTo()).toMatchObject([
    { SUP_LOC_NAME: 'DALLAS' },
    { SUP_LOC_NAME: 'SOUTHWEST DISTRIBUTION CENTER' },
  ]);
  // Another line of the same goods gets what is left.
  await add();
  // With 10 at the branch, the first line holds 4, so the second, which wants 12, gets the other 6
  // and leaves 0.
  expect((await locations('0002'))('TX13')).toMatchObject({ qtyAvail: 0, transferQty: here - 4 });
});

test('what is bought for a placed order has a purchase order, where staff have chosen', async () => {
  const { ask, orderInfo, change, source, sourcedTo } = await ordered(here + 2);
  // Takes the second supplier of the brand. It is looked up in a separate world, so the test
  // relies on suppliers being the same in each.
  const [, seller] = suppliersOf(new World().company, bearing.brand.number);
  await source({ sourceLoc: seller!.SupplierNo, sourceLocType: 'V', purchaseQty: 2 });
  // Choosing a supplier is not enough: until the order is placed, the purchase order at the head
  // of the list does not refer to it.
  expect((await ask('PurchaseOrderMgmt.PurchaseOrderMgmtList')).rows[0].T_PURCH_ORD_REF_NO).not.toContain(
    orderInfo.orderCtlNo,
  );
  await ask(`${shoppingCart}SaveAsOrder`, orderInfo);
  // The new purchase order is expected as the first row.
  const [{ T_PURCH_CTL_NO: poNo, ...purchase }] = (await ask('PurchaseOrderMgmt.PurchaseOrderMgmtList')).rows;
  expect(purchase.T_SUP_LOC_NAME).toBe(seller!.SupplierName);
  const lines = { tqLoc: 'TX13', type: 'PO', poNo };
  const found = await ask('TorvekMobileTransactions.TransactionLineItemDetail', lines);
  expect(found.rows).toMatchObject([{ ORDER_CTL_NO: orderInfo.orderCtlNo, ORDER_QTY: 2 }]);
  expect(await sourcedTo()).toMatchObject([{ SUP_LOC_NO: seller!.SupplierNo, PO_CTL_NO: poNo }]);

  // It costs something else only where staff say so.
  const costs = async (unitCost: number, updatePOCost: string) => {
    // Sets the unit cost on the order line, then reads back what the purchase order costs.
    const itemInfo = { orderLineNo: '0001', unitCost, updatePOCost };
    expect(await change('UpdateMultipleItemFields', { itemInfo })).toMatchObject({ hasOpenRequest: true });
    return (await ask('PurchaseOrderMgmt.PurchaseOrderMgmtList')).rows[0].T_PO_COST;
  };
  const { T_PO_COST } = purchase;
  expect([await costs(3, 'N'), await costs(4, 'N')]).toEqual([T_PO_COST, T_PO_COST]);
  // Two pieces at 5 make 10. The later cost of 6 comes with 'N', so the 10 stays.
  expect([await costs(5, 'Y'), await costs(6, 'N')]).toEqual([10, 10]);
});

test('typed prices and costs are marked as such until they are reset', async () => {
  const { ask, orderInfo, change } = await ordered(1);
  const update = async (item: object, order: object = orderInfo) => {
    const blocks = { orderInfo: order, itemInfo: { orderLineNo: '0001', ...item } };
    return (await change('UpdateMultipleItemFields', blocks)).items[0];
  };
  // An update without fields returns the line as it stands, as the measure for the reset below.
  const before = await update({});
  expect(before).toMatchObject({ priceOverride: 'N', errorList: [] });
  // Half a cent above cost is accepted, but with a warning about the low profit.
  expect(await update({ unitSellPrice: before.unitCost + 0.005 })).toMatchObject({
    unitSellPrice: before.unitCost + 0.005,
    priceOverride: 'Y',
    errorList: [expect.stringContaining('LOW GROSS PROFIT FOUND')],
  });
  const dearer = { unitCost: before.unitCost * 2 };
  expect(await update(dearer)).toMatchObject({ costSource: 'OV', customerCost: dearer.unitCost });
  // Repricing with 'P' carries the doubled cost over to the price. The ratio is compared to two
  // decimals to allow for rounding.
  const repriced = await update({ reprice: 'P' });
  expect(repriced.unitSellPrice / before.unitSellPrice).toBeCloseTo(2, 2);
  // The reset restores the whole line, including the override mark and the empty error list.
  expect(await update({ unitCost: 0, reprice: 'R' })).toEqual(before);

  const copying = { orderInfo: { ...orderInfo, ordersToCopy: orderInfo.orderCtlNo } };
  const { NEW_OCN: orderCtlNo } = await ask('TorvekMobileOrder.CopyOrderConsolidated', copying);
  const copy = { ...orderInfo, orderCtlNo };
  expect(await update({ unitCost: 1 }, copy)).toMatchObject({ costSource: 'OV', unitCost: 1 });
  // The typed cost on the copy gives way to the same cost that the original line began with.
  expect(await update({ reprice: 'R' }, copy)).toMatchObject({ unitCost: before.unitCost });
});
