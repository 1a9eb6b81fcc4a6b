/*
 * Takes orders through checkout as guests, customers and staff, and checks both the replies and
 * what the company's book and mail then hold. Most tests go through shopper(), which opens a
 * visitor, fetches the token and wraps the usual calls. The usual order is to synchronize the
 * cart, which gives the order control number, then to update fields, then to complete. Where two
 * people meet over one order, both are given the same World; otherwise each shopper gets a new
 * one.
 */
import { expect, test } from 'vitest';
import { book } from './company/book/book.ts';
import { headerOf } from './company/book/header.ts';
import { mail } from './company/mail.ts';
import { products } from './company/products/catalogue.ts';
import { visitor } from './testing.ts';
import { World } from './world.ts';

/**
 * Any product with a known price above 20 will do, so the tests depend on no particular item of
 * the catalogue.
 */
const bearing = products().find(({ price }) => price !== undefined && price > 20)!;
/**
 * The second line is described in the customer's own words and carries no price, which is what
 * staff have to settle in the first test.
 */
const items = [
  { qty: 2, item_no: bearing.itemNo },
  { qty: 1, item_no: '99999999', mfr_part_no: 'Red belt', mfr_ctl_no: '00000', group_serial: 'Z00000' },
];
const info = {
  CONTACT_NAME: 'Ida Marlowe',
  CONTACT_EMAIL: 'ida@mill.example',
  CONTACT_PHONE: '5550100',
  PO_NUMBER: 'P77',
  SHIPPING_STREET_ADDRESS1: '7 Quarry Lane',
  SHIPPING_CITY: 'Ridgeport',
  SHIPPING_STATE: 'TX',
  SHIPPING_POSTAL_CODE: '30318',
  SHIPPING_COUNTRY: 'United States',
};
const billing = {
  BILLING_STREET_ADDRESS1: '7 Quarry Lane',
  BILLING_CITY: 'Ridgeport',
  BILLING_POSTAL_CODE: '30318',
};
const card = {
  CARD_TYPE: 'VISA',
  CARD_NUMBER: '4111111111111111',
  CVV: '123',
  NAME_ON_CARD: 'Ida Marlowe',
  EXPIRATION_MONTH: '01',
  EXPIRATION_YEAR: '2039',
};
/**
 * Gives undefined for a reply without errors, so an order that goes through by mistake fails the
 * comparison instead of throwing.
 */
const reason = ({ errors }: any) => errors?.reason;

async function shopper(name?: string, world = new World()) {
  const { ask, signIn } = visitor(world);
  if (name) await signIn(name);
  // The token is fetched after signing in, and send adds it last, so that no field of a test can
  // replace it.
  const { CSRF_AUTH_TOKEN } = await ask('authentication.isAvailable');
  const send = (operation: string, fields: object = {}) => ask(operation, { ...fields, CSRF_AUTH_TOKEN });
  const synchronize = () => send('TorvekMobileShoppingCart.SynchronizeShoppingCart', { items });
  // The given fields are spread last and win over the defaults: that is how a test turns the order
  // into a quote or adds a card.
  const complete = (fields: object) =>
    send('TorvekMobileShoppingCart.CompleteOrder', {
      ...info,
      ...billing,
      BUS_ACTION: 'orderOrder',
      ...fields,
    });
  // Documents and letters are functions, so each use reads the book or the mail as it stands then.
  const documents = () => world.company.get(book).documents;
  return { send, synchronize, complete, documents, letters: () => world.company.get(mail) };
}

test('staff find who sells what a customer asks for in their own words, and put a price to it', async () => {
  const world = new World();
  const { synchronize, complete } = await shopper('buyer@lonestar.example', world);
  const { ocn } = await synchronize();
  await complete({ BUS_ACTION: 'quoteOrder' });
  const { ask, signIn } = visitor(world);
  await signIn('COUNTER');
  const orderInfo = { tqLoc: 'TX13', orderCtlNo: ocn };
  const { items: asked } = await ask('TorvekMobileShoppingCart.Order', { orderInfo });
  // Only the second line is priced. The expectation below therefore also proves that the first
  // keeps the price it had.
  const itemInfo = [{ orderLineNo: asked[1].orderLineNo, unitCost: 6, unitSellPrice: 9.85 }];
  const { items: priced } = await ask('TorvekMobileShoppingCart.UpdateItems', {
    customerInfo: {},
    orderInfo,
    itemInfo,
  });
  expect(priced.map(({ mfgPartNo, unitSellPrice }: any) => [mfgPartNo, unitSellPrice])).toEqual([
    [bearing.partNo, asked[0].unitSellPrice],
    ['Red belt', 9.85],
  ]);
  const { sourcingList } = await ask('TqMobileLists.TorvekMobileSourcingList', {
    ...priced[1],
    ...orderInfo,
    customerNo: '10000100',
  });
  expect(sourcingList.some(({ locationType }: any) => locationType === 'V')).toBe(true);
  // Whom staff agree it with in place of whoever asked is reached elsewhere.
  const { rows } = await ask('CustomerContact.List', { TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' });
  // The save sends a name and a phone number but no e-mail address. The address read back has to
  // be that of the contact, not the one typed at checkout.
  const { CONTACT_NAME: custContactName, CONTACT_PHONE_NO: custContactPhone, CONTACT_INTNET_ID } = rows[0];
  await ask('TorvekMobileShoppingCart.SaveAsQuote', { ...orderInfo, custContactName, custContactPhone });
  const { custContactEmail } = await ask('TorvekMobileShoppingCart.Order', { orderInfo });
  expect(custContactEmail).toBe(CONTACT_INTNET_ID);
});

test('nobody places an order that staff have deleted while they checked out', async () => {
  const world = new World();
  const { synchronize, complete, documents } = await shopper('buyer@lonestar.example', world);
  const { ocn } = await synchronize();
  const { ask, signIn } = visitor(world);
  await signIn('COUNTER');
  await ask('Order.DeleteOrder', { orderInfo: { tqLoc: 'TX13', orderCtlNo: ocn } });
  // The deletion takes the checkout with it, so completing is refused as if no cart had been sent.
  // Synchronizing again gives a new number that can be ordered.
  expect(reason(await complete({}))).toBe('The checkout has not begun.');
  const { ocn: next } = await synchronize();
  await complete({ FREIGHT: 'AF_UPS2_48.00' });
  expect(documents().find(({ number }) => number === next)?.ordered).toBeDefined();
});

test('a guest orders step by step, and one order comes of it, however often it is placed', async () => {
  const { send, synchronize, complete, documents } = await shopper();
  const before = documents().length;
  expect(reason(await complete({}))).toBe('The checkout has not begun.');
  const { ocn } = await synchronize();
  // Sending the cart again before the order is placed goes on with the same order and takes no new
  // number.
  expect((await synchronize()).ocn).toBe(ocn);
  const step = await send('TorvekMobileShoppingCart.UpdateShippingAndOrderFields', info);
  // The date has to come in the form of "Mon Mar 09 00:00:00 CST 2026", with the zone before the
  // year.
  expect(step.expDelDts.groundDelDate).toMatch(/^\w{3} \w{3} \d\d 00:00:00 CST \d{4}$/);
  const freight = await send('CheckoutMain.UpdateOrderFields', { FREIGHT: 'AF_UPS2_48.00' });
  expect(freight.totalFrt).toBe('$48.00');
  const onAccount = await send('CheckoutMain.UpdateBillingAndOrderFields', billing);
  // A guest without a card can only be meant to pay on account, and has none.
  expect(reason(onAccount)).toBe('There is no account to pay on.');

  const order = { ...card, FREIGHT: 'AF_UPS2_48.00' };
  expect(reason(await complete({ ...order, CVV: '' }))).toBe('The payment card was declined.');
  // The two calls run one after the other, and the second gets the number of the order already
  // placed instead of an error or another order.
  expect([await complete(order), await complete(order)].map((reply) => reply.ocn)).toEqual([ocn, ocn]);
  expect(documents().length).toBe(before + 1);
  const found = await send('torvekMobileOrder.searchPrevious', {
    ORDER_SEARCH_OCN: ocn,
    ORDER_SEARCH_EMAIL: 'Ida@mill.example',
  });
  expect(found.orders[0]).toMatchObject({ ocn, poNum: 'P77', orderTypeCode: 'O' });
  // Only a placed order ends the checkout: the next cart gets a new number.
  expect((await synchronize()).ocn).not.toBe(ocn);
});

test('an order costs in the history what its last step said', async () => {
  const { send, synchronize, complete, documents } = await shopper();
  const costs: unknown[] = [];
  // Both rounds use one shopper, so the second also shows that nothing of the first order's
  // freight is left over.
  for (const freight of [
    { FREIGHT: 'AF_UPS2_48.00' },
    // On the customer's own account the carrier says later what it takes.
    { FREIGHT: 'MF_FXGR', FREIGHT_ACCOUNT: '123456789' },
  ]) {
    const { ocn } = await synchronize();
    await send('TorvekMobileShoppingCart.UpdateShippingAndOrderFields', info);
    const { totalFrt, salesTaxTotal } = await send('CheckoutMain.UpdateOrderFields', freight);
    await complete({ ...card, ...freight, REQUESTED_DELIVERY_DATE: '2099-03-14' });
    expect(headerOf(documents().find(({ number }) => number === ocn)!).dueDate).toBe('2099-03-14');
    const wanted = { ORDER_SEARCH_OCN: ocn, ORDER_SEARCH_EMAIL: info.CONTACT_EMAIL };
    const [order] = (await send('torvekMobileOrder.searchPrevious', wanted)).orders;
    // The history has to show the very amounts that the last step told, as text: $48.00 in the
    // first round and $0.00 in the second.
    expect(order).toMatchObject({ freightPrice: totalFrt, taxPrice: salesTaxTotal });
    costs.push(totalFrt);
  }
  expect(costs).toEqual(['$48.00', '$0.00']);
  await synchronize();
  // The same cart sent to Canada bears no sales tax.
  const abroad = { ...info, SHIPPING_STATE: 'ON', SHIPPING_COUNTRY: 'Canada' };
  const { salesTaxTotal } = await send('TorvekMobileShoppingCart.UpdateShippingAndOrderFields', abroad);
  expect(salesTaxTotal).toBe('$0.00');
});

test('the customer is told what was sent, and an order that somebody must approve waits for it', async () => {
  const world = new World();
  const { send, synchronize, complete, letters } = await shopper('trainee@lonestar.example', world);
  const { ocn } = await synchronize();
  // These values have no place in the other tests. Each has to turn up in the letter, so that
  // nothing the customer typed is lost.
  const address = { BILILNG_STATE: 'LA', BILLING_PHONE: '5550177', BILLING_ZIP_PLUS_FOUR: '4711' };
  await complete({ FREIGHT: 'MF_UPSG', FREIGHT_ACCOUNT: 'ABC123', ACCT_DISTRIBUTION: 'Hall 2', ...address });
  const { to, subject, text } = letters()[0]!;
  expect([to, subject]).toEqual([info.CONTACT_EMAIL, `Order ${ocn}`]);
  for (const value of ['Hall 2', ...Object.values(address)]) expect(text).toContain(value);

  const waiting = async (approvalStatus: string) => {
    const asked = { ORDER_SEARCH_TYPE: 'W', ORDER_SEARCH_STATUS: 'B', approvalStatus };
    return (await send('torvekMobileOrder.search', asked)).orders.map((order: any) => order.ocn);
  };
  // The order shows under pending and without a filter, but not under approved.
  expect([await waiting('PE'), await waiting('AP'), await waiting('')]).toEqual([[ocn], [], [ocn]]);
  expect((await send('authentication.switch')).userInfo).toMatchObject({ pendingApprovalCount: 1 });
  // The approver signs in to the same world and sees the order from the other side: the trainee
  // has one pending, the buyer has one to approve. One count is a number, the other is text.
  const approver = await shopper('buyer@lonestar.example', world);
  const { userInfo } = await approver.send('authentication.switch');
  expect(userInfo).toMatchObject({ needingApprovalCount: '1', approverRules: [{}] });
  // What comes into the cart next is another order.
  expect((await synchronize()).ocn).not.toBe(ocn);
});

test('a customer of a branch orders on account, and one of the web store keeps cards', async () => {
  const branch = await shopper('buyer@lonestar.example');
  const ordered: string[] = [];
  for (const FREIGHT_ACCOUNT of ['ABC123', 'ABC124']) {
    await branch.synchronize();
    // Each new number goes to the front, because the search returns the latest order first. The
    // two orders differ in their freight account.
    ordered.unshift((await branch.complete({ FREIGHT: 'MF_UPSG', FREIGHT_ACCOUNT })).ocn);
  }
  const all = { ORDER_SEARCH_TYPE: 'O', ORDER_SEARCH_STATUS: 'B' };
  const latest = (await branch.send('torvekMobileOrder.search', all)).orders.slice(0, 2);
  expect(latest.map((order: any) => order.ocn)).toEqual(ordered);

  const { send } = await shopper('shop@hallrepair.example');
  const account = { TQ_LOC: 'EB99', CUSTOMER_NO: '10000600' };
  // Cards are compared by their last four digits and the name, since the rest of a stored number
  // does not come back in full.
  const cards = async () =>
    (await send('CheckoutMain.ChargeCards', account)).rows.map((each: any) => [
      each.CARD_NUMBER.slice(-4),
      each.CARDMBR_NAME,
    ]);
  const update = (ACTION: string, fields: object = {}) =>
    send('CheckoutMain.ChargeCardUpdate', { ...account, ...card, ...fields, ACTION });
  const before = await cards();
  // The sample card is among the stored ones from the start, so adding it is refused and the list
  // stays as it was.
  expect(reason(await update('A'))).toBe('The card is stored already.');
  await update('A', { CARD_NUMBER: '4111111111112222' });
  expect(await cards()).toEqual([...before, ['2222', 'Ida Marlowe']]);
  // A change names its card by a masked number, of which only the last four digits tell which one
  // is meant; here the name changes and the card keeps its place.
  await update('U', { CARD_NUMBER: `${'*'.repeat(16)}2222`, NAME_ON_CARD: 'Ann Hall' });
  expect(await cards()).toEqual([...before, ['2222', 'Ann Hall']]);
  await update('D', { CARD_NUMBER: `${'*'.repeat(16)}2222` });
  // With the added card deleted, the list is again what it was at first.
  expect(await cards()).toEqual(before);
});
