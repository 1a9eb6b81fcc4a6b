/*
 * Puts the cart's lines beside a side area with the actions and the footer buttons, and leaves
 * every choice of what appears to bindings. These read the screen, the order, the user and the
 * session, so the page keeps no state of its own about them. The actions come in as a setting and
 * go to one of two places, depending on the width of the screen.
 */
import type { Action } from '../../components/actions';
import { ActionPanel } from '../../components/panels/action-panel';
import { Actions } from '../../components/panels/actions-menu';
import { goToHome, goToSearch } from '../../components/links';
import { session, user } from '../../data/session/current';
import { bindings, Container, define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { order } from '../current';
import { goToCartOrder, goToCartQuote } from '../links';
import { CartItemList } from './cart-item-list';
import './cart-page.css';

/**
 * Quote and Order need both conditions, and Continue Shopping stands in when either fails. Three
 * items without the placeOrder right still leave only Continue Shopping.
 */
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
      // Picks the link first, then calls it, so both targets get the same empty parameters and the
      // same force option.
      handler: () => (user.isUldaUser ? goToSearch : goToHome)({}, { force: true }),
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
   * cartActions and actionPanel test isWide in opposite ways, so the same actions never show
   * twice; change both conditions together.
   */
  static bindings = bindings<CartPage>({
    side: {
      docked: () => (screen.isWide ? ('right' as const) : ('bottom' as const)),
      // A fixed width suits only the right-hand dock; at the bottom null sets none.
      width: () => (screen.isWide ? 360 : null),
    },
    cartActions: { when: () => screen.isWide, actions: (me) => me.getActions() },
    btnQuote: mayCheckOut,
    btnOrder: mayCheckOut,
    // Without a connection there is neither a catalogue nor a search.
    btnContinue: { when: () => !mayCheckOut(), disabled: () => session.inOfflineMode },
    actionPanel: { when: () => !screen.isWide, actions: (me) => me.getActions() },
  });
}
