import type { DataRecord } from '../data/record';
import { Store, type StoreSettings } from '../data/store';
import { webStorageSource } from '../data/store/web-storage-source';

/** The lines of a cart; the browser keeps them, and there is one cart at a time. */
export class CartItems<Line extends DataRecord = DataRecord> extends Store<Line> {
  constructor(settings: StoreSettings<Line>) {
    super({ source: webStorageSource('cartItems', () => this.allRows), loadDefer: 0, ...settings });
  }

  /** Writes the lines as they are now, whether they have changed or not. */
  async keep() {
    await this.source?.save?.(this.changes);
  }
}
