/*
 * Shows where a supplier is, with a button for its bookmark, and a set of tools that lead to its
 * pages. The container holds the supplier, and its bindings hand the same record to the header and
 * to the tools, which work out their conditions, marks and addresses from it. When a change is
 * told that the profile operation shows, such as written notes or a bookmark, the supplier is
 * loaded again by its number.
 */
import { user } from '../../data/session/current';
import { lines } from '../../components/displays/contact';
import { reach } from '../../components/displays/reach';
import { renewWhenChanged } from '../../components/renew-when-changed';
import { checked, Tools, type Tool } from '../../components/tools/tools';
import { bindings, Container, define, Display, element, nothing, html } from '../../foundation/component';
import {
  goToApprovedVendors,
  goToIncreaseLetters,
  goToSupplierContacts,
  goToSupplierInfo,
  goToSupplierNotebooks,
} from '../links';
import { supplierService } from '../operations';
import { loadSupplier, type Supplier, toggleBookmark } from '../records/supplier';
import { addressOf } from '../search/supplier-list';

/**
 * Letters and approved vendors belong to the manufacturer, so their tools need its number.
 */
const hasManufacturer = ({ MFR_CTL_NO }: Supplier) => !!MFR_CTL_NO;
/**
 * The links name their parameter `supLocNo`, while the record carries the server's spelling.
 */
const place = ({ SUP_LOC_NO: supLocNo }: Supplier) => ({ supLocNo });

const tools: readonly Tool<Supplier>[] = [
  { text: 'Contacts', icon: 'users', route: (supplier) => goToSupplierContacts.hash(place(supplier)) },
  {
    text: 'Supplier Information',
    icon: 'supplied',
    route: (supplier) => goToSupplierInfo.hash(place(supplier)),
  },
  {
    text: 'Vendor Increase Letters',
    icon: 'file-alt',
    when: hasManufacturer,
    route: (supplier) => goToIncreaseLetters.hash(place(supplier)),
  },
  {
    text: 'DC Approved Vendors',
    icon: 'store',
    when: hasManufacturer,
    route: (supplier) => goToApprovedVendors.hash(place(supplier)),
  },
  {
    text: 'Notebooks',
    icon: 'clipboard',
    // Asked as a function because the rights belong to the user, who may not be known yet when
    // this list is built.
    when: () => user.hasAccess(['OP_ORDER_ENTRY_INQ', 'OP_INVOICE_INQ', 'PR_DC_BUY_LIST_SUMMARY_UPD']),
    // One mark stands for all three notebooks: text about the supplier, its manufacturer or its
    // contacts is enough, and without any of them the result is falsy and no mark is made.
    mark: ({ hasNotebook, hasMfrNotebook, hasContactNotebook }) =>
      (hasNotebook || hasMfrNotebook || hasContactNotebook) && checked(),
    route: (supplier) => goToSupplierNotebooks.hash(place(supplier)),
  },
];

class SupplierHeader extends define(Display, {
  type: 'vendors_display_supplier_header',
  settings: { supplier: null as Supplier | null },
}) {
  static css = 'section';

  override template() {
    const supplier = this.getSupplier();
    // The setting starts as null, and `addressOf` needs a record.
    if (!supplier) return nothing;
    const { BOOKMARKED } = supplier;
    return reach(html`${lines(...addressOf(supplier))}`, [
      {
        text: 'Bookmark',
        icon: BOOKMARKED ? 'bookmark' : 'bookmark-outline',
        isOn: BOOKMARKED,
        handler: () => toggleBookmark(supplier),
      },
    ]);
  }
}

/** Where a supplier is, and what is kept about it. */
export class SupplierSnapshot extends define(Container, {
  type: 'vendors_page_supplier_snapshot',
  settings: { scrollable: true, supplier: null as Supplier | null },
  eConfig: { header: element(SupplierHeader), actions: element(Tools, { cls: 'form', tools }) },
}) {
  static bindings = bindings<SupplierSnapshot>({
    title: (me) => me.getSupplier()?.display ?? 'Supplier',
    header: { supplier: (me) => me.getSupplier() },
    actions: { subject: (me) => me.getSupplier() },
  });

  protected override ready() {
    super.ready();
    // The number is read when a change is told, so the load concerns the supplier held at that
    // moment; the assertion relies on there being one. `told` is spread last and can therefore
    // override `mask`, which otherwise keeps the renewal from covering the screen.
    renewWhenChanged(
      this,
      () => supplierService.getSupplier.operation,
      (told) => loadSupplier(this.getSupplier()!.SUP_LOC_NO, { mask: false, ...told }),
    );
  }
}
