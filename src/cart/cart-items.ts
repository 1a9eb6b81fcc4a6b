import type { DataRecord } from '../data/record';
import { Store, type StoreSettings } from '../data/store';
import { areEqual } from '../foundation/values';
import { keptOrder, type Belonging } from './kept-order';

const dataOf = (line: DataRecord) => line.getData({ persist: true, serialize: true, stripData: true });

/** The lines of a cart, which the browser keeps. */
export class CartItems<Line extends DataRecord = DataRecord> extends Store<Line> {
  /** Nobody's once another cart has taken its place. */
  belonging: (() => Belonging) | null = () => ({ owner: 'GUEST', orderNo: '' });

  /** Whether the browser has taken the lines as they last were. */
  isKept = true;

  constructor(settings: StoreSettings<Line>) {
    const source = {
      load: async () => ({
        success: true,
        rows: (this.belonging && keptOrder.readLines(this.belonging())) ?? [],
      }),
      save: async () => ({ success: this.#write() }),
    };
    super({ source, loadDefer: 0, ...settings });
  }

  /** What is kept of the lines: most of their fields are empty, and a browser has room for few thousand lines at best. */
  protected rowsToKeep(): readonly object[] {
    const blank = dataOf(new this.model());
    return this.allRows.map((line) =>
      Object.fromEntries(
        Object.entries(dataOf(line)).filter(([name, value]) => !areEqual(value, blank[name])),
      ),
    );
  }

  #write() {
    if (!this.belonging) return true;
    this.isKept = keptOrder.writeLines(this.belonging(), this.rowsToKeep());
    if (!this.isKept) this.onNotKept();
    return this.isKept;
  }

  /** There is no room for them. */
  protected onNotKept() {}

  /** Writes the lines as they are now, whether they have changed or not. */
  async keep() {
    await this.source?.save?.(this.changes);
  }
}
