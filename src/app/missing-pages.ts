import { user } from '../data/session/current';
import { applications } from './applications/applications';
import { fillMissingPage, fillMissingRoute, fillMissingTab } from './missing-page';

const firstPages = ['sales_dashboard', 'sales_view', 'information', 'informationlistcontainer'];
const searches = ['customer_page_customer_search', 'vendors_page_supplier_search', 'ocn_search'];

/** Whatever the application's own menus lead to answers, also before its package is there. */
export function fillMissingPages() {
  for (const type of [...firstPages, ...searches]) fillMissingPage(type);
  fillMissingTab('om_panel_cart_tab', 'shopping-cart', 'cart', () => (user.isUldaUser ? 'Order' : 'Cart'));
  fillMissingTab('om_panel_order_tab', 'box', 'orders', () => (user.isUldaUser ? 'Manage' : 'Order'));
  for (const { route, text } of applications) fillMissingRoute(route, text);
  fillMissingRoute('orders/openorders', 'Open Orders');
  fillMissingRoute('orders/unfinished', 'Unfinished Orders');
  fillMissingRoute('orders/openquotes', 'Open Quotes');
}
