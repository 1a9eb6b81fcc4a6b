import { define, html } from '../../foundation/component';
import { toQueryString } from '../../foundation/query-string';
import { router } from '../../foundation/router';
import { List } from '../../components/list/list';
import { photo } from '../../components/photo';
import { pruneEmpty } from '../../foundation/values';
import type { Values } from '../../data/request/operation';
import { user } from '../../data/session/current';
import { priceText } from '../detail/price';
import { supportMarks } from '../detail/support-marks';
import type { Product } from '../records/product';

const code = (name: string, text: string) => html`<span>${name}: <span class="code">${text}</span></span>`;

export type ProductParams = Values & { readonly itemNo: string };

const openPage = (params: ProductParams) => router.redirectTo(`products/detail?${toQueryString(params)}`);

/** Products with picture and price; a tap opens the product's page. */
export class ProductList extends define(List<Product>, {
  type: 'products_list_products',
  settings: {
    /** Shows the product that was tapped, for the customer for whom the list was searched. */
    open: openPage as (params: ProductParams) => unknown,
    pictureSize: '' as '' | 'mid',
  },
}) {
  protected override prepareRow(el: HTMLElement, product: Product, index: number) {
    super.prepareRow(el, product, index);
    el.classList.add('top');
  }

  protected override row(product: Product) {
    const { customerStockNo: csn, tqno } = product;
    const price = priceText(product);
    return html`${photo(product.thumbNailImagePath, this.getPictureSize())}
      <span class="main">
        <span class="name">${product.displayName}${supportMarks(product)}</span>
        <span class="more"
          >${csn && code('CSN', csn)}${user.isUldaUser && tqno ? code('TQNO', tqno) : ''}</span
        >
        <span class="small">${product.shortDescription}</span>
        ${
          price
            ? html`<span class="amount">${price} <span class="per">${product.uom}</span></span>`
            : html`<span class="amount per">Call for Price</span>`
        }
      </span>`;
  }

  protected override onListItemTap({ itemNo }: Product) {
    const { customerNo, tqLoc } = this.getStore()!.params;
    return this.getOpen()(pruneEmpty({ itemNo, customerNo, tqLoc }));
  }
}
