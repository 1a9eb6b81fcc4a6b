import { bindings, define, element } from '../../foundation/component';
import { pruneEmpty } from '../../foundation/values';
import { PricedPage } from '../browse/priced-page';
import type { Product } from '../records/product';
import { getProductDetail } from '../search';
import { Actions } from './actions';
import { AdditionalInfo } from './additional-info';
import { AttributeSheet } from './attributes';
import { Availability } from './availability';
import { Feedback } from './feedback';
import { Price } from './price';
import { Summary } from './summary';
import './product-page.css';

const product = (me: ProductPage) => me.product;

/** Everything about one product. */
export class ProductPage extends define(PricedPage, {
  type: 'products_page_product_detail',
  settings: { title: 'Product Detail', layout: 'flow' as const, scrollable: true },
  eConfig: {
    searchBox: null,
    disSummary: element(Summary),
    disAvailability: element(Availability),
    priceWidget: element(Price),
    actions: element(Actions),
    disAdditionalInfo: element(AdditionalInfo),
    attributesWidget: element(AttributeSheet),
    feedbackWidget: element(Feedback),
  },
}) {
  static bindings = bindings<ProductPage>({
    subTitle: (me) => me.product?.displayName,
    disSummary: { product },
    disAvailability: { product },
    priceWidget: { product },
    actions: { product },
    disAdditionalInfo: { product },
    attributesWidget: { product },
    feedbackWidget: { product },
  });

  /** Another product is read from its top. */
  updateSolrResponse() {
    this.inner.scrollTop = 0;
  }

  protected override async renew() {
    const { product } = this;
    if (!product) return true;
    const { customerNo, tqLoc } = this.getSolrResponse()!.searchParams;
    const response = await getProductDetail(pruneEmpty({ itemNo: product.itemNo, customerNo, tqLoc }));
    const renewed = response?.itemList?.rows[0];
    // Somebody may have said already how many they want.
    if (renewed) renewed.qty = product.qty;
    if (response) this.setSolrResponse(response);
    return !!response;
  }

  get product(): Product | null {
    return this.getSolrResponse()?.itemList?.rows[0] ?? null;
  }
}
