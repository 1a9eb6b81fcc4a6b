/*
 * Builds the tab for the cart, which staff see as their order: the label and the first page both
 * go by `user.isUldaUser`.
 */
import { bindings, define } from '../../foundation/component';
import { order } from '../../components/order';
import { user } from '../../data/session/current';
import { goToCart } from '../../cart/links';
import { pageNamed } from '../page-named';
import { UserTab } from './user-tab';

/** What somebody is about to order. */
export class CartTab extends define(UserTab, {
  type: 'om_panel_cart_tab',
  settings: { route: goToCart.hash() },
}) {
  static bindings = bindings<CartTab>({
    tab: () => ({
      icon: 'shopping-cart' as const,
      text: user.isUldaUser ? 'Order' : 'Cart',
      badge: order.itemCount,
    }),
  });

  protected override firstPage() {
    // Either page gets the tab's own route, so the address is the same for whoever opens it.
    return pageNamed(user.isUldaUser ? 'om_page_int_cart' : 'om_page_ext_cart', { route: goToCart.hash() });
  }
}
