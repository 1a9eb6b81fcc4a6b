/*
 * Lays out the cart page: the list of lines, with actions and the ways on in a side area or a
 * panel. Bindings read `order`, `user` and `screen` to decide what appears, so the lines
 * themselves stay with the order. The customer's variant adds clearing the cart, a title and
 * subtitle worked out from the order, and a renewal of prices while the page is shown.
 */
import type { Action } from '../../components/actions';
import { ActionPanel } from '../../components/panels/action-panel';
import { Actions } from '../../components/panels/actions-menu';
import { notice } from '../../data/request/notice';
import { user } from '../../data/session/current';
import { bindings, Container, define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { formatMoney } from '../../foundation/number';
import { router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { currentPlace } from '../../products/records/current-place';
import { order } from '../current';
import { goToCartOrder, goToCartQuote } from '../links';
import { CartItemList } from './cart-item-list';
import './cart-page.css';

const mayCheckOut = () => order.itemCount > 0 && user.hasAccess('placeOrder');

/** What is in the cart, what can be done with it, and the ways on from here. */
export class CartPage extends define(Container, {
  type: 'om_page_cart',
  settings: {
    title: 'Cart',
    layout: 'fit' as const,
    /** Stand beside the lines where there is room, otherwise in a panel. */
    actions: [] as readonly Action<void>[],
  },
  eConfig: {
    cartItemList: element(CartItemList),
    side: element(Container, { cls: 'cart-side' }),
    cartActions: element(Actions),
    footer: element(Footer),
    btnQuote: element(Button, { text: 'Quote', handler: () => goToCartQuote() }),
    btnOrder: element(Button, { text: 'Order', kind: 'go', handler: () => goToCartOrder() }),
    btnContinue: element(Button, {
      text: 'Continue Shopping',
      kind: 'go',
      handler: () => router.redirectTo(user.isUldaUser ? 'search' : '', { force: true }),
    }),
    actionPanel: element(ActionPanel, { title: 'Cart Actions' }),
  },
  eLayout: [
    'cartItemList',
    {
      name: 'side',
      children: ['cartActions', { name: 'footer', children: ['btnQuote', 'btnOrder', 'btnContinue'] }],
    },
    'actionPanel',
  ],
}) {
  /**
   * `screen.isWide` decides both where the side area docks and which of `cartActions` and
   * `actionPanel` appears, so the same actions never stand there twice.
   */
  static bindings = bindings<CartPage>({
    side: {
      docked: () => (screen.isWide ? ('right' as const) : ('bottom' as const)),
      width: () => (screen.isWide ? 360 : null),
    },
    cartActions: { when: () => screen.isWide, actions: (me) => me.getActions() },
    btnQuote: mayCheckOut,
    btnOrder: mayCheckOut,
    // The exact opposite of the condition for the other two buttons, so the footer always offers a
    // way on, even with an empty cart.
    btnContinue: () => !mayCheckOut(),
    actionPanel: { when: () => !screen.isWide, actions: (me) => me.getActions() },
  });
}

const clearing = {
  title: 'Clear Cart',
  message: 'Are you sure you wish to clear all items out of the cart?',
};

const clearCart: Action<void> = {
  text: 'Clear Cart',
  icon: 'trash-alt',
  kind: 'stop',
  when: () => order.itemCount > 0,
  handler: async () => {
    // Asks for the lines alone to go, whereas `order.closeOrder` also clears the user's sensitive
    // data and begins the order anew.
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
      // Counts lines, not pieces: one line with a quantity of 5 gives "Cart (1 Product)", three
      // lines give "Cart (3 Products)", none gives "Cart (Empty)".
      return `Cart (${itemCount ? `${itemCount} Product${itemCount > 1 ? 's' : ''}` : 'Empty'})`;
    },
    // The sum of the lines only; tax and freight enter `cartTotal.total`, not this.
    subTitle: () => `Subtotal: ${formatMoney(order.cartTotal.subtotal)}`,
  });

  protected override ready() {
    super.ready();
    // Does nothing while the page is hidden, which is why `onSeen` below needs to call it too.
    const renew = () => void (this.isShown && order.forCustomers.cartItems.renewPrices());
    this.follow(
      () => [currentPlace(), order.forCustomers.cartItems.allRows.some((line) => line.isPricedElsewhere)],
      renew,
    );
    this.onSeen(renew);
  }
}
