import { type Params, store, type StoreSettings } from '../../data/store';
import { peek } from '../../foundation/reactive';
import { withContributed } from '../contributions';
import { searchSource } from '../operations';
import { Product } from './product';

const accountIn = ({ customerNo, tqLoc }: Params) => (customerNo ? [tqLoc, customerNo].join(' ') : null);

/** Each product knows for which customer it was found: that of a link, or of the order that was open. */
const found = (settings: StoreSettings<Product>) =>
  class extends store({ model: Product, remoteFilter: true, filtersAsParams: true, ...settings }) {
    override loadRawData(rows: readonly object[], append?: boolean) {
      super.loadRawData(rows, append);
      const orderedFor = peek(() => accountIn(withContributed({})));
      for (const each of this.allRows) {
        each.account ??= accountIn(this.params);
        each.orderedFor ??= orderedFor;
      }
    }

    protected override onParamsChanged(params: Params) {
      for (const each of this.allRows) each.account = accountIn(params) ?? each.account;
    }
  };

/** What a search found, page by page. */
export class Products extends found({
  source: searchSource('itemList', { count: 'itemCount' }),
  paging: true,
}) {
  /** Also for whoever sees only what was found by the customer's own stock numbers, which comes along. */
  override reload() {
    return this.load({ page: 1, unseen: true });
  }
}

/** What it found among the customer's own stock numbers; comes whole. */
export const CsnProducts = found({ source: searchSource('csnList') });
