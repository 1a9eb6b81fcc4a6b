/*
 * Runs the customer's checkout in a browser against a fake server, and checks the requests it
 * gets, the notices people read and what becomes of the order. Before each test the storage, the
 * session and the replies are set anew; a test changes a reply by assigning another function to
 * its variable. Most tests sign somebody in, fill the cart, and then either call the steps of the
 * checkout directly or mount a component and use it as a person would. Other tabs are played by
 * changing the shared order, the user or the browser's storage in between.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Address } from '../../../data/common/address';
import { Addresses, BookAddress } from '../../../data/common/address-book';
import { FreightAccounts } from '../../../data/common/freight-account';
import { StoredCard } from '../../../data/common/payment-card';
import { changes } from '../../../data/changes';
import { notice } from '../../../data/request/notice';
import { requestQueue } from '../../../data/request/request-queue';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../../../data/request/testing';
import { addDays } from '../../../components/dates/calendar';
import { today } from '../../../components/dates/today';
import { MODE } from '../../../data/constants';
import { session as current, user } from '../../../data/session/current';
import { tabs } from '../../../data/session/tabs';
import { recordOf } from '../../../data/session/user-records';
import { temporary } from '../../../device/temporary';
import { create } from '../../../foundation/component';
import { mount } from '../../../foundation/testing/mount';
import { paste } from '../../../foundation/testing/paste';
import { settle } from '../../../foundation/reactive';
import { Product } from '../../../products/records/product';
import { order } from '../../current';
import { CustomerCartPage } from '../customer-cart-page';
import { AddressManager } from './address-manager';
import { isReady } from './begin';
import { AddressList } from './address-list';
import { BillingAddress } from './billing-address';
import { CheckoutOrder, leftOf } from './checkout-order';
import { CreateAccount } from './create-account';
import { fillIn } from './fill-in';
import { FreightAccount } from './freight-account';
import { FreightInfo } from './freight-info';
import { GuestLogin } from './guest-login';
import { PaymentCardEditor } from './payment-card-editor';
import { PaymentCardList } from './payment-card-list';
import { PaymentInfo } from './payment-info';
import { placeOrder, saveStep, synchronizeCart } from './place-order';
import { OrderInfo } from './order-info';
import { itemsInCart } from './second-try';
import { UserAddress } from './user-address';
import { takeUsualAddress } from './usual-address';
import { CheckoutWizard } from './wizard';

/**
 * The keys are the ends of names; `as` puts 'shipping' or 'billing' before them.
 */
const mill = {
  Addr1: '7 Quarry Lane',
  City: 'Ridgeport',
  State: 'GA',
  PostalCode: '30318',
  Country: 'UNITED STATES',
};
/**
 * For 'billing', Addr1 becomes billingAddr1, City becomes billingCity, and so on.
 */
const as = (kind: string) =>
  Object.fromEntries(Object.entries(mill).map(([end, value]) => [kind + end, value]));
/**
 * Goods and invoices go to the same place here. A test that has to tell them apart overrides
 * billingAddr1.
 */
const customerFullInfo = {
  contactName: 'Ida Marlowe',
  contactPhone: '5550100',
  shippingPhone: '5550100',
  billingPhone: '5550100',
  ...as('shipping'),
  ...as('billing'),
};
const branch = { type: 'TQCOM', userID: 'IDA', branchNum: 'TX13', customerNum: '100', customerFullInfo };
/**
 * Differs from `branch` in its number alone. Tests about cards and billing addresses sign in with
 * it, since whoever signs in with `branch` comes to the checkout with USE_TORVEK_ACCOUNT set.
 */
const webStore = { ...branch, branchNum: 'EB99' };

/**
 * The second entry is the address of the sign-in, while the first one is the default. The street
 * therefore tells where an address was taken from: '1 Main St' from the default entry, '7 Quarry
 * Lane' from the other one or from the sign-in.
 */
const entries = [
  {
    addressID: '1',
    label: 'Office',
    addressLine1: '1 Main St',
    city: 'Ridgeport',
    state: 'GA',
    isDefault: true,
  },
  {
    addressID: '2',
    label: 'Mill',
    addressLine1: '7 Quarry Lane',
    city: 'Ridgeport',
    state: 'GA',
    postalCode: '30318',
  },
];
/**
 * Valid until the end of May 2090; the test about an expired card moves the clock to the month
 * after it.
 */
const card = {
  CARD_TYPE: 'VISA',
  CARD_NUMBER: `${'*'.repeat(16)}1111`,
  CARD_EXPIRE_DT: '05/2090',
  CARDMBR_NAME: 'Ida',
};

/** What the first step asks for beside what is known of them. */
const firstStep = {
  COMPANY_NAME: 'The Mill',
  CONTACT_PHONE: '2145550100',
  CONTACT_EMAIL: 'ida@mill.example',
  CONTACT_EMAIL_CONFIRM: 'ida@mill.example',
  PO_NUMBER: 'GATE4',
};

/**
 * Gives a code for a name, for the tests in which an address has only the name of its country.
 */
const countries = [
  { code: 'DE', name: 'Germany' },
  { code: 'CL', name: 'Chile' },
];

/**
 * Freight and tax make 9.98 + 1,234.50 = 1,244.48, to which the items are added in the totals
 * below. The comma in the tax has to be read as well.
 */
const costs = () => ({ ocn: '900001', totalFrt: '$9.98', salesTaxTotal: '$1,234.50' });

/**
 * The second part of the name of each request, in the order in which they came. Tests set it to an
 * empty list to look only at what follows.
 */
let sent: string[];
let notices: ReturnType<typeof recordedNotices>;
let session: ReturnType<typeof fakeSession>;
/**
 * May give a plain reply, a promise, a Response or an Error, or throw; the last two stand for an
 * answer that never came.
 */
let complete: () => unknown;
let product: () => unknown;
let storeCard: () => unknown;
let addressBook: () => object;
let saveOptions: () => object;
let hearCart: () => object;
let savePayment: () => object;
/**
 * The orders that the server finds when it is searched; empty unless a test says that one was
 * placed elsewhere.
 */
let placed: object[];

beforeEach(() => {
  localStorage.clear();
  temporary(() => localStorage.clear());
  session = fakeSession();
  notices = recordedNotices({ confirm: true });
  sent = [];
  complete = () => ({ ocn: '900001' });
  product = () => ({ itemList: [] });
  storeCard = () => ({});
  addressBook = () => ({ addresses: entries });
  // These three share one function at first, but they are variables of their own: replacing one
  // leaves the replies to the other requests as they are.
  saveOptions = hearCart = savePayment = costs;
  placed = [];
  // The variables are read when a request comes, not when the server is set up, so a test can
  // change a reply between two steps.
  fakeServer(({ name }: Sent) => {
    sent.push(name.split('.')[1]!);
    if (name.endsWith('Addresses')) return addressBook();
    if (name.endsWith('ChargeCards')) return { rows: [card], rows_count: 1 };
    if (name.endsWith('CompleteOrder')) return complete() as object;
    if (name.endsWith('ChargeCardUpdate')) return storeCard();
    if (name.endsWith('ProductDetail')) return product();
    // The requests for the first and the last step end in AndOrderFields and so don't match here.
    // The one for the first step has no line of its own and gets the costs at the end.
    if (name.endsWith('UpdateOrderFields')) return saveOptions();
    if (name.endsWith('SynchronizeShoppingCart')) return hearCart();
    if (name.endsWith('UpdateBillingAndOrderFields')) return savePayment();
    if (name.endsWith('Countries')) return { list: countries };
    if (name.endsWith('.search')) return { orders: placed };
    return costs();
  });
});

/**
 * The order is shared by the tests, so what the last one left is closed first. Closing puts
 * another record in its place, which is why orderData is read only afterwards; a test that closes
 * the order again has to read it again too.
 */
async function signedIn(who: object) {
  user.setUserData(recordOf({ ...who }));
  await order.loaded;
  await order.closeOrder();
  return order.forCustomers.orderData;
}

// The reply to the sign-in is that of the costs, which tells of no user, so it ends in a notice. A
// second request, or a notice that asks for the password, would make one of the two lists longer.
test('Enter pressed twice before the checkout signs in once, and asks for no password', async () => {
  mount(GuestLogin);
  await userEvent.fill(page.getByPlaceholder('Username'), 'IDA');
  await userEvent.fill(page.getByPlaceholder('Password'), 'Abcdef12');
  await userEvent.keyboard('{Enter}{Enter}');
  await expect.poll(() => sent).toEqual(['login']);
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('problem logging in')]);
});

test('a customer finds everything filled in, and what they have changed stays', async () => {
  const orderData = await signedIn(branch);
  // True means that all the lists have come; the test with a failing address book below gets
  // false.
  expect(await fillIn(orderData)).toBe(true);
  // Another tab or device has made it the default after the sign-in, which told of the mill.
  expect([orderData.SHIPPING_ADDRESS.ADDRESS_ID, orderData.USE_TORVEK_ACCOUNT]).toEqual(['1', true]);
  // These stand for the customer's own changes, which the second call of fillIn has to leave
  // alone, whereas it has to drop the delivery day set below.
  orderData.set({ CONTACT_NAME: 'Ann Hall', USE_TORVEK_ACCOUNT: false });
  orderData.shipTo(orderData.ADDRESSES!.rows[1]!);
  // The first of February 2020, as months count from zero: a day long past, on which nothing can
  // arrive any more.
  orderData.FREIGHT_INFO.OTHER_DEL_DATE = new Date(2020, 1, 1);
  await fillIn(orderData);
  expect([orderData.CONTACT_NAME, orderData.USE_TORVEK_ACCOUNT]).toEqual(['Ann Hall', false]);
  expect(orderData.FREIGHT_INFO.OTHER_DEL_DATE).toBeNull();
  // The entry of the book has no phone number. It is there all the same because the shipping
  // address takes PHONE from the order's CONTACT_PHONE whenever it is read from an entry.
  expect(orderData.fetchInfoData()).toMatchObject({
    SHIPPING_STREET_ADDRESS1: '7 Quarry Lane',
    SHIPPING_PHONE: '5550100',
  });
});

test('goods go to the new default address also with the next order', async () => {
  const orderData = await signedIn(branch);
  await fillIn(orderData);
  const [office] = orderData.ADDRESSES!.rows;
  // Takes the flag from the default entry, so that it can be made the default once more through
  // the list.
  office!.IS_DEFAULT = false;
  const list = mount(AddressList, { store: orderData.ADDRESSES, height: 500 });
  await expect.element(page.getByText('1 Main St')).toBeVisible();
  const button = page.getByRole('button', { name: 'Set Default', includeHidden: true }).first();
  // The button is hidden from the accessibility tree, hence includeHidden above. The click goes to
  // the element itself, because a simulated pointer would wait until the button can be seen.
  (button.element() as HTMLElement).click();
  await expect.poll(() => list.getChosen()).toBe('1');
  await order.closeOrder();
  // The order was closed, so this is another record than the one above; it has to find the new
  // default address by itself.
  const next = order.forCustomers.orderData;
  await fillIn(next);
  expect(next.fetchInfoData().SHIPPING_STREET_ADDRESS1).toBe('1 Main St');
});

// The first try leaves the order half filled in. The second one mustn't take what it finds there
// for the customer's own choice, or the goods would go to the address of the sign-in and not to
// the default entry of the book.
test('a checkout whose lists came only at the second try is filled in as at the first', async () => {
  // An address for invoices that differs from both entries of the book, so that the last check can
  // tell the two apart.
  const billed = { ...customerFullInfo, billingAddr1: '4 Mint Row' };
  const orderData = await signedIn({ ...webStore, customerFullInfo: billed });
  addressBook = () => ({ success: false });
  expect(await fillIn(orderData)).toBe(false);
  addressBook = () => ({ addresses: entries });
  expect(await fillIn(orderData)).toBe(true);
  expect([orderData.SHIPPING_ADDRESS.LINE_1, orderData.billedAddress.LINE_1]).toEqual([
    '1 Main St',
    '4 Mint Row',
  ]);
});

test('invoices go to the usual address that another tab has saved', async () => {
  await signedIn(webStore);
  // Saves '4 Mint Row' as the place for invoices. The data that the user gets next still name '7
  // Quarry Lane', as in a tab that has not heard of the change.
  takeUsualAddress('billing', new Address({ LINE_1: '4 Mint Row' }));
  // Here it isn't known yet.
  user.userData = recordOf({ ...webStore });
  const { orderData } = order.forCustomers;
  await fillIn(orderData);
  expect(orderData.BILLING_ADDRESS.LINE_1).toBe('4 Mint Row');
});

// The same checkout is restored twice. Where nothing was typed, its billing address is only the
// usual one of that time and gives way to the new one; where the customer typed '9 Own Road', that
// stays.
test.each([
  ['the new usual address, which another device has saved since', '', '4 Mint Row'],
  ['the address that the customer has typed', '9 Own Road', '9 Own Road'],
])('invoices of a checkout that was left go to %s', async (_where, typed, billed) => {
  const orderData = await signedIn(webStore);
  await fillIn(orderData);
  if (typed) orderData.set({ BILLING_USE_SHIPPING: false, BILLING_ADDRESS: new Address({ LINE_1: typed }) });
  // Going through JSON plays a restart. USUAL_BILLING_ADDRESS is kept by this, but the shipping
  // address, the card and the customer's lists aren't, as they are declared with persist: false.
  const kept = new CheckoutOrder(
    JSON.parse(JSON.stringify(orderData.getData({ persist: true, serialize: true }))),
  );
  // The customer's data as they come with the next session, after another device has saved a new
  // address for invoices.
  const moved = { ...customerFullInfo, billingAddr1: '4 Mint Row' };
  user.renewUserData(recordOf({ ...webStore, sessionId: 'next', customerFullInfo: moved }));
  await fillIn(kept);
  expect(kept.billedAddress.LINE_1).toBe(billed);
});

test('an order leaves an address that was deleted from the book', async () => {
  const orderData = await signedIn(branch);
  await fillIn(orderData);
  orderData.shipTo(orderData.ADDRESSES!.rows[1]!);
  const manager = mount(AddressManager, { order: orderData });
  // In the list of addresses the first action edits, the second deletes and the third makes an
  // entry the default one. The tests pick them by that position.
  const remove = manager.getList()!.getSwipeActions()![1]!;
  remove.handler(orderData.ADDRESSES!.rows[1]!);
  await expect.poll(() => orderData.SHIPPING_ADDRESS.LINE_1).toBe('1 Main St');
});

// Three addresses take part: the goods go to Mill, Gate is chosen in the open window but not saved
// yet, and Office is the default. Deleting Mill has to move the order to Office without losing the
// choice of Gate, which Save then takes.
test('goods go to the address that was chosen, also where the one before it is deleted then', async () => {
  const gate = { addressID: '3', label: 'Gate', addressLine1: '5 Lock Rd' };
  addressBook = () => ({ addresses: [...entries, gate] });
  const orderData = await signedIn(branch);
  await fillIn(orderData);
  const before = orderData.ADDRESSES!.rows[1]!;
  orderData.shipTo(before);
  const manager = mount(AddressManager, { order: orderData });
  manager.show();
  await page.getByText('5 Lock Rd').click();
  // As a tap beside it would, this drops the choice; whoever is asked stays.
  vi.spyOn(notice, 'confirm').mockResolvedValueOnce(false);
  // The one question that this raises is answered with no, so the window stays open with its
  // choice. Later questions, such as the one before deleting, are confirmed again.
  await userEvent.keyboard('{Escape}');
  expect(manager.getOpen()).toBe(true);
  manager.getList()!.getSwipeActions()![1]!.handler(before);
  await expect.poll(() => orderData.SHIPPING_ADDRESS.LINE_1).toBe('1 Main St');
  // Lets the pending updates of the components run, so that the button acts on the list as it is
  // after the deletion.
  settle();
  manager.getBtnSave()!.el.click();
  expect(orderData.SHIPPING_ADDRESS.LINE_1).toBe('5 Lock Rd');
});

// In the first case the server answers the insertion with the new number. In the second no answer
// comes, and the entry turns up only when the book is loaded again; the goods have to go there in
// both.
test.each([
  ['', () => ({ addressID: '3' })],
  [', also where the server answers only when it is asked for the book', () => new Error('lost')],
])('goods go to the address that was added for them%s', async (_, added) => {
  const orderData = await signedIn(branch);
  await fillIn(orderData);
  const manager = mount(AddressManager, { order: orderData });
  manager.show();
  const gate = {
    addressID: '3',
    label: 'Gate',
    addressLine1: '5 Neue Str',
    city: 'Essen',
    postalCode: '45127',
  };
  // Replaces the server of beforeEach. Anything but the insertion gets the book with the new
  // entry, as the server has stored it even where its answer was lost.
  fakeServer(({ name }) => (name.includes('Insert') ? added() : { addresses: [...entries, gate] }));
  await page.getByRole('button', { name: 'Add New Address' }).click();
  await expect.poll(() => manager.getStack()!.activeItem).toBeInstanceOf(UserAddress);
  const form = (manager.getStack()!.activeItem as UserAddress).getForm()!;
  form
    .getValue()
    .set({ NAME: 'Gate', LINE_1: '5 Neue Str', CITY: 'Essen', COUNTRY: 'DE', POSTAL_CODE: '45127' });
  await page.getByRole('group', { name: 'Create Address' }).getByRole('button', { name: 'Save' }).click();
  await expect.element(page.getByText('5 Neue Str')).toBeVisible();
  // Adding the address is enough to ship to it; saving the window afterwards must not put the
  // former one back.
  expect(orderData.SHIPPING_ADDRESS.LINE_1).toBe('5 Neue Str');
  manager.getBtnSave()!.el.click();
  expect(orderData.SHIPPING_ADDRESS.LINE_1).toBe('5 Neue Str');
});

// shipTo keeps the number of the entry, '2', in SHIPPING_ENTRY. The next fillIn looks that up in
// the book: its street may have changed, and if it is gone, the default entry takes its place.
test('a checkout that begins again ships to what the address book has by now', async () => {
  const orderData = await signedIn(branch);
  await fillIn(orderData);
  orderData.shipTo(orderData.ADDRESSES!.rows[1]!);
  // Every request is answered with this book, and the same order is filled in again, as when a
  // customer goes back to the cart and begins once more.
  const shippedTo = async (addresses: readonly object[]) => {
    fakeServer(() => ({ addresses }));
    await fillIn(orderData);
    return orderData.SHIPPING_ADDRESS.LINE_1;
  };
  const [office, mill] = entries;
  expect(await shippedTo([office!, { ...mill, addressLine1: '9 Dock Rd' }])).toBe('9 Dock Rd');
  expect(await shippedTo([office!])).toBe('1 Main St');
});

// The shipping address itself isn't kept over a restart, but SHIPPING_ENTRY is. That '2' is enough
// to find '7 Quarry Lane' in the book again, and to notice when the entry is no longer there.
test('a checkout goes on after a restart with the address that the customer has chosen', async () => {
  const orderData = await signedIn(branch);
  await fillIn(orderData);
  orderData.shipTo(orderData.ADDRESSES!.rows[1]!);
  const kept = JSON.parse(JSON.stringify(orderData.getData({ persist: true, serialize: true })));
  const shippedTo = async (addresses: readonly object[]) => {
    addressBook = () => ({ addresses });
    // Each call begins with a new record made from the same kept data, so the first result can't
    // influence the second.
    const restored = new CheckoutOrder(kept);
    await fillIn(restored);
    return restored.SHIPPING_ADDRESS.LINE_1;
  };
  expect(await shippedTo(entries)).toBe('7 Quarry Lane');
  // Deleted on another device.
  expect(await shippedTo([entries[0]!])).toBe('1 Main St');
});

// The page holds old copies of an entry and a card while the server has newer ones. Saving a
// change has to send the newer values with that change alone, or it would undo what the other
// device did.
test('what goes to the address book, or to the stored cards, keeps what was changed there on another device', async () => {
  const orderData = await signedIn(webStore);
  await fillIn(orderData);
  const [office] = orderData.ADDRESSES!.rows;
  // An old copy: it has the former street and isn't the default, while the server by now has '9
  // Dock Rd' and made it the default.
  const entry = BookAddress.read({ ...entries[1], county: 'FULTON', geoCode: '1' });
  // What the other device did: both entries have a new street, and the default has moved from
  // Office to Mill.
  const moved = entries.map((each) => ({ ...each, addressLine1: '9 Dock Rd', isDefault: !each.isDefault }));
  const renewed = { ...card, CARD_EXPIRE_DT: '06/2095' };
  // One reply serves all requests, as each kind reads its own part of it: the address book, the
  // cards or the tax areas.
  const replies = { addresses: moved, rows: [renewed], taidArray: [{ COUNTY: 'FULTON', GEOCODE: '1' }] };
  const server = fakeServer(() => replies);
  // Waits until a request of this name has been sent and gives its fields; the last one counts if
  // there were several.
  const next = async (name: string) => {
    const find = () => server.sent.findLast((each) => each.name.endsWith(name))?.fields;
    await expect.poll(find).toBeDefined();
    return find();
  };
  const book = mount(AddressList, { store: orderData.ADDRESSES, height: 300 });
  book.getSwipeActions()![2]!.handler(office!);
  expect(await next('UpdateUserAddressBookEntry')).toMatchObject({
    addressLine1: '9 Dock Rd',
    defaultFlag: 'Y',
  });
  // Without this, the wait for the next update would find the one that was sent just before.
  server.sent.splice(0);
  const edit = mount(UserAddress, { entry });
  edit.getForm()!.getValue().NAME = 'Old mill';
  await page.getByRole('button', { name: 'Save' }).click();
  // Only the label was changed in the form. The street and the flag come from the server's entry,
  // not from the old copy.
  const sentEntry = { label: 'Old mill', addressLine1: '9 Dock Rd', defaultFlag: 'Y' };
  expect(await next('UpdateUserAddressBookEntry')).toMatchObject(sentEntry);
  const editor = mount(PaymentCardEditor, { card: orderData.PAYMENT_CARDS!.rows[0]! });
  editor.getForm()!.getValue().set({ DISPLAY_NAME: 'Office' });
  editor.getBtnSave()!.el.click();
  // The expiry is that of the renewed card, 06/2095; the list on the page still says 05/2090.
  const sentCard = { CARDMBR_ID_INFO: 'Office', EXPIRATION_MONTH: '06', EXPIRATION_YEAR: '2095' };
  expect(await next('ChargeCardUpdate')).toMatchObject(sentCard);
});

test('a stored card asks for its number on the back, and a new one for all', async () => {
  const orderData = await signedIn(webStore);
  await fillIn(orderData);
  const info = mount(PaymentInfo, { order: orderData });
  // Validation looks at the fields that are shown, so pending updates run before the missing ones
  // are counted.
  const required = () => {
    settle();
    return info.validate().required.length;
  };
  // A stored card lacks nothing but the CVV, hence one. A new card lacks all six values that
  // fetchPaymentData sends of a card.
  expect(required()).toBe(1);
  await userEvent.fill(page.getByRole('textbox', { name: 'CVV' }), '123');
  // On a phone, a tap beside the field puts the keyboard away.
  await userEvent.click(page.getByText('ending in'));
  expect([required(), orderData.fetchPaymentData().CVV]).toEqual([0, '123']);
  await userEvent.click(page.getByText('Add New Payment Card'));
  expect([required(), orderData.fetchPaymentData().CARD_NUMBER]).toEqual([6, '']);
  // Going back to the stored card doesn't bring the CVV back that was typed before; it has to be
  // typed again.
  await userEvent.click(page.getByText('ending in'));
  expect([required(), orderData.fetchPaymentData().CVV]).toEqual([1, '']);
});

// A reload that built the rows anew would take the focus away. The CVV is therefore typed in two
// parts with a reload between them: '12' before it and '3' after it make '123' only if the field
// has stayed in focus.
test('the keyboard stays at its address, and in the field of its card, when their lists load again', async () => {
  const orderData = await signedIn(webStore);
  await fillIn(orderData);
  mount(PaymentInfo, { order: orderData });
  const cvv = page.getByRole('textbox', { name: 'CVV' });
  await userEvent.click(cvv);
  await userEvent.keyboard('12');
  await orderData.PAYMENT_CARDS!.reload();
  await userEvent.keyboard('3');
  await expect.element(cvv).toHaveValue('123');
  // Not on to the next card, with which Enter would pay.
  const other = { ...card, CARD_NUMBER: `${'*'.repeat(16)}4444` };
  orderData.PAYMENT_CARDS!.add(StoredCard.read(other));
  await expect.element(page.getByText('4444')).toBeVisible();
  // From the CVV, Tab goes on to the button beside it, even though another card has been added to
  // the list.
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByRole('button', { name: 'CVV Location' })).toHaveFocus();
  mount(AddressList, { store: orderData.ADDRESSES, height: 300 });
  const mill = page.getByRole('link', { name: /Mill/ });
  await expect.element(mill).toBeVisible();
  (mill.element() as HTMLElement).focus();
  // Stands between the two entries in the next reply, so Mill moves from the second place to the
  // third. The focus has to go with the address and not stay at the position.
  const dock = { ...entries[1], addressID: '3', label: 'Dock' };
  addressBook = () => ({ addresses: [entries[0], dock, entries[1]] });
  await orderData.ADDRESSES!.reload();
  await expect.element(mill).toHaveFocus();
});

// Neither list is loaded by the test itself. It only tells that something has changed, as happens
// after a request that got no answer, and the open components have to load their lists and carry
// the news into the order.
test('goods go, and are paid, as people have mended that in their lists, also where no answer came to it', async () => {
  const orderData = await signedIn(webStore);
  await fillIn(orderData);
  orderData.shipTo(orderData.ADDRESSES!.rows[1]!);
  orderData.PAYMENT_CARD.CVV = '123';
  // The same entry with a second line, and the same card with a later expiry: what people have
  // mended meanwhile.
  const addresses = [entries[0], { ...entries[1], addressLine2: 'Gate 4' }];
  const rows = [{ ...card, CARD_EXPIRE_DT: '06/2095' }];
  fakeServer(({ name }) => (name.endsWith('Addresses') ? { addresses } : { rows, rows_count: 1 }));
  mount(PaymentInfo, { order: orderData });
  // The card takes the new year from the list, but the CVV that was typed stays, since it is still
  // the same card.
  changes.tell('payment cards');
  await expect
    .poll(() => orderData.fetchPaymentData())
    .toMatchObject({ EXPIRATION_YEAR: '2095', CVV: '123' });
  mount(AddressManager, { order: orderData }).show();
  changes.tell('addresses');
  await expect.poll(() => orderData.SHIPPING_ADDRESS.LINE_2).toBe('Gate 4');
});

// When the list comes back empty, the choice has to move to a new card. The order must lose the
// number as well, or the deleted card would still be sent with the payment.
test('nobody pays with a card that a colleague has deleted meanwhile', async () => {
  const orderData = await signedIn(webStore);
  await fillIn(orderData);
  mount(PaymentInfo, { order: orderData });
  orderData.PAYMENT_CARD.CVV = '123';
  fakeServer(() => ({ rows: [], rows_count: 0 }));
  await orderData.PAYMENT_CARDS!.reload();
  await expect.element(page.getByRole('radio', { name: 'Add New Payment Card' })).toBeChecked();
  expect(orderData.PAYMENT_CARD.NUMBER).toBe('');
});

// After a deletion, the requests for the lists are never answered. The row can therefore disappear
// only if the page removes it by itself, without waiting for the server.
test('a deleted address or card goes before its list has loaded again', async () => {
  const orderData = await signedIn(webStore);
  await fillIn(orderData);
  const { ADDRESSES, PAYMENT_CARDS } = orderData;
  const book = mount(AddressList, { store: ADDRESSES, height: 300 });
  const cards = mount(PaymentCardList, { order: orderData });
  let isDeleted = false;
  fakeServer(({ name }) => {
    // A card is deleted through the same request that changes one, so its name counts as a
    // deletion here too.
    if (/Delete|ChargeCardUpdate/.test(name)) isDeleted = true;
    else return isDeleted ? new Promise(() => {}) : { addresses: entries };
    return {};
  });
  book.getSwipeActions()![1]!.handler(ADDRESSES!.rows[1]!);
  await expect.poll(() => ADDRESSES!.rows.map(({ NAME }) => NAME)).toEqual(['Office']);
  cards.getSwipeActions()![1]!.handler(PAYMENT_CARDS!.rows[0]!);
  await expect.poll(() => PAYMENT_CARDS!.count).toBe(0);
});

// The account changes from 100 to 200 while the question is open. The request must still name 100,
// the account to which the card on the screen belongs.
test('a card is deleted at the account for which that was asked, also where another tab chooses another one meanwhile', async () => {
  const orderData = await signedIn(webStore);
  await fillIn(orderData);
  const cards = mount(PaymentCardList, { order: orderData });
  const server = fakeServer(() => ({}));
  vi.spyOn(notice, 'confirm').mockImplementationOnce(async () => {
    user.renewUserData(recordOf({ ...webStore, customerNum: '200' })!);
    return true;
  });
  cards.getSwipeActions()![1]!.handler(orderData.PAYMENT_CARDS!.rows[0]!);
  await expect.poll(() => server.sent[0]?.fields.CUSTOMER_NO).toBe('100');
});

test('a billing address is kept as the usual one only for whoever has an account', async () => {
  // Tells whether the form has the check box for keeping the address.
  const isOffered = async (who: object) =>
    !!mount(BillingAddress, { value: await signedIn({ ...webStore, ...who }) }).getChkSave();
  expect([await isOffered({}), await isOffered({ customerNum: '' })]).toEqual([true, false]);
});

// The third line has a field only where the address has such a line. It has to stay while it is
// emptied and written anew; if it went as soon as it was empty, the typing would have nowhere to
// go.
test('whoever writes another address over one with three lines can change each of them', async () => {
  const value = await signedIn({
    ...webStore,
    customerFullInfo: { ...customerFullInfo, billingAddr3: 'Building C' },
  });
  await fillIn(value);
  value.BILLING_USE_SHIPPING = false;
  const entry = BookAddress.read({ ...entries[0], addressLine3: 'Building C' });
  const third = page.getByRole('textbox', { name: 'Street Address' }).nth(2);
  // The billing form and the form of the address book are tried in turn. Each is ended before the
  // next one opens, so that the third street field belongs to the open form.
  for (const open of [() => mount(BillingAddress, { value }), () => mount(UserAddress, { entry })]) {
    const form = open();
    await expect.element(third).toHaveValue('Building C');
    await userEvent.clear(third);
    await userEvent.type(third, 'Dock 4');
    await expect.element(third).toHaveValue('Dock 4');
    form.end();
  }
  // The order has what was typed in the billing form; the other form had an entry of its own.
  expect(value.fetchPaymentData()).toMatchObject({ BILLING_STREET_ADDRESS3: 'Dock 4' });
  mount(UserAddress, { entry: BookAddress.read(entries[0]!) });
  await expect.poll(() => page.getByRole('textbox', { name: 'Street Address' }).all()).toHaveLength(2);
});

// The entry says only 'GERMANY', whereas an invoice needs the code. Invoices go to the shipping
// address here, as BILLING_USE_SHIPPING is true by default, so its country has to be turned into
// 'DE' on each way to the server.
test('invoices and forms know a country abroad, of which the address book has only the name', async () => {
  const orderData = await signedIn(webStore);
  const abroad = { addressID: '3', addressLine1: '5 Neue Str', city: 'Essen', country: 'GERMANY' };
  // With UNANSWERED set to the action of an order, mayBePlaced(false) is true, and placeOrder
  // takes this for a second try, in which the steps before it aren't saved again.
  const tryAgain = () => {
    orderData.UNANSWERED = 'orderOrder';
    return placeOrder(false);
  };
  // Whoever changes it in the review passes the first step alone, and whoever tries again after a reload none.
  for (const step of [() => saveStep('payment'), () => saveStep('info'), tryAgain]) {
    // Puts the address without a code back, so that each of the three ways has to find the code by
    // itself.
    orderData.shipTo(BookAddress.read(abroad));
    await step();
    expect(orderData.fetchPaymentData().BILLING_COUNTRY).toBe('DE');
  }

  // The form gets the same entry from a list that holds nothing else, and has to show the country
  // under its name in the list of countries.
  orderData.ADDRESSES = new Addresses({ data: [BookAddress.read(abroad)] });
  const manager = mount(AddressManager, { order: orderData });
  manager.show();
  manager.getList()!.getSwipeActions()![0]!.handler(orderData.ADDRESSES.rows[0]!);
  await expect.element(page.getByPlaceholder('Select Country')).toHaveValue('Germany');
});

// Showing the form may turn the name of the country into its code. That mustn't count as an
// address of the customer's own, or the order would stay with Germany when the usual address
// changes to Chile, as it does below.
test('a customer whose invoices go abroad finds that country in the form, and stays with the usual address', async () => {
  const info = { ...customerFullInfo, billingCountry: 'GERMANY' };
  const orderData = await signedIn({ ...webStore, customerFullInfo: info });
  await fillIn(orderData);
  const form = mount(BillingAddress, { value: orderData });
  await expect.element(page.getByPlaceholder('Select Country')).toHaveValue('Germany');
  form.end();
  // Another tab has saved another one since.
  takeUsualAddress('billing', new Address({ COUNTRY_NAME: 'Chile' }));
  await fillIn(orderData);
  expect(orderData.BILLING_ADDRESS.COUNTRY).toBe('CL');
});

// The two rows share their number and carrier and differ in the way of delivery alone. The choice
// must not be looked up by the number, which would find the first row, 'GR', for both.
test('an account with a carrier for two ways of delivery brings the one that was chosen', async () => {
  const { FREIGHT_INFO } = await signedIn(branch);
  FREIGHT_INFO.set({ USE_ACCOUNT: true, ACCOUNT_TYPE: 'OTHER' });
  const [number, CARRIER_CD] = ['954367', 'PRCL'];
  const rows = ['GR', 'ND'].map((code) => ({
    DEF_CONSIGNEE: number,
    CARRIER_CD,
    CARRIER_DESC: `Parcel ${code}`,
    SHIP_METHOD_CD: code,
  }));
  const accounts = new FreightAccounts({ data: rows, source: undefined });
  const form = mount(FreightAccount, { value: FREIGHT_INFO, accounts });
  await userEvent.click(page.getByRole('combobox', { name: 'Select Freight Account' }));
  const option = page.getByRole('option', { name: 'Parcel ND' });
  await expect.element(option).toBeVisible();
  (option.element() as HTMLElement).click();
  settle();
  expect(form.getSelAccount()!.control.value).toBe('954367 - Parcel ND');
  const { DISPLAY, FREIGHT_CODE, FREIGHT_ACCOUNT } = FREIGHT_INFO;
  // The code joins the way and the carrier: 'ND' and 'PRCL' make 'ND_PRCL'.
  expect([DISPLAY, FREIGHT_CODE, FREIGHT_ACCOUNT]).toEqual(['954367 - Parcel ND', 'ND_PRCL', number]);
});

// The price is a part of the code, so the same delivery at 79.00 and at 85.00 are two different
// codes. One that was kept from before doesn't count as a choice; the form asks for a delivery
// until one is chosen again.
test('nothing goes by a delivery that is no longer offered at its price', () => {
  const freight = FreightInfo.read({ FREIGHT_CODE: 'AF_UPSN_79.00' });
  const form = mount(FreightAccount, { value: freight });
  expect(form.validate().required).toEqual(['Shipping Method']);
  freight.DEFAULT_CODE = 'AF_UPSN_85.00';
  expect(form.validate().valid).toBe(true);
});

// Goes through three attempts. The first finds a cart that has changed and only shows the new
// total. The second gets no answer. The third asks for the same order once more, without telling
// the server of what was added in between, so that it can't become a second order.
test('an order that may have been placed is placed once, and what was added since stays in the cart', async () => {
  const orderData = await signedIn(branch);
  const add = (itemNo: string) => order.addToCart(Product.read({ itemNo, unitPrice: 2 }), { silent: true });
  await add('1');
  await synchronizeCart();
  await add('1');
  await placeOrder(false);
  // The first entry is the synchronization above. Everything after it comes from placeOrder, which
  // saves the cart and the steps again but doesn't complete the order.
  expect(sent.slice(1)).toEqual([
    'SynchronizeShoppingCart',
    'UpdateShippingAndOrderFields',
    'UpdateOrderFields',
    'UpdateBillingAndOrderFields',
  ]);
  // Two pieces at 2 each: 4 + 9.98 + 1,234.50 = 1,248.48.
  expect(notices.shown.at(-1)).toContain('The new total is $1,248.48');

  sent = [];
  complete = () => {
    throw new TypeError('No answer');
  };
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('may have been placed');
  await add('2');
  complete = () => ({ ocn: '900001' });
  await placeOrder(false);
  // No cart is sent between the two, although item 2 was added: the server still has the order as
  // it was first sent.
  expect(sent).toEqual(['CompleteOrder', 'CompleteOrder']);
  expect(notices.shown.at(-2)).toContain('may have been placed already, as you first sent it');
  // Only what was in the order as it was sent leaves the cart.
  expect(order.cartItems.allRows.map(({ itemNo }) => itemNo)).toEqual(['2']);
  // A placed order gives way to a new record without a number.
  expect([orderData === order.forCustomers.orderData, order.forCustomers.orderData.OCN]).toEqual([false, '']);
});

// The cart is emptied without a word to the server, which still holds one item. Placing must stop
// before any request is sent.
test('whoever has emptied the cart in another tab reads so when they order it', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  order.forCustomers.cartItems.removeAll();
  sent = [];
  await placeOrder(false);
  expect([sent, notices.shown.at(-1)]).toEqual([[], expect.stringContaining('no longer any items')]);
});

test('whoever has added to the cart in another tab, and begun to check out there, reads the new total', async () => {
  const orderData = await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  await order.addToCart(Product.read({ itemNo: '2', unitPrice: 2 }), { silent: true });
  // Another tab has told the server of the larger cart, so the cart and SENT_ITEMS agree again.
  // That alone mustn't count as consent: this page has shown the total without item 2. The new one
  // is 2 + 9.98 + 1,234.50 = 1,246.48, as item 1 has no price here.
  orderData.SENT_ITEMS = itemsInCart();
  await placeOrder(false);
  expect([sent.includes('CompleteOrder'), notices.shown.at(-1)]).toEqual([
    false,
    expect.stringContaining('The new total is $1,246.48'),
  ]);
});

// The first attempt fails before its new total could be shown. The second one finds the cart
// already known to the server, through the other tab, and still has to show the total before it
// completes anything.
test('whoever had no answer with the new total reads it before they order, also where another tab has had one', async () => {
  const orderData = await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  await order.addToCart(Product.read({ itemNo: '2', unitPrice: 2 }), { silent: true });
  saveOptions = () => {
    throw new TypeError('No answer');
  };
  await placeOrder(false);
  saveOptions = costs;
  orderData.SENT_ITEMS = itemsInCart();
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('The new total is $1,246.48');
  expect(sent).not.toContain('CompleteOrder');
});

// The page and the server disagree on the freight for a while: the order says 85, but the reply to
// the last attempt is 9.98 again. A total that differs from the one last seen is shown first, 2 +
// 9.98 + 1,234.50 = 1,246.48, and only the next attempt places the order.
test('whoever has chosen a faster delivery in another tab reads what the order costs before they place it', async () => {
  const orderData = await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1', unitPrice: 2 }), { silent: true });
  await synchronizeCart();
  await saveStep('shipping');
  // Another tab has changed the freight in the shared order.
  orderData.FREIGHT = 85;
  // The server still has it for the other delivery.
  savePayment = () => ({ ...costs(), totalFrt: '$85.00' });
  await saveStep('payment');
  savePayment = costs;
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('The new total is $1,246.48');
  expect(sent).not.toContain('CompleteOrder');
  await placeOrder(false);
  expect(sent).toContain('CompleteOrder');
});

test('whoever has chosen another delivery in another tab, which has no answer yet, reads what their own one costs', async () => {
  const orderData = await signedIn(branch);
  await order.addToCart(new Product({ itemNo: '1', qty: 3 }), { silent: true });
  await synchronizeCart();
  await saveStep('info');
  await saveStep('shipping');
  // The server has the last one of which it was told.
  let isNextDay = true;
  const costsNow = () => ({ ...costs(), totalFrt: isNextDay ? '$85.00' : '$9.98' });
  savePayment = costsNow;
  saveOptions = () => {
    isNextDay = false;
    return costsNow();
  };
  // The reply to the payment first tells of 85.00, which isn't the freight of this page's
  // delivery. The step has to save the options again, after which the freight is 9.98.
  expect((await saveStep('payment')).success).toBe(true);
  expect(orderData.FREIGHT).toBe(9.98);
});

test('an order is paid as it was chosen on its page, also where another tab chooses a card', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  // A browser doesn't send the storage event to the tab that wrote the value, so the test writes
  // as another tab would and sends the event itself.
  const chooseElsewhere = (USE_TORVEK_ACCOUNT: boolean) => {
    const kept = { ...JSON.parse(localStorage.getItem('orderData') ?? '{}'), USE_TORVEK_ACCOUNT };
    localStorage.setItem('orderData', JSON.stringify(kept));
    window.dispatchEvent(new StorageEvent('storage', { key: 'orderData' }));
  };
  await isReady(false);
  const { orderData } = order.forCustomers;
  await Promise.resolve();
  chooseElsewhere(false);
  // The checkout has been filled in on this page, so the choice made elsewhere isn't taken over.
  expect(orderData.USE_TORVEK_ACCOUNT).toBe(true);
  // Nobody fills it in here any longer.
  orderData.ADDRESSES = null;
  // Without the customer's lists, the page no longer counts as one where the order is being filled
  // in, and it follows the other tab.
  chooseElsewhere(false);
  expect(orderData.USE_TORVEK_ACCOUNT).toBe(false);
});

// The new cart equals the one that was ordered without an answer. Since the customer emptied the
// cart in between, it counts as another order: the server hears of it anew, and the notice names
// the number of the first one.
test('whoever empties the cart after an order without an answer gets another one of the same', async () => {
  await signedIn(branch);
  const add = () => order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await add();
  await isReady(false);
  complete = () => {
    throw new TypeError('No answer');
  };
  await placeOrder(false);
  order.forCustomers.cartItems.removeAll();
  await add();
  sent = [];
  await isReady(false);
  expect(sent).toContain('SynchronizeShoppingCart');
  expect(notices.shown.at(-1)).toMatch(/may have been placed before.*900001$/s);
});

test('whoever loads the page anew while they wait for the answer to their order reads once a day that it may have been placed', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await isReady(false);
  // Puts the order in the state it has while an answer is awaited, with a number of its own, so
  // that the notice can be told from others.
  order.forCustomers.orderData.set({ OCN: '900009', UNANSWERED: 'orderOrder' });
  const before = notices.shown.length;
  const mayBePlaced = expect.stringMatching(/may have been placed.*900009/s);
  await isReady(false);
  await isReady(false);
  expect(notices.shown.slice(before)).toEqual([mayBePlaced]);
  // The next day the warning comes once more; two checks on the same day gave only one.
  vi.setSystemTime(addDays(today(), 1));
  onTestFinished(() => void vi.useRealTimers());
  await isReady(false);
  expect(notices.shown.slice(before)).toEqual([mayBePlaced, mayBePlaced]);
});

test('what was added after another tab had placed the same order stays when this one hears of it', async () => {
  await signedIn(branch);
  const add = () => order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await add();
  await synchronizeCart();
  // While the request is on its way, another tab empties the storage, which closes the order here,
  // and the customer adds the same item again. The late answer must not clear that new cart.
  complete = async () => {
    localStorage.clear();
    window.dispatchEvent(new StorageEvent('storage', { key: 'orderData-userId' }));
    await add();
    return { ocn: '900001' };
  };
  await placeOrder(false);
  expect([order.itemCount, notices.shown.at(-1)]).toEqual([1, expect.stringContaining('has been submitted')]);
});

// During the question, the storage is emptied as by a tab that has placed the order. The answer
// yes was meant for an order that no longer exists here, so it must not place whatever is there
// now.
test('whoever is asked whether to try again doesn’t place what another tab has begun since it placed the order', async () => {
  const orderData = await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  orderData.UNANSWERED = 'orderOrder';
  const asked = vi.spyOn(notice, 'confirm').mockImplementationOnce(async () => {
    localStorage.clear();
    window.dispatchEvent(new StorageEvent('storage', { key: 'orderData-userId' }));
    return true;
  });
  await placeOrder(false);
  expect(asked).toHaveBeenCalledOnce();
  expect(sent).not.toContain('CompleteOrder');
});

// By the time the answer comes, the shared order says that the server knows both items and that
// nothing is unanswered. What leaves the cart must follow from what was sent with this quote, item
// 1, and not from SENT_ITEMS.
test('what was added while a quote was placed stays, also where another tab has begun to order it', async () => {
  const orderData = await signedIn(branch);
  const add = (itemNo: string) => order.addToCart(Product.read({ itemNo }), { silent: true });
  await add('1');
  await synchronizeCart();
  complete = async () => {
    await add('2');
    orderData.set({ SENT_ITEMS: itemsInCart(), UNANSWERED: '' });
    return { ocn: '900001' };
  };
  await placeOrder(true);
  expect(order.cartItems.allRows.map(({ itemNo }) => itemNo)).toEqual(['2']);
});

// Changing the account ends the open wizard and the address window, and the next checkout begins
// with an empty form. One thing is carried over from the old order: the warning that 900001 may
// have been placed.
test('what was filled in for one account is no longer there for another', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await isReady(false);
  const wizard = mount(CheckoutWizard);
  order.forCustomers.orderData.set({ PO_NUMBER: '7', UNANSWERED: 'orderOrder' });
  settle();
  // Created but not part of the wizard, so its end has to come from the change of account itself.
  const addresses = create(AddressManager, { order: order.forCustomers.orderData });
  addresses.show();
  expect(wizard.isEnded).toBe(false);
  user.renewUserData(recordOf({ ...branch, customerNum: '200' })!);
  await expect.poll(() => [wizard.isEnded, addresses.isEnded]).toEqual([true, true]);
  await isReady(false);
  expect(notices.shown.at(-1)).toMatch(/may have been placed before.*900001$/s);
  const { CUSTOMER_NO, PO_NUMBER, UNANSWERED } = order.forCustomers.orderData;
  // The new order has nothing unanswered of its own; only the warning told of the earlier one.
  expect([CUSTOMER_NO, PO_NUMBER, UNANSWERED]).toEqual(['200', '', '']);

  // Left by two carts that were joined, of which one may be a quote.
  order.forCustomers.clearOrder({ OCN: '900001, 900002', UNANSWERED: 'orderOrder' });
  // The two numbers are joined as leftOf joins them. The notice then has to speak of several, and
  // of orders or quotes, since UNANSWERED holds the kind of the first one alone.
  await isReady(false);
  expect(notices.shown.at(-1)).toMatch(/orders or quotes may have been placed before.*900001, 900002$/s);
});

test('an order that isn’t placed is no longer there for the account that was chosen meanwhile', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await isReady(false);
  // Fills in what the first step requires, so that the wizard can go as far as the review.
  order.forCustomers.orderData.set(firstStep);
  const wizard = mount(CheckoutWizard);
  await wizard.activate(wizard.getReviewPage()!);
  // The account changes while the order is on its way, and the server then refuses it. The wizard
  // must not stay open with a form for account 100 while the customer acts for 200.
  complete = () => {
    user.renewUserData(recordOf({ ...branch, customerNum: '200' })!);
    return { success: false, errors: { reason: 'The payment card was declined.' } };
  };
  await wizard.nextStep();
  await expect.poll(() => wizard.isEnded).toBe(true);
});

// The change has begun in another tab but isn't complete when placeOrder is called. It has to wait
// for the promise in session.changing and then see that the order belongs to somebody else. One
// round changes the account, the other signs a guest in.
test('nothing is placed for the account that another tab is choosing, nor a guest’s order for whoever signs in there', async () => {
  const other = recordOf({ ...branch, customerNum: '200' })!;
  for (const [before, change] of [
    [branch, () => user.renewUserData(other)],
    [{ type: 'GUEST' }, () => user.setUserData(other)],
  ] as const) {
    await signedIn(before);
    await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
    await isReady(false);
    // Clears itself before the change takes effect, so that whoever waits finds a session that is
    // no longer changing.
    session.changing = Promise.resolve().then(() => {
      session.changing = null;
      change();
    });
    await placeOrder(false);
  }
  expect(sent).not.toContain('CompleteOrder');
});

test.each([
  ['order', () => placeOrder(false)],
  ['step', () => saveStep('shipping')],
])(
  'the %s of an account that couldn’t be taken back after a new sign-in isn’t sent for the usual one',
  async (_what, send) => {
    await signedIn(branch);
    await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
    await synchronizeCart();
    sent = [];
    // The reply comes with a new session and another account. After a new session the request
    // would usually be sent again, but here it would then go to account 200, so it must remain the
    // only one.
    complete = saveOptions = () => {
      session.number++;
      user.renewUserData(recordOf({ ...branch, customerNum: '200' })!);
      return { success: false, errors: { reason: 'The session has ended.' } };
    };
    await send();
    expect(sent).toHaveLength(1);
  },
);

// A change from no account number to 200 makes the prices in the cart unfit. As long as the new
// ones can't be had, the checkout doesn't begin and the cart isn't sent.
test('nobody orders at the price of another account', async () => {
  // Not every customer has an account number yet.
  await signedIn({ ...branch, customerNum: '' });
  await order.addToCart(Product.read({ itemNo: '1', unitPrice: 9, customerStockNo: 'A-7' }), {
    silent: true,
  });
  await isReady(false);
  // The prices belong to the account for which they were read, so nothing has to be asked yet.
  expect(sent).not.toContain('ProductDetail');
  user.renewUserData(recordOf({ ...branch, customerNum: '200' })!);
  sent = [];
  product = () => new TypeError('No answer');
  expect(await isReady(false)).toBe(false);
  expect([sent, notices.shown.length]).toEqual([['ProductDetail'], 1]);
  product = () => ({ itemList: [{ itemNo: '1', unitPrice: 7 }] });
  expect(await isReady(false)).toBe(true);
  const [line] = JSON.parse(order.forCustomers.orderData.SENT_ITEMS);
  // The price is the new one, and the stock number 'A-7' is gone, as it belonged to the customer
  // before.
  expect(line).toMatchObject({ unit_price: 7, cust_stock_no: '' });
});

test('what has lain in the cart since another day is ordered at what it costs by now', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1', unitPrice: 9 }), { silent: true });
  const [line] = order.forCustomers.cartItems.allRows;
  // Makes the price one day old without moving the clock.
  line!.pricedOn = addDays(today(), -1);
  product = () => ({ itemList: [{ itemNo: '1', unitPrice: 10 }] });
  // The first check asks for the price and marks it as today's, so the second one has no reason to
  // ask again.
  for (const _ of ['first', 'again']) expect(await isReady(false)).toBe(true);
  expect(order.cartTotal.subtotal).toBe(10);
  expect(sent.filter((name) => name === 'ProductDetail')).toHaveLength(1);
});

// Here the line is new in the cart, but its price was read the day before. The age has to come
// from the product as it was seen, not from the time at which it was added.
test('what somebody puts into the cart from a page of another day is ordered at what it costs by now', async () => {
  await signedIn(branch);
  const seen = Product.read({ itemNo: '1', unitPrice: 9 });
  vi.setSystemTime(addDays(today(), 1));
  onTestFinished(() => void vi.useRealTimers());
  await order.addToCart(seen, { silent: true });
  product = () => ({ itemList: [{ itemNo: '1', unitPrice: 10 }] });
  expect(await isReady(false)).toBe(true);
  expect(order.cartTotal.subtotal).toBe(10);
});

// The fifty items are asked about in groups of 24, 24 and 2. Each group has to show its prices as
// soon as it is answered, while the checkout waits for the last one.
test('the first prices of a long cart come before the rest, for which the order waits', async () => {
  await signedIn(branch);
  const products = Array.from({ length: 50 }, (_, at) => Product.read({ itemNo: `${at + 1}`, unitPrice: 9 }));
  order.forCustomers.cartItems.addProducts(products);
  const answers: (() => void)[] = [];
  // The reply is held back until the test calls the function that is put into `answers`.
  product = () =>
    new Promise((answer) => answers.push(() => answer({ itemList: [{ itemNo: '1', unitPrice: 7 }] })));
  user.renewUserData(recordOf({ ...branch, customerNum: '200' })!);
  mount(CustomerCartPage);
  let isChecked = false;
  const ready = isReady(false).then((answer) => (isChecked = answer));
  // Waits until this many requests were made in all and answers them. Those answered before are
  // called again, which does nothing to a settled promise. The result tells whether the checkout
  // was let through by then.
  const pricesFrom = async (asked: number) => {
    await expect.poll(() => answers.length).toBe(asked);
    for (const answer of answers) answer();
    await expect.poll(() => page.getByText('$7.00').elements().length).toBeGreaterThanOrEqual(asked);
    return isChecked;
  };
  // After 24 and after 48 answers there are still items without a new price, so isReady may not
  // have answered yet.
  expect([await pricesFrom(24), await pricesFrom(48)]).toEqual([false, false]);
  await pricesFrom(50);
  expect(await ready).toBe(true);
  expect(sent.filter((name) => name === 'ProductDetail')).toHaveLength(50);
});

// Two tabs with the same cart would otherwise both tell the customer. The hidden page keeps silent
// when the account changes and speaks only once it is shown.
test('a cart behind another tab leaves it to that one to say that it was filled for another account', async () => {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1', unitPrice: 9 }), { silent: true });
  mount(CustomerCartPage);
  user.renewUserData(recordOf({ ...branch, customerNum: '200' })!);
  // Nothing tells that a notice will not come, so the test gives it a tenth of a second.
  await new Promise((seen) => setTimeout(seen, 100));
  expect(notices.shown).toEqual([]);
  hidden.mockReturnValue(false);
  document.dispatchEvent(new Event('visibilitychange'));
  expect(notices.shown).toEqual([expect.stringContaining('ordering for account 200 now')]);
});

test('whoever comes back to a cart before it follows another tab to its account reads of no other one', async () => {
  await signedIn(branch);
  // The item has its price for account 200, which another tab has chosen, while this page still
  // acts for 100.
  const product = Object.assign(Product.read({ itemNo: '1', unitPrice: 9 }), { account: 'TX13 200' });
  await order.addToCart(product, { silent: true });
  // As long as there is news from another tab to follow, the difference between the two accounts
  // is only a delay and no reason for a notice.
  vi.spyOn(tabs, 'hasNews', 'get').mockReturnValue(true);
  mount(CustomerCartPage);
  await new Promise((seen) => setTimeout(seen, 100));
  expect(notices.shown).toEqual([]);
});

test('whoever may not order what a guest has left in the cart is led on', async () => {
  // Matches whole names only and gives the buttons in the order in which they stand on the page.
  const buttons = () => page.getByRole('button', { name: /^(Quote|Order|Continue Shopping)$/ }).elements();
  await signedIn({ ...branch, allowOrder: 'Y' });
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  mount(CustomerCartPage);
  expect(buttons().map((each) => each.textContent!.trim())).toEqual(['Quote', 'Order']);
  user.renewUserData(recordOf({ ...branch, allowOrder: 'N' })!);
  settle();
  expect(buttons().map((each) => each.textContent!.trim())).toEqual(['Continue Shopping']);
  current.currentMode = MODE.OFFLINE;
  // The mode belongs to the session that all tests share, so it has to be set back even if the
  // check fails.
  onTestFinished(() => void (current.currentMode = MODE.ONLINE));
  await expect.element(page.getByRole('button', { name: 'Continue Shopping' })).toBeDisabled();
});

// The refusal comes with the first request of the checkout. Its reason must reach the customer
// word for word, since only it tells them what to change in the cart.
test('whoever begins to check out reads why something in the cart cannot be ordered', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  const reason = 'Item 1 is sold in multiples of 10.';
  hearCart = () => ({ success: false, errors: { reason } });
  expect(await isReady(false)).toBe(false);
  expect(notices.shown.at(-1)).toContain(reason);
});

// The answers are a lost connection, a 429 from a gateway and a success. The 429 says nothing
// about the first attempt, so the order must stay unanswered, and all three attempts ask for the
// same one without sending the cart again.
test('an order without an answer stays the same one where a gateway turns the next try away', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  sent = [];
  for (const answer of [new Error('lost'), new Response('Busy', { status: 429 }), { ocn: '900001' }]) {
    complete = () => answer;
    await placeOrder(false);
  }
  expect(sent).toEqual(['CompleteOrder', 'CompleteOrder', 'CompleteOrder']);
  expect(notices.shown.at(-1)).toContain('has been submitted');
});

// The refusal is about the second request only. It doesn't prove that the first one failed, so the
// notice gives the reason and the number under which the order may exist.
test('whoever had no answer to their order is warned where the server refuses the next try', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  for (const answer of [new Error('lost'), { success: false, errors: { reason: 'Please try later.' } }]) {
    complete = () => answer;
    await placeOrder(false);
  }
  expect(notices.shown.at(-1)).toMatch(/Please try later\..*may have been placed before.*900001$/s);
});

test('whoever had no answer to their order, nor then to a quote of it, is warned before they order again', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await isReady(false);
  // From here on neither the order nor the cart of the quote gets an answer. The failed quote must
  // not wipe out what is known of the unanswered order.
  complete = hearCart = () => new Error('lost');
  await placeOrder(false);
  expect(await isReady(true)).toBe(false);
  hearCart = () => ({ ocn: '900002' });
  expect(await isReady(false)).toBe(true);
  // The server has given a new number by now, 900002, but the warning has to name the one that may
  // have been placed.
  expect(notices.shown.at(-1)).toMatch(/may have been placed before.*900001$/s);
});

test('whoever chose another delivery for an order that was not placed after all sees first what it costs', async () => {
  const orderData = await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  complete = () => new Error('lost');
  await placeOrder(false);
  // Changed while the order is unanswered. The second attempt still asks for the order as it was
  // sent, and the refusal leaves the new choice unknown to the server. The third must therefore
  // save it and show the total rather than place the order.
  orderData.FREIGHT_INFO.DEFAULT_CODE = 'AF_UPSN_29.98';
  complete = () => ({ success: false, errors: { reason: 'Please try later.' } });
  await placeOrder(false);
  sent = [];
  await placeOrder(false);
  expect(sent).not.toContain('CompleteOrder');
  expect(notices.shown.at(-1)).toContain('The new total is');
});

// The cart and the step fail in the same way and tell the same thing: nothing was placed yet, so
// trying again is harmless and no warning about an order is needed.
test('whoever gets no answer before they place their order reads that they can try again', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  hearCart = saveOptions = () => new Error('lost');
  await isReady(false);
  await saveStep('shipping');
  const told = expect.stringContaining('The request timed out. Please try again later.');
  expect(notices.shown).toEqual([told, told]);
});

const add = (itemNo: string) => order.addToCart(Product.read({ itemNo, unitPrice: 2 }), { silent: true });

/** The server has yet to hear of a first cart: what it holds, and what was ordered of it. */
async function afterLateCart() {
  await signedIn(branch);
  // `late` is the cart that got no answer, `held` the one the server has now, and `ordered` the
  // one it had when the order was completed.
  const server = { late: '', held: '', ordered: '' };
  fakeServer(({ name, fields }) => {
    // Until `late` is set, a cart gets no answer and isn't taken over. Tests later copy `late` to
    // `held`, as if it had arrived after all the newer ones.
    if (name.endsWith('Cart') && !server.late) return new Error('late');
    if (name.endsWith('Cart')) server.held = fields.items!;
    if (name.endsWith('CompleteOrder')) server.ordered = server.held;
    return costs();
  });
  await add('1');
  await synchronizeCart();
  server.late = itemsInCart();
  return server;
}

/** The page as it begins again: it remembers nothing. */
const loadedAnew = './place-order?anew';
const placing = { synchronizeCart, saveStep, placeOrder };

// An address with another query string makes the browser load the module a second time with fresh
// variables. What the first copy remembered is gone then, as after a reload, and only what the
// order itself keeps can help.
test.each([
  ['', async () => placing],
  [', and they have loaded the page anew', () => import(/* @vite-ignore */ loadedAnew)],
])(
  'a customer gets what they order, also where an earlier cart comes to the server only after it%s',
  async (_, go) => {
    const server = await afterLateCart();
    // The checkout hadn't come so far that it was somebody's.
    order.forCustomers.clearOrder(leftOf([order.forCustomers.orderData]));
    const here = (await go()) as typeof placing;
    await add('2');
    const wanted = itemsInCart();
    await here.synchronizeCart();
    for (const step of ['info', 'shipping', 'payment'] as const) await here.saveStep(step);
    // The old cart arrives after the steps were saved and replaces the new one at the server.
    // placeOrder has to make sure that the cart that is ordered is the one with both items.
    server.held = server.late;
    await here.placeOrder(false);
    expect(server.ordered).toBe(wanted);
  },
);

// The late cart belongs to an order that is already over, either placed or cleared. The record
// that follows it must still know of that cart, or item 1 would be ordered again in place of item
// 2.
test.each([
  ['placed', () => placeOrder(false)],
  ['cleared', () => order.closeOrder()],
])('a customer gets what they order next, also where a cart that was %s comes once more', async (_, end) => {
  const server = await afterLateCart();
  recordedNotices();
  const checkOut = async () => {
    await synchronizeCart();
    for (const step of ['info', 'shipping', 'payment'] as const) await saveStep(step);
  };
  await checkOut();
  await end();
  await add('2');
  const wanted = itemsInCart();
  await checkOut();
  server.held = server.late;
  await placeOrder(false);
  expect(server.ordered).toBe(wanted);
});

// A refusal is an answer, so the order isn't taken for one that may be placed, and its item stays
// in the cart. The next attempt is then an ordinary one and notices that the cart has grown.
test('what the server refuses was not placed, and costs something else once the cart has changed', async () => {
  const orderData = await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  complete = () => ({ success: false, errors: { reason: 'The payment card was declined.' } });
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('The payment card was declined.');
  expect([orderData.mayBePlaced(false), order.itemCount]).toEqual([false, 1]);
  await order.addToCart(Product.read({ itemNo: '2' }), { silent: true });
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('The new total is');
});

// Three attempts on the next day: the first gets the new price but no answer about the delivery,
// the second shows the total, and the third places the order. The failure in between must not make
// the second one believe that the total was already seen.
test('whoever places their order on another day sees first what it costs by then, and when it can arrive', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1', unitPrice: 9 }), { silent: true });
  await synchronizeCart();
  vi.setSystemTime(addDays(today(), 1));
  onTestFinished(() => void vi.useRealTimers());
  product = () => ({ itemList: [{ itemNo: '1', unitPrice: 10 }] });
  saveOptions = () => new Error('lost');
  await placeOrder(false);
  saveOptions = costs;
  // Also where what it costs didn't come the first time.
  await placeOrder(false);
  expect(order.cartTotal.subtotal).toBe(10);
  // The options are saved again because the days on which something can arrive depend on the day
  // of the order.
  expect(sent).toContain('UpdateOrderFields');
  expect(sent).not.toContain('CompleteOrder');
  await placeOrder(false);
  expect(notices.shown).toEqual([
    expect.stringContaining('The request timed out'),
    expect.stringContaining('The new total is'),
    expect.stringContaining('has been submitted'),
  ]);
});

test('whoever had to sign in again on another day sees on the next step what the order costs by now', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1', unitPrice: 9 }), { silent: true });
  await synchronizeCart();
  vi.setSystemTime(addDays(today(), 1));
  onTestFinished(() => void vi.useRealTimers());
  session.number++;
  product = () => ({ itemList: [{ itemNo: '1', unitPrice: 10 }] });
  // Refuses once and then puts the usual reply in its own place. The new session number tells the
  // page why, so the step begins the checkout anew and still succeeds within one call.
  saveOptions = () => {
    saveOptions = costs;
    return { success: false, errors: { reason: 'The checkout has not begun.' } };
  };
  expect(await saveStep('shipping')).toMatchObject({ success: true });
  expect(order.cartTotal.subtotal).toBe(10);
});

test('whoever had to sign in again on another day while they placed their order sees first what it costs by now', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1', unitPrice: 9 }), { silent: true });
  await synchronizeCart();
  onTestFinished(() => void vi.useRealTimers());
  product = () => ({ itemList: [{ itemNo: '1', unitPrice: 10 }] });
  // Both the day and the session change while the request is on its way. The page may not simply
  // repeat the order in the new session, as the price of 9 that the customer saw has become 10.
  complete = () => {
    vi.setSystemTime(addDays(today(), 1));
    session.number++;
    complete = () => ({ ocn: '900002' });
    return { success: false, errors: { reason: 'The checkout has not begun.' } };
  };
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('The new total is');
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('has been submitted');
});

test('nobody pays with a card that has expired while they looked at their order', async () => {
  await signedIn(webStore);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await isReady(false);
  const { orderData } = order.forCustomers;
  orderData.set({ ...firstStep, BILLING_USE_SHIPPING: true });
  orderData.PAYMENT_CARD.CVV = '123';
  const wizard = mount(CheckoutWizard);
  await wizard.activate(wizard.getReviewPage()!);
  // The first of June 2090, as months count from zero; the card was valid until the end of May.
  vi.setSystemTime(new Date(2090, 5, 1));
  onTestFinished(() => void vi.useRealTimers());
  await wizard.nextStep();
  // The customer is led back to the payment, where they can choose another card, and the order
  // isn't sent.
  expect(wizard.activeItem).toBe(wizard.getPaymentInfoPage());
  expect(notices.shown).toEqual(['Error: This card has expired']);
  expect(sent).not.toContain('CompleteOrder');
});

// The day that was chosen is today, on which nothing can arrive any more. Placing leads back to
// the delivery options each time until a later day is set.
test('nothing is ordered for a day that has come since it was chosen', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await isReady(false);
  const { orderData } = order.forCustomers;
  orderData.set(firstStep);
  const { FREIGHT_INFO } = orderData;
  orderData.FREIGHT_ACCOUNTS = new FreightAccounts({
    data: [{ DEF_CONSIGNEE: '954367' }],
    source: undefined,
  });
  const account = { USE_ACCOUNT: true, ACCOUNT_TYPE: 'OTHER', OTHER_ACCOUNT_NO: '954367', OTHER_CODE: '_' };
  FREIGHT_INFO.set({ ...account, OTHER_DEL_DATE: today() });
  const wizard = mount(CheckoutWizard);
  // Gives two answers: whether the wizard went back to the delivery options, and whether the order
  // was sent.
  const place = async () => {
    await wizard.activate(wizard.getReviewPage()!);
    await wizard.nextStep();
    return [wizard.activeItem === wizard.getShippingOptionsPage(), sent.includes('CompleteOrder')];
  };
  expect(await place()).toEqual([true, false]);
  expect(notices.shown.at(-1)).toContain('can no longer arrive');
  // Also when they go back without another one.
  expect(await place()).toEqual([true, false]);
  FREIGHT_INFO.OTHER_DEL_DATE = addDays(today(), 1);
  expect(await place()).toEqual([false, true]);
});

// First the answer is lost, then one piece is added, and then the session ends. The next attempt
// only warns, as the first order may exist. After that the larger cart counts as a new order,
// whose total is shown first: 2 * 2 + 9.98 + 1,234.50 = 1,248.48.
test('whoever has added to an order that the server has forgotten reads what it costs before they place it', async () => {
  await signedIn(branch);
  const add = () => order.addToCart(Product.read({ itemNo: '1', unitPrice: 2 }), { silent: true });
  await add();
  await synchronizeCart();
  complete = () => {
    throw new TypeError('No answer');
  };
  await placeOrder(false);
  await add();
  session.number++;
  complete = () => ({ success: false, errors: { reason: 'The checkout has not begun.' } });
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('may have been placed before');
  sent = [];
  await placeOrder(false);
  expect([sent.includes('CompleteOrder'), notices.shown.at(-1)]).toEqual([
    false,
    expect.stringContaining('The new total is $1,248.48'),
  ]);
});

test('whoever had to sign in again goes on, and is warned where an order may have been placed before', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  // Begins a new session in which the server knows no cart. It refuses to complete an order until
  // the cart has been sent to it again.
  const forgets = () => {
    session.number++;
    sent = [];
    // Until the server hears of the cart again.
    complete = () =>
      sent.includes('SynchronizeShoppingCart')
        ? { ocn: '900002' }
        : { success: false, errors: { reason: 'The checkout has not begun.' } };
  };
  complete = () => new Error('lost');
  await placeOrder(false);
  forgets();
  await placeOrder(false);
  // With an unanswered order before it, the new session must not be used to order again without
  // asking.
  expect(notices.shown.at(-1)).toMatch(/may have been placed before.*900001$/s);
  forgets();
  await placeOrder(false);
  // This time nothing is unanswered, or the customer has been warned, so the cart is sent again
  // and the order placed in one go.
  expect(sent).toEqual(['SynchronizeShoppingCart', 'CompleteOrder']);
  expect(notices.shown.at(-1)).toContain('has been submitted');
});

test.each([
  ['order', () => placeOrder(false)],
  ['step', () => saveStep('shipping')],
])('nobody hears of the %s of whoever has left instead of signing in again', async (_what, send) => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  // This reply makes the queue close, as the wait below shows: requests stay until somebody signs
  // in again.
  const isLost = () => ({ success: false, errors: { reason_code: 90001 } });
  [complete, saveOptions, sent] = [isLost, isLost, []];
  const done = send();
  await expect.poll(() => requestQueue.isClosed).toBe(true);
  // The customer leaves instead: the session has nobody in it, and what was waiting is dropped.
  // The pending call has to end quietly, without a second request or a notice.
  Object.assign(session, { number: 2, person: null });
  requestQueue.clear();
  await done;
  expect([sent.length, notices.shown]).toEqual([1, []]);
});

test('what an order costs follows from all that was filled in before its customer had to sign in again', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  await saveStep('info');
  session.number++;
  // A new session knows neither the cart nor the address. The refused step therefore sends both
  // before it is repeated, since freight and tax depend on where the goods go.
  const again = ['UpdateOrderFields', 'SynchronizeShoppingCart', 'UpdateShippingAndOrderFields'];
  const knowsAddress = () => sent.includes('UpdateShippingAndOrderFields');
  const refusal = { success: false, errors: { reason: 'The checkout has not begun.' } };
  // In the first round the repeated step gets no answer, in the second it does. The first round
  // must not leave the impression that the server knows the address, so the whole sequence has to
  // come again.
  for (const answer of [() => new Error('lost'), costs]) {
    sent = [];
    saveOptions = () => (knowsAddress() ? answer() : refusal);
    const { success } = await saveStep('shipping');
    expect([success, sent]).toEqual([answer === costs, [...again, 'UpdateOrderFields']]);
  }
});

// The branch has placed the order without the page. The four parts below reach this through a
// step, a return to the cart, a new session at the last step and a changed cart. In each, the
// customer has to read the old number before the cart becomes another order.
test('whoever goes on with an order that the branch has placed reads so before they order the same once more', async () => {
  await signedIn(branch);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await isReady(false);
  placed = [{ ocn: '900001' }];
  hearCart = () => ({ ...costs(), ocn: '900002' });
  const refusal = { success: false, errors: { reason: 'The order has been placed already.' } };
  // True once a cart was sent after the first attempt to save the options; until then the server
  // refuses, as it still has the placed order.
  const hasBegunAnew = () => sent.lastIndexOf('SynchronizeShoppingCart') > sent.indexOf('UpdateOrderFields');
  saveOptions = () => (hasBegunAnew() ? costs() : refusal);
  const tries = [];
  for (let each = 0; each < 3; each++) tries.push((await saveStep('shipping')).success);
  // The step passes only at the third try, after the customer has read that 900001 was placed.
  expect(tries).toEqual([false, false, true]);
  expect(notices.shown.at(-1)).toContain('900001\nIf you go on, what is in your cart becomes another one.');
  // So does whoever had gone back to the cart.
  placed = [{ ocn: '900002' }];
  hearCart = () => ({ ...costs(), ocn: '900003' });
  expect(await isReady(false)).toBe(false);
  expect(notices.shown.at(-1)).toContain('900002\nIf you go on');
  expect(await isReady(false)).toBe(true);
  // And whoever had to sign in again at the last step.
  placed = [{ ocn: '900003' }];
  hearCart = () => ({ ...costs(), ocn: '900004' });
  sent = [];
  complete = () => {
    session.number++;
    return { success: false, errors: { reason: 'The checkout has not begun.' } };
  };
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('900003\nIf you go on');
  // The lost session alone would lead to a second attempt at once. Since the search finds 900003
  // placed, the order isn't completed again.
  expect(sent.filter((each) => each === 'CompleteOrder')).toHaveLength(1);
  // And whoever has added something there.
  saveOptions = costs;
  placed = [{ ocn: '900004' }];
  hearCart = () => ({ ...costs(), ocn: '900005' });
  await order.addToCart(Product.read({ itemNo: '2' }), { silent: true });
  await placeOrder(false);
  expect(notices.shown.at(-1)).toContain('900004\nIf you go on');
});

// The session number stays the same, so nothing tells the page that the cart is gone. The first
// refusal is passed on, but the next try sends the cart before the step and succeeds.
test('a guest whose cart the server has lost unnoticed gets past the step at the next try', async () => {
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  sent = [];
  const refusal = { success: false, errors: { reason: 'The checkout has not begun.' } };
  // Refuses the step until the cart has been sent in the same session.
  saveOptions = () => (sent.includes('SynchronizeShoppingCart') ? costs() : refusal);
  expect([(await saveStep('shipping')).success, (await saveStep('shipping')).success]).toEqual([false, true]);
});

// Two ways in which the server may word it, both with the same general code and without a new
// session number. Either way it must end with a single cart sent anew and the order placed.
test.each(['For your security, we have timed-out your session', 'The checkout has not begun.'])(
  'an order whose session is lost without a word can still be placed: "%s"',
  async (reason) => {
    await signedIn(branch);
    await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
    await synchronizeCart();
    sent = [];
    complete = () =>
      sent.includes('SynchronizeShoppingCart')
        ? { ocn: '900002' }
        : { success: false, errors: { reason_code: -1, reason } };
    await placeOrder(false);
    // One of the two wordings may need a second press. As the cart is emptied by a placed order, a
    // cart that still has items tells that it wasn't placed yet.
    if (order.itemCount) await placeOrder(false);
    // Questions about the state of the session may come in between and don't belong to the order.
    const steps = sent.filter((name) => name !== 'checkStatus');
    expect(steps).toEqual(['CompleteOrder', 'SynchronizeShoppingCart', 'CompleteOrder']);
    expect(notices.shown.at(-1)).toContain('has been submitted');
  },
);

// The card is stored after the order was placed. Trouble with it, whether a refusal or a 502, must
// not look like a failed order, or people would order again; so the notice about the card says
// that the order stands, and the success is told as well.
test.each([
  ['refused', () => ({ success: false }), /^Error: The order has been submitted, but the payment card/],
  [
    'not answered',
    () => new Response('', { status: 502 }),
    /^No Answer: .* The payment card may have arrived/,
  ],
])('whoever reads that their card is %s knows that the order stands', async (_, reply, told) => {
  const orderData = await signedIn(webStore);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await synchronizeCart();
  orderData.set({ CUSTOMER_NO: '100', SAVE_CARD: true, PAYMENT_CARD: { NUMBER: '4111' } });
  storeCard = reply;
  await placeOrder(false);
  expect(notices.shown).toEqual([expect.stringMatching(told), expect.stringContaining('Success!')]);
});

test('what is kept after an order stays with the account that ordered, also where another tab has chosen another one', async () => {
  await signedIn(webStore);
  await order.addToCart(Product.read({ itemNo: '1' }), { silent: true });
  await isReady(false);
  const PAYMENT_CARD = { NUMBER: '4111' };
  order.forCustomers.orderData.set({ SAVE_CARD: true, SAVE_BILLING_ADDRESS: true, PAYMENT_CARD });
  const server = fakeServer(({ name }: Sent) => {
    const customerFullInfo = { billingAddr1: '2 Other St' };
    // The account changes just as the order is placed. The card and the billing address are kept
    // after that, and both have to go to 100, which ordered.
    if (name.endsWith('CompleteOrder'))
      user.renewUserData(recordOf({ ...webStore, customerNum: '200', customerFullInfo })!);
    return costs();
  });
  await placeOrder(false);
  // The first request is the order itself. Each of the two that follow names the account in a
  // field of its own.
  expect(server.sent.slice(1).map(({ fields }) => fields.CUSTOMER_NO ?? fields.billingCustomerNo)).toEqual([
    '100',
    '100',
  ]);
  // The billing address of the order must not be written over that of account 200, which is the
  // user by now.
  expect(user.customerInfo!.billingAddr1).toBe('2 Other St');
});

test('a copied number is taken as if it had been typed, also from the keyboard of a phone', async () => {
  const form = mount(OrderInfo, { value: new CheckoutOrder() });
  const accountOf = (ACCOUNT_TYPE: string) =>
    mount(FreightAccount, { value: new FreightInfo({ USE_ACCOUNT: true, ACCOUNT_TYPE }) });
  // What separates the parts of a number is dropped when it is pasted: 'PO-4500 123' becomes
  // 'PO4500123'. A text that doesn't amount to one number for the field leaves it empty.
  for (const [field, text, expected] of [
    [form.getTxtPoNumber()!, 'PO-4500 123', 'PO4500123'],
    // Not as one: the customer's other numbers stand beside it in a table.
    [form.getTxtReleaseNumber()!, '4500123\t10', ''],
    [accountOf('FED_EX').getTxtFedExAccount()!, '1234-5678-9', '123456789'],
    // Its first eight characters would be somebody else's.
    [accountOf('UPS').getTxtUpsAccount()!, 'UPS 1A2B3C', ''],
  ] as const) {
    field.focus();
    await paste(text);
    expect(field.getValue()).toBe(expected);
  }
});

// The account has a number before the field is clicked. Typing has to replace it rather than add
// to its end, and the order must follow what is typed.
test.each([
  ['UPS', 'A1B2C3', 'X9Y8Z7'],
  ['FED_EX', '123456789', '987654321'],
] as const)('goods travel on the %s account that was typed last', async (carrier, before, last) => {
  const freight = new FreightInfo({ USE_ACCOUNT: true, ACCOUNT_TYPE: carrier });
  // Makes the name of the member from the carrier, such as UPS_ACCOUNT_NO.
  freight.set({ [`${carrier}_ACCOUNT_NO`]: before });
  mount(FreightAccount, { value: freight });
  await userEvent.click(page.getByRole('textbox', { name: 'Account Number' }));
  await userEvent.keyboard(last);
  expect(freight.FREIGHT_ACCOUNT).toBe(last);
});

test('whoever wants an account sees at once where its password goes', () => {
  const form = mount(CreateAccount);
  // The end of the review, with the button below it.
  form.el.style.cssText = 'height: 100px; overflow: auto';
  form.getChkCreate()!.el.click();
  settle();
  // The form is only 100 pixels high and scrolls, so the new field would lie below the edge unless
  // the form moves to it. Its lower end has to be within the visible part.
  const { bottom } = form.getPassword()!.getInput()!.el.getBoundingClientRect();
  expect(bottom).toBeLessThanOrEqual(form.el.getBoundingClientRect().bottom);
});
