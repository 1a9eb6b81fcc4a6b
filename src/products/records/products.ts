import { store, type Store, type StoreSettings } from '../../data/store';
import { searchSource } from '../operations';
import { Product } from './product';

/** Each knows for which account it was found, where a link names one. */
function noteAccount({ params: { customerNo, tqLoc }, allRows }: Store<Product>) {
  if (customerNo) for (const each of allRows) each.account = [tqLoc, customerNo].join(' ');
}

const found = (settings: StoreSettings<Product>) =>
  class extends store({ model: Product, remoteFilter: true, filtersAsParams: true, ...settings }) {
    override loadRawData(rows: readonly object[], append?: boolean) {
      super.loadRawData(rows, append);
      noteAccount(this);
    }

    protected override onParamsChanged() {
      noteAccount(this);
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
