/*
 * Gathers what belongs to one line of an order. The constructor makes three stores from numbers of
 * the order and the line, set to load by themselves, and end() ends them together. The page that
 * shows the line reads the line, the order and the savings from here.
 */
import { type Attachment, Attachments } from '../../../data/common/attachment';
import type { Store } from '../../../data/store';
import { OrderSavings } from '../entry/order-savings';
import type { OrderLine } from '../order/order-line';
import type { StaffOrder } from '../order/staff-order';
import { type VasItem, VasItems } from '../order/vas-items';

/** One line of the order that staff are building, with what belongs to it. */
export class PinnedLine {
  readonly attachments: Store<Attachment>;
  readonly costSavingsItems: OrderSavings;
  readonly vasItems: Store<VasItem>;

  constructor(
    readonly lineItem: OrderLine,
    readonly orderData: StaffOrder,
  ) {
    const { orderCtlNo, tqLoc, shipToCustNo } = orderData;
    const { orderLineNo } = lineItem;
    const autoLoad = true;
    // The numbers are read once, here: of the three stores, the page later gives only
    // costSavingsItems another customer, through setParams.
    this.attachments = new Attachments({
      autoLoad,
      params: { ctlNo: orderCtlNo, lineNo: orderLineNo, tqLoc, entity: 'order' },
    });
    this.costSavingsItems = new OrderSavings({
      autoLoad,
      params: {
        TQ_LOC: tqLoc,
        ORDER_CTL_NO: orderCtlNo,
        ORDER_LINE_NO: orderLineNo,
        CUSTOMER_NO: shipToCustNo,
      },
    });
    this.vasItems = new VasItems({
      autoLoad,
      params: {
        VAS_TYPE: 'O',
        VAS_CTL_NO: orderCtlNo,
        VAS_LINE_NO: orderLineNo,
        VAS_TQ_LOC: tqLoc,
      },
    });
  }

  end() {
    // A store that is added to this class has to be named here too, or it isn't ended with the
    // others.
    for (const each of [this.attachments, this.costSavingsItems, this.vasItems]) each.end();
  }
}
