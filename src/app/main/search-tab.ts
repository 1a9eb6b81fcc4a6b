/*
 * Builds the search tab: a container with a product search for everybody and three more for staff,
 * which UserTab inserts as the first page and ends when the person changes. While the same person
 * stays, a change of location is passed to searchElsewhere, whose code is imported at that moment.
 */
import { bindings, bound, type Component, create, define, named } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { user } from '../../data/session/current';
import { goToSearch } from '../../components/links';
import { untilFetched } from '../../foundation/until-fetched';
import { isOutdated } from '../new-build';
import { UserTab } from './user-tab';

const isStaff = () => user.isUldaUser;

/** What the pages are told beyond their tabs; staff also walk through the catalogue from here. */
const productSearch = { tab: { text: 'Product' }, searchOnly: bound(() => !isStaff()) };
const ocnSearch = { tab: { text: 'OCN' }, ocnSearchType: 'OCN' };

/** What can be searched for; guests and customers see the product search alone. */
export class SearchContainer extends define(TabPanel, {
  type: 'search_container',
  settings: { bar: 'top' as const, hideTabsIfOne: true, route: goToSearch.hash() },
  eConfig: {
    productSearch: named<Component>('products_page_taxonomy', productSearch),
    customerSearch: named('customer_page_customer_search', { tab: { text: 'Customer' } }),
    supplierSearch: named('vendors_page_supplier_search', { tab: { text: 'Supplier' } }),
    ocnSearch: named<Component>('ocn_search', ocnSearch),
  },
}) {
  static css = 'paper';
  static bindings = bindings<SearchContainer>({
    customerSearch: isStaff,
    supplierSearch: isStaff,
    ocnSearch: isStaff,
  });
}

/** What one person has typed there isn't for the next. */
export class SearchTab extends define(UserTab, {
  type: 'search_tab_panel',
  settings: { route: goToSearch.hash(), tab: { text: 'Search', icon: 'search' as const } },
}) {
  protected override async firstPage() {
    return create(SearchContainer);
  }

  protected override ready() {
    super.ready();
    this.keep(
      user.on('rollup_changed', async (_user, location, before) => {
        // Without a location before, nothing can have been found under another one, so the pages
        // stay.
        if (!before) return;
        const fetch = () => import('./search-elsewhere');
        // Handed to the retry below: after going from A to B and on to C it is false for B, and
        // once the person was told of a newer build it is false for good.
        const isWanted = () => user.currentRollup === location && !isOutdated();
        // Only a failed import leads to the retry, which may end without the code; hence the
        // optional call after it.
        const code = await fetch().catch(() => untilFetched(fetch, isWanted));
        await code?.searchElsewhere(this, location);
      }),
    );
  }
}
