/*
 * Assembles the page of one product from sections bound to the same record, the first row of the
 * search response. Newer data come in two ways: a return to the page writes stock and prices into
 * that record, while renew puts a whole new response in its place. Both ask getProductDetail for
 * the item with the customer and location of the original search.
 */
import { bindings, define, element } from '../../foundation/component';
import { since } from '../../foundation/since';
import { pruneEmpty } from '../../foundation/values';
import { whenBack } from '../../components/when-back';
import { unnoticed } from '../../data/session/silent';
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

const minute = 60_000;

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

  /**
   * Starts with the creation of the page, whose figures count as fresh for the first minute.
   */
  #readAt = Date.now();

  protected override ready() {
    super.ready();
    whenBack(this, () => this.#renewFigures());
  }

  /** Others sell it, too, while the page stays open, and change what it costs. */
  async #renewFigures() {
    const { product } = this;
    if (!product || since(this.#readAt) < minute) return;
    // Set before the request, so that a second return while it is under way doesn't ask again. A
    // failed request has to wait out the minute, too.
    this.#readAt = Date.now();
    const response = await getProductDetail(this.#asked(product), unnoticed);
    const newer = response?.itemList?.rows[0];
    // Figures are taken over only from an answer with the same place as the product on the page.
    if (newer?.place !== product.place) return;
    const { locInv, dcInv, allDcInv, corpInv, unitPrice, defaultSalesUnitPrice } = newer;
    // Whoever has said how many they want learns in the cart that it is sold in another unit now.
    const prices = newer.uom === product.uom && { unitPrice, defaultSalesUnitPrice };
    // When the unit differs, prices is false and spreads to nothing, so only the four stock
    // figures change. Writing into the existing record leaves the quantity somebody entered as it
    // is.
    product.set({ locInv, dcInv, allDcInv, corpInv, ...prices }, { dirty: false });
  }

  #asked({ itemNo }: Product) {
    const { customerNo, tqLoc } = this.getSolrResponse()!.searchParams;
    return { itemNo, ...pruneEmpty({ customerNo, tqLoc }) };
  }

  /** Another product is read from its top. */
  updateSolrResponse() {
    this.inner.scrollTop = 0;
  }

  /**
   * The result tells whether it worked: true when there is no product to renew, false when no
   * response came, in which case the old one stays.
   */
  protected override async renew() {
    const { product } = this;
    if (!product) return true;
    const response = await getProductDetail(this.#asked(product));
    const renewed = response?.itemList?.rows[0];
    // Somebody may have said already how many they want.
    if (renewed) renewed.qty = product.qty;
    // From here on the product getter gives the row of the new response, so the quantity has to be
    // carried over before.
    if (response) this.setSolrResponse(response);
    return !!response;
  }

  get product(): Product | null {
    return this.getSolrResponse()?.itemList?.rows[0] ?? null;
  }
}
