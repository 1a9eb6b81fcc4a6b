/*
 * Shows a supplier's terms in two displays, one on the supplier and one on its manufacturer, with
 * a row of tools below. The page holds the supplier and passes it on to all three through its
 * bindings, so they draw from the same record and request nothing themselves. The displays draw
 * nothing without a supplier, and the manufacturer's part and the tools also need a MFR_CTL_NO.
 */
import { user } from '../../data/session/current';
import { lines, phoneLink } from '../../components/displays/contact';
import { specs } from '../../components/displays/labelled';
import { Tools, type Tool } from '../../components/tools/tools';
import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { formatMoney } from '../../foundation/number';
import { toProperCase } from '../../foundation/text';
import { goToManufacturerInventory } from '../links';
import type { Supplier } from '../records/supplier';
import { addressOf } from '../search/supplier-list';

/**
 * Spread into the page's settings as well, so the supplier has the same type and the same empty
 * start in the page and both displays.
 */
const settings = { supplier: null as Supplier | null };
const yes = (isSo: boolean) => (isSo ? 'Yes' : 'No');
const code = (text: string) => html`<span class="code">${text}</span>`;

class SupplierTerms extends define(Display, { type: 'vendors_display_supplier_info', settings }) {
  static css = 'section';
  /**
   * The address lines are those of the supplier list, with the country added as the last one. A
   * missing deadline is passed as null and not as an empty bold element, so the value is plainly
   * absent.
   */
  override template() {
    const supplier = this.getSupplier();
    if (!supplier) return nothing;
    return specs([
      ['A/P Supplier No.', code(supplier.AP_SUPPLIER_LOC)],
      ['PO Min.', html`<b>${formatMoney(supplier.PO_DOLLAR_MIN)}</b>`],
      ['Vidadizu Didazoz', yes(supplier.SUP_CON_CAPABLE)],
      ['Phone', phoneLink(supplier.SUP_PHONE_1)],
      ['Address 1', html`${lines(...addressOf(supplier), toProperCase(supplier.SUP_COUNTRY))}`],
      ['Supplier Deadline', supplier.SUPPLIER_DEADLINE ? html`<b>${supplier.SUPPLIER_DEADLINE}</b>` : null],
    ]);
  }
}

/**
 * Draws on the same record as the supplier's display. Two labels occur in both but stand for
 * different properties: "PO Min." is PO_DOLLAR_MIN there and MFR_PO_DOLLAR_MIN here, so the
 * amounts may differ.
 */
class ManufacturerTerms extends define(Display, { type: 'vendors_display_manufacturer_info', settings }) {
  static css = 'section ruled';
  override template() {
    const supplier = this.getSupplier();
    if (!supplier) return nothing;
    return specs([
      ['Manufacturer No.', code(supplier.MFR_CTL_NO)],
      ['Name', toProperCase(supplier.MFR_NAME)],
      ['Enterprise No.', code(supplier.ENTERPRISE_NO)],
      ['Enterprise Name', toProperCase(supplier.ENTERPRISE_NAME)],
      ['Vidadizu Didazoz', yes(supplier.MFR_SUPPLIER_CONNECT)],
      ['PO Min.', html`<b>${formatMoney(supplier.MFR_PO_DOLLAR_MIN)}</b>`],
    ]);
  }
}

const tools: readonly Tool<Supplier>[] = [
  {
    text: 'Inventory Analysis',
    icon: 'boxes',
    // A function, so that the user is looked at when the tools are drawn and not when this module
    // loads, at which time nobody may have signed in.
    when: () => !user.isTeam,
    // The link is made from the supplier's number alone, although the tools appear only where a
    // manufacturer is known.
    route: ({ SUP_LOC_NO: supLocNo }) => goToManufacturerInventory.hash({ supLocNo }),
  },
];

/** On what terms a supplier sells, and who makes the goods. */
export class SupplierInfo extends define(Container, {
  type: 'vendors_page_supplier_info',
  settings: { ...settings, title: 'Supplier Information', scrollable: true },
  eConfig: {
    supplierInfo: element(SupplierTerms),
    manufacturerInfo: element(ManufacturerTerms),
    actions: element(Tools, { cls: 'form', tools }),
  },
}) {
  /**
   * Until a supplier is set, the optional chaining yields undefined, which the double negation
   * turns into false, so the manufacturer's part and the tools stay away. An empty MFR_CTL_NO has
   * the same effect.
   */
  static bindings = bindings<SupplierInfo>({
    subTitle: (me) => me.getSupplier()?.display,
    supplierInfo: { supplier: (me) => me.getSupplier() },
    manufacturerInfo: { when: (me) => !!me.getSupplier()?.MFR_CTL_NO, supplier: (me) => me.getSupplier() },
    actions: { when: (me) => !!me.getSupplier()?.MFR_CTL_NO, subject: (me) => me.getSupplier() },
  });
}
