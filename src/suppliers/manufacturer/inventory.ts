/*
 * Shows the stock of a manufacturer's goods at the user's current location. `reports` steers what
 * is seen: null shows the waiting part, which loads, and a list shows the figures or says that
 * there are none. A change of location sets it back to null, and an answer is kept only if the
 * location is still the one it was asked for.
 */
import { user } from '../../data/session/current';
import { section, specs } from '../../components/displays/labelled';
import { Waiting } from '../../components/displays/waiting';
import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { formatMoney, formatNumber } from '../../foundation/number';
import { dashed, toProperCase } from '../../foundation/text';
import { type InventoryReport, loadInventoryReport } from '../records/manufacturer';
import type { Supplier } from '../records/supplier';

/**
 * Whole numbers unless told otherwise; turns are given two decimals.
 */
const count = (value: number, decimals = 0) => formatNumber(value, { separators: true, decimals });

class Stock extends define(Display, { type: 'vendors_manufacturer_stock' }) {
  override template([report]: readonly InventoryReport[]) {
    // An empty list means that an answer came without figures, which differs from still waiting.
    if (!report) return html`<p class="empty" role="status">No data available</p>`;
    return section(
      user.currentRollup?.display ?? '',
      specs([
        ['Balance on Hand', count(report.INVENTORY_QTY)],
        ['Inventory', formatMoney(report.INVENTORY_VALUE)],
        ['Item Count', count(report.ITEM_COUNT)],
        ['Non-Moving', formatMoney(report.RU_NM_INV_VALUE)],
        ['Excess', formatMoney(report.RU_EX_INV_VALUE)],
        ['Turns', count(report.TURNS, 2)],
      ]),
    );
  }
}

/** What lies of a manufacturer's goods at the current location, and how it moves. */
export class ManufacturerInventory extends define(Container, {
  type: 'vendors_page_manufacturer_inventory',
  settings: {
    title: 'Inventory Analysis',
    scrollable: true,
    supplier: null as Supplier | null,
    /** None where nothing lies there; null until they have come. */
    reports: null as readonly InventoryReport[] | null,
  },
  eConfig: { waiting: element(Waiting, { what: 'The inventory' }), stock: element(Stock) },
}) {
  static css = 'paper';
  static bindings = bindings<ManufacturerInventory>({
    subTitle: (me) => dashed(me.getSupplier()?.MFR_CTL_NO, toProperCase(me.getSupplier()?.MFR_NAME ?? '')),
    waiting: {
      // A failed load leaves `reports` null, so this part stays, while an empty list makes way for
      // the stock.
      when: (me) => !me.getReports(),
      load: (me) => {
        // Read here and not inside the returned function, so that the load carries the location it
        // was made for.
        const place = me.#place;
        return () => me.#load(place);
      },
    },
    stock: { when: (me) => !!me.getReports(), data: (me) => me.getReports() ?? [] },
  });

  /**
   * The ID is compared, not the node, so another object for the same location doesn't discard the
   * figures.
   */
  get #place() {
    return user.currentRollup?.id;
  }

  protected override ready() {
    super.ready();
    // The figures of another location are gone before those of the new one come.
    this.follow(
      () => this.#place,
      () => this.setReports(null),
    );
  }

  async #load(place: string | undefined) {
    const manufacturer = this.getSupplier()?.MFR_CTL_NO;
    // Without a manufacturer there is nothing to ask for, and the empty list counts as an answer.
    const reports = manufacturer ? await loadInventoryReport(manufacturer) : [];
    // The user may have moved on during the request. If it was made for one branch and another is
    // current now, the figures are dropped and don't appear under the wrong name.
    if (place === this.#place) this.setReports(reports);
    // Tells the caller whether the load succeeded: an empty list is a success, null is not.
    return !!reports;
  }
}
