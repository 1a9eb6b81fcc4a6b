import { inputsOf, Text } from '../../../components/fields';
import { user } from '../../../data/session/current';
import { bindings, define } from '../../../foundation/component';
import { CheckoutOrder } from './checkout-order';

const order = inputsOf(CheckoutOrder);
const lettersAndDigits = /[\dA-Za-z]/;

/** How the customer's own books know the order. */
export class OrderInfo extends define(order.Form, {
  type: 'om_form_order_info',
  settings: { title: 'Order Information' },
  eConfig: {
    txtPoNumber: order(Text, 'PO_NUMBER', { placeholder: 'PO Number', inputFilter: lettersAndDigits }),
    txtReleaseNumber: order(Text, 'RELEASE_NUMBER', {
      placeholder: 'Release Number',
      inputFilter: lettersAndDigits,
    }),
    txtDistribution: order(Text, 'ACCT_DISTRIBUTION', {
      placeholder: 'Acct. Distribution',
      errorName: 'Account Distribution',
    }),
  },
}) {
  static bindings = bindings<OrderInfo>({ txtPoNumber: { required: () => user.isTqComUser } });

  protected override ready() {
    super.ready();
    for (const field of [this.getTxtPoNumber()!, this.getTxtReleaseNumber()!])
      this.listen(field.control, 'paste', (event) => {
        event.preventDefault();
        const copied = (event as ClipboardEvent).clipboardData?.getData('text') ?? '';
        // Without its dashes, as if it had been typed.
        document.execCommand('insertText', false, copied.replace(/[^\dA-Za-z]/g, ''));
      });
  }
}
