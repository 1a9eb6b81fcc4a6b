import { FormFooter } from '../../../components/fields';
import type { StoreSettings } from '../../../data/store';
import { bindings, define, element } from '../../../foundation/component';
import { goToCreate } from '../../../savings/links';
import { ItemList } from '../../../savings/lists/item-lists';
import type { Item } from '../../../savings/records/item';
import { Items } from '../../../savings/records/items';
import { order } from '../../current';
import type { OrderLine } from '../order/order-line';
import type { OrderList } from '../order/order-lists';

/** Cost savings of an order or of one of its lines, never those of a whole location. */
export class OrderSavings extends Items {
  constructor(settings: StoreSettings<Item> = {}) {
    super({ requiredParams: ['ORDER_CTL_NO', 'ORDER_LINE_NO', 'CUSTOMER_NO'], ...settings });
  }
}

export const savingsOfOrder: OrderList<Item> = {
  store: OrderSavings,
  params: ({ orderCtlNo, tqLoc, shipToCustNo }) => ({
    TQ_LOC: tqLoc,
    CUSTOMER_NO: shipToCustNo,
    ORDER_CTL_NO: orderCtlNo,
    ORDER_LINE_NO: '0',
  }),
};

/** Shows them, and leads to a new one for the same customer. */
export class OrderSavingsList extends define(ItemList, {
  type: 'om_list_int_cost_savings_items',
  settings: { store: OrderSavings, line: null as OrderLine | null },
  eConfig: {
    pullRefresh: true,
    actionPanel: null,
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<OrderSavingsList>({
    footer: { btnSave: (me) => ({ text: 'Create New', handler: () => me.#create() }) },
  });

  protected override get offered() {
    return [];
  }

  /** Of whoever has the order by now: a new one is theirs, too. */
  protected override get asked() {
    return { ...super.asked, CUSTOMER_NO: order.forStaff.orderData.shipToCustNo };
  }

  /** For whom the order is by now: a colleague may have given it to another customer since. */
  async #create() {
    if (!(await order.refreshOrder()).success || this.isEnded) return;
    const { orderLineNo = '0' } = this.getSubject();
    const { orderData, cartItems } = order.forStaff;
    // They may have removed the line, too, of which its page tells; another one may have its number.
    const line = this.getLine();
    if (line && !cartItems.allRows.includes(line)) return;
    const { tqLoc, shipToCustNo: customerNo, customerName, orderCtlNo } = orderData;
    await goToCreate({ customerNo, tqLoc, orderCtlNo, orderLineNo, customerName }, { force: true });
  }
}
