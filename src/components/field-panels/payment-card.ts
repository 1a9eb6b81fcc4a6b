/*
 * Builds the form for a card record: `card(...)` ties each input to a property of the record, and
 * the layout places the inputs by their keys, with number and CVV in one row and month and year in
 * another. What differs between a new card and a stored one hangs on `isNewCard`, which the
 * bindings ask.
 */
import { PaymentCard as CardRecord } from '../../data/common/payment-card';
import { bindings, define, element } from '../../foundation/component';
import { SecureTransaction } from '../displays/displays';
import { Code, FieldRow, inputsOf, Text } from '../fields';
import { PaymentCardCvv, PaymentCardMonth, PaymentCardType, PaymentCardYear } from './payment-fields';

const card = inputsOf(CardRecord);

/** Edits a payment card; of a stored one, number and type stay as they are. */
export class PaymentCard extends define(card.Form, {
  type: 'field_panel_payment_card',
  eConfig: {
    disSecureTransaction: element(SecureTransaction),
    txtNickname: card(Text, 'DISPLAY_NAME', { placeholder: 'Card Nickname', required: true }),
    selCreditType: card(PaymentCardType, 'TYPE', { placeholder: 'Credit Card Type', required: true }),
    numberRow: element(FieldRow),
    txtNumber: card(Code, 'NUMBER', {
      placeholder: 'Card Number',
      cls: 'card-number',
      required: true,
      autocomplete: 'cc-number',
      inputFilter: /\d/,
      maxLength: 16,
      flex: 3,
    }),
    txtCvv: card(PaymentCardCvv, 'CVV', {
      placeholder: 'CVV',
      required: true,
      autocomplete: 'cc-csc',
      flex: 2,
    }),
    txtName: card(Text, 'NAME_ON_CARD', {
      placeholder: 'Name on Card',
      required: true,
      autocomplete: 'cc-name',
    }),
    expirationRow: element(FieldRow),
    selMonth: card(PaymentCardMonth, 'EXPIRATION_MONTH', {
      placeholder: 'Month',
      errorName: 'Expiration Month',
      required: true,
    }),
    selYear: card(PaymentCardYear, 'EXPIRATION_YEAR', {
      placeholder: 'Year',
      errorName: 'Expiration Year',
      required: true,
    }),
  },
  eLayout: [
    'disSecureTransaction',
    'txtNickname',
    'selCreditType',
    { name: 'numberRow', children: ['txtNumber', 'txtCvv'] },
    'txtName',
    { name: 'expirationRow', children: ['selMonth', 'selYear'] },
  ],
}) {
  /**
   * `readOnly` leaves type and number in view but fixed, while `when` takes the CVV input away
   * altogether: `getTxtCvv()` is then null and `validate()` no longer asks for it. Unlocking the
   * whole panel doesn't free what is fixed here.
   */
  static bindings = bindings<PaymentCard>({
    selCreditType: { readOnly: (me) => !me.isNewCard },
    txtNumber: { readOnly: (me) => !me.isNewCard },
    txtCvv: { when: (me) => me.isNewCard },
  });

  /**
   * Asks the record that the panel holds now, so setting another one switches the inputs once the
   * bindings have settled.
   */
  get isNewCard(): boolean {
    return this.getValue().NEW_CARD;
  }
}
