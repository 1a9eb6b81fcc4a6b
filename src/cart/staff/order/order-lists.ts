import { keepMarks } from '../../../components/list/marks';
import { type Attachment, Attachments } from '../../../data/common/attachment';
import type { DataRecord } from '../../../data/record';
import type { Params, Store, StoreSettings } from '../../../data/store';
import { OrderNotebooks } from './order-notebooks';
import { OverrideAddresses } from './override-address';
import type { StaffOrder } from './staff-order';
import { VasItems } from './vas-items';

/** Those that are chosen for the customer stay so when others join them. */
class OrderAttachments extends Attachments {
  constructor(settings: StoreSettings<Attachment>) {
    super(settings);
    keepMarks(this);
  }
}

/** A list that belongs to an order: `order.list(orderLists.notebooks)`. Other packages declare further ones. */
export interface OrderList<R extends DataRecord = DataRecord> {
  readonly store: new (settings: StoreSettings<R>) => Store<R>;
  /** Whose rows it shows; nothing is loaded before the order has them all. */
  params(order: StaffOrder): Params;
}

const declared = <Lists extends Readonly<Record<string, OrderList<any>>>>(lists: Lists) => lists;

export const orderLists = declared({
  attachments: {
    store: OrderAttachments,
    params: ({ orderCtlNo, tqLoc }) => ({ ctlNo: orderCtlNo, tqLoc, entity: 'order', lineNo: 0 }),
  },
  notebooks: {
    store: OrderNotebooks,
    params: ({ orderCtlNo, tqLoc }) => ({ keyCtlNo: orderCtlNo, tqLoc }),
  },
  vasItems: {
    store: VasItems,
    params: ({ orderCtlNo, tqLoc }) => ({
      VAS_TYPE: 'O',
      VAS_CTL_NO: orderCtlNo,
      VAS_LINE_NO: '0000',
      VAS_TQ_LOC: tqLoc,
    }),
  },
  /** Holds one address, or none. */
  shipToOverride: {
    store: OverrideAddresses,
    params: ({ orderCtlNo, tqLoc, shipToCustNo }) => ({ orderCtlNo, tqLoc, customerNo: shipToCustNo }),
  },
});
