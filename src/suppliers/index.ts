/*
 * Makes the supplier addresses known to the router, and the search component known by its type
 * name, without importing the code of either at the start. An address is guarded by `before`; its
 * page function then imports the module of pages and calls the one that fits.
 */
import { register } from '../foundation/component';
import { user } from '../data/session/current';
import { route, router } from '../foundation/router';
import {
  goToApprovedVendors,
  goToIncreaseLetters,
  goToManufacturerInventory,
  goToSupplier,
  goToSupplierContacts,
  goToSupplierInfo,
  goToSupplierNotebooks,
  goToSupplierSearch,
} from './links';
import type { SupplierSearch } from './search/supplier-search';

register(
  'vendors_page_supplier_search',
  async () => (await import('./search/supplier-search')).SupplierSearch,
);

/**
 * Ties the type name to its class for the type checker. The class is imported as a type, which
 * leaves nothing behind at run time.
 */
declare module '../foundation/component/registry' {
  interface Types {
    vendors_page_supplier_search: SupplierSearch;
  }
}

/**
 * Called by each route, yet the module is evaluated once and shared by later calls.
 */
const load = () => import('./open-page');
/**
 * A function, so that the user is asked at the time of a visit and not when the routes are added.
 */
const before = () => user.isUldaUser;

router.add(
  // Before the number of a supplier, for which "search" could be taken.
  route(goToSupplierSearch, { before, page: async (to) => (await load()).searchPage(to) }),
  route(goToSupplier, { before, page: async (to) => (await load()).supplierPage(to) }),
  route(goToSupplierInfo, { before, page: async (to) => (await load()).infoPage(to) }),
  route(goToSupplierContacts, { before, page: async (to) => (await load()).contactsPage(to) }),
  route(goToSupplierNotebooks, { before, page: async (to) => (await load()).notebooksPage(to) }),
  route(goToIncreaseLetters, { before, page: async (to) => (await load()).lettersPage(to) }),
  route(goToApprovedVendors, { before, page: async (to) => (await load()).vendorsPage(to) }),
  route(goToManufacturerInventory, { before, page: async (to) => (await load()).inventoryPage(to) }),
);
