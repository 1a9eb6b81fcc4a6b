/*
 * Tests the customer's cart together with its lines and the renewal of their prices. Carts are
 * filled with made-up products and, where it matters, loaded anew from the browser's storage. A
 * fake server and session stand in for the real ones, and recorded notices show what people would
 * have read. Lines get an old `pricedOn` date wherever a renewal has to find something to do.
 */
import { beforeEach, expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { hidePage } from '../../foundation/controls';
import { Product } from '../../products/records/product';
import { CustomerProduct } from '../../customers/products/customer-product';
import { SolrResponse } from '../../products/records/solr-response';
import { lineFor, renewPrices } from './cart-item';
import { CustomerCart } from './customer-cart';

// Carts are kept in localStorage, so one left over from another test would turn up in the next
// `load`.
beforeEach(() => {
  localStorage.clear();
  temporary(() => localStorage.clear());
});

/**
 * The price of 1.15 lies behind the subtotals expected below; `more` can override it.
 */
const product = (itemNo: string, more: object = {}) =>
  Product.read({ id: 'P', itemNo, unitPrice: 1.15, ...more });
/**
 * Item number and group are the same for each of these, so the words alone tell them apart.
 */
const inOwnWords = (words: string) =>
  new Product({ itemNo: '99999999', groupSerial: 'Z00000', manufacturerPartNo: words });
/**
 * Reduces the lines to number, quantity and subtotal, in the order of the cart.
 */
const shown = (cart: CustomerCart) =>
  cart.allRows.map(({ itemNo, qty, subtotal }) => [itemNo, qty, subtotal]);

/**
 * Waits a turn before the new cart loads, so that what the old one has put off to the end of the
 * current step is written by then.
 */
async function restarted() {
  await Promise.resolve();
  const cart = new CustomerCart();
  await cart.load();
  return cart;
}

test('a cart outlives a restart with every change, and more of a product raises its line', async () => {
  const cart = new CustomerCart();
  cart.addProducts([product('1'), product('2', { qty: 2 })]);
  // Item 1 goes from 1 to 1 + 2 = 3, which costs 3 × 1.15 = 3.45. A quantity of null adds nothing,
  // so item 2 stays at 2 and 2.30.
  cart.addProducts([product('1', { qty: 2 }), product('2', { qty: null })]);
  expect(shown(cart)).toEqual([
    ['1', 3, 3.45],
    ['2', 2, 2.3],
  ]);
  expect(shown(await restarted())).toEqual(shown(cart));

  // This cart was itself loaded from storage, so its changes must be kept as well. An emptied
  // quantity leaves the line in place with a subtotal of 0; only removal takes it out.
  const later = await restarted();
  later.fetchItem('2')!.qty = null;
  later.removeProduct(product('1'));
  expect(shown(await restarted())).toEqual([['2', null, 0]]);
  later.removeAll();
  expect(shown(await restarted())).toEqual([]);
});

test('goods that are sold by length add up to what was typed, and leave when they are ordered', () => {
  const cart = new CustomerCart();
  // Plain addition of 1.1 and 2.2 gives 3.3000000000000003, so the exact 3.3 expected here proves
  // that the sum is rounded.
  for (const qty of [1.1, 2.2]) cart.addProducts([product('1', { qty })]);
  expect(shown(cart)).toEqual([['1', 3.3, 3.795]]);
  const ordered = cart.allRows.map((line) => line.fetchServerData());
  // Added after the list of ordered goods was drawn up: the line stands at 3.4, the order takes
  // 3.3, and 0.1 must stay behind, at 0.1 × 1.15 = 0.115.
  cart.addProducts([product('1', { qty: 0.1 })]);
  cart.takeOut(ordered);
  expect(shown(cart)).toEqual([['1', 0.1, 0.115]]);
});

test('items in people’s own words stay apart, and the one that is meant is removed', async () => {
  const cart = new CustomerCart();
  for (const words of ['Red belt', 'Blue belt', 'Green belt']) cart.addProducts([inOwnWords(words)]);
  const words = () => cart.allRows.map((line) => line.manufacturerPartNo);
  const [, blue, green] = cart.allRows;
  cart.removeProduct(green!);
  expect(words()).toEqual(['Red belt', 'Blue belt']);
  // Another tab changes the cart while the person is asked whether they mean it.
  await Promise.resolve();
  await cart.load();
  // `blue` is a line from before the reload, so it has to be found by its words. The second call
  // finds nothing left to remove and mustn't take the red belt, which has the same item number.
  cart.removeProduct(blue!);
  cart.removeProduct(blue!);
  expect(words()).toEqual(['Red belt']);
});

test('a line is sent in the words of the shopping cart', () => {
  const cart = new CustomerCart();
  cart.addProducts([product('1', { mfrCtlNo: '7', groupSerial: 'A1', manufacturerPartNo: '6205' })]);
  // Compared as text, so the order of the fields counts too. A product without a quantity goes as
  // 1, missing texts as empty and missing numbers as 0.
  expect(JSON.stringify(cart.allRows[0]!.fetchServerData())).toBe(
    '{"qty":1,"mfr_part_no":"6205","mfr_ctl_no":"7","item_no":"1","group_serial":"A1","cust_stock_no":"",' +
      '"cust_comment":"","unit_price":1.15,"default_sales_unit_price":0,"default_sales_uom":"",' +
      '"default_sales_uom_qty":0}',
  );
});

test('a line knows whose price it has, and that there may be none', () => {
  const cart = new CustomerCart();
  // The answer belongs to a question asked for another branch and customer than the present one,
  // so its price counts as priced elsewhere. The related product has no price at all, which is a
  // different case: null, and not from elsewhere.
  const { itemList } = SolrResponse.answerTo(
    { itemNo: '1', tqLoc: 'ZZ99', customerNo: '987' },
    { itemList: [{ itemNo: '1', unitPrice: 2 }] },
  );
  const related = CustomerProduct.read({ ITEM_NO: '2', T_ITEM_DESCR: 'V-belt' });
  cart.addProducts([...itemList!.allRows, related]);
  const [named, unpriced] = cart.allRows;
  expect([named!.isPricedElsewhere, unpriced!.isPricedElsewhere]).toEqual([true, false]);
  expect([unpriced!.price, unpriced!.shortDescription]).toEqual([null, 'V-belt']);
});

test('a comment that one account has on a product stays off the order of another; what was typed stays', () => {
  const of = (itemNo: string, custComment: string) => product(itemNo, { custComment });
  const cart = new CustomerCart();
  cart.addProducts([of('1', 'Dryer 2'), of('2', 'Dryer 2')]);
  // Both lines start with the same comment, but only the second is then typed over. A new price
  // replaces the first and leaves the second alone.
  const [kept, changed] = cart.allRows;
  changed!.custComment = 'For Ida';
  kept!.takePrice(of('1', 'Press 4'));
  changed!.takePrice(of('2', 'Press 4'));
  expect(cart.allRows.map(({ custComment }) => custComment)).toEqual(['Press 4', 'For Ida']);
  // The line now counts as priced for another account, so a renewal that finds no product clears
  // the comment that came from there.
  kept!.pricedFor = 'TX13 200';
  kept!.takePrice();
  expect(kept!.custComment).toBe('');
});

test('what is no longer sold loses its price, but neither its unit nor what the account calls it', () => {
  const cart = new CustomerCart();
  const box = { defaultSalesUom: 'BX', defaultSalesUomQty: 100 };
  cart.addProducts([product('1', { ...box, customerStockNo: '12-4001', custComment: 'Dryer 2' })]);
  const [line] = cart.allRows;
  // Called without a product, this stands for goods that are no longer sold: the price is sent as
  // 0 and the rest stays.
  line!.takePrice();
  const sent = { default_sales_uom: 'BX', default_sales_uom_qty: 100, unit_price: 0 };
  const own = { cust_stock_no: '12-4001', cust_comment: 'Dryer 2' };
  expect(line!.fetchServerData()).toMatchObject({ ...sent, ...own });
  // For another account its stock number and comment go as well, while the unit, which doesn't
  // depend on the account, stays.
  line!.pricedFor = 'TX13 200';
  line!.takePrice();
  expect(line!.fetchServerData()).toMatchObject({ ...sent, cust_stock_no: '', cust_comment: '' });
});

test.each(['', '{"success":true}'])(
  'the answer %o leaves a cart its prices, to be asked for again',
  async (nothing) => {
    fakeSession();
    // Neither an empty body nor a success without a list says anything about the goods, so the
    // price of 7 must survive.
    let answer: unknown = new Response(nothing);
    fakeServer(() => answer);
    const cart = new CustomerCart();
    cart.addProducts([product('1', { unitPrice: 7 })]);
    const [line] = cart.allRows;
    line!.pricedOn = new Date(2020, 0, 1);
    expect([!!(await renewPrices(cart)), line!.unitPrice]).toEqual([true, 7]);
    // An explicit null for the list does count as an answer: nothing was found, and the price
    // goes. The renewal then resolves to undefined, where it gave something truthy before.
    answer = { type: 'ITEM_LIST', itemList: null };
    expect([await renewPrices(cart), line!.unitPrice]).toEqual([undefined, null]);
  },
);

test('people read that what lies in their cart is sold in another unit by now', async () => {
  const notices = recordedNotices();
  fakeSession();
  const each = { defaultSalesUom: 'EA', uomDescription: 'EACH' };
  const box = { defaultSalesUom: 'BX', defaultSalesUomQty: 10, uomDescription: 'BOX OF 10' };
  const now: Record<string, object> = { 1: box, 2: { ...each, defaultSalesUomQty: 1 }, 3: box };
  // Item 4 isn't in `now`, so its reply carries a number and no unit.
  fakeServer(({ fields: { itemNo } }) => ({ itemList: [{ itemNo, ...now[itemNo!] }] }));
  const cart = new CustomerCart();
  const named = { manufacturerName: 'Halvorn', manufacturerPartNo: '6000' };
  cart.addProducts([
    product('1', { ...each, ...named }),
    product('2', each),
    product('3'),
    product('4', each),
  ]);
  for (const line of cart.allRows) line.pricedOn = new Date(2020, 0, 1);
  await renewPrices(cart);
  // Only item 1 is named: item 2 keeps its unit, item 3 had none before, and item 4 gets none in
  // the reply.
  expect(notices.shown).toEqual([
    expect.stringMatching(/^Unit Changed: .*\nHalvorn 6000: “box of 10”, not “each”$/),
  ]);
});

test('whoever has left their cart open overnight reads that once they are back, and nobody else does', async () => {
  const notices = recordedNotices();
  fakeSession();
  const inUnit = (defaultSalesUom: string) => ({ defaultSalesUom, uomDescription: defaultSalesUom });
  fakeServer(() => ({ itemList: [{ itemNo: '1', ...inUnit('BOX') }] }));
  const signIn = () =>
    session.setUserFacade({
      sessionId: 'S',
      userInfo: { userID: 'ANN', branchNum: 'TX13', customerNum: '100' },
    });
  temporary(() => session.setUserFacade(null));
  signIn();
  const cart = new CustomerCart();
  cart.addProducts([product('1', inUnit('EACH'))]);
  const [line] = cart.allRows;
  line!.pricedOn = new Date(2020, 0, 1);
  // The order matters: the first round ends the session while the page is hidden, so the line
  // stays as it was and the second round can still find its old unit.
  for (const isBack of [false, true]) {
    const showPage = hidePage();
    const renewed = renewPrices(cart);
    // Leaves the renewal time to finish if it didn't wait for the page; unit and notices must
    // still be unchanged.
    await new Promise((later) => setTimeout(later, 50));
    expect([line!.defaultSalesUom, notices.shown.length]).toEqual(['EACH', 0]);
    if (!isBack) session.setUserFacade(null);
    showPage();
    await renewed;
    expect([line!.defaultSalesUom, notices.shown.length]).toEqual(isBack ? ['BOX', 1] : ['EACH', 0]);
    signIn();
  }
});

test('people read the same of what they left in an earlier cart, which joins the present one', () => {
  const notices = recordedNotices();
  const soldIn = (defaultSalesUom: string, uomDescription: string, qty: number) =>
    product('1', { defaultSalesUom, uomDescription, qty });
  const earlier = lineFor(soldIn('EA', 'EACH', 50));
  earlier.pricedOn = new Date(2020, 0, 1);
  const cart = new CustomerCart();
  cart.addProducts([soldIn('BX', 'BOX OF 10', 2)]);
  cart.addProducts([earlier]);
  // The quantities are added as plain numbers, 2 + 50 = 52, although 50 were meant as single
  // pieces and the line is now sold in boxes. That is why the notice has to appear.
  expect(cart.allRows[0]!.qty).toBe(52);
  expect(notices.shown).toEqual([expect.stringMatching(/^Unit Changed: .*“box of 10”, not “each”$/s)]);
});

test.each([
  ['a product', () => product('1')],
  ['their own words', () => inOwnWords('Red belt')],
])('who signs in anew reads once that a cart with %s was for another account', async (_, wanted) => {
  const notices = recordedNotices();
  fakeSession();
  fakeServer(() => ({ itemList: [{ itemNo: '1', unitPrice: 2 }] }));
  const cart = new CustomerCart();
  // Signs in for an account, renews and gives the number of notices so far. Two renewals run at
  // once, so a notice raised by both would be counted twice.
  const seeCartFor = async (customerNum: string, account?: object, branchNum = 'TX13') => {
    session.setUserFacade({ sessionId: 'S', userInfo: { userID: 'ANN', branchNum, customerNum, account } });
    await Promise.all([renewPrices(cart), renewPrices(cart)]);
    return notices.shown.length;
  };
  temporary(() => session.setUserFacade(null));
  cart.addProducts([wanted()]);
  expect(await seeCartFor('100')).toBe(0);
  // A sign-in with `account` set changes to 200 without a notice. The next one, without it, goes
  // back to 100 and raises the first, which names 200; repeating it adds none.
  expect(await seeCartFor('200', {})).toBe(0);
  expect(await seeCartFor('100')).toBe(1);
  expect(await seeCartFor('100')).toBe(1);
  expect(notices.shown[0]).toContain('filled for account 200');
  // Another branch may have given another account the same number.
  expect(await seeCartFor('100', {}, 'GA10')).toBe(1);
  expect(await seeCartFor('100')).toBe(2);
  // The numbers are the same here, so the text names the branches too; the first notice does
  // without them.
  expect(notices.shown[1]).toContain(
    'filled for account GA10 100. You are ordering for account TX13 100 now',
  );
  // The company has taken it from them.
  await seeCartFor('');
  expect(notices.shown[2]).toContain('filled for account 100. You are ordering without an account now');
});
