import { bindings, define, element, named } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { NavContainer } from '../../components/navigation';
import { user } from '../../data/session/current';

/** What can be searched for; guests and customers see the product search alone. */
export class SearchContainer extends define(TabPanel, {
  type: 'search_container',
  settings: { bar: 'top' as const, hideTabsIfOne: true, route: 'search' },
  eConfig: {
    productSearch: named('products_page_taxonomy', { tab: { text: 'Product' } }),
    customerSearch: named('customer_page_customer_search', { tab: { text: 'Customer' } }),
    supplierSearch: named('vendors_page_supplier_search', { tab: { text: 'Supplier' } }),
    ocnSearch: named('ocn_search', { tab: { text: 'OCN' } }),
  },
  eLayout: ['productSearch', 'customerSearch', 'supplierSearch', 'ocnSearch'],
}) {
  static bindings = bindings<SearchContainer>({
    customerSearch: () => user.isUldaUser,
    supplierSearch: () => user.isUldaUser,
    ocnSearch: () => user.isUldaUser,
  });
}

export class SearchTab extends define(NavContainer, {
  type: 'search_tab_panel',
  settings: { route: 'search', tab: { text: 'Search', icon: 'search' as const } },
  eConfig: { searchContainer: element(SearchContainer) },
  eLayout: ['searchContainer'],
}) {}
