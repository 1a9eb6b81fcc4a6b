/*
 * Turns the parts of an address into the page that shows them, from counts by kind down to a
 * single line. Functions for transactions choose between views by the place's role in the user's
 * rollup tree, those for lines by the room on the screen. Pages for lines build a new Transaction
 * from the address, so two calls never share loaded lines.
 */
import { notice } from '../data/request/notice';
import { user } from '../data/session/current';
import { create, element } from '../foundation/component';
import type { AddressOf } from '../foundation/router';
import { screen } from '../foundation/screen';
import { FoundOrderPage } from './history/found-order-page';
import { findOwnOrder } from './history/found-orders';
import { OrderStatus } from './history/order-status';
import { codesOf } from './history/own-groups';
import { lineDetail, OrderLinesView } from './lines/order-lines-view';
import { Transaction } from './lines/transaction';
import { type goToLine, goToOrders, type goToOwnOrder, type goToTransactions } from './links';
import { SummariesView } from './summaries/summaries-view';
import { SummaryList } from './summaries/summary-list';
import { TransactionList } from './transactions/transaction-list';

/** Where a number of transactions leads: down the organisation, or to the transactions of a branch or team. */
export function ordersPage(asked: AddressOf<typeof goToOrders>) {
  const { tqLoc, orderTypeCd } = asked;
  const place = user.fetchRollupNode(tqLoc);
  // Without a kind the summaries are shown even for a branch or team, which is why this test comes
  // before the one on the place.
  if (!orderTypeCd) return create(SummariesView, { tqLoc });
  if (place?.isBranch || place?.isTeam) return transactionsPage(asked);
  return create(SummaryList, { asked, beside: element(SummariesView, { tqLoc }) });
}

export function transactionsPage({ tqLoc, teamId, ...asked }: AddressOf<typeof goToTransactions>) {
  // An empty string falls through like a missing value: first the location, then the team, then
  // the user's current rollup.
  const place = tqLoc || teamId || user.currentRollup?.id;
  const isTeam = user.fetchRollupNode(place)?.isTeam;
  // The node decides the name it is sent under, not the parameter it came in: a `tqLoc` that
  // belongs to a team goes out as `teamId`.
  return create(TransactionList, { asked: { ...(isTeam ? { teamId: place } : { tqLoc: place }), ...asked } });
}

/** The lines, or the one that is named where there is room for both. */
export function linesPage({ lineNo, ...address }: AddressOf<typeof goToLine>) {
  const transaction = Transaction.from(address);
  // On a narrow screen the line number is dropped and the list opens instead.
  return lineNo && screen.isWide ? lineDetail(transaction, lineNo) : create(OrderLinesView, { transaction });
}

export const linePage = ({ lineNo, ...address }: AddressOf<typeof goToLine>) =>
  lineDetail(Transaction.from(address), lineNo);

export function ownOrdersPage(group: string) {
  const codes = codesOf(group);
  // A group without codes yields the falsy value itself in place of a page.
  return codes && create(OrderStatus, { codes });
}

export async function ownOrderPage({ ocn, user: owner }: AddressOf<typeof goToOwnOrder>) {
  // Only null raises the alert; any other falsy answer ends without a page and without a message.
  const order = await findOwnOrder(ocn, owner);
  if (order === null)
    void notice.alert({ title: 'Not Found', message: `Order ${ocn} is not among those of this account.` });
  const beside = element(OrderStatus, { route: goToOrders.hash() });
  return order && create(FoundOrderPage, { data: order, owner, beside });
}
