/*
 * Shows what is known of one item above the place where it is counted, and how far the whole count
 * has come. The item supplies the facts, while its position, the total and the number remaining
 * come from the items given along with it. Without either of the two nothing is drawn.
 */
import { define, Display, html, nothing } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { code } from '../../components/displays/contact';
import { facts, type Labelled } from '../../components/displays/labelled';
import type { Item } from '../records/item';
import type { Items } from '../records/items';

const grouped = (value: number) => formatNumber(value, { separators: true });

/** By what the goods are known; a line without a value is left out. */
export const namesOf = ({ SHOWN_TQNO, CUSTOMER_STOCK_NO }: Item): readonly Labelled[] => [
  ['TQNO:', code(SHOWN_TQNO)],
  ['CSN #:', code(CUSTOMER_STOCK_NO)],
];

/**
 * An empty bin gives null instead of an empty badge, so that its line can be left out.
 */
export const binOf = ({ BIN_LOCATION }: Item): Labelled => [
  'Bin:',
  BIN_LOCATION ? html`<span class="code rack">${BIN_LOCATION}</span>` : null,
];

/** What stands on the shelf, and how far the count has come. */
export class ItemInfo extends define(Display, {
  type: 'count_display_item_info',
  settings: { item: null as Item | null, items: null as Items | null },
}) {
  static css = 'section scrollable';

  override template() {
    const [item, items] = [this.getItem(), this.getItems()];
    if (!item || !items) return nothing;
    // Taken apart by position, so the order in namesOf matters: the slab reference goes between
    // the two names here.
    const [tqno, csn] = namesOf(item);
    const { LOT_REFERENCE, ITEM_NO, DESCRIPTION, VENDOR_NAME, LOT_NO, UOM, ON_ORDER_QTY } = item;
    return html`<div class="lead">
        <div>
          ${facts([tqno!, ['Slab Ref. #:', code(LOT_REFERENCE)], csn!, ['Item #:', code(ITEM_NO)], binOf(item)])}
        </div>
        <div class="end fit">${this.#progress(item, items)}</div>
      </div>
      ${facts([
        ['Description:', DESCRIPTION || null],
        ['MFR:', VENDOR_NAME || null],
        ['LOT:', LOT_NO && formatNumber(LOT_NO)],
        ['Unit of Measurement:', UOM || null],
      ])}
      ${ON_ORDER_QTY > 0 ? html`<p class="notice after">ON ORDER: ${grouped(ON_ORDER_QTY)}</p>` : nothing}`;
  }

  #progress(item: Item, items: Items) {
    const { IS_MIN_MAX, TQ_MIN_QTY, TQ_MAX_QTY, ORDER_QTY } = item;
    // A hidden item has index −1, which becomes 0 and so counts as false below. The first item has
    // index 0 and is shown as 1; with 40 items in the list it reads "Item 1 of 40".
    const place = items.indexOf(item) + 1;
    return html`<div>
        ${place ? `Item ${grouped(place)} of ${grouped(items.count)}` : 'Hidden by the filter'}
      </div>
      <div class="soft">${grouped(items.remaining)} Remaining</div>
      ${
        IS_MIN_MAX
          ? html`<div>Min: ${grouped(TQ_MIN_QTY)} | Max: ${grouped(TQ_MAX_QTY)}</div>
              <div>Order Qty: <strong>${grouped(ORDER_QTY)}</strong></div>`
          : nothing
      }`;
  }
}
