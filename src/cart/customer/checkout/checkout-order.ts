import { Address } from '../../../data/common/address';
import type { Addresses, BookAddress } from '../../../data/common/address-book';
import type { FreightAccounts } from '../../../data/common/freight-account';
import { PaymentCard, type PaymentCards } from '../../../data/common/payment-card';
import { VIRTUAL_BRANCH } from '../../../data/constants';
import {
  any,
  bodyOf,
  boolean,
  each,
  flag,
  number,
  record,
  recordOf,
  text,
  type DataRecord,
  type Field,
  type Members,
} from '../../../data/record';
import type { User } from '../../../data/session/user';
import { FreightInfo } from './freight-info';

/** A nested record in which some values are always those of the order around it. */
const following = <Nested extends DataRecord>(
  field: Field<Nested>,
  names: Readonly<Record<string, string>>,
): Field<Nested> => ({
  ...field,
  depends: Object.values(names),
  read(value, order, held) {
    const nested = field.read(value, order, held);
    for (const [name, own] of Object.entries(names)) nested.setAny(name, order.stored(own), { silent: true });
    return nested;
  },
});

const info: Members<CheckoutOrder> = [
  'COMPANY_NAME',
  'CONTACT_EMAIL',
  'CONTACT_FAX',
  'CONTACT_NAME',
  'CONTACT_PHONE',
  'CONTACT_PHONE_EXT',
  'ACCT_DISTRIBUTION',
  'PO_NUMBER',
  'RELEASE_NUMBER',
];

const shippingAddress: Members<Address> = [
  {
    SHIPPING_STREET_ADDRESS1: 'LINE_1',
    SHIPPING_STREET_ADDRESS2: 'LINE_2',
    SHIPPING_STREET_ADDRESS3: 'LINE_3',
  },
  { SHIPPING_CITY: 'CITY', SHIPPING_STATE: 'STATE' },
  { SHIPPING_COUNTRY: 'COUNTRY_NAME', country: 'COUNTRY_NAME' },
  { SHIPPING_COUNTY: 'COUNTY', county: 'COUNTY', SHIPPING_NAME: 'COUNTY_NAME' },
  { SHIPPING_POSTAL_CODE: 'POSTAL_CODE', SHIPPING_ZIP_PLUS_FOUR: 'POSTAL_PLUS_FOUR' },
  { SHIPPING_FAX: 'FAX', SHIPPING_PHONE: 'PHONE', SHIPPING_PHONE_EXT: 'PHONE_EXT' },
];

const freight: Members<FreightInfo> = [
  { FREIGHT: 'FREIGHT_CODE', FREIGHT_ACCOUNT: 'FREIGHT_ACCOUNT', REQUESTED_DELIVERY_DATE: 'DEL_DATE' },
];

const card: Members<PaymentCard> = [
  { CARD_TYPE: 'TYPE', CARD_NUMBER: 'NUMBER' },
  'NAME_ON_CARD',
  'CVV',
  'EXPIRATION_MONTH',
  'EXPIRATION_YEAR',
];

const actionOf = (isQuote: boolean) => (isQuote ? 'quoteOrder' : 'orderOrder');

/** Two of the names are misspelt at the server. */
const billingAddress: Members<Address> = [
  { BILLING_STREET_ADDRESS1: 'LINE_1', BILLING_STREET_ADDRESS2: 'LINE_2', BILLING_STREET_ADDRESS3: 'LINE_3' },
  { BILLING_CITY: 'CITY', BILILNG_STATE: 'STATE', BILLING_COUNTY: 'COUNTY', BILLING_COUNTRY: 'COUNTRY' },
  { BILLING_POSTAL_CODE: 'POSTAL_CODE', BILLING_ZIP_PLUS_FOUR: 'POSTAL_PLUS_FOUR' },
  { BILLING_FAX: 'FAX', BILLING_PHONE: 'PHONE', BILLINT_PHONE_EXT: 'PHONE_EXT' },
];

/**
 * All that guests and customers fill in before they order. It outlives a restart, but for where the goods go and how
 * they are paid.
 */
export class CheckoutOrder extends record('checkout order', {
  /** The order control number, from when the server first hears of the cart. */
  OCN: text(),
  /** The cart as the server knows it. */
  SENT_ITEMS: text(),
  /** Digests of carts of which nothing was heard: one may reach the server later, in place of what was told since. */
  UNHEARD_CARTS: text(),
  /** As what it was placed when no answer came: it may be an order or a quote already. */
  UNANSWERED: text(),
  /** Tells whether anything else was changed since then. */
  SENT_AS: text(),
  /** What the server adds to the cart, as far as the checkout has come. */
  ...each(number(), ['TAX', 'FREIGHT']),
  /** The account, and the branch that looks after it. */
  ...each(text(), ['CUSTOMER_NO', 'TQ_LOC']),

  // Who orders.
  ...each(text(), ['CONTACT_NAME', 'COMPANY_NAME', 'CONTACT_EMAIL', 'CONTACT_EMAIL_CONFIRM']),
  ...each(text(), ['CONTACT_PHONE', 'CONTACT_PHONE_EXT', 'CONTACT_FAX']),
  ...each(text(), ['PO_NUMBER', 'RELEASE_NUMBER', 'ACCT_DISTRIBUTION']),

  // Where the goods go, and how.
  SHIPPING_ADDRESS: following(
    recordOf(() => Address, { persist: false }),
    { CONTACT_NAME: 'CONTACT_NAME', PHONE: 'CONTACT_PHONE', PHONE_EXT: 'CONTACT_PHONE_EXT' },
  ),
  /** Leads back to it in the address book; empty for the default entry, which may be another one by then. */
  SHIPPING_ENTRY: text(),
  FREIGHT_INFO: recordOf(() => FreightInfo),
  SHIP_COMPLETE: flag({ default: true }),
  SHIP_INSTRUCTIONS: text(),

  // Who pays, and how.
  BILLING_USE_SHIPPING: boolean({ default: true }),
  BILLING_ADDRESS: recordOf(() => Address),
  /** Where the customer's invoices went as a rule when the checkout last began. */
  USUAL_BILLING_ADDRESS: recordOf(() => Address),
  USE_TORVEK_ACCOUNT: boolean(),
  PAYMENT_CARD: following(
    recordOf(() => PaymentCard, { persist: false }),
    { CUSTOMER_NO: 'CUSTOMER_NO' },
  ),

  /** To be kept for later orders, once this one is placed: a card that was typed in, and where the invoice goes. */
  SAVE_CARD: boolean({ persist: false }),
  SAVE_BILLING_ADDRESS: boolean({ persist: false }),

  /** What the customer has stored at the server; null for whoever has no such list. */
  ADDRESSES: any<InstanceType<typeof Addresses> | null>({ persist: false }),
  PAYMENT_CARDS: any<InstanceType<typeof PaymentCards> | null>({ persist: false }),
  FREIGHT_ACCOUNTS: any<InstanceType<typeof FreightAccounts> | null>({ persist: false }),
}) {
  get ORDER_TYPE() {
    return 'EXTERNAL';
  }

  get HAS_TORVEK_ACCOUNT() {
    return !!this.CUSTOMER_NO && this.TQ_LOC !== VIRTUAL_BRANCH;
  }

  /** Whether it was filled in for the account for which the customer acts now; guests have none. */
  isFor({ branchNo, customerNo }: Pick<User, 'branchNo' | 'customerNo'>) {
    return this.TQ_LOC === (branchNo ?? '') && this.CUSTOMER_NO === (customerNo ?? '');
  }

  get billedAddress() {
    return this.BILLING_USE_SHIPPING ? this.SHIPPING_ADDRESS : this.BILLING_ADDRESS;
  }

  /** An entry of the address book knows neither a fax number nor the person; these stay. */
  shipTo(entry: BookAddress) {
    const { FAX } = this.SHIPPING_ADDRESS;
    this.SHIPPING_ADDRESS = new Address({ ...entry.getData(true), FAX });
    this.SHIPPING_ENTRY = entry.IS_DEFAULT ? '' : entry.ADDRESS_ID;
  }

  /** Whether the goods go to the place of an entry. */
  isShippedTo(entry: Address) {
    const { CONTACT_NAME, PHONE, PHONE_EXT, FAX, POSTAL_PLUS_FOUR } = this.SHIPPING_ADDRESS;
    const person = { CONTACT_NAME, PHONE, PHONE_EXT, FAX, POSTAL_PLUS_FOUR };
    return this.SHIPPING_ADDRESS.isSameAddress(new Address({ ...entry.getData(true), ...person }));
  }

  // The bodies of the requests that save one step each, and of the one that places the order.

  fetchInfoData() {
    return { ...bodyOf(this, info), ...bodyOf(this.SHIPPING_ADDRESS, shippingAddress) };
  }

  fetchShippingData() {
    return { ...bodyOf(this.FREIGHT_INFO, freight), ...bodyOf(this, ['SHIP_INSTRUCTIONS', 'SHIP_COMPLETE']) };
  }

  fetchPaymentData() {
    return {
      ...(!this.USE_TORVEK_ACCOUNT && bodyOf(this.PAYMENT_CARD, card)),
      ...bodyOf(this.billedAddress, billingAddress),
    };
  }

  fetchOrderData(isQuote = false) {
    const more = isQuote ? {} : { ...this.fetchShippingData(), ...this.fetchPaymentData() };
    return { ...this.fetchInfoData(), ...more, BUS_ACTION: actionOf(isQuote) };
  }

  /** Nobody knows whether it has been placed: trying again must not make a second one. */
  mayBePlaced(isQuote: boolean) {
    return this.UNANSWERED === actionOf(isQuote);
  }
}

/** What another order in the place of these still knows of them, to warn whoever places that, and to order what they see. */
export function leftOf(orders: readonly CheckoutOrder[]) {
  const unanswered = orders.filter(({ UNANSWERED }) => UNANSWERED);
  const OCN = unanswered.map((order) => order.OCN).join(', ');
  const UNHEARD_CARTS = orders.map((order) => order.UNHEARD_CARTS).join(' ');
  return { OCN, UNANSWERED: unanswered[0]?.UNANSWERED ?? '', UNHEARD_CARTS };
}
