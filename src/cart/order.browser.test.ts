/*
 * Tests how the cart and the orders of staff survive reloads, other tabs, sign-ins and sign-outs.
 * Each call of started makes a new User and Order over the same browser storage, which stands for
 * a reload or a further tab; sessionStorage is shared too, until changeTab empties it. The pages
 * live in one document, so a test tells them by hand what another tab has written. Storage is
 * written a little after a change, which is why many steps wait for a resolved promise before the
 * next page starts. A fake server and recorded notices show what was sent and told.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { List } from '../components/list/list';
import { browserDevice } from '../device/browser-device';
import { useDevice } from '../device/device';
import { temporary } from '../device/temporary';
import { notice } from '../data/request/notice';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../data/request/testing';
import { recordOf } from '../data/session/user-records';
import { User } from '../data/session/user';
import { userStorage } from '../data/session/user-storage';
import { create } from '../foundation/component';
import { hidePage } from '../foundation/controls';
import { Product } from '../products/records/product';
import { Order } from './order';
import { tellSubmitted } from './submitted';

const guest = { type: 'GUEST' };
const ann = { type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum: '1' };
/**
 * Differs from ann in the userID alone, so the tests with both prove that carts are kept apart by
 * user and not by customer number.
 */
const bob = { ...ann, userID: 'BOB' };
const staff = { type: 'ULDA', accessControl: { USERID: 'SALES', OP_ORDER_ENTRY_UPD: 'Y' } };
/**
 * The inner spread is needed: accessControl is replaced as a whole, and without it the right to
 * enter orders would be lost.
 */
const colleague = { ...staff, accessControl: { ...staff.accessControl, USERID: 'COUNTER' } };

let notices: ReturnType<typeof recordedNotices>;
let server: ReturnType<typeof fakeServer>;

// Empties both storages before the test as well as after it, because each page that starts reads
// what is kept there.
beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  temporary(() => localStorage.clear());
  temporary(() => sessionStorage.clear());
  notices = recordedNotices();
  fakeSession();
  // The one order that the fake server remembers. It is empty until something is added, and each
  // AddItems replaces it, so it holds the lines of the latest request only.
  let begun = {};
  server = fakeServer(({ name, fields }: Sent) => {
    if (name === 'Customer.Customer') return { profile: { CUSTOMER_NO: '100', TQ_LOC: 'TX13' } };
    // Matches the end of the name: "TorvekMobileShoppingCart.Order" gets the order,
    // "Order.EmptyOrder" doesn't and falls through to the empty reply below.
    if (/\.(Order|UpdateMiniHeaderInfo)$/.test(name)) return begun;
    if (!name.endsWith('.AddItems')) return {};
    // The lines arrive as JSON text. The quantity asked for comes back as opQtyOrdered, the name
    // used for lines of an order at the server.
    const items = JSON.parse(fields.itemList!).map((item: any) => ({ ...item, opQtyOrdered: item.quantity }));
    // The number is the same for whoever adds, so tests that need a second order have to set its
    // number themselves.
    return (begun = { orderCtlNo: '900001', tqLoc: 'TX13', shipToCustNo: '99999999', items });
  });
});

const product = (itemNo: string) => Product.read({ itemNo, tqno: '7A1', unitPrice: 1.15 });

/** The application as it begins for somebody, with whatever the browser has kept. */
async function started(who: object) {
  const user = new User();
  const order = new Order(user);
  // Whoever signs out in another test ends all trials.
  temporary(() => order.forStaff.cartItems.tried.forEach((line) => (line.trial = null)));
  // Signs somebody in on the page that is already open, and signs out when given the guest. The
  // spread hands over a copy, so the shared constants stay as they are. It waits for the order to
  // load, then for one more turn, and answers the lines.
  const signIn = async (next: object) => {
    user.setUserData(recordOf({ ...next }));
    await order.loaded;
    await Promise.resolve();
    return shown();
  };
  // Gives the lines as text, such as "1: 2, 2: 1" for two of product 1 and one of product 2; an
  // empty cart gives an empty text.
  const shown = () => order.cartItems.allRows.map(({ itemNo, qty }) => `${itemNo}: ${qty}`).join(', ');
  await signIn(who);
  return { order, signIn, shown, add: (itemNo: string) => order.addToCart(product(itemNo)) };
}

test('a guest takes the cart along when signing in, and leaves none behind when signing out', async () => {
  const { order, signIn, add } = await started(guest);
  await add('1');
  // Silent, so the only notice expected at the end is that of the first product. Three products at
  // 1.15 make the 3.45 below.
  await order.addToCart([product('2'), product('3')], { silent: true });
  expect(order.cartTotal).toMatchObject({ itemCount: 3, qty: 3, subtotal: 3.45, total: 3.45 });
  expect(await signIn(ann)).toBe('1: 1, 2: 1, 3: 1');
  // They read so before they sign out, but not of nothing.
  expect(order.leftFor).toBe('The cart will be emptied.');
  expect(await signIn(guest)).toBe('');
  expect(order.leftFor).toBe('');
  // The entry has to be gone, not kept as an empty list.
  expect(localStorage.getItem('cartItems')).toBeNull();
  // Signing out on a visible page ends the customer's own cart too, so signing in again brings
  // nothing back.
  expect(await signIn(ann)).toBe('');
  expect(notices.shown).toEqual(['Success: Item added to the cart successfully']);
});

test('a cart waits for its owner, also while somebody else has one, and joins what they bring along', async () => {
  await (await started(ann)).add('1');
  const { signIn, add, shown } = await started(guest);
  expect(shown()).toBe('');
  expect(await signIn(bob)).toBe('');
  expect((await started(ann)).shown()).toBe('1: 1');

  // From here the customer has one of product 1 and a checkout under way. A guest then gathers
  // products 1 and 2, and signs in on that same page: 1 + 1 makes 2 of the first, the second is
  // new, and the checkout stays.
  const { order: annsOrder } = await started(ann);
  annsOrder.forCustomers.orderData.set({ OCN: '900001', UNANSWERED: 'quoteOrder', CONTACT_NAME: 'Ann' });
  await Promise.resolve();
  const later = await started(guest);
  await later.add('1');
  await later.add('2');
  // Somebody who starts a page already signed in doesn't take over the guest's cart; only signing
  // in on the guest's own page joins the two.
  expect((await started(bob)).shown()).toBe('');
  expect((await started(guest)).shown()).toBe('1: 1, 2: 1');
  expect((await started(ann)).shown()).toBe('1: 1');
  expect(await later.signIn(ann)).toBe('1: 2, 2: 1');
  expect(later.order.forCustomers.orderData).toMatchObject({ OCN: '900001', UNANSWERED: 'quoteOrder' });
  expect((await started(ann)).shown()).toBe('1: 2, 2: 1');
  expect(await later.signIn(guest)).toBe('');
  for (const who of [guest, ann]) expect((await started(who)).shown()).toBe('');
  await add('3');
});

test('what a customer wrote of a product stays when they bring more of it along', async () => {
  const { order: earlier, add } = await started(ann);
  await add('1');
  earlier.forCustomers.cartItems.fetchItem('1')!.custComment = 'For Ida';
  await Promise.resolve();
  const later = await started(guest);
  await later.add('1');
  expect(await later.signIn(ann)).toBe('1: 2');
  const line = later.order.forCustomers.cartItems.fetchItem('1')!;
  // The price comes with a comment of its own, which must not replace what the customer has
  // written.
  line.takePrice(Product.read({ itemNo: '1', custComment: 'Dryer 2' }));
  expect(line.custComment).toBe('For Ida');
});

/** Another tab has written under this name. */
async function hear(order: Order, key: string) {
  // Browsers send this event only to the other documents, never to the one that wrote. All pages
  // of a test share one window, so it is sent by hand, and each of them that listens hears it.
  window.dispatchEvent(new StorageEvent('storage', { key }));
  await order.loaded;
  await Promise.resolve();
}

test('what one tab of the browser has ordered is no longer in the cart of another', async () => {
  const { add } = await started(guest);
  await add('1');
  const { order, shown } = await started(guest);
  await add('2');
  await hear(order, 'cartItems');
  expect(shown()).toBe('1: 1, 2: 1');
  // Stands for the other tab's order: what was kept is gone, and the event makes this page look
  // again.
  localStorage.clear();
  await hear(order, 'cartItems');
  expect(shown()).toBe('');
});

/** The browser has kept the page while its person was at another address, and tells it nothing of what was kept since. */
const comeBack = () => window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));

test('whoever comes back to a page adds to what they have put into the cart since they left it', async () => {
  const { shown, add } = await started(guest);
  await (await started(guest)).add('1');
  comeBack();
  // Coming back gives no promise to wait for, so the lines are polled. Only then is product 2
  // added: without the new reading the page would keep its own line alone and lose product 1.
  await expect.poll(shown).toBe('1: 1');
  await add('2');
  expect((await started(guest)).shown()).toBe('1: 1, 2: 1');
});

test('a guest who signs in before the order has come takes the cart along, too', async () => {
  await (await started(ann)).add('2');
  const before = await started(guest);
  await before.add('1');
  const unanswered = { OCN: '900001', UNANSWERED: 'orderOrder' };
  before.order.forCustomers.orderData.set(unanswered);
  await Promise.resolve();
  const user = new User();
  user.setUserData(recordOf(ann));
  // Here the user is signed in before the Order exists, the reverse of what started does, so the
  // cart of the guest has to be found in storage and not on the page.
  const order = new Order(user, true);
  await expect.poll(() => order.cartItems.allRows.map(({ itemNo }) => itemNo)).toEqual(['2', '1']);
  // Nobody knows whether it was placed: they are warned before they order it again.
  expect(order.forCustomers.orderData).toMatchObject(unanswered);
  expect((await started(ann)).shown()).toBe('2: 1, 1: 1');
  // The lines were moved, not copied: the guest has none left.
  expect((await started(guest)).shown()).toBe('');
});

test('a cart has its lines also while nobody sees the page with them', async () => {
  const { add } = await started(guest);
  await add('1');
  const user = new User();
  const order = new Order(user);
  user.setUserData(recordOf(guest));
  // The list gets the store but is never put into the document by the test. The count must be
  // right all the same, after loading and after hearing of another tab's line.
  const list = create(List, { store: order.cartItems });
  await order.loaded;
  expect(order.itemCount).toBe(1);
  await add('2');
  await hear(order, 'cartItems');
  expect(order.itemCount).toBe(2);
  list.end();
});

test('a tab that only follows the cart leaves the checkout of another as it is, and adds to it', async () => {
  const first = await started(guest);
  await first.add('1');
  const second = await started(guest);
  const checkout = first.order.forCustomers.orderData;
  checkout.set({ OCN: '900001', UNANSWERED: 'quoteOrder', CONTACT_NAME: 'Ann' });
  await Promise.resolve();
  first.order.forCustomers.cartItems.allRows[0]!.qty = 5;
  await Promise.resolve();
  await hear(second.order, 'cartItems');
  expect(second.shown()).toBe('1: 5');
  // Written before the tab has heard of the other's latest change.
  checkout.PO_NUMBER = '7';
  await Promise.resolve();
  // This page hasn't heard of PO_NUMBER yet. If it wrote its whole record, the 7 would be lost;
  // the page started next has to find both fields.
  second.order.forCustomers.orderData.COMPANY_NAME = 'Mill';
  await Promise.resolve();
  const later = await started(guest);
  expect(later.order.forCustomers.orderData).toMatchObject({
    OCN: '900001',
    UNANSWERED: 'quoteOrder',
    CONTACT_NAME: 'Ann',
    PO_NUMBER: '7',
    COMPANY_NAME: 'Mill',
  });
});

test('a delivery on an account of one’s own stays as it was chosen while another tab chooses one', async () => {
  const first = await started(guest);
  const second = await started(guest);
  const deliveryOf = ({ order }: typeof first) => {
    const { SHIP_COMPLETE, FREIGHT_INFO } = order.forCustomers.orderData;
    const { FREIGHT_CODE, FREIGHT_ACCOUNT } = FREIGHT_INFO;
    return [FREIGHT_CODE, FREIGHT_ACCOUNT, SHIP_COMPLETE];
  };
  // With an account number this chooses delivery on that account and in parts; with an empty one
  // it goes back to the delivery without an account, shipped complete.
  const choose = async ({ order }: typeof first, UPS_ACCOUNT_NO: string) => {
    order.forCustomers.orderData.FREIGHT_INFO.set({ USE_ACCOUNT: !!UPS_ACCOUNT_NO, UPS_ACCOUNT_NO });
    order.forCustomers.orderData.SHIP_COMPLETE = !UPS_ACCOUNT_NO;
    await Promise.resolve();
  };
  await choose(first, 'A1B2C3');
  await hear(second.order, 'orderData');
  // The second page has heard of the choice and still shows its own. The code, the account and
  // SHIP_COMPLETE belong together and must not be mixed from two tabs.
  expect(deliveryOf(second)).toEqual(['MF_UPSG_9.98', '', true]);
  // Whoever fills in something else there, and loads the first page anew, finds what they had chosen.
  second.order.forCustomers.orderData.PO_NUMBER = '7';
  second.order.forCustomers.orderData.FREIGHT_INFO.ACCOUNT_TYPE = 'OTHER';
  await Promise.resolve();
  expect(deliveryOf(await started(guest))).toEqual(['MF_UPSG', 'A1B2C3', false]);
  // The second page has no account to begin with, so it chooses one first: only then is going back
  // to none a change that gets written.
  await choose(second, 'ZZ99YY');
  await choose(second, '');
  await hear(first.order, 'orderData');
  expect(deliveryOf(first)).toEqual(['MF_UPSG', 'A1B2C3', false]);
  // Whoever goes on in a new tab finds what was chosen last.
  expect(deliveryOf(await started(guest))).toEqual(['MF_UPSG_9.98', '', true]);
});

test('a tab that has slept while another one ordered, and began the next cart, knows nothing of that order', async () => {
  const second = await started(guest);
  const first = await started(guest);
  await first.add('1');
  await hear(second.order, 'orderData-userId');
  const unanswered = { OCN: '900001', UNANSWERED: 'quoteOrder' };
  first.order.forCustomers.orderData.set(unanswered);
  await Promise.resolve();
  // The page learns the number and the open question here, so that it has something to forget once
  // the other tab has ordered.
  await hear(second.order, 'orderData');
  expect(second.order.forCustomers.orderData).toMatchObject(unanswered);
  await first.order.closeOrder();
  await first.add('2');
  // One event for two things, the end of one order and the start of the next cart. The record
  // exists again by now, yet the number must go and the new line must come.
  await hear(second.order, 'orderData');
  const { OCN, UNANSWERED } = second.order.forCustomers.orderData;
  expect([OCN, UNANSWERED, second.shown()]).toEqual(['', '', '2: 1']);
});

test('an order of staff ends in every tab; another one there stays', async () => {
  const { order, add } = await started(staff);
  await add('1');
  const [line] = order.cartItems.allRows;
  for (const [orderCtlNo, left] of [
    ['900002', '900001'],
    ['900001', ''],
  ]) {
    // The old value says which order has ended. With 900002 the page keeps its 900001 and its
    // line; with 900001 it drops both.
    const oldValue = JSON.stringify({ ...order.forStaff.orderData.getData({ persist: true }), orderCtlNo });
    window.dispatchEvent(new StorageEvent('storage', { key: 'orderData', oldValue, newValue: null }));
    expect([order.forStaff.orderData.OCN, order.itemCount]).toEqual([left, left ? 1 : 0]);
  }
  // Whoever was asked about it meanwhile may have placed it there: nothing of it is removed or deleted.
  const done = () => [...notices.shown, ...server.names()];
  // A copy of what was told and sent so far, so that anything added by the two calls below makes
  // the comparison fail.
  const before = done();
  await order.removeFromCart(line!, { askedAt: Date.now() });
  await order.deleteOrder({ askedAt: Date.now() });
  expect(done()).toEqual(before);
});

test('the order of staff who are away stays in its tab when a colleague begins one in another', async () => {
  const away = await started(staff);
  await away.add('1');
  const oldValue = localStorage.getItem('orderData');
  await (await started(colleague)).add('2');
  // The first of several changes is heard before the others are there.
  localStorage.removeItem('orderData');
  // Puts the storage into the state of that moment: the order is gone while the name beside it is
  // still that of the person who is away.
  localStorage.setItem('orderData-userId', 'SALES');
  window.dispatchEvent(new StorageEvent('storage', { key: 'orderData', oldValue, newValue: null }));
  expect(away.shown()).toBe('1: 1');
});

test('the order of staff stays in its tab, where they are asked to sign in again, when they sign out in another', async () => {
  const { add, shown } = await started(staff);
  await add('1');
  // Replaces the removal itself: the entry stays, and the page only hears that it went. The old
  // value is read first, as a browser would report it.
  vi.spyOn(Storage.prototype, 'removeItem').mockImplementation((key) => {
    const oldValue = localStorage.getItem(key);
    window.dispatchEvent(new StorageEvent('storage', { key, oldValue, newValue: null }));
  });
  const second = await started(staff);
  await second.signIn(guest);
  expect(shown()).toBe('1: 1');
});

test.each([
  [30, '1: 1'],
  [31, ''],
])('a cart that was left %i days ago', async (days, left) => {
  await (await started(guest)).add('1');
  // An hour is added to the full days. A cart of 30 days and 1 hour is still kept, one of 31 days
  // and 1 hour isn't.
  localStorage.setItem('orderData-lastUpd', String(Date.now() - days * 86_400_000 - 3_600_000));
  expect((await started(guest)).shown()).toBe(left);
});

function ofStaff({ order, shown }: Awaited<ReturnType<typeof started>>) {
  const { orderData, locAfterOrder } = order.forStaff;
  return [shown(), orderData.OCN, orderData.custPoNo, locAfterOrder];
}

test('staff never see what somebody else has begun, and go on with their own order', async () => {
  const { order, signIn, add } = await started(guest);
  await add('1');
  // The guest's product 1 isn't taken into an order of staff, unlike the cart of a guest who signs
  // in as a customer.
  expect(await signIn(staff)).toBe('');
  await add('2');
  expect([order.forStaff.orderData.OCN, order.itemCount, order.hasOpenOrder()]).toEqual(['900001', 1, true]);
  order.forStaff.locAfterOrder = 'RG13';
  order.forStaff.orderData.custPoNo = '7';
  await Promise.resolve();
  const later = await started(staff);
  expect(ofStaff(later)).toEqual(['2: 1', '900001', '7', 'RG13']);
  expect(await signIn(guest)).toBe('');
  expect(order.hasOpenOrder()).toBe(false);
});

test.each([
  ['staff', staff, colleague],
  ['a customer', ann, bob],
])(
  'the order of %s waits while they are away for so long that they are signed out',
  async (_who, owner, other) => {
    const { signIn, add } = await started(owner);
    await add('1');
    // While the page is hidden, a sign-out counts as one by absence, which keeps the order. The
    // function that shows the page again is also run after the test, in case it fails before.
    const showPage = hidePage();
    temporary(showPage);
    expect(await signIn(guest)).toBe('');
    expect(await signIn(other)).toBe('');
    await add('2');
    await signIn(guest);
    showPage();
    expect(await signIn(owner)).toBe('1: 1');
    // Nor has anybody signed out over whom somebody else signs in.
    expect(await signIn(other)).toBe('2: 1');
    expect(await signIn(owner)).toBe('1: 1');
    // The page is visible now, so the same call is a sign-out by the person, and their order ends.
    // That of the other one must outlast it, as the last line checks.
    await signIn(guest);
    expect(await signIn(owner)).toBe('');
    await signIn(guest);
    expect(await signIn(other)).toBe('2: 1');
  },
);

test('staff who were away find the order of the tab in which they sign in, though another tab has kept its own', async () => {
  const { signIn, add } = await started(staff);
  await add('1');
  const second = await started(staff);
  await second.order.closeOrder();
  // The storage now holds the second tab's choice of customer. The first tab must go by what it
  // has itself when its person comes back.
  await second.order.setOrderCustomer('TX13', '100');
  const showPage = hidePage();
  await signIn(guest);
  showPage();
  expect(await signIn(staff)).toBe('1: 1');
});

test('what a guest has in the cart stays when another tab, where somebody was signed in, goes on as that guest', async () => {
  const second = await started(ann);
  await (await started(guest)).add('1');
  // Signing out clears the cart of the customer, and must not take the guest's, written meanwhile
  // by another tab, along with it.
  expect(await second.signIn(guest)).toBe('1: 1');
});

test('what staff set back after a reload is sent, though it was there before they first changed it', async () => {
  const first = await started(staff);
  await first.add('1');
  const { orderData } = first.order.forStaff;
  // Not dirty, as if it came from the server. Then 8 is sent, so after the reload 7 differs from
  // what the server has and must count as a change, though it was the first value.
  orderData.set({ custPoNo: '7' }, { dirty: false });
  orderData.custPoNo = '8';
  await first.order.updateOrderHeader();
  await Promise.resolve();
  const later = await started(staff);
  later.order.forStaff.orderData.custPoNo = '7';
  expect(later.order.forStaff.orderData.dirty).toBe(true);
});

test('staff who add to an order that was placed read so: it may be that of the customer before', async () => {
  const { order, add } = await started(staff);
  await add('1');
  // Type O must be told as placed and Q as a quote; the first product, added before either was
  // set, gets the plain text.
  for (const orderTypeCd of ['O', 'Q']) {
    order.forStaff.orderData.set({ orderTypeCd });
    await add('2');
  }
  const added = 'Success: Item added to the cart successfully';
  expect(notices.shown).toEqual([
    added,
    `${added}\n\nOCN 900001 was placed for No Customer Selected.`,
    `${added}\n\nOCN 900001 is a quote for No Customer Selected.`,
  ]);
});

test('staff who choose a customer in one tab never get the lines of the order in another', async () => {
  const first = await started(staff);
  const second = await started(staff);
  await first.add('1');
  await second.order.setOrderCustomer('TX13', '100');
  const reloaded = await started(staff);
  expect([reloaded.shown(), reloaded.order.isPhantomOrder()]).toEqual(['', true]);
  // The order that was written last is kept, and its lines come from the server where others are kept.
  first.order.forStaff.orderData.custPoNo = '7';
  await Promise.resolve();
  // Storage now holds the header written by the first tab and the lines written by the second. The
  // next page must notice that they don't belong together and ask the server for those of 900001.
  await second.order.forStaff.cartItems.keep();
  const later = await started(staff);
  expect([later.order.forStaff.orderData.OCN, later.shown()]).toEqual(['900001', '1: 1']);
});

/** As in a new tab of the browser; answers how to go back to the one before. */
function changeTab() {
  // Storage that belongs to a tab is emptied, while localStorage stays, as in a new tab. Going
  // back restores orderData only.
  const { orderData } = sessionStorage;
  sessionStorage.clear();
  return () => sessionStorage.setItem('orderData', orderData);
}

test('staff who serve a customer in each tab go on with that one after a reload or a break', async () => {
  const { order, add } = await started(staff);
  await add('1');
  order.forStaff.locAfterOrder = 'RG13';
  order.forStaff.orderData.custPoNo = '7';
  await Promise.resolve();
  const goBack = changeTab();
  const second = await started(staff);
  // The second tab shows an order that the first one began, and counts as having taken it over
  // until it closes it and chooses a customer of its own.
  expect([order, second.order].map(({ forStaff }) => forStaff.isTakenOver)).toEqual([false, true]);
  // The location needn't change back.
  second.order.forStaff.locAfterOrder = null;
  await second.order.closeOrder();
  expect((await started(staff)).order.hasOpenOrder()).toBe(false);
  await second.order.setOrderCustomer('TX13', '100');
  expect(second.order.forStaff.isTakenOver).toBe(false);
  expect((await started(staff)).order.isPhantomOrder()).toBe(true);
  goBack();
  const reloaded = await started(staff);
  // Number, reference and location are those of the first tab, although the second one has since
  // set the location to null and begun with another customer.
  expect(ofStaff(reloaded)).toEqual(['1: 1', '900001', '7', 'RG13']);
  // Signing out empties what the tab has kept.
  const showPage = hidePage();
  temporary(showPage);
  userStorage.clear();
  await reloaded.signIn(guest);
  showPage();
  await reloaded.signIn(staff);
  expect(ofStaff(reloaded)).toEqual(['1: 1', '900001', '7', 'RG13']);
});

test('what staff type about an order stays while they open it in another tab, and change it there', async () => {
  const { order, add } = await started(staff);
  await add('1');
  const { orderData } = order.forStaff;
  orderData.custPoNo = '7';
  await Promise.resolve();
  changeTab();
  const second = await started(staff);
  await second.order.closeOrder();
  await second.order.openOrder('TX13', '900001', { changeRollup: false, route: false });
  const { OCN, custPoNo } = second.order.forStaff.orderData;
  expect([OCN, custPoNo]).toEqual(['900001', '']);
  await Promise.resolve();
  // An update that isn't dirty, such as new totals, must neither replace the 7 that was typed nor
  // clear its mark as unsent.
  orderData.set({ totalOrderAmt: 9 }, { dirty: false });
  await Promise.resolve();
  expect([orderData.custPoNo, orderData.dirty]).toEqual(['7', true]);
});

test('staff who serve a customer in each tab find both orders again after a colleague’s turn, and a reload', async () => {
  const { add, signIn } = await started(staff);
  await add('1');
  const showPage = hidePage();
  temporary(showPage);
  await signIn(guest);
  const goBack = changeTab();
  const second = await started(staff);
  await second.order.closeOrder();
  await second.order.setOrderCustomer('TX13', '100');
  goBack();
  // The colleague must see neither of the two orders that the person before has open.
  expect(await signIn(colleague)).toBe('');
  userStorage.clear();
  await signIn(guest);
  showPage();
  expect(await signIn(staff)).toBe('1: 1');
  // Emptied once more, so the reload has to find the order without what the tab had kept.
  userStorage.clear();
  expect((await started(staff)).shown()).toBe('1: 1');
});

test.each([
  ['a reload, but not by another tab', false],
  ['the device has ended the application', true],
])('a price that staff only tried out is taken back after %s', async (_when, isNative) => {
  useDevice({ ...browserDevice(), isNative });
  const { order, add } = await started(staff);
  await add('1');
  const { cartItems } = order.forStaff;
  const before = { unitSellPrice: 2, unitCost: 0, updatePOCost: false };
  // The trial notes the price of 2 to go back to, the tried price of 0, and the page that tries it
  // out. That page name is also the name of the lock below.
  cartItems.setTrial(cartItems.allRows[0]!, {
    page: 'first tab',
    before,
    tried: { ...before, unitSellPrice: 0 },
  });
  const prices = () =>
    server.sent
      .filter(({ name }) => name.endsWith('.UpdateMultipleItemFields'))
      .map(({ fields }) => JSON.parse(fields.itemInfo!).unitSellPrice);
  const goBack = changeTab();
  let close = () => {};
  const isOpen = new Promise<void>((end) => (close = end));
  // A held lock shows that the first tab is still open. It lasts until close settles the promise,
  // and closed settles after that. On a device no lock is taken, so the trial looks abandoned.
  const closed = isNative || navigator.locks.request('first tab', () => isOpen);
  const next = await started(staff);
  await next.order.forStaff.loaded;
  expect(next.order.forStaff.isTakenOver).toBe(!isNative);
  // Whoever has kept it in the first tab goes on here.
  await next.order.endTrials();
  // In a browser the first tab still lives, so nothing is taken back yet. On a device the 2 has
  // been sent already.
  expect(prices()).toEqual(isNative ? [2] : []);
  goBack();
  close();
  await closed;
  await started(staff);
  // Exactly one price in both cases: the browser sends it now that the lock is free, and the
  // device must not send it a second time.
  await expect.poll(prices).toEqual([2]);
});

test('a price that staff try out in one tab stays noted while another one reads the order again', async () => {
  const first = await started(staff);
  await first.add('1');
  const second = await started(staff);
  await second.order.forStaff.loaded;
  const { cartItems } = first.order.forStaff;
  const before = { unitSellPrice: 2, unitCost: 0, updatePOCost: false };
  cartItems.setTrial(cartItems.allRows[0]!, { page: 'first tab', before, tried: before });
  const isNoted = () => localStorage.getItem('cartItems')!.includes('first tab');
  // Reading the order again makes the second page write the lines too, and it must carry over a
  // note that isn't its own. Once the first page has ended the trial, it mustn't bring the note
  // back.
  await second.order.followOthers();
  expect(isNoted()).toBe(true);
  cartItems.setTrial(cartItems.allRows[0]!, null);
  await second.order.followOthers();
  expect(isNoted()).toBe(false);
});

test('staff who close an order in one tab leave it open in another, until they sign out', async () => {
  const first = await started(staff);
  await first.add('1');
  const goBack = changeTab();
  const second = await started(staff);
  // Only watches: the removals still take place, so what the tabs find afterwards is real.
  const removed = vi.spyOn(Storage.prototype, 'removeItem');
  await second.order.closeOrder();
  // What other tabs take for the end of the order.
  expect(removed).not.toHaveBeenCalledWith('orderData');
  goBack();
  expect((await started(staff)).shown()).toBe('1: 1');
  await first.signIn(guest);
  expect((await started(staff)).order.hasOpenOrder()).toBe(false);
});

test('staff who sign out read of all orders that they have begun, also in a tab that is closed by now', async () => {
  const begin = async ({ order }: Awaited<ReturnType<typeof started>>, tqLoc: string, orderCtlNo: string) => {
    order.forStaff.orderData.set({ tqLoc, orderCtlNo, orderTypeCd: 'U' });
    await Promise.resolve();
  };
  const second = await started(staff);
  const goBack = changeTab();
  const first = await started(staff);
  await begin(first, 'TX13', '900001');
  goBack();
  await begin(second, 'TX13', '900002');
  // The same number at another location is another order. The tab's list entry moves on from TX13
  // to OK02, so two orders are told, not three.
  await begin(second, 'OK02', '900002');
  const told = () => second.order.leftFor.match(/(?<=OCN )\w+ \d+/g);
  // By the number alone they would find only those of the location where they are by then.
  expect(told()).toEqual(['OK02 900002', 'TX13 900001']);
  await second.order.closeOrder();
  expect(told()).toEqual(['TX13 900001']);
  await second.signIn(guest);
  await second.signIn(staff);
  // A global match without a hit gives null, not an empty list: signing out has ended the orders
  // of both tabs.
  expect(told()).toBeNull();
});

test('a browser with the order of staff who are away, hundreds of lines, has room for the next person’s cart', async () => {
  const { order } = await started(staff);
  // Products 0 to 499 in one request. Browsers limit what a site may keep, so these lines mustn't
  // use up the room that the next person's cart needs.
  await order.addToCart(Array.from({ length: 500 }, (_, at) => product(String(at))));
  expect(order.itemCount).toBe(500);
  await (await started(ann)).add('1');
  expect((await started(ann)).shown()).toBe('1: 1');
  expect((await started(staff)).order.itemCount).toBe(500);
});

test('everybody whose cart the browser can’t keep reads so once, and still takes it along', async () => {
  const { add, signIn } = await started(guest);
  // Each write fails as it does when the storage is full. The cart then lives in memory alone, and
  // coming back to the page mustn't replace it with the nothing that was kept.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const told = () => notices.shown.filter((text) => text.includes('until you close this page')).length;
  for (const itemNo of ['1', '2']) await add(itemNo);
  expect(told()).toBe(1);
  comeBack();
  expect(await signIn(ann)).toBe('1: 1, 2: 1');
  // Counted afresh, since the customer who signed in may have been told as well. The next person
  // adds two products and reads it once more, not twice.
  const before = told();
  await signIn(bob);
  for (const itemNo of ['1', '2']) await add(itemNo);
  expect(told()).toBe(before + 1);
});

test.each([
  ['lost the page', false, () => new Promise<void>(() => {})],
  ['been signed out', false, () => Promise.resolve().then(() => void fakeSession({ person: null }))],
  ['left an application that the device has ended', true, () => new Promise<void>(() => {})],
])(
  'whoever has %s before they read the number of their order reads it when they are back, once',
  async (_, isNative, end) => {
    useDevice({ ...browserDevice(), isNative });
    // Only the first notice is cut short; those after it are recorded as usual. In two cases it
    // never settles, so tellSubmitted must return without waiting for it, or the test would hang.
    vi.spyOn(notice, 'alert').mockImplementationOnce(end);
    await tellSubmitted(false, '900001');
    // Ending the application empties the session's storage, so on a device the number has to be
    // kept elsewhere.
    if (isNative) sessionStorage.clear();
    await started(guest);
    const told = ['Success!: The order that you placed before has been submitted.\nOCN\n900001'];
    expect(notices.shown).toEqual(told);
    // The second start must find nothing left to tell: the list still holds that one notice.
    await started(guest);
    expect(notices.shown).toEqual(told);
  },
);
