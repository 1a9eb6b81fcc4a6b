/*
 * Shows the cart of a guest or customer, with its count and subtotal in the headings and an action
 * that empties it. While it is open it also keeps the prices fresh: a change of place or a price
 * grown old asks for new ones, and so does the return to a page that was in the background.
 */
import type { Action } from '../../components/actions';
import { whenBack } from '../../components/when-back';
import { notice } from '../../data/request/notice';
import { bindings, define } from '../../foundation/component';
import { formatMoney } from '../../foundation/number';
import { currentPlace } from '../../products/records/current-place';
import { CartPage } from '../common/cart-page';
import { order } from '../current';
import { renewPrices } from './cart-item';

const clearing = {
  title: 'Clear Cart',
  message: 'Are you sure you wish to clear all items out of the cart?',
};

const clearCart: Action<void> = {
  text: 'Clear Cart',
  icon: 'trash-alt',
  kind: 'stop',
  when: () => order.itemCount > 0,
  // Nothing is removed until the person has agreed; a refusal leaves the cart as it is.
  handler: async () => {
    if (await notice.confirm(clearing)) order.forCustomers.cartItems.removeAll();
  },
};

/** The cart of a guest or customer. */
export class CustomerCartPage extends define(CartPage, {
  type: 'om_page_ext_cart',
  settings: { actions: [clearCart] },
}) {
  static bindings = bindings<CustomerCartPage>({
    title: () => {
      const { itemCount } = order;
      // Zero reads "Cart (Empty)", 1 reads "Cart (1 Product)" and 3 reads "Cart (3 Products)".
      return `Cart (${itemCount ? `${itemCount} Product${itemCount > 1 ? 's' : ''}` : 'Empty'})`;
    },
    subTitle: () => `Subtotal: ${formatMoney(order.cartTotal.subtotal)}`,
  });

  protected override ready() {
    super.ready();
    // Nobody reads what a tab behind another one has to say of them, and the one in front would find nothing new.
    const renew = () => void (this.isShown && !document.hidden && renewPrices(order.forCustomers.cartItems));
    // Two reasons to ask again are watched as a pair: the place the prices are for, and whether at
    // least one line has an old price.
    this.follow(
      () => [currentPlace(), order.forCustomers.cartItems.allRows.some((line) => line.hasOldPrice)],
      renew,
    );
    // Makes up for what `renew` skipped while the page was hidden; without it old prices would
    // stand until the next change.
    whenBack(this, renew);
  }
}
