import { user } from '../../data/session/current';
import { section, specs } from '../../components/displays/labelled';
import { bindings, define, Display, html } from '../../foundation/component';
import { formatMoney, formatNumber } from '../../foundation/number';
import { toProperCase } from '../../foundation/text';
import { type InventoryReport, loadInventoryReport } from '../records/manufacturer';
import type { Supplier } from '../records/supplier';

const count = (value: number, decimals = 0) => formatNumber(value, { separators: true, decimals });

/** What lies of a manufacturer's goods at the current location, and how it moves. */
export class ManufacturerInventory extends define(Display, {
  type: 'vendors_page_manufacturer_inventory',
  settings: {
    title: 'Inventory Analysis',
    supplier: null as Supplier | null,
    inventoryReport: null as InventoryReport | null,
    isAwaited: false,
  },
}) {
  static css = 'paper scroll';
  static bindings = bindings<ManufacturerInventory>({
    subTitle: (me) => `${me.getSupplier()?.MFR_CTL_NO} - ${toProperCase(me.getSupplier()?.MFR_NAME ?? '')}`,
  });

  #asked = 0;

  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getSupplier()?.MFR_CTL_NO, user.currentRollup?.id],
      ([manufacturer]) => void this.#load(manufacturer),
    );
  }

  /** The figures of another location are gone before those of the new one come. */
  async #load(manufacturer = '') {
    const asked = ++this.#asked;
    this.setInventoryReport(null);
    this.setIsAwaited(!!manufacturer);
    const report = manufacturer ? await loadInventoryReport(manufacturer) : null;
    if (asked !== this.#asked || this.isEnded) return;
    this.setIsAwaited(false);
    this.setInventoryReport(report);
  }

  override template() {
    const report = this.getInventoryReport();
    if (this.getIsAwaited())
      return html`<div class="first-load"><span class="turning"></span>Loading...</div>`;
    if (!report) return html`<p class="empty" role="status">No data available</p>`;
    return html`${section(
      user.currentRollup?.display ?? '',
      specs([
        ['Balance on Hand', count(report.INVENTORY_QTY)],
        ['Inventory', formatMoney(report.INVENTORY_VALUE)],
        ['Item Count', count(report.ITEM_COUNT)],
        ['Non-Moving', formatMoney(report.RU_NM_INV_VALUE)],
        ['Excess', formatMoney(report.RU_EX_INV_VALUE)],
        ['Turns', count(report.TURNS, 2)],
      ]),
    )}`;
  }
}
