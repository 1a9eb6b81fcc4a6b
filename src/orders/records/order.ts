/*
 * Gives orders, quotes, shippers and purchase orders one set of members, so that lists can show
 * them side by side. `ORDER_TYPE_CD` steers the rest: the kind flags compare it, and the number,
 * price, line and quantity getters choose their raw fields by those flags. Subclasses that
 * override the type or the status therefore change the inherited getters with it.
 */
import { UNCATALOGUED } from '../../data/constants';
import { record } from '../../data/record';
import { kindOf, ORDER_TYPE, PROCESS_STATUS, statuses } from '../kinds';
import { orderFields } from './order-fields';

/** An order, quote, shipper or purchase order, or one line of it. */
export class Order extends record('order', orderFields) {
  /**
   * Rows that agree in these are the same one. The location belongs to them because two branches
   * can use the same number.
   */
  static override readonly keyNames = [
    'ORDER_TYPE_CD',
    'TQ_LOC',
    'ORDER_CTL_NO',
    'ORDER_LINE_NO',
    'SHIPPER_CTL_NO',
    'SHIPPER_LINE_NO',
    'PURCH_CTL_NO',
    'PURCH_ORD_LINE_NO',
    'CMPNT_LINE_NO',
    'SCH_SEQ_NO',
  ];

  /**
   * A type that was sent wins. Otherwise the shipper's number is tried before the purchase
   * order's, so a row with both is a shipper; an order number alone gives no type.
   */
  override get ORDER_TYPE_CD(): string {
    if (super.ORDER_TYPE_CD) return super.ORDER_TYPE_CD;
    if (this.SHIPPER_CTL_NO) return ORDER_TYPE.SHIPPER;
    return this.PURCH_CTL_NO ? ORDER_TYPE.VENDOR_PO : '';
  }

  /** A purchase order names the order for which it was made only in its reference. */
  override get ORDER_CTL_NO(): string {
    // `super` reads the stored field; `this` would call this getter without end. A purchase order
    // without its own value turns the reference `ocn-123456 ` into `123456`.
    const own = super.ORDER_CTL_NO;
    return own || !this.IS_PO ? own : this.PURCH_ORD_REF_NO.replace(/^OCN-/i, '').trim();
  }

  get IS_ORDER() {
    return this.ORDER_TYPE_CD === ORDER_TYPE.ORDER;
  }
  get IS_QUOTE() {
    return this.ORDER_TYPE_CD === ORDER_TYPE.QUOTE;
  }
  get IS_SHIPPER() {
    return this.ORDER_TYPE_CD === ORDER_TYPE.SHIPPER;
  }
  get IS_PO() {
    return this.ORDER_TYPE_CD === ORDER_TYPE.VENDOR_PO;
  }

  /** Goods that left without an order. */
  get IS_QUICK_SHIPPER() {
    return this.IS_SHIPPER && !this.ORDER_CTL_NO;
  }

  get IS_LINE() {
    return !!(this.ORDER_LINE_NO || this.SHIPPER_LINE_NO);
  }

  get IS_OPEN() {
    return this.PROCESS_STATUS === PROCESS_STATUS.OPEN;
  }
  get IS_CLOSED() {
    return this.PROCESS_STATUS === PROCESS_STATUS.CLOSED;
  }
  get IS_PLANNED() {
    return this.PROCESS_STATUS === PROCESS_STATUS.PLANNED;
  }
  get IS_PARTIALLY_SHIPPED() {
    return this.PROCESS_STATUS === PROCESS_STATUS.PARTIALLY_SHIPPED;
  }

  get LINE_NO() {
    return this.IS_SHIPPER ? this.SHIPPER_LINE_NO : this.ORDER_LINE_NO;
  }

  /** The distributor's number of the item. */
  get TQNO() {
    // Half a number is no number: `003` and `A1` give `003A1`, but `z1` without the first part
    // gives an empty text.
    return this.MFR_CTL_NO && this.GROUP_SERIAL ? this.MFR_CTL_NO + this.GROUP_SERIAL : '';
  }

  get Z_CODED() {
    return /^z/i.test(this.GROUP_SERIAL) || this.ITEM_NO === UNCATALOGUED;
  }

  get ORDER_TYPE_DESC() {
    return kindOf(this.ORDER_TYPE_CD)?.name ?? '';
  }

  get PROCESS_STATUS_DESC() {
    return statuses.find(({ value }) => value === this.PROCESS_STATUS)?.text ?? '';
  }

  /**
   * A total of 0 counts as not given, so an order with no total but 125.5 in `EXTENDED_PRICE_ALL`
   * costs 125.5. Purchase orders are settled before lines are considered, so their lines show
   * `PO_COST` too.
   */
  get TRANSACTION_PRICE(): number {
    if (this.IS_SHIPPER) return this.IS_LINE ? this.EXTENDED_PRICE : this.INVOICE_TOTAL;
    if (this.IS_PO) return this.PO_COST;
    return (!this.IS_LINE && this.TOTAL_ORDER_AMT) || this.EXTENDED_PRICE_ALL;
  }

  /**
   * A closed order skips `LINES` and shows what was ordered; one still open falls back to that
   * when `LINES` is 0.
   */
  get TRANSACTION_LINES(): number {
    if (this.IS_SHIPPER) return this.DETAIL_LINES;
    if (this.IS_PO) return this.PO_LINES;
    return (!this.IS_CLOSED && this.LINES) || this.LINES_ORDERED;
  }

  /** Null where nothing can be open any more. */
  get TRANSACTION_LINES_OPEN(): number | null {
    if (this.IS_PO) return this.OPEN_PO_LINES;
    return this.IS_SHIPPER || this.IS_CLOSED ? null : this.OPEN_QTY;
  }

  get TRANSACTION_QTY(): number | null {
    return this.IS_SHIPPER ? this.QTY_ORDERED : this.OPEN_QTY;
  }
}
