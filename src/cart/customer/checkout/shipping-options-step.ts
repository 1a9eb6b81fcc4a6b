/*
 * Asks how the goods are to be shipped: the freight account in one panel, further wishes in
 * another. Both panels work on the order of the checkout. The step's `saved` name is what the
 * wizard hands to the server call when somebody moves on, unless the order may have been placed
 * already.
 */
import { inputsOf, TextArea, YesNo } from '../../../components/fields';
import { user } from '../../../data/session/current';
import { bindings, define, Display, element } from '../../../foundation/component';
import { CheckoutOrder } from './checkout-order';
import { FreightAccount } from './freight-account';
import { CheckoutStep } from './step';

/**
 * Makes inputs that are tied to fields of CheckoutOrder. It isn't the current `order` that other
 * modules of the checkout import under the same name.
 */
const order = inputsOf(CheckoutOrder);

class FreightNote extends define(Display, { type: 'om_freight_note' }) {
  static css = 'soft small';
  override template() {
    return 'NOTE: Freight amount is subject to change based on the package weight.';
  }
}

/** What else the customer wants of the shipment, whoever carries it. */
class ShippingWishes extends define(order.Form, {
  type: 'om_form_shipping_wishes',
  eConfig: {
    rdoShipComplete: order(YesNo, 'SHIP_COMPLETE', {
      title: 'How would you like to ship?',
      options: [
        { text: 'Complete Shipment', value: true },
        { text: 'Partial Shipments', value: false },
      ],
    }),
    txtaInstructions: order(TextArea, 'SHIP_INSTRUCTIONS', {
      placeholder: 'Additional Shipping Instructions',
      errorName: 'Shipping Instructions',
    }),
    disNote: element(FreightNote),
  },
}) {
  /**
   * Guests and customers aren't asked whether to ship complete; only the instructions and the note
   * are left for them.
   */
  static bindings = bindings<ShippingWishes>({ rdoShipComplete: { when: () => user.isBranchUser } });
}

/** How the goods go. */
export class ShippingOptionsStep extends define(CheckoutStep, {
  type: 'om_page_ext_shipping_info',
  settings: { title: 'Shipping Options', saved: 'shipping' as const },
  eConfig: { freightAccountPanel: element(FreightAccount), wishesPanel: element(ShippingWishes) },
}) {
  static bindings = bindings<ShippingOptionsStep>({
    freightAccountPanel: {
      // This panel edits a part of the order, FREIGHT_INFO, while the wishes below take the order
      // itself, because SHIP_COMPLETE and SHIP_INSTRUCTIONS are fields of its own.
      value: (me) => me.getOrder()!.FREIGHT_INFO,
      accounts: (me) => me.getOrder()!.FREIGHT_ACCOUNTS,
    },
    wishesPanel: { value: (me) => me.getOrder() },
  });
}
