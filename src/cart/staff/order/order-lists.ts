import { Attachments } from '../../../data/common/attachment';
import type { DataRecord } from '../../../data/record';
import type { Params, Store, StoreSettings } from '../../../data/store';
import { OrderNotebooks } from './order-notebooks';
import { OverrideAddresses } from './override-address';
import type { StaffOrder } from './staff-order';
import { VasItems } from './vas-items';

/** The order knows which files go to the customer: they stay chosen when others join them, and after a restart. */
function rememberChosen(files: Store, order: StaffOrder) {
  files.on('record_changed', (_files, file) => {
    const others = order.chosenFiles.filter((each) => each !== file.get('FILE_NAME'));
    const chosenFiles = file.get('SELECTED') ? [...others, file.get('FILE_NAME') as string] : others;
    order.set({ chosenFiles }, { dirty: false });
  });
  files.on('beforedata_changed', () => {
    for (const file of files.allRows)
      if (order.chosenFiles.includes(file.get('FILE_NAME') as string))
        file.setAny({ SELECTED: true }, { silent: true, dirty: false });
    // Whoever removes one here knows that it doesn't go along.
    const gone = files.changes.removed.map((file) => file.get('FILE_NAME') as string);
    const chosenFiles = order.chosenFiles.filter((each) => !gone.includes(each));
    if (chosenFiles.length < order.chosenFiles.length) order.set({ chosenFiles }, { dirty: false });
  });
}

/** A list that belongs to an order: `order.list(orderLists.notebooks)`. Other packages declare further ones. */
export interface OrderList<R extends DataRecord = DataRecord> {
  readonly store: new (settings: StoreSettings<R>) => Store<R>;
  /** Whose rows it shows; nothing is loaded before the order has them all. */
  params(order: StaffOrder): Params;
  /** Called once it is made. */
  begin?(store: Store<R>, order: StaffOrder): void;
}

const declared = <Lists extends Readonly<Record<string, OrderList<any>>>>(lists: Lists) => lists;

export const orderLists = declared({
  attachments: {
    store: Attachments,
    params: ({ orderCtlNo, tqLoc }) => ({ ctlNo: orderCtlNo, tqLoc, entity: 'order', lineNo: 0 }),
    begin: rememberChosen,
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
