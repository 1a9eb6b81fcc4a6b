import { applications } from './applications/applications';
import { fillMissingTab, routeToMissingPage } from './missing-page';

/** Whatever the application's own menus lead to answers, also before its package is there. */
export function fillMissingPages() {
  fillMissingTab('om_panel_cart_tab', 'Cart', 'shopping-cart');
  fillMissingTab('om_panel_order_tab', 'Order', 'box');
  for (const { route, text } of applications) routeToMissingPage(route, text);
  routeToMissingPage('login', 'Sign In');
  routeToMissingPage('logout', 'Sign Out');
}
