/*
 * Shows what somebody is about to order as short pieces of read-only text. The displays take their
 * values from the checkout order that they are given as data, except the total, which reads the
 * sums of the current cart. Those with several lines leave the layout to the shared helper
 * `lines`. Nothing here changes a record, so the same order can stand behind all of them at once.
 */
import { lines, mailLink, phoneLink } from '../../../components/displays/contact';
import { cardName, cityOf } from '../../../components/displays/displays';
import type { Address } from '../../../data/common/address';
import { define, Display, html } from '../../../foundation/component';
import { writeDate } from '../../../foundation/date-pattern';
import { formatMoney } from '../../../foundation/number';
import { dateFormats } from '../../../foundation/settings';
import { order } from '../../current';
import type { CheckoutOrder } from './checkout-order';

// What somebody is about to order, as the review reads it.

const place = (address: Address) => {
  // Town and country come last, as an address is read; shipping and billing share this order of
  // lines.
  const { LINE_1, LINE_2, LINE_3, COUNTRY_NAME } = address;
  return lines(LINE_1, LINE_2, LINE_3, cityOf(address), COUNTRY_NAME);
};

export class ShippingAddressReview extends define(Display, { type: 'om_display_review_address' }) {
  override template({ SHIPPING_ADDRESS }: CheckoutOrder) {
    return html`${place(SHIPPING_ADDRESS)}`;
  }
}

export class BillingAddressReview extends define(Display, { type: 'om_display_review_billing' }) {
  override template({ BILLING_USE_SHIPPING, BILLING_ADDRESS }: CheckoutOrder) {
    // The flag wins over the record: while BILLING_USE_SHIPPING is set, whatever BILLING_ADDRESS
    // still holds stays out of sight.
    return html`${BILLING_USE_SHIPPING ? 'Same as Shipping Address' : place(BILLING_ADDRESS)}`;
  }
}

export class ShippingReview extends define(Display, { type: 'om_display_shipping' }) {
  override template({ FREIGHT_INFO, SHIP_INSTRUCTIONS }: CheckoutOrder) {
    const { DISPLAY, FREIGHT_ACCOUNT, DEL_DATE } = FREIGHT_INFO;
    // A label is built only where there is a value behind it: account 123 reads "Freight Account #
    // 123", while an empty one passes its own falsy value on to `lines` and no bare label appears.
    // DISPLAY is passed as it is.
    return html`${lines(
      DISPLAY,
      FREIGHT_ACCOUNT && `Freight Account # ${FREIGHT_ACCOUNT}`,
      DEL_DATE &&
        html`<span class="good">Est. Delivery ${writeDate(DEL_DATE, dateFormats.monthDayShort)}</span>`,
      SHIP_INSTRUCTIONS && `Shipping Instructions: ${SHIP_INSTRUCTIONS}`,
    )}`;
  }
}

export class PaymentMethodReview extends define(Display, { type: 'om_display_payment_method' }) {
  override template({ USE_TORVEK_ACCOUNT, CUSTOMER_NO, PAYMENT_CARD }: CheckoutOrder) {
    // The account is asked about first, so a card that is still in PAYMENT_CARD isn't named when
    // the order goes on account.
    if (USE_TORVEK_ACCOUNT) return html`Torvek Account #${CUSTOMER_NO}`;
    return cardName(PAYMENT_CARD);
  }
}

export class ContactReview extends define(Display, { type: 'om_display_contact_info' }) {
  override template({ CONTACT_NAME, CONTACT_PHONE, CONTACT_EMAIL }: CheckoutOrder) {
    return html`${lines(CONTACT_NAME, phoneLink(CONTACT_PHONE), mailLink(CONTACT_EMAIL))}`;
  }
}

export class OrderInfoReview extends define(Display, { type: 'om_display_order_info' }) {
  override template({ PO_NUMBER, RELEASE_NUMBER, ACCT_DISTRIBUTION, OCN }: CheckoutOrder) {
    // OCN has no condition, unlike the other three: its line is there even when the customer has
    // given no numbers of their own.
    return html`${lines(
      PO_NUMBER && `PO # ${PO_NUMBER}`,
      RELEASE_NUMBER && `Release # ${RELEASE_NUMBER}`,
      ACCT_DISTRIBUTION && `Acct. Dist. ${ACCT_DISTRIBUTION}`,
      `OCN # ${OCN}`,
    )}`;
  }
}

export class OrderTotal extends define(Display, { type: 'om_display_order_total' }) {
  override template() {
    // Takes no data from the step: the sums come from `order.cartTotal`, which is why the review
    // binds nothing to this display.
    const { subtotal, freight, tax, total } = order.cartTotal;
    // Freight of 0 counts as not yet known and reads "TBD*" instead of an amount of nothing. The
    // total is shown as the cart gives it, not added up here.
    return html`<div class="totals">
      <div><span>Subtotal</span><span>${formatMoney(subtotal)}</span></div>
      <div><span>Freight</span><span>${freight > 0 ? formatMoney(freight) : 'TBD'}*</span></div>
      <div><span>Estimated Tax</span><span>${formatMoney(tax)}</span></div>
      <div><b>Total:</b><span class="figure">${formatMoney(total)}</span></div>
      <p class="soft small">*Freight amount is subject to change based on package weight</p>
    </div> `;
  }
}
