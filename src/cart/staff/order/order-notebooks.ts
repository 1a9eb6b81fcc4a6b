import { Notebook } from '../../../data/common/notebook';
import { serverSource } from '../../../data/request/server-source';
import { Store, type StoreSettings } from '../../../data/store';
import * as server from '../../operations';

interface Settings extends StoreSettings<Notebook> {
  /** Only the notes of this line; without it those of the whole order. */
  readonly orderLineNo?: string;
}

/** The notes of an order. They come all at once, and each place shows those of its line. */
export class OrderNotebooks extends Store<Notebook> {
  constructor({ orderLineNo = '0', ...settings }: Settings = {}) {
    super({
      model: Notebook,
      source: serverSource(server.orderNotebooks),
      filters: [{ id: 'lineNoFilter', property: 'ORDER_LINE_NO', value: orderLineNo, exactMatch: true }],
      ...settings,
    });
  }
}
