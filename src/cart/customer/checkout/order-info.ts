/*
 * Binds three inputs to `PO_NUMBER`, `RELEASE_NUMBER` and `ACCT_DISTRIBUTION` of the checkout
 * order.
 */
import { inputsOf, Text } from '../../../components/fields';
import { user } from '../../../data/session/current';
import { bindings, define } from '../../../foundation/component';
import { CheckoutOrder } from './checkout-order';
import { CodeText } from './code-text';

const order = inputsOf(CheckoutOrder);
/**
 * Matches where at least one ASCII letter or digit occurs: "A" does, "-" and "é" don't.
 */
const lettersAndDigits = /[\dA-Za-z]/;

/** How the customer's own books know the order. */
export class OrderInfo extends define(order.Form, {
  type: 'om_form_order_info',
  settings: { title: 'Order Information' },
  eConfig: {
    txtPoNumber: order(CodeText, 'PO_NUMBER', { placeholder: 'PO Number', inputFilter: lettersAndDigits }),
    txtReleaseNumber: order(CodeText, 'RELEASE_NUMBER', {
      placeholder: 'Release Number',
      inputFilter: lettersAndDigits,
    }),
    txtDistribution: order(Text, 'ACCT_DISTRIBUTION', {
      placeholder: 'Acct. Distribution',
      errorName: 'Account Distribution',
    }),
  },
}) {
  /**
   * A function, so that the answer comes from the user of the moment and not from when the class
   * was defined.
   */
  static bindings = bindings<OrderInfo>({ txtPoNumber: { required: () => user.isTqComUser } });
}
