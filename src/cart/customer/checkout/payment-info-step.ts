/*
 * Puts payment and billing address into one checkout step; both panels get the same order, the
 * first as `order` and the second as `value`, so what one changes there the other can see.
 */
import { bindings, define, element } from '../../../foundation/component';
import { BillingAddress } from './billing-address';
import { PaymentInfo } from './payment-info';
import { CheckoutStep } from './step';

/** Who pays, and how. */
export class PaymentInfoStep extends define(CheckoutStep, {
  type: 'om_page_ext_payment_info',
  settings: { title: 'Payment Info', saved: 'payment' as const },
  eConfig: {
    paymentInfoPanel: element(PaymentInfo),
    billingAddressPanel: element(BillingAddress),
  },
}) {
  static bindings = bindings<PaymentInfoStep>({
    paymentInfoPanel: { order: (me) => me.getOrder() },
    billingAddressPanel: { value: (me) => me.getOrder() },
  });
}
