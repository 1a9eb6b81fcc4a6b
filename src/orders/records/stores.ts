import { order } from '../../components/order';
import { ROLE } from '../../data/constants';
import { serverSource } from '../../data/request/server-source';
import { store, type Params } from '../../data/store';
import {
  branchSummary,
  corporateOrderList,
  lineList,
  orderList,
  summary,
  teamOrderList,
  vendorPoList,
} from '../operations';
import { CorporateOrdersFilter, OrdersFilter, OrdersSort, VendorPosFilter } from './filters';
import { Order } from './order';
import { OrderLine } from './order-line';
import { byPoNumber } from './po-number';
import { Summary } from './summary';
import { TeamOrder } from './team-order';

/** The server filters and sorts. */
const asked = { remoteFilter: true, filtersAsParams: true, remoteSort: true, autoLoad: true };

/** The transactions of a location, one row a line or one an order. */
export const Orders = store({
  model: Order,
  source: byPoNumber(serverSource(orderList), 'OM_ORDER_SRCH_CPO'),
  paging: true,
  filterModel: OrdersFilter,
  sortModel: OrdersSort,
  ...asked,
});
/** Those of a national account. */
export const CorporateOrders = store({
  model: Order,
  source: serverSource(corporateOrderList),
  filterModel: CorporateOrdersFilter,
  ...asked,
});
export const TeamOrders = store({
  model: TeamOrder,
  source: serverSource(teamOrderList),
  paging: true,
  autoLoad: true,
});
export const VendorPos = store({
  model: Order,
  source: serverSource(vendorPoList),
  paging: true,
  filterModel: VendorPosFilter,
  ...asked,
});

const lines = serverSource(lineList);

/** The lines of a transaction, in the order of their numbers. */
export const OrderLines = store({
  model: OrderLine,
  source: {
    ...lines,
    // Whoever reads them, or writes to the customer of one, takes its price for that of the order.
    async load(asked) {
      await order.endTrials((asked.params.ctlNo ?? '') as string);
      return lines.load(asked);
    },
  },
  sorters: [
    {
      property: 'ORDER_LINE_NO',
      sorterFn: (a: OrderLine, b: OrderLine) =>
        (Number(a.ORDER_LINE_NO) || 0) - (Number(b.ORDER_LINE_NO) || 0),
    },
  ],
  autoLoad: true,
});

const levels = serverSource(summary);
const own = serverSource(branchSummary);
const lowest: readonly unknown[] = [ROLE.BRANCH, ROLE.TEAM];

/** How many transactions there are: of each kind, or of one kind at each place below. */
export const Summaries = store({
  model: Summary,
  source: {
    ...levels,
    load: (asked) => (isOwn(asked.params) ? own : levels).load(asked),
  },
  // What mobile devices began and nobody finished isn't counted here.
  filters: [{ property: 'TYPE', operator: 'notin', value: ['Unprocessed Mobile', 'Unfinished Mobile'] }],
});

/** A branch or team, below which there is nothing, is asked for what it has itself. */
const isOwn = ({ userRole, type }: Params) => !type && lowest.includes(userRole);
