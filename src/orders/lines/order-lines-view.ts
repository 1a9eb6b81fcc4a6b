import { MasterNavContainer } from '../../components/navigation';
import { bindings, type Component, create, define, element } from '../../foundation/component';
import { goToLines } from '../links';
import type { Order } from '../records/order';
import { LineDetail } from './line-detail';
import { OrderLineList } from './order-line-list';
import type { Transaction } from './transaction';

/** The lines of a transaction, beside the one that was chosen. */
export class OrderLinesView extends define(MasterNavContainer, {
  type: 'om_page_transactions_order_lines',
  settings: { transaction: null as Transaction | null },
  eConfig: { titlebar: null, master: element(OrderLineList) },
}) {
  static bindings = bindings<OrderLinesView>({
    route: (me) => goToLines.hash(me.getTransaction()?.address),
    master: {
      transaction: (me) => me.getTransaction(),
      shown: (me) => me.shown,
      openFirst: (me) => me.isFree && !me.getTransaction()?.order.IS_PO,
    },
  });

  /** The lines of another transaction stand beside a list of their own. */
  override takes(page: Component) {
    return page instanceof LineDetail && page.getTransaction() === this.getTransaction();
  }
}

/** One line, with the others beside it where there is room. */
export const lineDetail = (transaction: Transaction, lineNo: string | undefined, chosen?: Order) =>
  create(LineDetail, { transaction, lineNo, chosen, beside: element(OrderLinesView, { transaction }) });
