/*
 * Checks what a checkout order sends to the server and what of it survives a restart. The orders
 * are built in memory and their bodies compared, without any request. The helper below sends an
 * order through JSON and back, so a test can compare the same fields before and after. Some tests
 * go on changing one order, so their steps depend on the sequence.
 */
import { expect, test } from 'vitest';
import { StoredCard } from '../../../data/common/payment-card';
import { CheckoutOrder } from './checkout-order';

/** As after a restart: what was stored travels as text. */
const stored = (order: CheckoutOrder) =>
  new CheckoutOrder(JSON.parse(JSON.stringify(order.getData({ persist: true, serialize: true }))));

/**
 * Has neither country nor phone, so the tests show where those come from when the address lacks
 * them.
 */
const mill = { LINE_1: '7 Quarry Lane', CITY: 'Ridgeport', STATE: 'GA', POSTAL_CODE: '30318', FAX: '555' };

test('the bodies of a new order', () => {
  const order = new CheckoutOrder({ CONTACT_NAME: 'Ida Marlowe', CONTACT_PHONE: '5550100' });
  order.SHIPPING_ADDRESS.set(mill);
  // The phone comes from the order's contact and the fax from the address; the country is filled
  // in though nobody set one.
  expect(order.fetchInfoData()).toMatchObject({
    CONTACT_NAME: 'Ida Marlowe',
    SHIPPING_STREET_ADDRESS1: '7 Quarry Lane',
    SHIPPING_COUNTRY: 'United States',
    SHIPPING_PHONE: '5550100',
    SHIPPING_FAX: '555',
  });
  // The shipping phone is worked out anew for each body, so a later change of the contact reaches
  // it.
  order.CONTACT_PHONE = '5550199';
  expect(order.fetchInfoData().SHIPPING_PHONE).toBe('5550199');
  // Compared whole, so an additional field would fail here too.
  expect(order.fetchShippingData()).toEqual({
    FREIGHT: 'MF_UPSG_9.98',
    FREIGHT_ACCOUNT: '',
    REQUESTED_DELIVERY_DATE: null,
    SHIP_INSTRUCTIONS: '',
    SHIP_COMPLETE: 'Y',
  });
  // Billing uses the shipping address at first, which is why GA appears without a billing address.
  expect(order.fetchPaymentData()).toMatchObject({
    CARD_NUMBER: '',
    BILILNG_STATE: 'GA',
    BILLING_COUNTRY: 'US',
  });
  // Two switches at once: the billing address now counts by itself, giving TX, and paying on
  // account drops the card number from the body altogether.
  order.set({ USE_TORVEK_ACCOUNT: true, BILLING_USE_SHIPPING: false });
  order.BILLING_ADDRESS.set({ STATE: 'TX' });
  expect(order.fetchPaymentData()).toMatchObject({ BILILNG_STATE: 'TX' });
  expect(order.fetchPaymentData()).not.toHaveProperty('CARD_NUMBER');
  expect(order.fetchOrderData()).toMatchObject({ BUS_ACTION: 'orderOrder', FREIGHT: 'MF_UPSG_9.98' });
  // For a quote the freight and billing keys have to be absent, not just empty, hence the checks
  // with "in".
  const quote = order.fetchOrderData(true);
  expect([quote.BUS_ACTION, 'FREIGHT' in quote, 'BILLING_CITY' in quote]).toEqual([
    'quoteOrder',
    false,
    false,
  ]);
});

test('a restart keeps what was filled in, but neither card nor shipping address', () => {
  const order = new CheckoutOrder({ CONTACT_NAME: 'Ida Marlowe', SHIP_COMPLETE: false, SAVE_CARD: true });
  order.SHIPPING_ADDRESS.set(mill);
  order.BILLING_ADDRESS.set(mill);
  order.PAYMENT_CARD = StoredCard.read({ CARD_NUMBER: '4111111111111111' });
  order.PAYMENT_CARD.CVV = '123';
  expect(order.PAYMENT_CARD.NUMBER).toBe('4111111111111111');
  // Searches the whole stored text, so a card number or CVV under any key would be found.
  expect(JSON.stringify(order.getData({ persist: true, serialize: true }))).not.toMatch(/4111|123/);
  const again = stored(order);
  // SHIP_COMPLETE keeps its false, but SAVE_CARD falls back from true to false, like the card it
  // belongs to.
  expect([again.CONTACT_NAME, again.SHIP_COMPLETE, again.SAVE_CARD]).toEqual(['Ida Marlowe', false, false]);
  // The street is gone, while the contact name is there again because it comes from the order.
  expect([again.SHIPPING_ADDRESS.LINE_1, again.SHIPPING_ADDRESS.CONTACT_NAME]).toEqual(['', 'Ida Marlowe']);
  expect(again.BILLING_ADDRESS.LINE_1).toBe('7 Quarry Lane');
});

test('the carrier who is chosen says how and when the goods come', () => {
  const order = new CheckoutOrder();
  const { FREIGHT_INFO: freight } = order;
  freight.set({
    EST_GROUND_DELIVERY: 'Thu Mar 14 00:00:00 EST 2030',
    EST_TWO_DAY_DELIVERY: 'Wed Mar 13 00:00:00 EST 2030',
  });
  // Nothing is chosen yet, so the default ground service takes the ground estimate, the 14th.
  expect([freight.DISPLAY, freight.DEL_DATE?.getDate()]).toEqual(['UPS Ground Service', 14]);
  freight.set({
    USE_ACCOUNT: true,
    ACCOUNT_TYPE: 'FED_EX',
    FED_EX_CODE: 'AF_FEXE',
    FED_EX_ACCOUNT_NO: '123456789',
  });
  // The FedEx code is a two-day service, so the date moves to the two-day estimate, the 13th, and
  // the account number goes along.
  expect(order.fetchShippingData()).toMatchObject({
    FREIGHT: 'AF_FEXE',
    FREIGHT_ACCOUNT: '123456789',
    REQUESTED_DELIVERY_DATE: '2030-03-13',
  });
  const again = stored(order).FREIGHT_INFO;
  expect([again.FED_EX_CODE, again.FED_EX_ACCOUNT_NO, again.DISPLAY]).toEqual([
    'AF_FEXE',
    '123456789',
    'FedEx 2-Day PM Service',
  ]);
  // The choice outlives the restart, but its date does not come back from the estimates.
  expect([again.DEL_DATE, again.DEFAULT_CODE]).toEqual([null, 'MF_UPSG_9.98']);

  // This choice brings its own name and date, and here the date does survive the restart.
  freight.set({
    ACCOUNT_TYPE: 'OTHER',
    OTHER_CODE: 'GR_CRSF',
    OTHER_DISPLAY: '88 - Freight',
    OTHER_DEL_DATE: '2030-04-02',
  });
  expect(stored(order).fetchShippingData()).toMatchObject({
    FREIGHT: 'GR_CRSF',
    REQUESTED_DELIVERY_DATE: '2030-04-02',
  });
  // With the account switched off the default code counts again, and after the restart the account
  // type is UPS instead of OTHER.
  freight.set({ USE_ACCOUNT: false, DEFAULT_CODE: 'AF_UPSN_85.00' });
  const own = stored(order).FREIGHT_INFO;
  expect([own.FREIGHT_CODE, own.ACCOUNT_TYPE]).toEqual(['AF_UPSN_85.00', 'UPS']);
});

test('a delivery that was chosen at another price goes out at the one that the application offers', () => {
  // Stored at 45.00 and read back at 48.00: the service is kept, the price is not.
  const stored = { FREIGHT_CODE: 'AF_UPS2_45.00', DISPLAY: 'UPS 2-Day PM Service' };
  const order = new CheckoutOrder({ FREIGHT_INFO: JSON.stringify(stored) });
  expect(order.FREIGHT_INFO.FREIGHT_CODE).toBe('AF_UPS2_48.00');
});

test('only an account at a real branch can be paid on', () => {
  // A branch without a customer number fails, and so does a number at EB99; only the number
  // together with TX13 passes.
  const has = (data: object) => new CheckoutOrder(data).HAS_TORVEK_ACCOUNT;
  expect([has({ TQ_LOC: 'TX13' }), has({ CUSTOMER_NO: '1', TQ_LOC: 'EB99' })]).toEqual([false, false]);
  expect(has({ CUSTOMER_NO: '1', TQ_LOC: 'TX13' })).toBe(true);
});
