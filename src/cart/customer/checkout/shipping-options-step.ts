import { TextArea, YesNo } from '../../../components/fields';
import { user } from '../../../data/session/current';
import { bindings, Container, define, Display, element, field } from '../../../foundation/component';
import { FreightAccount } from './freight-account';
import { CheckoutStep } from './step';

class FreightNote extends define(Display, { type: 'om_freight_note' }) {
  static css = 'soft small';
  override template() {
    return 'NOTE: Freight amount is subject to change based on the package weight.';
  }
}

const order = (me: ShippingOptionsStep) => me.getOrder()!;

/** How the goods go. */
export class ShippingOptionsStep extends define(CheckoutStep, {
  type: 'om_page_ext_shipping_info',
  settings: { title: 'Shipping Options', saved: 'shipping' as const },
  eConfig: {
    freightAccountPanel: element(FreightAccount),
    more: element(Container, { cls: 'form' }),
    rdoShipComplete: element(YesNo, {
      title: 'How would you like to ship?',
      options: [
        { text: 'Complete Shipment', value: true },
        { text: 'Partial Shipments', value: false },
      ],
    }),
    txtaInstructions: element(TextArea, {
      placeholder: 'Additional Shipping Instructions',
      errorName: 'Shipping Instructions',
    }),
    disNote: element(FreightNote),
  },
  eLayout: [
    '...',
    'freightAccountPanel',
    { name: 'more', children: ['rdoShipComplete', 'txtaInstructions', 'disNote'] },
  ],
}) {
  static bindings = bindings<ShippingOptionsStep>({
    freightAccountPanel: {
      value: (me) => order(me).FREIGHT_INFO,
      accounts: (me) => order(me).FREIGHT_ACCOUNTS,
    },
    rdoShipComplete: { when: () => user.isBranchUser, value: field(order, 'SHIP_COMPLETE') },
    txtaInstructions: { value: field(order, 'SHIP_INSTRUCTIONS') },
  });
}
