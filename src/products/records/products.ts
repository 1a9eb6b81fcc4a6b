import { type Params, store, type StoreClass, type StoreSettings } from '../../data/store';
import { peek } from '../../foundation/reactive';
import { withContributed } from '../contributions';
import { searchSource } from '../operations';
import { Product } from './product';

/** The lists of a customer name it in capitals. */
const accountIn = ({ customerNo, tqLoc, CUSTOMER_NO = customerNo, TQ_LOC = tqLoc }: Params) =>
  CUSTOMER_NO ? [TQ_LOC, CUSTOMER_NO].join(' ') : null;

/** The customer for whom staff order at present. */
export const orderedFor = () => peek(() => accountIn(withContributed({})));

/** Each product knows for which customer it was found: that of a link or list, or of the order that was open. */
export const productStore = <Found extends Product>(settings: StoreSettings<Found>): StoreClass<Found> =>
  class extends store(settings) {
    override loadRawData(rows: readonly object[], append?: boolean) {
      super.loadRawData(rows, append);
      const customer = orderedFor();
      for (const each of this.allRows) {
        each.account ??= accountIn(this.params);
        each.orderedFor ??= customer;
      }
    }

    protected override onParamsChanged(params: Params) {
      for (const each of this.allRows) each.account = accountIn(params) ?? each.account;
    }
  };

const ofCatalogue = { model: Product, remoteFilter: true, filtersAsParams: true };

/** What a search found, page by page. */
export class Products extends productStore({
  ...ofCatalogue,
  source: searchSource('itemList', { count: 'itemCount' }),
  paging: true,
}) {
  /** Also for whoever sees only what was found by the customer's own stock numbers, which comes along. */
  override reload() {
    return this.load({ page: 1, unseen: true });
  }
}

/** What it found among the customer's own stock numbers; comes whole. */
export const CsnProducts = productStore({ ...ofCatalogue, source: searchSource('csnList') });
