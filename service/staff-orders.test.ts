/*
 * Plays staff who begin, change, save and delete orders, and checks both the replies and the book
 * in which the world keeps the orders. staff() signs somebody in and returns helpers bound to that
 * person; an order passes from one call to the next by its number and location alone. Tests in
 * which several people meet hand one world to each of them, while the others get a new world from
 * every call of staff(). Some tests write to the book directly, to bring about states such as a
 * shipment.
 */
import { describe, expect, test } from 'vitest';
import { book } from './company/book/book.ts';
import { dayOf } from './company/book/days.ts';
import type { Line } from './company/book/documents.ts';
import { customers } from './company/customers.ts';
import { products } from './company/products/catalogue.ts';
import { visitor } from './testing.ts';
import { World } from './world.ts';

const shoppingCart = 'TorvekMobileShoppingCart.';
/**
 * Two different products with a known price above 20, far above the 1.15 at which a test below
 * expects a warning of low profit.
 */
const [bearing, other] = products().filter(({ price }) => price !== undefined && price > 20);
const lone = { tqLoc: 'TX13', customerNo: '10000100' };
const bluewater = { tqLoc: 'TX13', customerNo: '10000500' };

/**
 * Signs a person in and returns the helpers. In change(), customerInfo is filled in only while the
 * order has no number, and the blocks are spread last, so a test can put another customer in its
 * place.
 */
async function staff(name = 'SALES', world = new World()) {
  const { ask, signIn } = visitor(world);
  await signIn(name);
  /** Changes an order; without one, begins it. */
  const change = (operation: string, order: object, blocks: object = {}) =>
    ask(shoppingCart + operation, {
      customerInfo: 'orderCtlNo' in order ? {} : lone,
      orderInfo: order,
      ...blocks,
    });
  // Without arguments this begins an order of two bearings for the customer in lone. Given a named
  // order, it adds a line to that one.
  const add = (order: object = {}, quantity = 2, { itemNo } = bearing!) =>
    change('AddItems', order, { itemList: [{ itemNo, quantity, custComment: 'Gate 4' }] });
  return { ask, change, add, world };
}
/**
 * Keeps what identifies an order. The orderCtlNo in it also tells change() to leave the customer
 * out.
 */
const named = ({ orderCtlNo, tqLoc }: any) => ({ orderCtlNo, tqLoc });
/**
 * Gives undefined for a reply without errors, so a test that expects a refusal fails when the call
 * succeeds.
 */
const reason = ({ errors }: any) => errors?.reason;

test('an order begins with its first item, and every figure of it is the sum of its lines', async () => {
  const { add, change, world } = await staff();
  const first = await add();
  expect(first).toMatchObject({ shipToCustNo: '10000100', tqLoc: 'TX13', orderTypeCd: 'U' });
  const order = await add(named(first), 0.5, other);
  expect(order.orderCtlNo).toBe(first.orderCtlNo);
  expect(order.items.map((line: any) => [line.orderLineNo, line.opQtyOrdered, line.custComment])).toEqual([
    ['0001', 2, 'Gate 4'],
    ['0002', 0.5, 'Gate 4'],
  ]);
  // Two of the first product and half a piece of the second: at 30 and 40 that would be 60 + 20 =
  // 80.
  const goods = order.items.reduce(
    (sum: number, line: any) => sum + line.unitSellPrice * line.opQtyOrdered,
    0,
  );
  expect(order.totalOrderAmt).toBeCloseTo(goods, 2);
  expect(world.company.get(book).find(order.orderCtlNo)?.lines).toHaveLength(2);

  // 9 × 1.15 = 10.35. The update names no comment, and the one given when the line was added must
  // stay.
  const update = { orderLineNo: '0001', opQtyOrdered: 9, unitSellPrice: 1.15 };
  const changed = await change('UpdateItems', named(order), { itemInfo: [update] });
  expect(changed.items[0]).toMatchObject({ opQtyOrdered: 9, extPrice: 10.35, custComment: 'Gate 4' });
  expect(changed.items[0].errorList[0]).toContain('LOW GROSS PROFIT FOUND');
});

test('an order goes with its last line', async () => {
  const { add, change, world } = await staff();
  const order = named(await add());
  // Called twice: the first call removes the only line and with it the order, so the second finds
  // no order.
  const remove = () => change('RemoveItem', order, { itemInfo: { orderLineNo: '0001' } });
  expect(await remove()).toEqual({ success: true });
  expect(world.company.get(book).find(order.orderCtlNo)).toBeUndefined();
  expect(reason(await remove())).toBe('The order does not exist.');
});

test('another customer pays other prices, and Canadians in their own currency', async () => {
  const { ask, add, change } = await staff('EXECUTIVE');
  expect((await ask('Customer.Customer', { customerInfo: lone })).profile).toMatchObject({
    CUSTOMER_NAME: 'LONE STAR PAPER COMPANY',
    CUSTOMER_NO: '10000100',
  });
  const order = named(await add());
  const { items, shipToCustNo } = await change(
    'UpdateHeaderField',
    { ...order, fieldValue: bluewater.customerNo },
    { fieldName: 'shipToCustNo' },
  );
  expect([shipToCustNo, items[0].unitSellPrice]).toEqual(['10000500', expect.any(Number)]);
  // add() begins a second order here, for the first customer, whose price for the same item serves
  // as the comparison.
  expect(items[0].unitSellPrice).not.toBe((await add()).items[0].unitSellPrice);
  // An empty order begins a new one, and the customerInfo in the blocks takes the place of the
  // usual customer.
  const abroad = await change(
    'AddItems',
    {},
    {
      customerInfo: { tqLoc: 'ON01', customerNo: '99999999' },
      itemList: [{ itemNo: bearing!.itemNo, quantity: 1 }],
    },
  );
  expect(abroad).toMatchObject({
    shipToCustNo: '99999999',
    locationProfile: { FUNCTIONAL_CURRENCY_CODE: 'CAD' },
  });
  expect(abroad.items[0].exchUnitSellPrice).toBeGreaterThan(abroad.items[0].unitSellPrice);
  const { itemNo, mfrCtlNo, groupSerial, unitCost } = abroad.items[0];
  // The cost is asked for with the identifiers that the line itself carries, at the branch where
  // the order was made. For a line cost of 20 it has to lie between 18 and 22.
  const asked = { tqLoc: 'ON01', sourceLoc: 'ON01', itemNo, mfrCtlNo, groupSerial };
  const { itemCost } = await ask(`${shoppingCart}PriceLocationInfo`, asked);
  // Each branch buys a little dearer or cheaper.
  expect(Math.abs(itemCost / unitCost - 1)).toBeLessThan(0.1);
});

test('an order goes to the branch of its customer, where the person may order', async () => {
  const world = new World();
  // Any customer of TX14 will do, so the first one found is taken.
  const { number } = world.company.get(customers).find(({ branch }) => branch === 'TX14')!;
  const move = async (name: string) => {
    const { add, change } = await staff(name, world);
    // The order was begun at TX13. In this change tqLoc names the branch of the new customer, to
    // which the order is to go, and not the one where it lies.
    const order = { ...named(await add()), tqLoc: 'TX14', fieldValue: number };
    return change('UpdateHeaderField', order, { fieldName: 'shipToCustNo' });
  };
  expect(await move('REGION')).toMatchObject({ tqLoc: 'TX14', shipToCustNo: number });
  expect(reason(await move('SALES'))).toBe('No orders can be changed at TX14.');
});

test('an item in people’s own words costs what they say at their branch, and keeps its number', async () => {
  const { ask, change } = await staff('EXECUTIVE');
  const customerInfo = { tqLoc: 'ON01', customerNo: '99999999' };
  // The cost is given by the person, but no price; the reply must keep the cost and show a gross
  // profit of 30 percent.
  const item = { itemNo: '99999999', quantity: 3, mfrCtlNo: '11910', groupSerial: 'Z45000', unitCost: 10 };
  const order = await change('AddItems', {}, { customerInfo, itemList: [item] });
  expect(order.items[0]).toMatchObject({ unitCost: 10, grossProfitPct: 30 });
  const asked = { type: 'AO', tqLoc: 'ON01', ctlNo: order.orderCtlNo };
  const { rows } = await ask('TorvekMobileTransactions.TransactionLineItemDetail', asked);
  // The line is read again through another operation, which gives the manufacturer's number under
  // a different name.
  expect(rows).toMatchObject([{ T_MFR_CTL_NO: '11910', GROUP_SERIAL: 'Z45000' }]);
});

test('the server says when it can’t find all of the goods', async () => {
  const { add, change } = await staff();
  const order = named(await add({}, 100_000));
  // All three ways of sourcing are allowed, so the warning means that even together they can't
  // supply 100,000 pieces.
  const choices = { autoSourceBranch: 'Y', autoSourceServicing: 'Y', autoSourceOther: 'Y' };
  const { items, autoSourcingWarning } = await change('AutoSourcing', order, { autoSourcingInfo: choices });
  expect([autoSourcingWarning, items[0].sourcedQty < 100_000]).toEqual([true, true]);
});

test('services, notes and another address belong to the order', async () => {
  const { ask, change, add } = await staff();
  const order = await add();
  // Line number 0000 puts a service on the order as a whole instead of on one of its lines.
  const place = { VAS_TYPE: 'O', VAS_LINE_NO: '0000', VAS_TQ_LOC: 'TX13', VAS_CTL_NO: order.orderCtlNo };
  const service = {
    ...place,
    VAS_CODE: 'CUT',
    VAS_QUANTITY: '2',
    VAS_UNIT_PRICE: '5',
    VAS_UNIT_PRICE_PCT: '0',
  };
  await ask('VasCode.CreateVasitems', service);
  await ask('VasCode.CreateVasitems', { ...service, VAS_CODE: 'PNT' });
  // Removes the first of the two services by its sequence number, so CUT goes and PNT stays.
  await ask('VasCode.DeleteVasitems', { ...service, VAS_SEQ_NO: '1' });
  expect((await ask('VasCode.VasItems', place)).rows).toMatchObject([{ VAS_CODE: 'PNT', QUANTITY: '2' }]);

  const address = { ...lone, orderCtlNo: order.orderCtlNo, name: 'Plant 2', city: 'Waco' };
  const [saved, changed] = await ask('Order.UpdateShipToOverrideSP', address);
  expect([saved.city, changed.shipToOverride]).toEqual(['Waco', 'Y']);
  // Two units of the remaining service at 5 each; the deleted one no longer counts.
  expect(changed.totalVas).toBe(10);

  const note = { notebook_Source: 'OCN', keyCtlNo: order.orderCtlNo };
  for (const keyLineNo of ['0', '0001'])
    await ask('Notebook.NotebookUpdate', {
      ...note,
      keyLineNo,
      notebook_Action: 'Add',
      notebook_Text: keyLineNo,
    });
  const { rows } = await ask('TorvekMobileShoppingCart.Notebooks', { ...note, keyLineNo: '0' });
  expect(rows.map((row: any) => [row.ORDER_LINE_NO, row.NOTEBOOK_TEXT])).toEqual([
    ['0', '0'],
    ['0001', '0001'],
  ]);
  expect((await change('Order', named(order))).hasVAS).toBe(true);
});

test('a service that costs a part of the goods takes it of its line, or of the whole order', async () => {
  const { ask, change, add } = await staff();
  const order = named(await add());
  const { items, totalOrderAmt } = await add(order, 3, other);
  const place = { VAS_TYPE: 'O', VAS_TQ_LOC: 'TX13', VAS_CTL_NO: order.orderCtlNo, VAS_CODE: 'CUT' };
  const tenth = { ...place, VAS_QUANTITY: '1', VAS_UNIT_PRICE_PCT: '10' };
  const ofLine = items[1].extPrice / 10;
  // Keys with leading zeros don't count as array indexes, so they keep the order written here: the
  // line's service comes first, and the second sum includes it. With a line of 60 in an order of
  // 100, the sums are 6 and 6 + 10 = 16.
  const sums = { '0002': ofLine, '0000': ofLine + totalOrderAmt / 10 };
  for (const [VAS_LINE_NO, sum] of Object.entries(sums)) {
    await ask('VasCode.CreateVasitems', { ...tenth, VAS_LINE_NO });
    // One digit allows a difference below 0.05, which leaves room for amounts rounded to cents.
    expect((await change('Order', order)).totalVas).toBeCloseTo(sum, 1);
  }
});

test('a removed line takes its services along, and leaves its number to no other', async () => {
  const { ask, change, add } = await staff();
  const order = named(await add());
  await add(order, 3, other);
  const service = { VAS_TYPE: 'O', VAS_TQ_LOC: 'TX13', VAS_CTL_NO: order.orderCtlNo, VAS_CODE: 'CUT' };
  // One service of 5 for the whole order and one for the line to be removed; of the 10 together, 5
  // must remain.
  for (const VAS_LINE_NO of ['0000', '0002'])
    await ask('VasCode.CreateVasitems', { ...service, VAS_LINE_NO, VAS_QUANTITY: '1', VAS_UNIT_PRICE: '5' });
  const { totalVas } = await change('RemoveItem', order, { itemInfo: { orderLineNo: '0002' } });
  expect(totalVas).toBe(5);
  const { items } = await add(order, 1, other);
  // The new line gets 0003 although two lines are left. A number used twice would make later
  // changes by line number ambiguous.
  expect(items.map(({ orderLineNo }: any) => orderLineNo)).toEqual(['0001', '0003']);
});

test('an order costs the same and is due on the same day in the cart, in the lists and in its lines', async () => {
  const { ask, change, add } = await staff();
  const order = named(await add());
  const place = { VAS_TYPE: 'O', VAS_LINE_NO: '0000', VAS_TQ_LOC: 'TX13', VAS_CTL_NO: order.orderCtlNo };
  await ask('VasCode.CreateVasitems', {
    ...place,
    VAS_CODE: 'CUT',
    VAS_QUANTITY: '3',
    VAS_UNIT_PRICE: '12.5',
  });
  await ask('Order.UpdateShipToOverrideSP', { ...lone, ...order, name: 'Plant 2', state: 'GA' });
  const header = { dueDate: '2099-03-14', poNumber: 'P 12', shipMethodCd: 'ND' };
  await change('UpdateMiniHeaderInfo', order, { headerInfo: header });
  // 1000 × 0.0346 = 34.6. The unit price has four decimals, so rounding it to cents before
  // multiplying would give 30.
  const priced = await change('UpdateItems', order, {
    itemInfo: [{ orderLineNo: '0001', opQtyOrdered: 1000, unitSellPrice: 0.0346 }],
  });
  const { totalOrderAmt, salesTaxTotal, totalFrt, totalVas } = priced;
  // The services come to 3 × 12.5 = 37.5, and the freight belongs to the shipping method set
  // above.
  expect([totalOrderAmt, totalFrt, totalVas]).toEqual([34.6, 85, 37.5]);
  // The lists show one amount that includes tax, freight and services, while the cart gives the
  // parts. Rounding removes the traces of adding fractions, because the comparisons below are
  // exact.
  const TOTAL_ORDER_AMT = Number((totalOrderAmt + salesTaxTotal + totalFrt + totalVas).toFixed(2));

  await ask('TorvekMobileShoppingCart.SaveAsOrder', order);
  const search = { OTW_currLoc: 'TX13', tabType: 'orders', omType: 'OCN' };
  const { orders } = await ask('TorvekMobileTransactions.OrderManagementOrderList', {
    ...search,
    OM_ORDER_SRCH_OCN: order.orderCtlNo,
  });
  // The date goes in with hyphens and comes out of the lists with slashes.
  const shown = { TOTAL_ORDER_AMT, DUE_DATE: '2099/03/14', CUST_PO_NO: 'P 12' };
  expect(orders).toMatchObject([shown]);
  const lines = { type: 'O', tqLoc: 'TX13', ctlNo: order.orderCtlNo };
  const { rows, TOTALS_DATA } = await ask('TorvekMobileTransactions.TransactionLineItemDetail', lines);
  // Each line row repeats the total, due date and PO number of its order beside its own price.
  expect(rows).toMatchObject([{ ...shown, UNIT_SELL_PRICE: 0.0346, EXTENDED_PRICE: 34.6 }]);
  expect(TOTALS_DATA).toMatchObject({ TOTAL_ORDER_AMT, TAX_AMT: salesTaxTotal, TOTAL_VAS: 37.5 });
});

test('freight that was chosen in the web store is paid until staff ship the order another way', async () => {
  const { add, change, world } = await staff();
  const order = named(await add());
  // Written straight into the book, which keeps freight in cents: 8500 there is 85 in the reply.
  world.company.get(book).change(order.orderCtlNo)!.freight = 8500;
  const ship = async (headerInfo: object) =>
    (await change('UpdateMiniHeaderInfo', order, { headerInfo })).totalFrt;
  // The two calls run one after the other. GR with a PO number leaves the chosen freight alone,
  // and the change to WC then brings it to 0.
  expect([await ship({ shipMethodCd: 'GR', poNumber: '7' }), await ship({ shipMethodCd: 'WC' })]).toEqual([
    85, 0,
  ]);
});

test('an order of the past has one due date and PO number, wherever it is read or changed', async () => {
  const { ask, change } = await staff();
  // The further conditions are spread last, so they can add to the search or replace a part of it.
  const list = async (more: object = {}) =>
    (
      await ask('TorvekMobileTransactions.OrderManagementOrderList', {
        OTW_currLoc: 'TX13',
        tabType: 'orders',
        omType: 'OCN',
        OM_ORDER_SRCH_STATUS: 'OP',
        ...more,
      })
    ).orders;
  // Nothing has been ordered in this test yet, so the first open order is one that the world came
  // with.
  const [{ ORDER_CTL_NO, CUST_PO_NO, DUE_DATE }] = await list();
  const order = { orderCtlNo: ORDER_CTL_NO, tqLoc: 'TX13' };
  const opened = await change('Order', order);
  // The list writes dates with slashes and the cart with hyphens, so one is converted before they
  // are compared.
  expect([opened.custPoNo, opened.dueDate]).toEqual([CUST_PO_NO, DUE_DATE.replaceAll('/', '-')]);
  await change('UpdateHeaderField', { ...order, fieldValue: '2099-03-14' }, { fieldName: 'dueDate' });
  expect(await list({ OM_ORDER_SRCH_OCN: ORDER_CTL_NO })).toMatchObject([
    { DUE_DATE: '2099/03/14', CUST_PO_NO },
  ]);
});

test('what an order of the past buys still comes from its supplier when more of it is wanted', async () => {
  const { ask, change, world } = await staff();
  // A purchased line whose day of shipping is still to come. A missing day counts as 0 and so as
  // not open.
  const isOpen = ({ purchased, shipped = 0 }: Line) => purchased !== undefined && shipped > dayOf(new Date());
  const { number, lines } = world.company
    .get(book)
    .documents.find((each) => each.branch === 'TX13' && isOpen(each.lines[0]!))!;
  const order = { orderCtlNo: number, tqLoc: 'TX13' };
  // Reads the supplier from the first sourcing row, and gives undefined where there is none.
  const supplier = async () => {
    const line = { ...order, orderLineNo: '0001', orderTypeCd: 'O' };
    const found = await ask('TorvekMobileTransactions.OrderManagementLineItemDetail', line);
    return found.SOURCING_DATA.rows[0]?.SUP_LOC_NO;
  };
  const before = await supplier();
  await change('UpdateItems', order, {
    itemInfo: [{ orderLineNo: '0001', opQtyOrdered: lines[0]!.quantity + 1 }],
  });
  // The first value must be a string; otherwise two missing suppliers would pass as equal.
  expect([before, await supplier()]).toEqual([expect.any(String), before]);
});

test('with a customer go their contact, carrier account and other address, and no number of the order', async () => {
  const { ask, change, add } = await staff();
  const order = named(await add());
  await ask('Order.UpdateShipToOverrideSP', { ...lone, ...order, name: 'Plant 2', state: 'GA' });
  const headerInfo = { poNumber: 'P 12', custReleaseNo: 'R 1', carrierAccount: '123456' };
  await change('UpdateMiniHeaderInfo', order, { headerInfo });
  const customer = { ...order, fieldValue: bluewater.customerNo };
  const changed = await change('UpdateHeaderField', customer, { fieldName: 'shipToCustNo' });
  // The other address goes with the old customer, while PO and release number stay with the order.
  expect(changed).toMatchObject({ shipToOverride: 'N', custPoNo: 'P 12', custReleaseNo: 'R 1' });
  // Accepts a missing account as well as an empty one.
  expect(changed.carrierAccount ?? '').toBe('');
});

describe('refused are', () => {
  test('orders of other locations or customers, and those who only look', async () => {
    const { add, change, world } = await staff();
    const order = named(await add());
    // Both get the world of the first person; in one of their own the order wouldn't exist, and
    // the refusals would have another reason.
    const [elsewhere, guest] = [await staff('WAREHOUSE', world), await staff('OUTSIDE', world)];
    expect([reason(await elsewhere.add(order)), reason(await guest.add(order))]).toEqual([
      'Insufficient access.',
      expect.stringContaining('TX13'),
    ]);
    // One team looks on, the other works for the branches.
    expect(await (await staff('SUPERVISOR', world)).add(order)).toMatchObject({ linesOrdered: 2 });
    // The number is right but the location isn't, and an order is looked up by both.
    expect(reason(await add({ ...order, tqLoc: 'TX14' }))).toBe('The order does not exist.');
    // The order is named, yet customerInfo is sent too, and the one customer doesn't fit the
    // other.
    const ofAnother = { customerInfo: bluewater, itemList: [{ itemNo: bearing!.itemNo }] };
    expect(reason(await change('AddItems', order, ofAnother))).toContain('another customer');
  });

  test('orders that have left the house', async () => {
    const { ask, change, add, world } = await staff();
    const order = named(await add());
    expect(await ask('TorvekMobileShoppingCart.SaveAsOrder', order)).toEqual({ success: true });
    // Saving has turned the type from U, with which an order begins, into O, and the way back to a
    // quote is closed.
    expect(await change('Order', order)).toMatchObject({ orderTypeCd: 'O', canSaveAsQuote: false });
    const kept = world.company.get(book).change(order.orderCtlNo)!;
    // Ships the only line on the day of ordering. With no line left to ship, the order counts as
    // closed and can be neither opened nor deleted.
    kept.lines[0]!.shipped = kept.ordered;
    expect(reason(await change('Order', order))).toBe('The order is closed.');
    expect(reason(await ask('Order.DeleteOrder', { orderInfo: order }))).toBe('The order is closed.');
  });

  test('what would undo a shipment, and a quote of what is an order', async () => {
    const { ask, change, add, world } = await staff();
    const order = named(await add());
    await add(order, 3, other);
    await ask('TorvekMobileShoppingCart.SaveAsOrder', order);
    const kept = world.company.get(book).change(order.orderCtlNo)!;
    // Moves the order one day into the past, so that its first line, shipped on that day, has left
    // while the second is still open. The order as a whole therefore isn't closed, and the
    // refusals below are about the goods.
    kept.ordered!--;
    kept.lines[0]!.shipped = kept.ordered;
    const before = kept.lines.map(({ shipped }) => shipped);
    const removed = await change('RemoveItem', order, { itemInfo: { orderLineNo: '0001' } });
    const raised = await change('UpdateItems', order, {
      itemInfo: [{ orderLineNo: '0001', opQtyOrdered: 3 }],
    });
    const deleted = await ask('Order.DeleteOrder', { orderInfo: order });
    const quoted = await ask('TorvekMobileShoppingCart.SaveAsQuote', order);
    const left = 'The goods have left the house.';
    // Removing the shipped line, raising its quantity and deleting the order all fail for the same
    // reason; only the quote fails because of what the order has become.
    expect([removed, raised, deleted, quoted].map(reason)).toEqual([
      left,
      left,
      left,
      'An order is no quote any more.',
    ]);
    // The refused calls must have changed nothing: the shipped line is still there with its
    // quantity of 2.
    expect((await change('Order', order)).items).toMatchObject([
      { opQtyOrdered: 2, itemStatus: 'CL' },
      { itemStatus: 'OP' },
    ]);
    // Whoever has changed something else of it saves it once more.
    const { ordered } = kept;
    // Saving a second time is allowed, but must move neither the day of ordering nor the days of
    // shipping, which were noted before the refused calls.
    expect(await ask('TorvekMobileShoppingCart.SaveAsOrder', order)).toEqual({ success: true });
    expect([kept.ordered, ...kept.lines.map(({ shipped }) => shipped)]).toEqual([ordered, ...before]);
  });

  test('headers that the customer or the carrier wouldn’t take', async () => {
    const { ask, change, world } = await staff();
    // The test needs a customer who demands a PO number, and takes the first corporate one at the
    // branch.
    const plant = world.company
      .get(customers)
      .find(({ branch, corporate }) => branch === 'TX13' && corporate)!;
    const customerInfo = { tqLoc: 'TX13', customerNo: plant.number };
    const itemList = [{ itemNo: bearing!.itemNo }];
    // Begins another order for the same customer at each call, as the check for duplicate PO
    // numbers needs more than one.
    const begin = async () => named(await change('AddItems', {}, { customerInfo, itemList }));
    const order = await begin();
    const write = (to: object, headerInfo: object) => change('UpdateMiniHeaderInfo', to, { headerInfo });
    const place = (it: ReturnType<typeof named>) => ask('TorvekMobileShoppingCart.SaveAsOrder', it);
    expect(reason(await place(order))).toBe('The customer demands a PO number.');
    // This carrier is refused without the customer's account; PARG, tried next with the same PO
    // number, is accepted.
    expect(await write(order, { poNumber: 'P 4711', carrierCd: 'CRSF' })).toMatchObject({
      hasFatalHeaderErrors: true,
      headerErrorList: ["Crosscountry Freight needs the customer's account. "],
    });
    const written = await write(order, { poNumber: 'P 4711', carrierCd: 'PARG' });
    expect([written.custPoNo, written.hasFatalHeaderErrors]).toEqual(['P 4711', false]);
    const late = { poNumber: 'P 4711', dueDate: '2020-01-02' };
    expect(await write(order, late)).toMatchObject({ headerErrorList: ['The due date has passed. '] });
    // An empty due date takes back the one that has passed, so that the order can be placed.
    await write(order, { ...late, dueDate: '' });
    expect(await place(order)).toEqual({ success: true });
    // The same header was an error before the order was placed and isn't one afterwards.
    expect(await write(order, late)).toMatchObject({ hasFatalHeaderErrors: false });
    // The refusal names the placed order that already has this PO number.
    expect(reason(await write(await begin(), { poNumber: 'P 4711' }))).toBe(
      `OE0409 ERROR: 903 DUPLICATE PO<br>PO number P 4711 was given for OCN ${order.orderCtlNo} already.`,
    );
    const release = { poNumber: 'P 4711', custReleaseNo: '2' };
    // With a release number beside it, the same PO number may be used again.
    expect(await write(await begin(), release)).toMatchObject({ custPoNo: 'P 4711', custReleaseNo: '2' });
  });

  test('orders for nobody', async () => {
    const { ask, change } = await staff();
    const customerInfo = { tqLoc: 'TX13', customerNo: '99999999' };
    // An order may begin under this number, which stands for no customer; the refusal comes when
    // it is to be saved.
    const order = await change('AddItems', {}, { customerInfo, itemList: [{ itemNo: bearing!.itemNo }] });
    expect(reason(await ask('TorvekMobileShoppingCart.SaveAsQuote', named(order)))).toContain('no customer');
  });
});
