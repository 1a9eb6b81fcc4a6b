/*
 * Checks that separate operations agree about the same orders: counts against lists, lines against
 * totals, copies against their originals. Each test opens a visitor, signs in as a sample user
 * before it asks for anything else, and feeds numbers from one reply into the next call. A visitor
 * that is given no world makes its own, so what one test writes does not reach the others. Tests
 * that depend on the time of year set the clock first.
 */
import { expect, test } from 'vitest';
import { book } from './company/book/book.ts';
import { stayOnABusyDay, visitor } from './testing.ts';
import { World } from './world.ts';

/**
 * The usual parameters of the order list; tests spread them and override single ones. Numbers are
 * written as text, as they would arrive in a request.
 */
const list = { OTW_currLoc: 'TX13', omType: 'OCN', tabType: 'orders', page: '1', start: '0', limit: '25' };

test('what is counted is what the list shows, and its lines add up to the total', async () => {
  // The clock must be set before the world is made and before the year is read below, so that both
  // belong to 18 December 2026.
  stayOnABusyDay();
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const { rows } = await ask('TorvekMobileTransactions.TorvekMobileTransactionSummary', {
    tqLoc: 'TX13',
    userRole: 'BRCH',
  });
  const countedAs = (type: string) => rows.find(({ TYPE }: any) => TYPE === type).YTD_QTY;
  // The summary counts the year to date, so the list needs the same lower bound, here 01/01/2026.
  // Without it, older orders could be in one number and not in the other.
  const thisYear = { ...list, OM_OTHER_DATE_LO: `01/01/${new Date().getFullYear()}` };
  const open = await ask('TorvekMobileTransactions.OrderManagementOrderList', {
    ...thisYear,
    OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'O',
    OM_ORDER_SRCH_STATUS: 'OP',
  });
  expect(open.orders_count).toBe(countedAs('Open Orders'));
  const { orders, orders_count } = await ask('TorvekMobileTransactions.OrderManagementOrderList', {
    ...thisYear,
    OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'Q',
  });
  // The page stops at the limit of 25 while orders_count goes on to all that match. This also
  // needs a year with at least 25 quotes.
  expect([orders.length, orders_count]).toEqual([25, countedAs('Quotes')]);
  const { ORDER_CTL_NO: ctlNo, TOTAL_ORDER_AMT } = orders[0];
  const one = { tqLoc: 'TX13', type: 'AO', ctlNo };
  const found = await ask('TorvekMobileTransactions.TransactionLineItemDetail', one);
  const { TAX_AMT, TOTAL_FRT, TOTAL_ORDER_AMT: total } = found.TOTALS_DATA;
  // The sum is a number, so tax and freight must come as numbers too: a text would be joined to it
  // instead of added.
  const goods = found.rows.reduce((sum: number, line: any) => sum + line.ORDER_QTY * line.ITEM_PRICE, 0);
  // Both replies must give the very same total. The sum of the lines may be off by less than
  // 0.005, as multiplying and adding prices in floating point leaves small remainders.
  expect([total, goods + TAX_AMT + TOTAL_FRT]).toEqual([TOTAL_ORDER_AMT, expect.closeTo(total, 2)]);
});

test('a customer’s stock number finds its lines, and the orders that have them', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  // The limit of 25 is replaced because a page of lines can cover fewer orders than a page of
  // orders, and the sets below would then differ. What is in more comes last and wins.
  const found = async (tabType: string, more: object = {}) =>
    (
      await ask('TorvekMobileTransactions.OrderManagementOrderList', {
        ...list,
        limit: '0',
        tabType,
        ...more,
      })
    ).orders as Record<string, string>[];
  // Takes the first line that has a stock number at all. If none had one, the destructuring would
  // throw and the test would fail here.
  const { CUST_STK_NO } = (await found('lines')).find((line) => line.CUST_STK_NO)!;
  // Both searches run at once; Promise.all keeps the order of the tabs, so lines come first.
  const [lines, orders] = await Promise.all(
    ['lines', 'orders'].map((tabType) => found(tabType, { OM_ORDER_SRCH_CSN: CUST_STK_NO })),
  );
  // Several lines can belong to one order, so the two replies are compared as sets of order
  // numbers, not row by row.
  const numbers = (rows: typeof orders = []) => new Set(rows.map((row) => row.ORDER_CTL_NO));
  expect(lines!.every((line) => line.CUST_STK_NO === CUST_STK_NO)).toBe(true);
  expect(numbers(orders)).toEqual(numbers(lines));
  // Two empty replies would satisfy both checks above, since every() is true of an empty list and
  // empty sets are equal.
  expect(orders!.length).toBeGreaterThan(0);
});

test('only the branches of a region lead to their transactions, and add up to its sum', async () => {
  const { ask, signIn } = visitor();
  await signIn('REGION');
  const region = { tqLoc: 'RG13', userRole: 'REG' };
  const types = await ask('TorvekMobileTransactions.OrderSummary', region);
  // The same question with a type goes one step down: rows by type become rows by branch, which
  // isBranch tells apart.
  const branches = await ask('TorvekMobileTransactions.OrderSummary', { ...region, type: 'Shippers' });
  expect([types.isBranch, branches.isBranch]).toEqual([false, true]);
  // The quantities of the branches must add up to the single Shippers row of the first reply.
  const sum = branches.rows.reduce((all: number, { YTD_QTY }: any) => all + YTD_QTY, 0);
  expect(sum).toBe(types.rows.find(({ TYPE }: any) => TYPE === 'Shippers').YTD_QTY);
});

test('what has happened to a line names the shipper with which it left', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const shippers = { ...list, omType: 'Shipper', tabType: 'lines' };
  const { orders } = await ask('TorvekMobileTransactions.OrderManagementOrderList', shippers);
  // The names change on the way: the shipper's line number is sent as orderLineNo, next to the
  // number of the order, not of the shipper.
  const { ORDER_CTL_NO: orderCtlNo, SHIPPER_LINE_NO: orderLineNo, SHIPPER_CTL_NO } = orders[0];
  const line = { tqLoc: 'TX13', orderCtlNo, orderLineNo, orderTypeCd: 'SH' };
  const { ORDER_STATUS_DETAIL } = await ask('TorvekMobileTransactions.OrderManagementLineItemDetail', line);
  // The shipment has to be the last entry of the history. Other members of the row are not
  // compared.
  expect(ORDER_STATUS_DETAIL.rows.at(-1)).toMatchObject({
    TRAN_TYPE_DESC: 'SHIPMENT',
    TRAN_CTL_NO: SHIPPER_CTL_NO,
  });
});

test('a converted quote is an order at once, and its copy can be opened and found by its number', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const quotes = { ...list, OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'Q', OM_ORDER_SRCH_STATUS: 'OP' };
  const { orders, orders_count } = await ask('TorvekMobileTransactions.OrderManagementOrderList', quotes);
  const { ORDER_CTL_NO: orderCtlNo } = orders[0];
  await ask('TorvekMobileOrder.SaveQuoteAsOrder', { tqLoc: 'TX13', orderCtlNo });
  // The same search as before the conversion. Comparing with the earlier count, less one, keeps
  // the test free of a fixed number of quotes.
  const after = await ask('TorvekMobileTransactions.OrderManagementOrderList', quotes);
  expect(after.orders_count).toBe(orders_count - 1);
  const customer = { tqLoc: 'TX13', customerNo: '10000100' };
  // The address is written to the original before it is copied, so finding Gate 2 under the new
  // number shows that the copy took it along.
  await ask('Order.UpdateShipToOverrideSP', { ...customer, orderCtlNo, addrLine1: 'Gate 2' });
  const orderInfo = { tqLoc: 'TX13', ordersToCopy: orderCtlNo, orderCtlNo: '' };
  const { NEW_OCN } = await ask('TorvekMobileOrder.CopyOrderConsolidated', { orderInfo });
  const copy = await ask('TorvekMobileShoppingCart.Order', {
    orderInfo: { tqLoc: 'TX13', orderCtlNo: NEW_OCN },
  });
  expect([copy.orderCtlNo, copy.orderTypeCd]).toEqual([NEW_OCN, 'U']);
  const shipTo = await ask('Order.shipToOverrideSP', { ...customer, orderCtlNo: NEW_OCN });
  // An array in toMatchObject must also match in length, so exactly one address is expected for
  // the copy.
  expect(shipTo.rows).toMatchObject([{ orderCtlNo: NEW_OCN, addrLine1: 'Gate 2' }]);
  const byNumber = { tqLoc: 'TX13', type: 'AO', ctlNo: NEW_OCN };
  const found = await ask('TorvekMobileTransactions.TransactionLineItemDetail', byNumber);
  // The lookup by number and the cart must agree on how many lines the copy has.
  expect(found.rows).toHaveLength(copy.items.length);
});

test('a copy takes notes along and has new costs where these are asked for', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const { orders } = await ask('TorvekMobileTransactions.OrderManagementOrderList', list);
  const ordersToCopy = orders[0].ORDER_CTL_NO;
  // The key of a notebook, shared by writing and reading, so that only the order number differs
  // between the two.
  const note = (keyCtlNo: string) => ({ notebook_Source: 'OCN', keyCtlNo, keyLineNo: '0' });
  const written = { notebook_Action: 'Add', notebook_Text: 'Ring twice', nbMicro: '0' };
  await ask('Notebook.NotebookUpdate', { ...note(ordersToCopy), ...written });
  // One answer decides both options: Y takes the notes along and renews the prices, N does
  // neither.
  const copy = async (answer: 'Y' | 'N') => {
    const orderInfo = { tqLoc: 'TX13', ordersToCopy, orderCtlNo: '' };
    const options = { COPY_NOTEBOOK: answer, UPDATE_PRICING: answer };
    const { NEW_OCN } = await ask('TorvekMobileOrder.CopyOrderConsolidated', { orderInfo, ...options });
    const notes = await ask('Notebook.Notebooks', note(NEW_OCN));
    const made = { orderInfo: { tqLoc: 'TX13', orderCtlNo: NEW_OCN } };
    const { items } = await ask('TorvekMobileShoppingCart.Order', made);
    // Without notes there is no first row, and the text becomes undefined, which is what the plain
    // copy is expected to give.
    return { text: notes.rows[0]?.NOTEBOOK_TEXT, cost: items[0].unitCost };
  };
  // The copies are made one after the other from the same order, first without the options and
  // then with them.
  const [plain, renewed] = [await copy('N'), await copy('Y')];
  expect([plain.text, renewed.text]).toEqual([undefined, 'Ring twice']);
  // Only a difference from the plain copy is asked for, not a certain amount.
  expect(renewed.cost).not.toBe(plain.cost);
});

test('customers page through their own orders only, and a guest needs the right mail address', async () => {
  // The world is kept at hand because the test later looks into its book directly, past the
  // operations.
  const world = new World();
  const { ask, signIn } = visitor(world);
  await signIn('buyer@lonestar.example');
  const all = { ORDER_SEARCH_TYPE: 'A', ORDER_SEARCH_STATUS: 'B' };
  const first = await ask('torvekMobileOrder.search', { ...all, beginRowNum: '1' });
  const { nextOCN } = first.data;
  // The first page holds rows 1 to 5, so the next begins at row 6, and nextOCN must name the order
  // found there.
  const second = await ask('torvekMobileOrder.next', { ...all, beginRowNum: '6', nextOCN });
  expect([first.orders.length, second.orders[0].ocn]).toEqual([5, nextOCN]);
  // Takes the brand of the order's first product from the book, as a search word that is known to
  // fit this order.
  const maker = world.company.get(book).find(nextOCN)!.lines[0]!.product!.brand.name;
  const made = { ...all, ORDER_SEARCH_PART: maker, ORDER_SEARCH_OCN: nextOCN };
  expect((await ask('torvekMobileOrder.search', made)).orders).toEqual([second.orders[0]]);
  const guest = visitor();
  const one = { ORDER_SEARCH_OCN: nextOCN, ORDER_SEARCH_EMAIL: 'else@example.com' };
  expect((await guest.ask('torvekMobileOrder.searchPrevious', one)).orders).toEqual([]);
});

test('the account page counts what a search of the same orders finds', async () => {
  stayOnABusyDay();
  const { ask, signIn } = visitor();
  // Kept as text, so that the counts can be looked for without knowing how deep in the reply they
  // lie.
  const account = JSON.stringify(await signIn('buyer@lonestar.example'));
  const count = async (ORDER_SEARCH_TYPE: string) =>
    (await ask('torvekMobileOrder.search', { ORDER_SEARCH_TYPE, ORDER_SEARCH_STATUS: 'O' })).data
      .totalRowCount;
  const open = await count('O');
  // Keeps the comparison from passing with zero on both sides.
  expect(open).toBeGreaterThan(0);
  // The comma ends the number: without it, a count of 1 would also be found in 12.
  expect(account).toContain(`"openOrderCount":${open},`);
  expect(account).toContain(`"openQuoteCount":${await count('Q')},`);
  expect(account).toContain(`"unfinishedOrderCount":${await count('W')},`);
});

test('a customer in the search has bought what the dashboard says', async () => {
  stayOnABusyDay();
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const customer = { TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' };
  // The date is that of the set clock, written as 12/18/2026.
  const period = { BUS_PERIOD: new Date().toLocaleDateString('en-US'), REQUEST_TYPE: 'YTD' };
  const { rows: found } = await ask('TorvekMobileCustomer.Search', { query: customer.CUSTOMER_NO });
  const { rows: sums } = await ask('salesDB.summary', { ...customer, ...period });
  expect(found[0].SALES_YTD).toBeGreaterThan(0);
  // The two sums are compared in whole units, so 1200.4 and 1199.6 would count as equal.
  expect(Math.round(found[0].SALES_YTD)).toBe(Math.round(sums[0].amount));
});
