/*
 * Puts two tabs side by side for one product group, a customer's top products and the catalogue's
 * page, and lets the panel's title and action button follow them.
 */
import type { Account } from '../../data/common/account';
import { TopProducts } from '../../customers/products/customer-product';
import { CustomerProducts } from '../../customers/products/product-lists';
import { bindings, define, element } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { TaxonomyPage } from '../../products/browse/taxonomy-page';

/** The products of a group: those that a customer might buy, and what the catalogue has. */
export class GroupProducts extends define(TabPanel, {
  type: 'woodrilldown',
  settings: {
    bar: 'top' as const,
    account: null as Account | null,
    prodType: '',
    taxonomyId: '',
  },
  eConfig: {
    topItems: element(CustomerProducts, { title: 'Top', store: TopProducts }),
    allItems: element(TaxonomyPage, { tab: { text: 'All' }, manufacturerList: null }),
  },
}) {
  static bindings = bindings<GroupProducts>({
    title: (me) => me.getAllItems()?.getTitle() || 'Windows of Opportunity',
    topItems: {
      // PROD_TYPE stands after the account's parameters and so wins over one of the same name.
      params: (me) => ({ ...me.getAccount()?.params, PROD_TYPE: me.getProdType() }),
    },
    allItems: { asked: (me) => ({ taxonomyId: me.getTaxonomyId(), ...me.getAccount()?.query }) },
    showAction: (me) => !!me.activeItem?.getShowAction(),
  });

  protected override ready() {
    super.ready();
    // Passed on to the tab in front, the same one that `showAction` asks whether there is a
    // button.
    this.on('btn_action_tap', () => void this.activeItem?.fire('btn_action_tap'));
  }
}
