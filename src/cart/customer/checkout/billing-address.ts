import { AddressDisplay } from '../../../components/displays/displays';
import { fieldPanel } from '../../../components/field-panels';
import { Checkbox, inputsOf } from '../../../components/fields';
import { user } from '../../../data/session/current';
import { bindings, define, element } from '../../../foundation/component';
import { CheckoutOrder } from './checkout-order';

const order = inputsOf(CheckoutOrder);

/** Where the invoice goes. A branch sends it to the address that it has for the account. */
export class BillingAddress extends define(order.Form, {
  type: 'om_form_billing_address',
  settings: { title: 'Billing Address' },
  eConfig: {
    chkSame: order(Checkbox, 'BILLING_USE_SHIPPING', { label: 'Same as Shipping Address' }),
    display: element(AddressDisplay),
    address: element(fieldPanel.Address, { txtName: null }),
    chkSave: order(Checkbox, 'SAVE_BILLING_ADDRESS', { label: 'Make this the default billing address' }),
  },
}) {
  static bindings = bindings<BillingAddress>({
    chkSame: { when: () => !user.isBranchUser },
    display: {
      when: (me) => user.isBranchUser || me.getValue().BILLING_USE_SHIPPING,
      data: (me) => me.getValue().billedAddress,
    },
    address: {
      when: (me) => !user.isBranchUser && !me.getValue().BILLING_USE_SHIPPING,
      value: (me) => me.getValue().BILLING_ADDRESS,
      tqLoc: (me) => me.getValue().TQ_LOC,
    },
    // Whoever has no account number yet has nothing to which it could belong.
    chkSave: { when: () => user.isTqComUser && !user.isBranchUser && !!user.customerNo },
  });
}
