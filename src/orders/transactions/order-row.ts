/*
 * Draws one row for an order, quote, shipper or purchase order, or for a single line of one.
 * `orderRow` gathers the parts from small functions that each choose by the flags of the record,
 * then places them in one template. Where a record has both flags, those that pick number and
 * party test for a shipper first, while those for place and dates test for a purchase order first.
 */
import { code as plainCode, parted } from '../../components/displays/contact';
import { html, nothing } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { formatCount, formatMoney, formatQuantity } from '../../foundation/number';
import { dateFormats } from '../../foundation/settings';
import type { Order } from '../records/order';

/**
 * A missing date is written out, so the label before it never stands alone.
 */
export const day = (date: Date | null) => (date ? writeDate(date, dateFormats.date) : 'N/A');

/**
 * Without a value the label goes, too.
 */
const code = (label: string, value: string) =>
  value ? html`<span>${label} <span class="code">${value}</span></span>` : nothing;

/**
 * Only the number of an order or quote carries a prefix, as in “OCN 155086”.
 */
function numberOf({ IS_SHIPPER, IS_PO, SHIPPER_CTL_NO, PURCH_CTL_NO, ORDER_CTL_NO }: Order) {
  if (IS_SHIPPER) return SHIPPER_CTL_NO;
  return IS_PO ? PURCH_CTL_NO : `OCN ${ORDER_CTL_NO}`;
}

/** Whose it is, or from whom: the name, and the number or place behind it. */
function partyOf(order: Order) {
  if (order.IS_SHIPPER) return [order.SHIP_TO_NAME, order.SHIP_TO_CUST_NO] as const;
  if (order.IS_PO) return [order.SUP_LOC_NAME, ''] as const;
  return [order.CUSTOMER_NAME, order.CUSTOMER_NO] as const;
}

/**
 * Orders, quotes and single lines of shippers get an empty text, for which the row draws nothing.
 * Trimming removes the blank that remains when a purchase order has no location name.
 */
function placeOf({ IS_SHIPPER, IS_PO, IS_LINE, SHIP_TO_TQ_LOC, LOCATION_NAME }: Order) {
  if (IS_PO) return `${SHIP_TO_TQ_LOC} ${LOCATION_NAME}`.trim();
  return IS_SHIPPER && !IS_LINE ? LOCATION_NAME : '';
}

function datesOf({ IS_SHIPPER, IS_PO, SHIP_DATE, DUE_DATE, PO_DATE }: Order) {
  if (IS_PO) return `PO Date: ${day(PO_DATE)}`;
  if (!IS_SHIPPER) return `Due Date: ${day(DUE_DATE)}`;
  const shipped = `Shipper Date: ${day(SHIP_DATE)}`;
  // A shipper may have no due date, and then shows one date instead of “N/A” on a second line.
  return DUE_DATE ? html`${shipped}<br />Due Date: ${day(DUE_DATE)}` : shipped;
}

function amountOf(order: Order) {
  if (order.IS_LINE)
    return `Line ${formatCount(order.LINE_NO)} - Qty ${formatQuantity(order.TRANSACTION_QTY)}`;
  // Null means that nothing is known about open lines, and leaves the part out; a zero is still
  // written.
  const open = order.TRANSACTION_LINES_OPEN;
  return `Lines ${formatCount(order.TRANSACTION_LINES)}${open === null ? '' : ` - Open ${formatQuantity(open)}`}`;
}

/** A transaction, or a line of one, in a list of many. */
export function orderRow(order: Order) {
  // Purchase orders have an empty number here, since their suppliers are shown by name alone.
  const [name, number] = partyOf(order);
  const place = placeOf(order);
  // Line breaks stand inside the tags, because between two elements they would become blanks in
  // the row.
  return html`<span class="main"
    ><span class="name">${parted(order.ORDER_TYPE_DESC.toUpperCase(), plainCode(numberOf(order)))}</span
    ><span class="amount">${formatMoney(order.TRANSACTION_PRICE)}</span
    ><span>${parted(name, plainCode(number))}</span>${place && html`<span>${place}</span>`}<span class="more"
      >${order.IS_PO ? nothing : code('PO#', order.CUST_PO_NO)}${
        order.IS_SHIPPER ? code('OCN#', order.ORDER_CTL_NO) : nothing
      }${
        order.IS_LINE
          ? html`${code('', order.MFG_PART_NO)}${code('TQNO', order.TQNO)}${
              order.Z_CODED ? nothing : code('Item No', order.ITEM_NO)
            }`
          : nothing
      }</span
    ><span class="sum small"
      ><span>${amountOf(order)}</span><span class="end">${datesOf(order)}</span></span
    ></span
  >`;
}
