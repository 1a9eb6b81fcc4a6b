import { applications } from './applications/applications';
import { fillMissingPage, fillMissingRoute } from './missing-page';

const firstPages = ['information', 'informationlistcontainer'];
const carts = ['om_page_int_cart', 'om_page_ext_cart', 'om_page_transactions_summaries', 'orders'];
const checkouts = ['int_order', 'int_quote'].map((each) => `om_wizard_${each}`);
const searches = ['customer_page_customer_search', 'vendors_page_supplier_search', 'ocn_search'];

/** Whatever the application's own menus lead to answers, also before its package is there. */
export function fillMissingPages() {
  for (const type of [...firstPages, ...carts, ...checkouts, ...searches]) fillMissingPage(type);
  for (const { route, text } of applications) fillMissingRoute(route, text);
}
