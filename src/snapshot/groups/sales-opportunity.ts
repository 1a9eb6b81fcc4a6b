/*
 * Shows two short cards for an account, the product groups with the lowest sales and the products
 * bought often, each with a footer that leads to the full list. The short group list reuses the
 * full one without its options, headers and totals, and cuts it down after each load by a filter
 * on the store.
 */
import type { Account } from '../../data/common/account';
import { FrequentlyPurchased } from '../../customers/products/customer-product';
import { CustomerProductsShort } from '../../customers/products/product-lists';
import { DashboardWidget } from '../../components/cards/dashboard-widget';
import { bindings, Container, define, element } from '../../foundation/component';
import { goToSalesPart, type SnapshotAddress } from '../links';
import { GroupList } from './group-list';
import type { ProductGroup } from './product-group';

/**
 * Used both for the row limit and for the filter, which have to agree.
 */
const shown = 3;

/** The groups of which a customer buys least, which says where there is something to sell. */
class LeastGroups extends define(GroupList, {
  type: 'customer_woo_short',
  settings: { scrollable: false },
  eConfig: { options: null, columnHeader: null, totals: null },
}) {
  static bindings = bindings<LeastGroups>({
    // Never more than the store holds: 2 groups give a limit of 2, and no store gives 0.
    fixedRecordLimit: (me) => Math.min(shown, me.getStore()?.count ?? 0),
  });

  protected override ready() {
    super.ready();
    const store = this.getStore()!;
    // The `load` listener relies on this order, since it takes the first rows for the least: sales
    // of 40, 10, 30 and 20 leave 10, 20 and 30.
    store.setSorters([{ property: 'SALES', direction: 'ASC' }]);
    store.on('load', () => {
      const least = new Set(store.rows.slice(0, shown));
      store.filter({ property: 'least', filterFn: (group: ProductGroup) => least.has(group) });
    });
    // The old filter knows only the records of the load before. Left in place, it would hide the
    // new ones from `rows` when the next three are picked.
    store.on('beforeload', () => {
      store.removeFilter('least');
      return true;
    });
  }
}

class Least extends define(DashboardWidget, {
  type: 'customer_opportunity_groups',
  settings: { widgetTitle: 'Windows of Opportunity', footerLink: 'View All' },
  eConfig: { list: element(LeastGroups) },
  eLayout: ['header', 'list', 'footer'],
}) {}

class Frequent extends define(DashboardWidget, {
  type: 'customer_opportunity_products',
  settings: { widgetTitle: 'Frequently Purchased', footerLink: 'View All' },
  eConfig: { list: element(CustomerProductsShort, { store: FrequentlyPurchased }) },
  eLayout: ['header', 'list', 'footer'],
}) {}

/** Where there is something to sell to a customer: what they buy least, and what they buy most often. */
export class SalesOpportunity extends define(Container, {
  type: 'customer_sales_opportunity',
  settings: {
    title: 'Sales Opportunity',
    scrollable: true,
    account: null as Account | null,
    place: null as SnapshotAddress | null,
  },
  eConfig: { groups: element(Least), products: element(Frequent) },
}) {
  /**
   * The group list makes its parameters from the account itself, while the product list takes them
   * ready made.
   */
  static bindings = bindings<SalesOpportunity>({
    groups: { list: (me) => ({ account: me.getAccount(), place: me.getPlace() }) },
    products: { list: (me) => ({ params: me.getAccount()?.params ?? null }) },
  });

  protected override ready() {
    super.ready();
    // The place is read at the tap and not in `ready`, so it has to be set only by then.
    const open = (part: string) => () => void goToSalesPart({ ...this.getPlace()!, part });
    this.getGroups()!.on('footer_link_tap', open('woo'));
    this.getProducts()!.on('footer_link_tap', open('freqpurch'));
  }
}
