/*
 * Shows the transactions a query asks for, with a summary of their location beside them where
 * there is one. The query in `asked` decides the store through `storeOf`, and the store's filter
 * in turn decides the heading, as people may change it afterwards. Address, tracking and the list
 * beside it keep to the query itself. The summary beside it reads this list's query to mark the
 * matching row. A tap on a row opens the transaction in the current tab.
 */
import { alert } from '../../foundation/controls';
import { bindings, create, define, element } from '../../foundation/component';
import { pruneEmpty } from '../../foundation/values';
import type { Action } from '../../components/actions';
import { List } from '../../components/list/list';
import { order } from '../../components/order';
import { pages } from '../../components/pages';
import { user } from '../../data/session/current';
import { titleOf } from '../kinds';
import { lineDetail, OrderLinesView } from '../lines/order-lines-view';
import { Transaction } from '../lines/transaction';
import { goToTransactions, type TransactionsQuery } from '../links';
import { OrdersFilter } from '../records/filters';
import type { Order } from '../records/order';
import { Orders } from '../records/stores';
import { SummariesView } from '../summaries/summaries-view';
import { storeOf } from './asked-store';
import { orderRow } from './order-row';

/** One row an order is sorted by what it is worth, one a line by when it is due. */
const sorts: Readonly<Record<string, object>> = {
  orders: { property: 'EXTENDED_PRICE', direction: 'DESC' },
  lines: { property: 'DUE_DATE', direction: 'ASC' },
};

/** A purchase order's row may name its supplier in place of an order. */
const openAction: Action<Order> = {
  text: 'Open\nOCN',
  kind: 'steel',
  // Quotes pass as well, and the handler hands on that they are quotes.
  when: ({ IS_PO, ORDER_CTL_NO }) => !IS_PO && !!ORDER_CTL_NO,
  handler: ({ TQ_LOC, ORDER_CTL_NO, IS_QUOTE }) =>
    order.openOrder(TQ_LOC, ORDER_CTL_NO, { isQuote: IS_QUOTE }),
};

/** Orders, quotes, shippers or purchase orders of a location, team, customer or national account. */
export class TransactionList extends define(List<Order>, {
  type: 'om_list_transactions',
  settings: {
    loadOnPainted: true,
    asked: {} as TransactionsQuery,
    /** Where staff act: the same after they had to sign in again, and so is what they have chosen in the filter. */
    home: '',
  },
  eConfig: {
    pullRefresh: true,
    options: {
      filter: 'tabType',
      options: [
        { text: 'Lines', value: 'lines' },
        { text: 'OCN', value: 'orders' },
      ],
    },
  },
}) {
  static bindings = bindings<TransactionList>({
    // Passes on only the id: when a renewed session brings a new user object with the same
    // location, the setting keeps its value and the store is not built anew.
    home: () => user.currentRollup?.id ?? '',
    title: (me) => titleOf(me.listed.orderTypeCd, me.listed.orderStatus),
    // A customer's name comes before that of the location, and a place the person's organisation
    // doesn't contain leaves the line empty.
    subTitle: (me) => me.listed.customerName || user.fetchRollupNode(me.place)?.display || '',
    route: (me) => goToTransactions.hash(pruneEmpty(me.getAsked())),
    // A customer's or national account's transactions belong to no single place, so nothing stands
    // beside them, nor beside a place that isn't found in the person's organisation.
    beside: (me) => {
      const { customerNo, natlAcctNo } = me.getAsked();
      const isOfPlace = !customerNo && !natlAcctNo && user.fetchRollupNode(me.place);
      return isOfPlace ? element(SummariesView, { tqLoc: me.place }) : null;
    },
    trackViewConfig: (me) => {
      const { tqLoc, natlAcctNo, orderTypeCd, orderStatus } = me.getAsked();
      return {
        category: natlAcctNo ? 'Transactions/List/Corp' : 'Transactions/List',
        linker: [natlAcctNo || tqLoc, orderTypeCd, orderStatus],
      };
    },
    // Builds a new store, and so drops the chosen filter, whenever the query changes; `home`
    // counts only for purchase orders.
    store: (me) => storeOf(me.getAsked(), () => me.getHome()),
    swipeActions: () => (user.hasAccess('placeOrder') ? [openAction] : null),
    options: {
      // Only this store can be asked for either lines or whole orders, so the others show no
      // choice.
      when: (me) => me.getStore() instanceof Orders,
      // Anything but “orders” in the address means lines.
      value: (me) => (me.getAsked().tab === 'orders' ? 'orders' : 'lines'),
    },
  });

  protected override ready() {
    super.ready();
    // Sorts anew at each change of tab: “orders” puts the highest price first, “lines” the
    // earliest due date. Without a tab the store keeps its own order.
    this.follow(
      () => this.getOptions()?.getValue() as string | undefined,
      (tab) => tab && this.getStore()?.setSortModel({ sort: sorts[tab] }),
    );
  }

  /** Of what it asks for: people may have chosen something else in the filter. */
  get listed(): TransactionsQuery {
    const asked = this.getAsked();
    const filter = this.getStore()?.filterModel;
    // Stores for teams, national accounts and purchase orders have no such filter, so the query
    // speaks for them.
    if (!(filter instanceof OrdersFilter)) return asked;
    // Rebuilds the query from the filter: status “CL” with `excludeStatus` becomes “!CL” again.
    // The filter knows no customer names, so the one from the query stays only while the number is
    // the same: asked for 7 and filtered by 8, it is left empty.
    const { orderType: orderTypeCd, orderStatus, excludeStatus, customerNo } = filter;
    return {
      orderTypeCd,
      orderStatus: excludeStatus ? `!${orderStatus}` : orderStatus,
      customerName: (customerNo || '') === (asked.customerNo ?? '') ? asked.customerName : '',
    };
  }

  /**
   * A team comes before a location, in the same order as in `storeOf`.
   */
  get place(): string | null {
    const { teamId, tqLoc } = this.getAsked();
    return teamId ?? tqLoc ?? null;
  }

  protected override classOf() {
    return 'top';
  }

  protected override row(order: Order) {
    return orderRow(order);
  }

  protected override onListItemTap(order: Order): unknown {
    // Ends here with a message, before anything is opened.
    if (order.IS_QUICK_SHIPPER) {
      const message = 'Quick Shippers are not currently supported by TQ VUV';
      return void alert({ title: 'Not Supported', message });
    }
    // The row serves as the start of the transaction. A line leads straight to its own detail,
    // anything else to the view of all lines.
    const transaction = new Transaction(order);
    return pages.addItemToTab(
      order.IS_LINE ? lineDetail(transaction, order.LINE_NO, order) : create(OrderLinesView, { transaction }),
    );
  }
}
