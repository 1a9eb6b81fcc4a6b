/*
 * Lists the orders linked to one opportunity and opens an order's lines on a tap. The store is
 * made when the view gets ready, loads at once and hands its records to `row`. Nothing in the
 * class listens for changed orders; the loading again that its browser test relies on comes from
 * what it is built on.
 */
import { dayText } from '../../components/displays/due';
import { List } from '../../components/list/list';
import { date, each, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { Store } from '../../data/store';
import { bindings, define, html } from '../../foundation/component';
import { formatCount, formatDollars } from '../../foundation/number';
import { pruneEmpty } from '../../foundation/values';
import { goToLines } from '../../orders/links';
import { goToLinkedOrders } from '../links';
import { linkedOrders } from '../operations';

class LinkedOrder extends record('linked order', {
  ...each(text(), ['TQ_LOC', 'ORDER_CTL_NO', 'CUSTOMER_NAME', 'CUSTOMER_NUMBER']),
  DUE_DATE: date(),
  ...each(number(), ['LINES_ORDERED', 'MDSE_ORDERED_PRICE']),
}) {}

/** The orders that came of an opportunity. */
export class LinkedOrders extends define(List<LinkedOrder>, {
  type: 'project_orders_list',
  settings: { title: 'Open Orders', projectNo: '', striped: true },
}) {
  static bindings = bindings<LinkedOrders>({
    route: (me) => goToLinkedOrders.hash({ projectNo: me.getProjectNo() }),
  });

  protected override ready() {
    super.ready();
    // The project number is read once, so it has to be set before the view is ready; a later one
    // would change the route but not the orders shown.
    const params = { PROJECT_CONTROL_NO: this.getProjectNo() };
    const source = serverSource(linkedOrders);
    this.setStore(this.keep(new Store({ model: LinkedOrder, source, params, autoLoad: true })));
  }

  protected override classOf() {
    return 'top';
  }

  protected override row(order: LinkedOrder) {
    const due = dayText(order.DUE_DATE);
    return html`<span class="main"
        ><span class="name">ORDER - OCN <span class="code">${order.ORDER_CTL_NO}</span></span
        ><span>${order.CUSTOMER_NAME}</span><span class="code">${order.CUSTOMER_NUMBER}</span></span
      ><span class="end small"
        ><b>${formatDollars(order.MDSE_ORDERED_PRICE)}</b><br />Due Date ${due}<br />Lines
        ${formatCount(order.LINES_ORDERED)}</span
      >`;
  }

  /**
   * The type is always "O" here, as the record has no field for it. A location or number that is
   * empty is pruned rather than passed on.
   */
  protected override onListItemTap({ TQ_LOC: tqLoc, ORDER_CTL_NO: orderCtlNo }: LinkedOrder) {
    return goToLines(pruneEmpty({ tqLoc, orderCtlNo, orderTypeCd: 'O' }), { force: true });
  }
}
