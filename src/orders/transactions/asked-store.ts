/*
 * Turns a query into the one store that can answer it. The first match wins: a team, then a
 * national account, then purchase orders; what remains gets a filter that people can change
 * afterwards.
 */
import type { Store } from '../../data/store';
import { codeOf, isExcluded, ORDER_TYPE, statusIn } from '../kinds';
import type { TransactionsQuery } from '../links';
import { OrdersFilter } from '../records/filters';
import type { Order } from '../records/order';
import { CorporateOrders, Orders, TeamOrders, VendorPos } from '../records/stores';

/** The transactions that an address asks for: teams, national accounts and purchase orders have lists of their own. */
export function storeOf(asked: TransactionsQuery, home: () => string): Store<Order> {
  // `home` is called for purchase orders only, so other lists don't depend on where staff act.
  const { tqLoc, teamId, natlAcctNo, orderTypeCd = '', orderStatus, customerNo } = asked;
  if (teamId) return new TeamOrders({ params: { teamId, type: codeOf(orderTypeCd, orderStatus) } });
  if (natlAcctNo) return new CorporateOrders({ params: { tqLoc, acct: natlAcctNo, type: orderTypeCd } });
  if (orderTypeCd === ORDER_TYPE.VENDOR_PO) {
    // At home no location is named; elsewhere the one asked for is.
    const isOwn = tqLoc === home();
    return new VendorPos({ params: { EMULATION_LOC: isOwn ? null : tqLoc } });
  }
  return new Orders({
    params: { OTW_currLoc: tqLoc, EMULATION_LOC: tqLoc },
    filterModel: new OrdersFilter({
      tqLoc,
      orderType: orderTypeCd,
      orderStatus: statusIn(orderStatus),
      excludeStatus: isExcluded(orderStatus),
      customerNo,
    }),
  });
}
