/*
 * Asks who orders and where the goods go, and writes both into the one order that the checkout
 * steps share. The address has two rival panels: fields to type in, or a chosen entry with a way
 * to the address book. Whether the order has ADDRESSES decides between them, and validation covers
 * the case that the second one can't check by itself.
 */
import { AddressDisplay } from '../../../components/displays/displays';
import { fieldPanel } from '../../../components/field-panels';
import { EditableContainer } from '../../../components/panels/editable-container';
import { bindings, create, define, element, gathered, validation } from '../../../foundation/component';
import { AddressManager } from './address-manager';
import { ContactInfo } from './contact-info';
import { OrderInfo } from './order-info';
import { CheckoutStep } from './step';

/** Who orders, and where the goods go: an entry of the address book, or whatever a guest types. */
export class ShippingAddressStep extends define(CheckoutStep, {
  type: 'om_page_ext_order_info',
  settings: { title: 'Shipping Address', saved: 'info' as const },
  eConfig: {
    contactInfoPanel: element(ContactInfo),
    orderInfoPanel: element(OrderInfo),
    addressPanel: element(fieldPanel.Address, {
      title: 'Shipping Address',
      txtName: null,
      txtContactName: null,
      phonePanel: null,
    }),
    addressDisplay: element(EditableContainer, {
      title: 'Shipping Address',
      display: element(AddressDisplay),
    }),
  },
}) {
  static bindings = bindings<ShippingAddressStep>({
    contactInfoPanel: { value: (me) => me.getOrder() },
    orderInfoPanel: { value: (me) => me.getOrder() },
    addressPanel: {
      // The exact opposite of the condition on `addressDisplay`, so one of the two is there and
      // never both. Change them together.
      when: (me) => !me.getOrder()!.ADDRESSES,
      value: (me) => me.getOrder()!.SHIPPING_ADDRESS,
      tqLoc: (me) => me.getOrder()!.TQ_LOC,
    },
    addressDisplay: {
      when: (me) => !!me.getOrder()!.ADDRESSES,
      data: (me) => me.getOrder()!.SHIPPING_ADDRESS,
      // The manager gets the whole order, not just the address that is shown.
      edit: (me) => () => create(AddressManager, { order: me.getOrder() }, me).show(),
    },
  });

  /**
   * The display has no fields that could complain, so a customer who has chosen no address would
   * get through. With the display there and LINE_1 empty, "Shipping Address" is reported along
   * with whatever the other panels find; typed addresses are left to their own panel.
   */
  override validate() {
    const { LINE_1 } = this.getOrder()!.SHIPPING_ADDRESS;
    const isMissing = !!this.getAddressDisplay() && !LINE_1;
    return gathered([super.validate(), validation(isMissing ? ['Shipping Address'] : [])]);
  }
}
