import { store } from '../../data/store';
import { searchSource } from '../operations';
import { Product } from './product';

const declared = { model: Product, remoteFilter: true, filtersAsParams: true };

/** What a search found, page by page. */
export class Products extends store({
  ...declared,
  source: searchSource('itemList', { count: 'itemCount' }),
  paging: true,
}) {
  /** Also for whoever sees only what was found by the customer's own stock numbers, which comes along. */
  override reload() {
    return this.load({ page: 1, unseen: true });
  }
}

/** What it found among the customer's own stock numbers; comes whole. */
export const CsnProducts = store({ ...declared, source: searchSource('csnList') });
