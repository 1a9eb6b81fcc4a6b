import { link } from '../foundation/router';

export interface TransactionsQuery {
  readonly tqLoc?: string;
  /** "O", "Q", "SH" or "PO". */
  readonly orderTypeCd?: string;
  /** "OP", "CL", "PL" or "PS"; with "!" before it all but those. */
  readonly orderStatus?: string;
  readonly teamId?: string;
  readonly customerNo?: string;
  readonly natlAcctNo?: string;
  readonly customerName?: string;
  /** "orders" begins with one row an order in place of one a line. */
  readonly tab?: string;
}

export interface TransactionQuery {
  readonly lineNo?: string;
  readonly tqLoc?: string;
  /** Also "AO", when only the number is known. */
  readonly orderTypeCd?: string;
  readonly orderStatus?: string;
  readonly orderCtlNo?: string;
  readonly shipperCtlNo?: string;
  readonly purchCtlNo?: string;
  /** "TORVEK_PO" for the company's own purchase orders. */
  readonly orderSearchType?: string;
  /** When a shipper was invoiced, in milliseconds since 1970. */
  readonly date?: string;
}

/** The order tab; with a location, how many transactions there are below it. */
export const goToOrders = link(
  'orders',
  {} as Pick<TransactionsQuery, 'tqLoc' | 'orderTypeCd' | 'orderStatus'>,
);
/** The transactions of a branch, a team, a customer or a national account. */
export const goToTransactions = link('orders/list', {} as TransactionsQuery);
/** The lines of a transaction, and one of them. */
export const goToLines = link('orders/lines', {} as TransactionQuery);
export const goToLine = link('orders/detail', {} as TransactionQuery);

/** Some of a customer's own orders: "openorders", "unfinished" or "openquotes". */
export const goToOwnOrders = link('orders/:group');
/** One of them, by its number; `user` names whose it is where it was found by that. */
export const goToOwnOrder = link('orders/own/:ocn', {} as { readonly user?: string });
