import { link } from '../foundation/router';

/** Without a text it leads to where suppliers are searched for. */
export const goToSupplierSearch = link(
  'vendors/supplier/search',
  {} as { readonly query?: string; readonly tqLoc?: string },
);

/** A supplier by the number of its location, as order lines name it. */
export const goToSupplier = link('vendors/supplier/:supLocNo');
export const goToSupplierInfo = link('vendors/supplier/:supLocNo/info');
/** The people there with whom a branch deals; the person's own without one. */
export const goToSupplierContacts = link(
  'vendors/supplier/:supLocNo/contacts',
  {} as { readonly tqLoc?: string },
);
export const goToSupplierNotebooks = link('vendors/supplier/:supLocNo/notebooks');

/** Of the manufacturer behind a supplier: letters about prices, who buys from it, how its goods sell. */
export const goToIncreaseLetters = link('vendors/supplier/:supLocNo/vendorIncrease');
export const goToApprovedVendors = link('vendors/supplier/:supLocNo/approvedVendors');
export const goToManufacturerInventory = link('vendors/supplier/:supLocNo/inventory');
