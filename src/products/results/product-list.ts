import { bindings, define, html, nothing } from '../../foundation/component';
import { List } from '../../components/list/list';
import { photo } from '../../components/photo';
import { pruneEmpty } from '../../foundation/values';
import { user } from '../../data/session/current';
import { catalogue } from '../contributions';
import { priceText } from '../detail/price';
import { supportMarks } from '../detail/support-marks';
import { goToProduct, type ProductQuery } from '../links';
import type { Product } from '../records/product';
import './product-list.css';

const code = (name: string, text: string) => html`<span>${name}: <span class="code">${text}</span></span>`;

function numbersOf({ customerStockNo: csn, tqno }: Product) {
  const shownTqno = user.isUldaUser ? tqno : '';
  if (!csn && !shownTqno) return nothing;
  return html`<span class="more">${csn && code('CSN', csn)}${shownTqno && code('TQNO', shownTqno)}</span>`;
}

/** Products with picture and price; a tap opens the product's page. */
export class ProductList extends define(List<Product>, {
  type: 'products_list_products',
  settings: {
    /** Shows the product that was tapped, for the customer for whom the list was searched. */
    open: goToProduct as (query: ProductQuery) => unknown,
    pictureSize: '' as '' | 'mid',
  },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<ProductList>({
    swipeActions: () => catalogue.productSwipeActions.all,
  });

  protected override classOf() {
    return 'top';
  }

  protected override row(product: Product) {
    const price = priceText(product);
    return html`${photo(product.thumbNailImagePath, this.getPictureSize())}<span class="main"
        ><span class="name">${product.displayName}${supportMarks(product)}</span>${numbersOf(product)}<span
          class="small"
          >${product.shortDescription}</span
        ><span class=${price ? 'amount' : 'amount per'}
          >${price ?? 'Call for Price'} <span class="per">${price && product.uom}</span></span
        ></span
      >`;
  }

  protected override onListItemTap({ itemNo }: Product) {
    const { customerNo, tqLoc } = this.getStore()!.params as Partial<ProductQuery>;
    return this.getOpen()(pruneEmpty({ itemNo, customerNo, tqLoc }));
  }
}
