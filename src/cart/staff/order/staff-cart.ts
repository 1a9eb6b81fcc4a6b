import { UNCATALOGUED } from '../../../data/constants';
import type { Params } from '../../../data/store';
import { takeFirst } from '../../../foundation/values';
import { PROCESS_STATUS } from '../../../orders/kinds';
import { CartItems } from '../../cart-items';
import { keptOrder } from '../../kept-order';
import { OrderLine, type Trial } from './order-line';

/** All that stand in no catalogue have the same item number. */
const keyOf = ({ itemNo, itemKey, orderLineNo, mfgPartNo }: OrderLine) =>
  [itemKey, orderLineNo, itemNo === UNCATALOGUED && mfgPartNo].join('-');

/** The lines of the order that staff are building. */
export class StaffCart extends CartItems<OrderLine> {
  /** Lines of which this page has said what it tries out. */
  readonly #told = new WeakSet<OrderLine>();

  constructor() {
    super({ model: OrderLine });
  }

  /** What another tab tries out stays noted: it takes that back also after a reload. */
  protected override rowsToKeep(): readonly object[] {
    const kept = (this.belonging && keptOrder.readLines(this.belonging())) ?? [];
    const tried = (kept as readonly Params[]).filter(({ trial }) => trial);
    return super.rowsToKeep().map((row, index) => {
      const { itemNo, orderLineNo } = row as Params;
      const same = tried.find((each) => each.itemNo === itemNo && each.orderLineNo === orderLineNo);
      return same && !this.#told.has(this.allRows[index]!) ? { ...row, trial: same.trial } : row;
    });
  }

  /** One product can stand on several lines; without a number the first of them whose goods are still to leave the house. */
  fetchItem(itemKey: string, orderLineNo?: string): OrderLine | undefined {
    // Of goods that come back there are less than none.
    const isMeant = (line: OrderLine) =>
      orderLineNo
        ? line.orderLineNo === orderLineNo
        : line.itemStatus !== PROCESS_STATUS.CLOSED && line.qty >= 0;
    return this.allRows.find((line) => line.itemKey === itemKey && isMeant(line));
  }

  setTrial(line: OrderLine, trial: Trial | null) {
    line.set({ trial }, { dirty: false });
    this.#told.add(line);
    void this.keep();
  }

  /** Lines of which something is only tried out. */
  get tried(): readonly OrderLine[] {
    return this.allRows.filter(({ trial }) => trial);
  }

  /** What was tried out for this line stays. Another one may still wait for its former price. */
  keepTried(line: OrderLine) {
    if (line.trial) this.setTrial(line, null);
  }

  /** Takes the lines as the server now holds them; lines that are there already stay the same records. */
  syncOrderItems(items: readonly Params[], removeMissing = true) {
    const left = new Map<string, OrderLine[]>();
    for (const line of this.allRows) left.set(keyOf(line), [...(left.get(keyOf(line)) ?? []), line]);
    const take = (read: OrderLine, isSame: (line: OrderLine) => boolean) =>
      takeFirst(left.get(keyOf(read)) ?? [], isSame);
    const read = items.map((item) => OrderLine.read(item));
    // What a line ships apart has its number, too, with another suffix: none of it may take the place of another.
    const exact = read.map((each) => take(each, ({ orderLineSuf }) => orderLineSuf === each.orderLineSuf));
    const known = read.map((each, at) => exact[at] ?? take(each, () => true));
    this.change(() => {
      known.forEach((line, at) => line?.takeReply(items[at]!));
      const added = read.filter((_, at) => !known[at]);
      const gone = new Set(removeMissing ? [...left.values()].flat() : []);
      this.loadRawData([...this.allRows.filter((line) => !gone.has(line)), ...added]);
    });
    void this.keep();
  }
}
