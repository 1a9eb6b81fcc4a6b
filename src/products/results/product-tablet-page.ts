import { bindings, define, Display, element } from '../../foundation/component';
import { picture } from '../../foundation/controls';
import { ProductPage } from '../detail/product-page';
import type { ProductQuery } from '../links';
import { getProductDetail } from '../search';
import type { ProductList } from './product-list';
import { ProductListPage } from './product-list-page';
import './product-tablet-page.css';

/** Keeps the place of the product until one is tapped. */
class NoProduct extends define(Display, { type: 'products_display_no_product' }) {
  static css = 'paper';
  override template() {
    return picture('mark', 'big');
  }
}

/** The list beside the product that was chosen in it. */
export class ProductTabletPage extends define(ProductListPage, {
  type: 'products_page_product_tablet',
  eConfig: {
    searchBox: null,
    tabPanel: { docked: 'left' },
    productList: { disableSelection: false, pictureSize: 'mid' },
    csnProductList: { disableSelection: false, pictureSize: 'mid' },
    noProduct: element(NoProduct),
    productDetail: element(ProductPage),
  },
  eLayout: [
    { name: 'tabPanel', children: ['productList', 'csnProductList'] },
    'noResultsWidget',
    'noProduct',
    'productDetail',
  ],
}) {
  static bindings = bindings<ProductTabletPage>({
    tabPanel: { hidden: (me) => !me.products && !me.csnProducts },
    productList: { open: (me) => (params) => me.show(params, me.getProductList()!) },
    csnProductList: { open: (me) => (params) => me.show(params, me.getCsnProductList()!) },
    noProduct: { when: (me) => !!me.getProductDetail() && !me.getProductDetail()!.product },
    productDetail: { when: (me) => !!me.products || !!me.csnProducts },
  });

  /** The first product of a new list is marked; its page comes with a tap, unless it is the only one. */
  protected override ready() {
    super.ready();
    for (const list of [() => this.getProductList(), () => this.getCsnProductList()]) {
      this.follow(
        () => list()?.getStore(),
        (store) => list()?.setSelected(store?.rows[0] ?? null),
      );
    }
  }

  async show(params: ProductQuery, list: ProductList) {
    const detail = this.getProductDetail();
    const response = await getProductDetail(params);
    if (response) detail?.setSolrResponse(response);
    // The product that didn't come must not be taken for the one that is still there.
    else list.setSelected(list.getStore()?.getWhere('itemNo', detail?.product?.itemNo)[0] ?? null);
  }
}
