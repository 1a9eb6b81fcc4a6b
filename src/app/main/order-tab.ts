/*
 * Gives staff and others a different first page and a different tab text, both under the route of
 * the orders. UserTab asks for the page anew once another person is signed in.
 */
import { bindings, define } from '../../foundation/component';
import { user } from '../../data/session/current';
import { goToOrders } from '../../orders/links';
import { pageNamed } from '../page-named';
import { UserTab } from './user-tab';

/** What has been ordered: staff manage all of it, others look for their own. */
export class OrderTab extends define(UserTab, {
  type: 'om_panel_order_tab',
  settings: { route: goToOrders.hash() },
}) {
  static bindings = bindings<OrderTab>({
    // Bound and not a plain setting, since the text depends on who is signed in.
    tab: () => ({ icon: 'box' as const, text: user.isUldaUser ? 'Manage' : 'Order' }),
  });

  protected override firstPage() {
    return user.isUldaUser
      ? pageNamed('om_page_transactions_summaries', { route: goToOrders.hash() })
      : pageNamed('orders', { route: goToOrders.hash() });
  }
}
