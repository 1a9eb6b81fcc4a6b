/*
 * Draws one order line as a scrollable page. Its head comes from the row of the list and is there
 * at once; prices, sources, contacts, shipping and history wait for `fill`, which completes the
 * line with what the list lacks. Creating the page starts that, and the outcome goes into `state`,
 * which decides what `template` draws below the head. Retry takes the same way again. The
 * functions before the class draw the parts of the page from the line or from one of its sourcing
 * or history rows.
 */
import { define, Display, html, nothing } from '../../foundation/component';
import { formatCount, formatMoney, formatNumber, formatQuantity } from '../../foundation/number';
import { goToSupplier } from '../../suppliers/links';
import { figureRow } from '../../components/cards/figures';
import { phoneLink } from '../../components/displays/contact';
import { couldNotLoad } from '../../components/displays/failure';
import { facts, plate, section } from '../../components/displays/labelled';
import { photo } from '../../components/photo';
import type { OrderHistory, OrderLine, OrderSource } from '../records/order-line';
import { day } from '../transactions/order-row';
import { dashed } from '../../foundation/text';

function item(line: OrderLine) {
  // An open quantity of 0 drops the ' - Open' part altogether.
  const open = line.TRANSACTION_LINES_OPEN;
  return html`<section class="section">
    <div class="lead">
      ${photo(line.PRIMARY_IMAGE_PATH, 'big')}
      <div>
        <h2 class="name">${line.ITEM_DESC}</h2>
        <p class="small">Due Date: ${day(line.DUE_DATE)}</p>
        <p class="small">
          Lines ${formatCount(line.TRANSACTION_LINES)}${open ? ` - Open ${formatQuantity(open)}` : ''}
        </p>
      </div>
    </div>
    ${plate([
      ['TQNO:', line.TQNO],
      ['CSN:', line.CUST_STK_NO || null],
      ['ITEM NO:', line.Z_CODED ? null : line.ITEM_NO],
    ])}
  </section>`;
}

/**
 * The label depends on a strict comparison of the two costs: 8 and 8 give 'UNIT COST', 7.5 against
 * 8 gives 'UNIT COST (CO)'.
 */
const pricing = ({ UNIT_SELL_PRICE, UNIT_COST, CUSTOMER_COST, GP_PERCENT }: OrderLine) =>
  figureRow([
    { label: 'PRICE', value: formatMoney(UNIT_SELL_PRICE) },
    {
      // The cost was set by hand.
      label: UNIT_COST === CUSTOMER_COST ? 'UNIT COST' : 'UNIT COST (CO)',
      value: formatMoney(UNIT_COST),
    },
    { label: 'GP%', value: formatNumber(GP_PERCENT, { separators: true, decimals: 2 }) },
  ]);

const source = (each: OrderSource) => {
  const { SUP_LOC_NO, SUP_LOC_NAME, T_PO_STATUS_DESC, PO_CTL_NO, SUP_PHONE_NO, TRANSMISSION_DESC } = each;
  // A click inside an `a`, such as the phone link, belongs to that link and must not open the
  // supplier as well. Without SUP_LOC_NO there is nowhere to go, and the row gets neither the role
  // nor the tab stop of a link.
  const open = ({ target }: Event) =>
    SUP_LOC_NO &&
    !(target as Element).closest('a') &&
    goToSupplier({ supLocNo: SUP_LOC_NO }, { force: true });
  return html`<div
    class="row top"
    role=${SUP_LOC_NO ? 'link' : nothing}
    tabindex=${SUP_LOC_NO ? 0 : nothing}
    @click=${open}
  >
    <span class="main">
      <span class="name">${dashed(SUP_LOC_NO, SUP_LOC_NAME)}</span>
      ${T_PO_STATUS_DESC && html`<span>${T_PO_STATUS_DESC}</span>`}
      ${PO_CTL_NO && html`<span>PO Ctl No: <span class="code">${PO_CTL_NO}</span></span>`}
      ${SUP_PHONE_NO && html`<span>Phone: ${phoneLink(SUP_PHONE_NO)}</span>`}
      ${TRANSMISSION_DESC && html`<span>Transmit Type: ${TRANSMISSION_DESC}</span>`}
    </span>
  </div>`;
};

/**
 * Without a name the whole block is left out, even if there is a phone number.
 */
const contact = (name: string, type: string, phone: string) =>
  name &&
  html`<div>
    <div class="name">${name}</div>
    <div class="small soft">${type}</div>
    ${phoneLink(phone)}
  </div>`;

/**
 * One of the two names is enough for the pair; the message is for lines with neither.
 */
function contacts(line: OrderLine) {
  const { PRIMARY_CONTACT_NAME: first, SECONDARY_CONTACT_NAME: second } = line;
  if (!first && !second) return 'No Contacts Set';
  return html`<div class="pair">
    ${contact(first, line.PRIMARY_CONTACT_TYPE, line.PRIMARY_CONTACT_PHONE)}
    ${contact(second, line.SECONDARY_CONTACT_TYPE, line.SECONDARY_CONTACT_PHONE)}
  </div>`;
}

/**
 * The carrier alone decides: without it, neither account nor tracking number is shown.
 */
const shipping = ({ TRAN_CARRIER, TRAN_CARRIER_ACCT, TRAN_TRACKING_NO }: OrderLine) =>
  TRAN_CARRIER
    ? facts([
        ['Carrier', TRAN_CARRIER],
        ['Carrier Account', TRAN_CARRIER_ACCT],
        ['Tracking Number', html`<span class="code">${TRAN_TRACKING_NO}</span>`],
      ])
    : 'No Shipping Information Available';

/**
 * The status follows the quantity only if there is one: 'Qty 4 - Shipped', otherwise 'Qty 4'.
 */
const event = ({ TRAN_DATE, TRAN_TYPE_DESC, TRAN_CTL_NO, TRAN_QTY, TRAN_STATUS_DESC }: OrderHistory) =>
  html`<div class="row top">
    <span class="main">
      <span class="name">${TRAN_TYPE_DESC}</span>
      <span class="small end">Order Date ${day(TRAN_DATE)}</span>
      <span>CTL# <span class="code">${TRAN_CTL_NO}</span></span>
      <span>Qty ${formatQuantity(TRAN_QTY)}${TRAN_STATUS_DESC && ` - ${TRAN_STATUS_DESC}`}</span>
    </span>
  </div>`;

/** Everything about one line: its item, price, sources, contacts, shipping and what has happened to it. */
export class LinePage extends define(Display, {
  type: 'om_page_transactions_order_line',
  settings: {
    /** Brings what the list doesn't say of a line, and answers whether it has come. */
    fill: null as ((line: OrderLine) => Promise<boolean>) | null,
    state: 'awaited' as 'awaited' | 'there' | 'failed',
  },
}) {
  static css = 'paper scrollable';

  protected override ready() {
    super.ready();
    void this.#fill();
  }

  /**
   * Serves the first reading and Retry alike; going back to 'awaited' first replaces the failure
   * message with the loading one. `fill` must have been given when the page was created.
   */
  async #fill() {
    this.setState('awaited');
    const hasCome = await this.getFill()!(this.getData() as OrderLine);
    // The page can have been ended during the wait, for instance by a step to the next line, and
    // its state is then left alone.
    if (!this.isEnded) this.setState(hasCome ? 'there' : 'failed');
  }

  override template(line: OrderLine | null) {
    if (!line) return nothing;
    const state = this.getState();
    if (state === 'awaited')
      return html`${item(line)}
        <div class="waiting load-mask"><span class="turning"></span>Loading...</div>`;
    if (state === 'failed')
      return html`${item(line)}
        <div class="waiting">${couldNotLoad('The line', () => this.#fill())}</div>`;
    // Sources and history are read only from here on, once `fill` has answered true. An empty list
    // of sources gets a message, an empty history just an empty section.
    const sources = line.ORDER_SOURCING.rows;
    return html`${item(line)}${section('Pricing', pricing(line))}${section(
      'Sourced To',
      sources.length ? html`${sources.map(source)}` : 'No Source Set',
    )}${section('Customer Contacts', contacts(line))}${section('Shipping', shipping(line))}${section(
      'Order History',
      html`${line.ORDER_HISTORY.rows.map(event)}`,
    )}`;
  }
}
