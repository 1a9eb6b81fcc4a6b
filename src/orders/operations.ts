/*
 * Declares the server calls for transactions: lists, summaries, details of a line, and the orders
 * customers look up themselves. Each declaration pairs the server's name for a call with its
 * required parameters, fixed values and the place of rows and count in the reply. Calls that read
 * carry `shows`; the two that create an order carry `changes` and `adds`.
 */
import { sameWords } from '../data/request/failure-message';
import { operation, type Values } from '../data/request/operation';
import { service } from '../data/request/service';

/**
 * The location is called `OTW_currLoc` here, not `tqLoc` as in the lists below. `omType` is
 * required and is computed by OrdersFilter, so a caller without that filter has to supply it.
 */
export const orderList = operation({
  name: 'TorvekMobileTransactions.OrderManagementOrderList',
  shows: ['orders'],
  rows: 'orders',
  count: 'orders_count',
  required: ['OTW_currLoc', 'tabType', 'omType'],
  params: {
    omSearchOnlineOrArchive: 'O',
    omSearchBasicExtended: 'B',
    OM_ORDER_SHOW_EXCLUDED: 'N',
    OM_SRCH_READY_TO_INVOICE: 'N',
    OM_SRCH_BILL_TO_CUSTOMER_NO: 'N',
    OM_SRCH_COMPONENTS: 'N',
    OM_WORK_ORDERS_ONLY: 'N',
    OM_GRID_CLICK: 'N',
  },
});
export const corporateOrderList = operation({
  name: 'TorvekMobileTransactions.TransactionsCorpAccount',
  shows: ['orders'],
  required: ['tqLoc', 'acct', 'type'],
});
/**
 * Only the team and the kind are left to the caller, because location, role and sort column are
 * fixed in `params`.
 */
export const teamOrderList = operation({
  name: 'TorvekMobileTransactions.TorvekMobileTransactionList',
  shows: ['orders'],
  required: ['teamId', 'type'],
  params: { tqLoc: 'EX00', userRole: 'TEAM', srtCol: 'Dt' },
});
export const vendorPoList = operation({ name: 'PurchaseOrderMgmt.PurchaseOrderMgmtList', shows: ['orders'] });
/**
 * `Transaction.params` builds both required names, `type` from the order's kind and status.
 */
export const lineList = operation({
  name: 'TorvekMobileTransactions.TransactionLineItemDetail',
  shows: ['orders'],
  required: ['tqLoc', 'type'],
});

/** How many there are: by kind, or of one kind by location. */
export const summary = operation({
  name: 'TorvekMobileTransactions.OrderSummary',
  shows: ['orders'],
  required: ['tqLoc', 'userRole'],
});
/** The same of a branch or team, by kind. */
export const branchSummary = operation({
  name: 'TorvekMobileTransactions.TorvekMobileTransactionSummary',
  shows: ['orders'],
  required: ['tqLoc', 'userRole'],
});

/**
 * `Transaction.fill` calls this once a line and merges the item, its history and its sources into
 * the line's record.
 */
export const torvekMobileTransactions = service({
  getLineItemDetail: operation({
    name: 'TorvekMobileTransactions.OrderManagementLineItemDetail',
    shows: ['orders', 'contacts'],
    required: ['tqLoc', 'orderCtlNo', 'orderLineNo', 'orderTypeCd'],
  }),
});

/**
 * Shared by the guest's search and both customer searches, so that they are given the same
 * wording.
 */
const orderServices = sameWords('An error occurred while attempting to contact the order services');

export const torvekMobileOrder = service({
  /** A guest's single order. */
  searchPrevious: operation({
    name: 'torvekMobileOrder.searchPrevious',
    shows: [],
    required: ['ORDER_SEARCH_OCN', 'ORDER_SEARCH_EMAIL'],
    params: { ORDER_SEARCH_TYPE: 'A' },
    options: orderServices,
  }),
  saveQuoteAsOrder: operation({
    name: 'TorvekMobileOrder.SaveQuoteAsOrder',
    changes: ['orders'],
    adds: true,
    required: ['tqLoc', 'orderCtlNo'],
  }),
  copyOrderConsolidated: operation({
    name: 'TorvekMobileOrder.CopyOrderConsolidated',
    changes: ['orders'],
    adds: true,
    required: ['orderInfo'],
    answers: 'NEW_OCN',
  }),
});

/** Customers' own orders, a few at a time; `next` goes on where the answer before ended. */
const ofCustomer = {
  rows: 'orders',
  count: 'data.totalRowCount',
  options: orderServices,
  // Turns a zero-based start into row numbers that count from one and include the last: start 20
  // with limit 10 asks for rows 21 to 30. `Number` matters for the end, since two strings would be
  // joined to "2010". `page` is taken out and not sent.
  prepare: ({ page: _page, start, limit, ...params }: Values) => ({
    ...params,
    beginRowNum: Number(start) + 1,
    endRowNum: Number(start) + Number(limit),
  }),
};
/**
 * Both calls spread `ofCustomer`, so a change to its row numbering or reply paths affects the
 * first search and its continuation alike.
 */
export const searchedOrders = operation({
  name: 'torvekMobileOrder.search',
  shows: ['orders'],
  ...ofCustomer,
});
export const nextOrders = operation({ name: 'torvekMobileOrder.next', shows: ['orders'], ...ofCustomer });
