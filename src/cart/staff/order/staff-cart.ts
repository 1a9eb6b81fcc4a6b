import type { Params } from '../../../data/store';
import { PROCESS_STATUS } from '../../../orders/kinds';
import { CartItems } from '../../cart-items';
import { OrderLine, type Trial } from './order-line';

const keyOf = ({ itemKey, orderLineNo }: OrderLine) => `${itemKey}-${orderLineNo}`;

/** The lines of the order that staff are building. */
export class StaffCart extends CartItems<OrderLine> {
  constructor() {
    super({ model: OrderLine });
  }

  /** One product can stand on several lines; without a number the first of them whose goods haven't left the house. */
  fetchItem(itemKey: string, orderLineNo?: string): OrderLine | undefined {
    const isMeant = (line: OrderLine) =>
      orderLineNo ? line.orderLineNo === orderLineNo : line.itemStatus !== PROCESS_STATUS.CLOSED;
    return this.allRows.find((line) => line.itemKey === itemKey && isMeant(line));
  }

  setTrial(line: OrderLine, trial: Trial | null) {
    line.set({ trial }, { dirty: false });
    void this.keep();
  }

  /** Lines of which something is only tried out. */
  get tried(): readonly OrderLine[] {
    return this.allRows.filter(({ trial }) => trial);
  }

  /** What was tried out until now stays. */
  keepTried() {
    for (const line of this.tried) this.setTrial(line, null);
  }

  /** Takes the lines as the server now holds them; lines that are there already stay the same records. */
  syncOrderItems(items: readonly Params[], removeMissing = true) {
    const unknown = new Map(this.allRows.map((line) => [keyOf(line), line]));
    this.change(() => {
      const added: OrderLine[] = [];
      for (const item of items) {
        const read = OrderLine.read(item);
        const line = unknown.get(keyOf(read));
        unknown.delete(keyOf(read));
        if (line) line.takeReply(item);
        else added.push(read);
      }
      const gone = new Set(removeMissing ? unknown.values() : []);
      this.loadRawData([...this.allRows.filter((line) => !gone.has(line)), ...added]);
    });
    void this.keep();
  }
}
