/*
 * Offers the ways to pay and shows only the inputs that the current one needs. The choice isn't
 * kept here but read from the order's `USE_TORVEK_ACCOUNT` and `PAYMENT_CARD`, and the radio
 * writes it back there. The card list works on the same order.
 */
import { fieldPanel } from '../../../components/field-panels';
import { Checkbox, Radio } from '../../../components/fields';
import {
  bindings,
  Bound,
  Container,
  define,
  Display,
  element,
  field,
  html,
} from '../../../foundation/component';
import type { CheckoutOrder } from './checkout-order';
import { PaymentCardList } from './payment-card-list';

const order = (me: PaymentInfo) => me.getOrder()!;
/**
 * The account takes precedence: while it is used, a new card doesn't count as typed and its fields
 * stay hidden.
 */
const isTyped = (me: PaymentInfo) => !order(me).USE_TORVEK_ACCOUNT && order(me).PAYMENT_CARD.NEW_CARD;

class Heading extends define(Display, { type: 'om_payment_heading' }) {
  override template() {
    return html`<h2 class="name">Payment Information</h2>`;
  }
}

/** A stored card, the account of a branch's customer, or a card that is typed in. */
export class PaymentInfo extends define(Container, {
  type: 'om_form_payment_info',
  settings: { order: null as CheckoutOrder | null },
  eConfig: {
    heading: element(Heading),
    cards: element(PaymentCardList),
    rdoMethod: element(Radio, { name: 'rdoPaymentMethod' }),
    cardEntry: element(fieldPanel.PaymentCard, { txtNickname: null }),
    chkSave: element(Checkbox, { label: 'Save this card for future payments' }),
  },
}) {
  static css = 'form';
  static bindings = bindings<PaymentInfo>({
    cards: { when: (me) => !!order(me).PAYMENT_CARDS, order: (me) => order(me) },
    rdoMethod: {
      // With neither an account nor stored cards there is nothing to choose between.
      when: (me) => order(me).HAS_TORVEK_ACCOUNT || !!order(me).PAYMENT_CARDS,
      // Without an account the single option is the way from the stored cards to a new one. While
      // a stored card is chosen the value is null, which matches no option.
      options: (me) =>
        order(me).HAS_TORVEK_ACCOUNT
          ? [
              { text: `Torvek Account #${order(me).CUSTOMER_NO}`, value: 'account' },
              { text: 'Single Use Credit Card', value: 'card' },
            ]
          : [{ text: 'Add New Payment Card', value: 'card' }],
      value: new Bound(
        (me) => (order(me).USE_TORVEK_ACCOUNT ? 'account' : isTyped(me) ? 'card' : null),
        // No card that was looked at before stays chosen.
        (method, me) => void order(me).set({ USE_TORVEK_ACCOUNT: method === 'account', PAYMENT_CARD: null }),
      ),
    },
    cardEntry: { when: isTyped, value: (me) => order(me).PAYMENT_CARD },
    chkSave: {
      // Depends on `PAYMENT_CARDS` being there, not on how many cards it holds.
      when: (me) => !!order(me).PAYMENT_CARDS && isTyped(me),
      value: field(order, 'SAVE_CARD'),
    },
  });
}
