import { Notebooks } from '../../../components/notebooks';
import { bindings, define } from '../../../foundation/component';
import { peek } from '../../../foundation/reactive';
import { OrderNotebooks } from '../order/order-notebooks';

/** The notes on the header of an order ("0"), or on one of its lines; they come all at once. */
export class OrderNotebookList extends define(Notebooks, { type: 'om_list_notebooks' }) {
  static bindings = bindings<OrderNotebookList>({
    store: (me) => me.#notes,
    params: (me) => ({ keyCtlNo: me.getKeyCtlNo(), tqLoc: me.getTqLoc() }),
  });

  #made: OrderNotebooks | null = null;

  get #notes() {
    const orderLineNo = this.getKeyLineNo() ?? '0';
    return (this.#made ??= peek(() => this.keep(new OrderNotebooks({ autoLoad: true, orderLineNo }))));
  }
}
