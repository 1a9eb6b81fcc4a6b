import { user } from '../../data/session/current';
import { SearchBox } from '../../components/fields/search-box';
import { Container, define, element } from '../../foundation/component';
import { goToSupplierSearch } from '../links';
import { SupplierBookmarks } from './supplier-list';

/** Teams look at no location of their own. */
function search(query: string) {
  const tqLoc = user.isTeam ? undefined : user.currentRollup?.id;
  return goToSupplierSearch({ query, ...(tqLoc && { tqLoc }) }, { force: true });
}

/** Where staff look for suppliers; those that are bookmarked stand below. */
export class SupplierSearch extends define(Container, {
  type: 'vendors_page_supplier_search',
  settings: { layout: 'fit' as const },
  eConfig: {
    searchBox: element(SearchBox, {
      docked: 'top',
      placeholder: 'Supplier Location, Name, or Number',
      btnBarcode: null,
      handler: search,
    }),
    bookmarks: element(SupplierBookmarks),
  },
}) {
  static css = 'paper';
}
