/*
 * Lays out the last step of the checkout, where people read the whole order before they place it.
 * Sections share one pattern: a container around a display, bound to the order for its data and to
 * a callback that reports the section's name. The wizard supplies that callback and leads back to
 * the step where the section is filled in.
 */
import { EditableContainer } from '../../../components/panels/editable-container';
import { user } from '../../../data/session/current';
import { bindings, define, Display, element, html } from '../../../foundation/component';
import { CartItemList } from '../../common/cart-item-list';
import { CreateAccount } from './create-account';
import {
  BillingAddressReview,
  ContactReview,
  OrderInfoReview,
  OrderTotal,
  PaymentMethodReview,
  ShippingAddressReview,
  ShippingReview,
} from './review-displays';
import { CheckoutStep } from './step';

class CartHeading extends define(Display, { type: 'om_review_heading' }) {
  static css = 'section';
  override template() {
    return html`<h2 class="heading">Shopping Cart Items</h2>`;
  }
}

/**
 * The names are both keys of the review's elements and keys of `places` in the wizard. That record
 * must cover the whole type, so a name added here doesn't compile until the wizard knows where to
 * lead.
 */
export type Section =
  | 'shippingAddress'
  | 'shippingInfo'
  | 'billingAddress'
  | 'paymentMethod'
  | 'contactInfo'
  | 'orderInfo';

/**
 * Widens the given class to plain Display, so that sections have one type whatever they show.
 */
const section = <Shown extends Display>(title: string, display: new () => Shown) =>
  element(EditableContainer, { title, display: element<Display>(display) });

/**
 * The callback is looked up at the moment of the click, not when the section is bound; while
 * `edit` is null a click does nothing.
 */
const shown = (name: Section) => ({
  data: (me: CheckoutReview) => me.getOrder(),
  edit: (me: CheckoutReview) => () => me.getEdit()?.(name),
});

/** All that was filled in and what it costs, before it becomes an order. */
export class CheckoutReview extends define(CheckoutStep, {
  type: 'om_page_ext_review',
  settings: {
    title: 'Review',
    edit: null as ((section: Section) => unknown) | null,
  },
  eConfig: {
    btnContinue: { text: 'Place Order' },
    shippingAddress: section('Shipping Address', ShippingAddressReview),
    shippingInfo: section('Shipping Information', ShippingReview),
    billingAddress: section('Billing Address', BillingAddressReview),
    paymentMethod: section('Payment Method', PaymentMethodReview),
    contactInfo: section('Contact Information', ContactReview),
    orderInfo: section('Order Information', OrderInfoReview),
    cartHeading: element(CartHeading),
    cartItems: element(CartItemList, { readOnly: true, scrollable: false, cartTotalDisplay: null }),
    total: element(OrderTotal),
    createAccountPanel: element(CreateAccount),
  },
}) {
  static css = 'paper';
  /**
   * A branch user can read the billing address but not change it from here. The panel for a new
   * account exists for guests only, so whoever reads a password from it must reckon with its
   * absence.
   */
  static bindings = bindings<CheckoutReview>({
    shippingAddress: shown('shippingAddress'),
    shippingInfo: shown('shippingInfo'),
    billingAddress: { ...shown('billingAddress'), readOnly: () => user.isBranchUser },
    paymentMethod: shown('paymentMethod'),
    contactInfo: shown('contactInfo'),
    orderInfo: shown('orderInfo'),
    createAccountPanel: { when: () => user.isGuestUser },
  });
}
