/*
 * Lists specimens of the checkout's forms and its address list, each with the values that put it
 * in a certain state. The small builders `freight` and `paying` supply the common data, and a few
 * fields handed to them turn the same component into another case, such as an account of the
 * customer or payment without a list of stored cards.
 */
import { specimen, type Specimen } from '../../../foundation/testing/specimen';
import { AddressList } from './address-list';
import { Addresses } from '../../../data/common/address-book';
import { PaymentCards } from '../../../data/common/payment-card';
import { CheckoutOrder } from './checkout-order';
import { ContactInfo } from './contact-info';
import { FreightAccount } from './freight-account';
import { FreightInfo } from './freight-info';
import { PaymentInfo } from './payment-info';

/**
 * Months count from zero, so these are 14 and 13 March 2030. The last is the moment of loading,
 * which the delivery options show as tomorrow.
 */
const estimates = {
  EST_GROUND_DELIVERY: new Date(2030, 2, 14),
  EST_TWO_DAY_DELIVERY: new Date(2030, 2, 13),
  EST_NEXT_DAY_DELIVERY: new Date(),
};
const freight = (more: object = {}) => ({ value: new FreightInfo({ ...estimates, ...more }) });

const places = [
  {
    ADDRESS_ID: '1',
    NAME: 'Main dock',
    LINE_1: '7 Quarry Lane',
    CITY: 'Ridgeport',
    STATE: 'GA',
    IS_DEFAULT: true,
  },
  { ADDRESS_ID: '2', NAME: 'Second drying section, behind the gate for lorries', LINE_1: '9 Quarry Lane' },
];
const cards = ['1111', '4444'].map((end) => ({ TYPE: 'VISA', NUMBER: '*'.repeat(16) + end }));

/**
 * `more` is spread last so that it can overrule the cards: `PAYMENT_CARDS: null` leaves the order
 * without its list.
 */
function paying(more: object) {
  const PAYMENT_CARDS = new PaymentCards({ data: cards });
  return { order: new CheckoutOrder({ PAYMENT_CARDS, PAYMENT_CARD: PAYMENT_CARDS.rows[0], ...more }) };
}

export default [
  specimen('Contact of an order', ContactInfo, { value: new CheckoutOrder() }, {}, true),
  specimen('Ways of delivery', FreightAccount, freight(), {}, true),
  specimen('On an account of the customer', FreightAccount, freight({ USE_ACCOUNT: true }), {}, true),
  specimen('Stored payment cards', PaymentInfo, paying({}), {}, true),
  specimen(
    'On account',
    PaymentInfo,
    paying({ PAYMENT_CARDS: null, CUSTOMER_NO: '10000100', TQ_LOC: 'TX13', USE_TORVEK_ACCOUNT: true }),
    {},
    true,
  ),
  specimen(
    'Address book',
    AddressList,
    { store: new Addresses({ data: places }), chosen: '1', height: 300 },
    {},
    true,
  ),
] satisfies Specimen[];
