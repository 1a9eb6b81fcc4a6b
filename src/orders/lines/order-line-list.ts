/*
 * Shows the lines of one transaction as a list, with the transaction's total displayed along with
 * it. Store, parameters and both titles are read through the `transaction` setting, so the list
 * follows whichever transaction it is given and stays without a store when there is none. A tap
 * opens the line's details as a page in the tab, while `shown` tells the list which line stands
 * beside it so that its row can be marked.
 */
import { bindings, type Component, create, define, element, html, nothing } from '../../foundation/component';
import { formatCount, formatMoney, formatQuantity } from '../../foundation/number';
import { screen } from '../../foundation/screen';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { photo } from '../../components/photo';
import { user } from '../../data/session/current';
import { orderActions } from '../actions/order-actions';
import type { OrderLine } from '../records/order-line';
import { LineDetail } from './line-detail';
import { renewWhenBack, type Transaction } from './transaction';
import { TransactionTotal } from './transaction-total';

/** The lines of one transaction; those of a purchase order are only read. */
export class OrderLineList extends define(List<OrderLine>, {
  type: 'om_list_transactions_order_lines',
  settings: {
    transaction: null as Transaction | null,
    /** The line that stands beside the list. */
    shown: null as Component | null,
    striped: true,
  },
  eConfig: { pullRefresh: true, disTotal: element(TransactionTotal) },
}) {
  static bindings = bindings<OrderLineList>({
    store: (me) => me.getTransaction()?.lines,
    params: (me) => me.getTransaction()?.params,
    title: (me) => me.getTransaction()?.titles.title,
    subTitle: (me) => me.getTransaction()?.titles.subTitle,
    trackViewConfig: (me) => {
      // The empty object keeps the destructuring from throwing while there is no transaction; both
      // parts of `linker` are then undefined.
      const { TQ_LOC, ORDER_CTL_NO } = me.getTransaction()?.order ?? {};
      return { category: 'Transactions/Order', linker: [TQ_LOC, ORDER_CTL_NO] };
    },
    // Actions need both a transaction and the right to place orders; lacking either, the list is
    // given an empty array, not undefined.
    actions: (me) => {
      const transaction = me.getTransaction();
      return transaction && user.hasAccess('placeOrder') ? orderActions(transaction) : [];
    },
    disableTap: (me) => !!me.getTransaction()?.order.IS_PO,
    // Lines are compared by identity, so the row is marked only if the page beside holds the very
    // object from this store. When something other than a LineDetail is shown, `marked` is null
    // and equals no line.
    marked: (me) => {
      const shown = me.getShown();
      const marked = shown instanceof LineDetail ? shown.line : null;
      return (line: OrderLine) => line === marked;
    },
    disTotal: {
      // Beside the list, a line has it.
      when: () => !screen.isWide,
      transaction: (me) => me.getTransaction(),
    },
  });

  /**
   * The first time the page comes up is skipped by `renewWhenBack`; later returns call `renew` on
   * the transaction, which does nothing while its lines are unloaded, awaited or were renewed
   * within the last second.
   */
  protected override ready() {
    super.ready();
    renewWhenBack(this);
  }

  protected override classOf() {
    return 'top';
  }

  protected override row(line: OrderLine) {
    const { order } = this.getTransaction()!;
    // One shipper can hold goods of several orders, so its rows each name their own order number,
    // as do those of purchase orders. Otherwise the number would repeat the subtitle.
    const isElsewhere = order.IS_SHIPPER || order.IS_PO;
    return html`${photo(line.PRIMARY_IMAGE_PATH, 'mid')}<span class="main"
        ><span class="name">Line ${formatCount(Number(line.ORDER_LINE_NO))}</span
        ><span class="amount">${formatMoney(line.CALC_EXTENDED_PRICE)}</span><span>${line.ITEM_DESC}</span
        ><span class="more"
          ><span>TQNO: <span class="code">${line.TQNO}</span></span
          >${line.Z_CODED ? nothing : html`<span>ITEM NO: <span class="code">${line.ITEM_NO}</span></span>`}${
            isElsewhere ? html`<span>OCN: <span class="code">${line.ORDER_CTL_NO}</span></span>` : nothing
          }</span
        ><span class="small">Qty: ${formatQuantity(line.OP_QTY_ORDERED)}</span></span
      >`;
  }

  /**
   * The tapped line goes along as `chosen` beside its number, and the page shares this list's
   * transaction, so both work on the same lines.
   */
  protected override onListItemTap(line: OrderLine) {
    const [transaction, lineNo] = [this.getTransaction(), line.ORDER_LINE_NO];
    return pages.addItemToTab(create(LineDetail, { transaction, lineNo, chosen: line }));
  }
}
