import { order } from '../../components/order';
import { user } from '../../data/session/current';
import { bound, create } from '../../foundation/component';
import { trackEvent } from '../../foundation/analytics';
import { pruneEmpty } from '../../foundation/values';
import type { Product } from '../../products/records/product';
import { AlsoBought, RelatedProducts } from './customer-product';
import { CustomerProducts } from './product-lists';

const own = () => ({ tqLoc: user.branchNo ?? '', customerNo: user.customerNo ?? '' });

/** What goes with a product, for the customer of the order by now; customers see it for the account for which they act. */
export function relatedPage({ itemNo, displayName: subTitle }: Product) {
  const buyer = () => order.orderedFor ?? own();
  const { tqLoc, customerNo } = buyer();
  trackEvent('Products/Detail/Related', [itemNo, tqLoc, customerNo]);
  return create(CustomerProducts, {
    title: 'Related Products',
    subTitle,
    buyerName: bound(() => order.orderedFor?.profile?.CUSTOMER_NAME ?? ''),
    store: RelatedProducts,
    params: bound(() => {
      const { tqLoc: TQ_LOC, customerNo: CUSTOMER_NO } = buyer();
      return pruneEmpty({ ITEM_NO: itemNo, TQ_LOC, CUSTOMER_NO });
    }),
    actions: [],
    emptyText: bound(() => {
      if (buyer().customerNo) return undefined;
      return user.isLoggedIn
        ? 'Related products are shown for the customer of an order.'
        : 'Sign in to see related products.';
    }),
  });
}

/** What others have bought with a product. */
export function alsoBoughtPage({ itemNo, displayName: subTitle, buyer }: Product) {
  trackEvent('Products/Detail/Also Bought', [itemNo]);
  const list = create(CustomerProducts, {
    title: 'Also Bought',
    subTitle,
    store: AlsoBought,
    params: { ITEM_NO: itemNo },
    buyer,
    actions: [],
  });
  // The server answers with the prices of the person's branch, unasked.
  list.followChange(
    () => user.currentRollup?.id,
    (here) => {
      if (!here) return;
      const store = list.getStore()!;
      store.loadData([]);
      void store.reload();
    },
  );
  return list;
}
