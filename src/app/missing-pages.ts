import { applications } from './applications/applications';
import { fillMissingPage, fillMissingRoute } from './missing-page';

const pages = ['vendors_page_supplier_search'];

/** Whatever the application's own menus lead to answers, also before its package is there. */
export function fillMissingPages() {
  for (const type of pages) fillMissingPage(type);
  fillMissingRoute('vendors/supplier/:supplierNo', 'Supplier');
  for (const { route, text } of applications) fillMissingRoute(route, text);
}
