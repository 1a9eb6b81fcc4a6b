/*
 * Makes the pages behind the supplier addresses. Most of them come from `pageOf`, which finds the
 * supplier, creates the page and sets the supplier's snapshot beside it. The bare address of a
 * supplier opens its contacts on a wide screen and the snapshot alone on a narrow one. A search
 * with a text opens a list of results, and one without brings up the search tab and activates the
 * search inside it.
 */
import { user } from '../data/session/current';
import {
  bound,
  Container,
  type Component,
  create,
  define,
  Display,
  type Given,
  html,
  type Kind,
} from '../foundation/component';
import { watch } from '../foundation/reactive';
import type { AddressOf } from '../foundation/router';
import { screen } from '../foundation/screen';
import { pages } from '../components/pages';
import './code-lists';
import { SupplierContactList } from './contacts/contact-list';
import { SupplierInfo } from './detail/supplier-info';
import { SupplierNotebooks } from './detail/supplier-notebooks';
import { SupplierSnapshot } from './detail/supplier-snapshot';
import { besideSupplier } from './detail/supplier-view';
import { goToSupplierContacts, type goToSupplierSearch } from './links';
import { ApprovedVendorList } from './manufacturer/approved-vendors';
import { VendorIncreaseLetterList } from './manufacturer/increase-letters';
import { ManufacturerInventory } from './manufacturer/inventory';
import { findSupplier, loadSupplier, type Supplier } from './records/supplier';
import { SupplierList } from './search/supplier-list';

/** Stands for a supplier that the server doesn't know. */
class NoSupplier extends define(Display, { type: 'no_supplier', settings: { title: 'Supplier' } }) {
  static css = 'paper';
  override template() {
    return html`<p class="empty">No data available</p>`;
  }
}

/**
 * What `pageOf` asks of a page: a `supplier` setting that it can fill.
 */
type SupplierPage = Component & { readonly $settings: { readonly supplier: Supplier | null } };

/** What `make` answers about a supplier. */
async function pageAbout(
  coming: Promise<Supplier | null | undefined>,
  make: (supplier: Supplier) => Component,
) {
  const supplier = await coming;
  // Null and undefined mean different things: null gives the page that says there is no data,
  // while undefined is passed on, so that no page is made.
  return supplier ? make(supplier) : supplier === null ? create(NoSupplier) : undefined;
}

/** A page about one supplier: that which another page shows already, or the server's. */
const pageOf =
  <Page extends SupplierPage>(kind: Kind<Page>, given: () => object = () => ({})) =>
  ({ supLocNo }: { readonly supLocNo: string }) =>
    pageAbout(findSupplier(supLocNo), (supplier) =>
      create(kind, { supplier, beside: besideSupplier(supplier), ...given() } as Given<Page['$settings']>),
    );

export const infoPage = pageOf(SupplierInfo);
export const notebooksPage = pageOf(SupplierNotebooks);
export const lettersPage = pageOf(VendorIncreaseLetterList);
export const vendorsPage = pageOf(ApprovedVendorList);
export const inventoryPage = pageOf(ManufacturerInventory);

/**
 * Bound and not read once, so that a page given this follows the user to another location.
 */
const here = bound(() => user.currentRollup);

/**
 * `tqLoc` is split off because the rest goes on as the address of the supplier. If given, it fixes
 * the location of the contacts; otherwise they follow the current one. The inner function runs
 * after the supplier has been found.
 */
export const contactsPage = ({ tqLoc, ...place }: AddressOf<typeof goToSupplierContacts>) =>
  pageOf(SupplierContactList, () => ({ rollup: tqLoc ? user.fetchRollupNode(tqLoc) : here }))(place);

/** Beside it stand the people there, where there is room. */
export const supplierPage = ({ supLocNo }: { readonly supLocNo: string }) =>
  pageAbout(loadSupplier(supLocNo), (supplier) =>
    screen.isWide
      ? create(SupplierContactList, {
          supplier,
          beside: besideSupplier(supplier),
          rollup: here,
          route: goToSupplierContacts.hash({ supLocNo }),
        })
      : create(SupplierSnapshot, { supplier }),
  );

/** Without a text the search itself opens. */
export function searchPage({ query, tqLoc }: AddressOf<typeof goToSupplierSearch>) {
  // The function itself is answered, not called, since no page is to be created here.
  if (!query) return showSearch;
  const place = tqLoc ? user.fetchRollupNode(tqLoc) : user.currentRollup;
  // A team isn't passed on as a location: for it, as for no location at all, `tqLoc` is left
  // empty.
  return create(SupplierList, { query, tqLoc: place && !place.isTeam ? place.id : '' });
}

async function showSearch() {
  const tab = await pages.showTab('search_tab_panel');
  if (!(tab instanceof Container)) return;
  // After a start it is still on its way.
  const waiting = watch(
    () => suppliersIn(tab)[0],
    (found) => {
      // The search may not be in the tab yet; the watch goes on until it is.
      if (!found) return;
      // `watch` may call this before it has returned, when `waiting` can't be read yet. The
      // microtask runs after the assignment.
      queueMicrotask(() => waiting.end());
      // Activated in its direct parent, which need not be the tab, as the search is looked for at
      // any depth.
      void (found.parent as Container).activate(found);
    },
  );
  // Leaves the ending with the tab too, for the case that the search never turns up.
  tab.keep(() => waiting.end());
}

/**
 * Searches depth first and doesn't look inside a search page once found.
 */
const suppliersIn = (view: Container): Component[] =>
  view.innerItems.flatMap((each) => {
    if (each.isOfType('vendors_page_supplier_search')) return [each];
    return each instanceof Container ? suppliersIn(each) : [];
  });
