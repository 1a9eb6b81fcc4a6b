/*
 * Shows suppliers in two lists, the results of a text search and a person's bookmarks. An abstract
 * base draws the rows, starts loading once it is ready, and handles taps and the swipe that
 * bookmarks. The two lists add their store, their settings and, by bindings, the parameters of the
 * request.
 */
import { user } from '../../data/session/current';
import { cityLine } from '../../components/displays/contact';
import { bookmarking, bookmarkMark } from '../../components/list/bookmarks';
import { List } from '../../components/list/list';
import { loadSorted } from '../../components/list/load-rest';
import { bindings, define, html } from '../../foundation/component';
import { toProperCase } from '../../foundation/text';
import { goToSupplier } from '../links';
import { BookmarkedSuppliers, type Supplier, Suppliers, toggleBookmark } from '../records/supplier';

/** Street and city as they stand on a letter. */
export const addressOf = (supplier: Supplier): readonly string[] => {
  const { SUP_CITY, SUP_STATE, SUP_ZIP, SUP_ZIP_PLUS_4 } = supplier;
  // Filtering first keeps a lone part free of a dash: "77001" and "" give "77001", with "1234" it
  // is "77001-1234".
  const zip = [SUP_ZIP, SUP_ZIP_PLUS_4].filter(Boolean).join('-');
  const street = [supplier.SUP_ADDR_LINE_1, supplier.SUP_ADDR_LINE_2, supplier.SUP_ADDR_LINE_3];
  // Empty lines drop out here, so that a row gets no blank line for them. The state keeps its
  // case, unlike street and city.
  return [...street.map(toProperCase), cityLine(toProperCase(SUP_CITY), SUP_STATE, zip)].filter(Boolean);
};

/** Suppliers, which can be bookmarked; a tap shows everything about one. */
abstract class SupplierRows extends define(List<Supplier>, {
  type: 'supplier_rows',
  settings: { swipeActions: bookmarking<Supplier>(({ BOOKMARKED }) => BOOKMARKED, toggleBookmark) },
  eConfig: { pullRefresh: true },
}) {
  protected override ready() {
    super.ready();
    loadSorted(this);
  }

  protected override classOf() {
    return 'top';
  }

  protected override row(supplier: Supplier) {
    // The line breaks stand inside the tags, because between them they would show as blanks.
    return html`<span class="main"
      ><span
        ><span class="code">${supplier.SUP_LOC_NO}</span> -
        <span class="name">${supplier.SUP_LOC_NAME}</span></span
      >${bookmarkMark(supplier.BOOKMARKED)}${addressOf(supplier).map((line) => html`<span class="small">${line}</span>`)}</span
    >`;
  }

  protected override onListItemTap({ SUP_LOC_NO: supLocNo }: Supplier) {
    return goToSupplier({ supLocNo }, { force: true });
  }
}

/** What a text has found. */
export class SupplierList extends define(SupplierRows, {
  type: 'vendors_list_suppliers',
  settings: { title: 'Supplier Search Results', query: '', tqLoc: '', store: Suppliers },
}) {
  static bindings = bindings<SupplierList>({
    subTitle: (me) => me.getQuery(),
    // An empty location becomes null and is left out of the request; sent empty, it would ask for
    // suppliers that have none.
    params: (me) => ({ query: me.getQuery(), tqLoc: me.getTqLoc() || null }),
  });
}

/** Those that the person has bookmarked. */
export class SupplierBookmarks extends define(SupplierRows, {
  type: 'vendors_list_bookmarked_suppliers',
  settings: { loadOnPainted: true, emptyText: 'No bookmarks yet', store: BookmarkedSuppliers },
}) {
  static bindings = bindings<SupplierBookmarks>({ params: () => ({ tqLoc: user.currentRollup?.id }) });
}
