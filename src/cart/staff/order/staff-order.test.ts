/*
 * Builds staff orders from plain data and checks two things: the blocks they send to the server,
 * and what they keep or drop as replies and customers change. An order is read, edited with `set`,
 * and then asked for its `fetch…` blocks, whose content depends on whether it has a number, a
 * customer, a contact and unsaved header fields. Later tests run replies, new customers and
 * reloaded attachment lists through one order in sequence, so there each step relies on the state
 * the previous one left.
 */
import { expect, test } from 'vitest';
import { Customer } from '../../../customers/records/customer';
import { Product } from '../../../products/records/product';
import { lineFor } from '../../customer/cart-item';
import { orderLists } from './order-lists';
import { StaffOrder } from './staff-order';

const profile = { CUSTOMER_NO: '10000100', TQ_LOC: 'TX13', BILL_TO_NO: '100001', CUSTOMER_NAME: 'Lone Star' };
const person = { CONTACT_NAME: 'ANN HALL', CONTACT_INTNET_ID: 'Ann@x.example', CONTACT_PHONE_NO: '555' };
const customer = (contacts: object[] = []) => Customer.read({ profile, contacts });
/**
 * Differs in `BILL_TO_NO` as well as in number. An order treats customers with the same payer and
 * location as one company, so this one counts as a stranger, while a changed `CUSTOMER_NO` alone
 * would not.
 */
const other = Customer.read({ profile: { ...profile, CUSTOMER_NO: '10000200', BILL_TO_NO: '100002' } });

test('an order without a customer and a number asks the server to begin one for nobody', () => {
  const order = StaffOrder.read({ tqLoc: 'TX13', orderSourceCd: '', orderTypeCd: 'U', shipToCustNo: '7' });
  // The passed '7' doesn't show up here: `shipToCustNo` is read from the customer's profile, and
  // there is no customer.
  expect(order).toMatchObject({ customerName: 'No Customer Selected', shipToCustNo: '', isNewOrder: true });
  expect(order.orderSourceCd).toBe('MS');
  expect(order.fetchCustomerInfoData()).toEqual({
    tqLoc: 'TX13',
    customerNo: '99999999',
    billToNo: 'null',
  });
  // Each of these is wrapped so that it yields an empty object while `orderCtlNo` is empty.
  const blocks = [
    order.fetchOrderInfoData(),
    order.fetchMinOrderInfo(),
    order.fetchHeaderInfoData(),
    order.fetchDeleteOrderData(),
    order.fetchCustomerUpdateOrderData('TX13', '1'),
  ];
  expect(blocks).toEqual([{}, {}, {}, {}, {}]);
});

test('an order names its customer and itself in the words of the server', () => {
  const order = StaffOrder.read({ customer: customer(), orderCtlNo: '9000001', custPoNo: 'P1' });
  expect(order.tqLoc).toBe('TX13');
  // Compared as a string, so the order of the keys is checked along with their values.
  expect(JSON.stringify(order.fetchCustomerInfoData())).toBe(
    '{"tqLoc":"TX13","customerNo":"10000100","billToNo":"100001","contactName":"","contactPhone":"",' +
      '"contactEmail":"","contactFax":"","webRegistered":"N","webRegisteredStatus":"","sequenceNo":""}',
  );
  expect(JSON.stringify(order.fetchOrderInfoData())).toBe(
    '{"tqLoc":"TX13","orderCtlNo":"9000001","storeroomNo":"","shipToCustNo":"10000100","orderSourceCd":"MS",' +
      '"dueDate":null,"isSourced":false,"showEDIOrderAck":false,"poNumber":"P1","shipChargesCd":"",' +
      '"shipMethodCd":"","carrierCd":""}',
  );
  // The customer's location only fills in for an empty one; a location set on the order itself
  // wins.
  order.set({ tqLoc: 'TX14' });
  expect(order.tqLoc).toBe('TX14');
});

test('what is typed into the header and not saved goes along with no other change', () => {
  const order = StaffOrder.read({
    customer: customer(),
    orderCtlNo: '9000001',
    custPoNo: 'P1',
    dueDate: '2026-03-07',
  });
  order.set({ custPoNo: 'P', dueDate: null });
  const held = { poNumber: 'P1', dueDate: '2026-03-07' };
  // An edited field is sent with the value from before the edit, so 'P1' goes out although 'P' is
  // on the screen.
  expect(order.fetchOrderInfoData()).toMatchObject(held);
  expect(order.fetchAddItemData(new Product())).toMatchObject({ dueDate: held.dueDate });
  expect(order.fetchCustomerUpdateOrderData('TX13', '1')).toMatchObject({ custPoNo: 'P1' });
  // Only these two send the edited values: the first because `isTyped` leaves out the held ones,
  // the second because it saves the header itself.
  for (const saved of [order.fetchOrderInfoData({ isTyped: true }), order.fetchHeaderInfoData()])
    expect(saved).toMatchObject({ poNumber: 'P', dueDate: null });
});

test('an order sends of an item what its kind has', () => {
  const order = StaffOrder.read({
    customer: customer(),
    custContactName: 'ann hall',
    dueDate: '2026-03-07',
  });
  const product = Product.read({ itemNo: '1', groupSerial: 'Z01000', unitPrice: 4 });
  expect(order.fetchAddItemData(product)).toMatchObject({
    dueDate: '2026-03-07',
    contactName: 'Ann Hall',
    quantity: 1,
    unitPrice: 4,
  });
  // Without a customer the date and contact fields are left out altogether. The round trip through
  // JSON drops keys whose value is undefined, which leaves just the names the server would get.
  const plain = new StaffOrder().fetchAddItemData(Product.read({ itemNo: '1', qty: 3 }));
  expect(Object.keys(JSON.parse(JSON.stringify(plain)))).toEqual(
    'quantity itemNo tqno mfrCtlNo groupSerial mfgPartNo custStockNo description custComment'.split(' '),
  );
});

// `account` is looked at before `orderedFor`, so the second row counts as the customer's own
// although its `orderedFor` names 10000500.
test.each([
  [{}, true],
  [{ account: 'TX13 10000100', orderedFor: 'TX13 10000500' }, true],
  [{ account: 'TX13 10000500' }, false],
  [{ orderedFor: 'TX13 10000500' }, false],
])(
  'whether a product that was found for %j is ordered with what its customer calls it and says of it',
  (found, isTheirs) => {
    const data = { itemNo: '1', customerStockNo: 'CSN 7', custComment: 'Dryer 2' };
    const product = Object.assign(Product.read(data), found);
    const madeToOrder = Object.assign(Product.read({ ...data, groupSerial: 'Z01000' }), found);
    const theirs = { custStockNo: 'CSN 7', custComment: 'Dryer 2' };
    const order = StaffOrder.read({ customer: customer() });
    // Also from a list in which it waits.
    for (const each of [product, madeToOrder, lineFor(product)])
      expect(order.fetchAddItemData(each)).toMatchObject(
        isTheirs ? theirs : { custStockNo: '', custComment: '' },
      );
    // An order that has no customer can't tell that a product is somebody else's, so nothing is
    // blanked.
    expect(new StaffOrder().fetchAddItemData(product)).toMatchObject(theirs);
  },
);

test('an order shows each amount in the chosen currency', () => {
  const order = StaffOrder.read({
    totalFrt: 10,
    exchTotalFrt: 13,
    locationProfile: { FUNCTIONAL_CURRENCY_CODE: 'CAD' },
  });
  expect([order.currencyTotalFrt, order.displayCurrencyCd, order.multipleCurrencies]).toEqual([
    10,
    'USD',
    true,
  ]);
  order.displayCurrencyType = 'F';
  expect([order.currencyTotalFrt, order.displayCurrencyCd]).toEqual([13, 'CAD']);
  // Losing the profile empties the functional currency but leaves the chosen type at 'F', so the
  // amount stays 13 while its code becomes ''.
  order.locationProfile = null;
  expect([order.currencyTotalFrt, order.displayCurrencyCd, order.multipleCurrencies]).toEqual([
    13,
    '',
    false,
  ]);
});

test('an order finds the person whom the server names, and forgets them with their customer', () => {
  const named = { custContactName: 'Ann Hall', custContactEmail: 'ANN@x.example', custContactPhone: '555' };
  const order = StaffOrder.read({ ...named, customer: customer([{ ...person, CONTACT_PHONE_NO: '556' }]) });
  // Name, e-mail and phone must all match; here the phone is 556 instead of 555.
  expect(order.orderContact).toBeNull();
  order.customerContacts!.loadRawData([person], true);
  expect(order.orderContactName).toBe('Ann Hall');

  const chosen = order.customerContacts!.allRows[0]!;
  order.set({ orderContact: chosen, emailToCustomerAddress: 'ann@x.example', faxToCustomerNumber: '1' });
  order.set({ ediAck: true, attachmentToCustomer: true });
  // Answers may name them, but don't tell them.
  order.takeReply({ customer: null, orderContact: null, displayCurrencyType: '' });
  expect(order).toMatchObject({ orderContact: chosen, customerName: 'Lone Star', displayCurrencyType: 'C' });
  order.takeCustomer(customer([person]));
  // The same number and location mean the same customer, even in a newly read record, so the
  // choices stay.
  expect([order.orderContact, order.attachmentToCustomer]).toEqual([chosen, true]);
  order.takeCustomer(
    Customer.read({ profile: { ...profile, CUSTOMER_NO: '10000300', EDI_855_POAK_S: 'Y' } }),
  );
  // This customer is a different one but has the `EDI_855_POAK_S` flag, so the acknowledgement
  // survives; the next customer lacks it.
  expect(order.ediAck).toBe(true);
  order.takeCustomer(other);
  expect(order).toMatchObject({
    orderContact: null,
    emailToCustomerAddress: '',
    faxToCustomerNumber: '',
    attachmentToCustomer: false,
    ediAck: false,
    shipToCustNo: '10000200',
  });
  order.takeReply({ hasFatalHeaderErrors: true, seqNumber: '3', webRegistered: 'Y' });
  // The number is trimmed and differs from the one named so far, so the contact fields are emptied
  // before the reply is merged, and only the name it brings is filled. The error flag falls back
  // to false with each reply that doesn't set it.
  order.takeReply({ shipToCustNo: '10000200 ', custContactName: 'Bo Reed' });
  expect(order).toMatchObject({
    custContactName: 'Bo Reed',
    custContactEmail: '',
    custContactPhone: '',
    seqNumber: '',
    webRegistered: false,
    hasFatalHeaderErrors: false,
  });
});

test('an order is saved with its person and the chosen files, where they are wanted', () => {
  const order = StaffOrder.read({ customer: customer([person]), orderCtlNo: '9', tqLoc: 'TX13' });
  expect(Object.keys(order.fetchOrderSaveData())).not.toContain('contactName');
  order.set({ orderContact: order.customerContacts!.allRows[0], emailToCustomerAddress: 'a@x.example' });
  // An address alone isn't enough: the e-mail fields are added only once `emailToCustomer` is on.
  expect(order.fetchOrderSaveData()).not.toHaveProperty('emailAddress');
  order.emailToCustomer = true;
  expect(order.fetchQuoteSaveData()).toMatchObject({
    custContactName: 'Ann Hall',
    contactNumber: '555',
    emailAddress: 'a@x.example',
    emailAttachments: '',
    orderInfo: { orderCtlNo: '9', tqLoc: 'TX13' },
  });
  const files = order.list(orderLists.attachments);
  const [plan, terms] = ['plan', 'terms'].map((USER_FILE) => ({ USER_FILE, FILE_NAME: `/${USER_FILE}` }));
  files.loadRawData([plan!]);
  files.rows[0]!.setAny('SELECTED', true);
  order.attachmentToCustomer = true;
  // Another one has joined it.
  files.loadRawData([terms!, plan!]);
  // The suffix is the file's place in the whole list, not among the chosen ones: plan now comes
  // second, hence 2.
  expect(order.fetchOrderSaveData()).toMatchObject({ emailAttachments: '/plan;Order_Attachment_2' });
  // A phone has dropped the page meanwhile.
  const kept = JSON.stringify(order.getData({ persist: true, serialize: true }));
  const restored = StaffOrder.restore(JSON.parse(kept));
  restored.list(orderLists.attachments).loadRawData([plan!, terms!]);
  // The choice came back with the kept data, while the place is counted anew: plan is first in
  // this list, hence 1.
  expect(restored.fetchOrderSaveData()).toMatchObject({ emailAttachments: '/plan;Order_Attachment_1' });
  const [first, second] = restored.list(orderLists.attachments).rows;
  first!.setAny('SELECTED', false);
  expect(restored.fetchOrderSaveData()).toMatchObject({ emailAttachments: '' });
  // Nobody is told of one that they have removed themselves.
  second!.setAny('SELECTED', true);
  restored.list(orderLists.attachments).removeSame(second!);
  expect(restored.chosenFiles).toEqual([]);
  // They go to whichever address of the company; whom the order is given to gets other files.
  order.takeCustomer(Customer.read({ profile: { ...profile, CUSTOMER_NO: '10000101' } }));
  // 10000101 has the same payer and location as 10000100, so the chosen files stay.
  expect(order.fetchOrderSaveData()).toMatchObject({ emailAttachments: '/plan;Order_Attachment_2' });
  order.takeCustomer(other);
  // Giving the order to a stranger turned this off. It is set again because the attachments would
  // be '' without it anyway, and the check would not show that the selection itself was cleared.
  order.attachmentToCustomer = true;
  expect([order.fetchOrderSaveData().emailAttachments, order.chosenFiles]).toEqual(['', []]);
});
