import { pages } from '../../components/pages';
import { create } from '../../foundation/component';
import { trackEvent } from '../../foundation/analytics';
import type { Product } from '../../products/records/product';
import { AlsoBought } from './customer-product';
import { CustomerProducts } from './product-lists';

/** What others have bought with a product. */
export function openAlsoBought({ itemNo, displayName: subTitle }: Product) {
  trackEvent('Products/Detail/Also Bought', [itemNo]);
  const params = { ITEM_NO: itemNo };
  return pages.addItemToTab(
    create(CustomerProducts, { title: 'Also Bought', subTitle, store: AlsoBought, params }),
  );
}
