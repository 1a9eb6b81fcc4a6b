import { order } from '../../components/order';
import { photo } from '../../components/photo';
import { user } from '../../data/session/current';
import { goToCart } from '../../cart/links';
import { bindings, define, element, html } from '../../foundation/component';
import { formatMoney } from '../../foundation/number';
import { pruneEmpty } from '../../foundation/values';
import { Buyer } from '../../products/browse/priced-page';
import { knownPrice } from '../../products/detail/price';
import { goToProduct, type ProductQuery } from '../../products/links';
import type { Product } from '../../products/records/product';
import { ProductList } from '../../products/results/product-list';
import './product-lists.css';

/** Products of one of the stores beside `CustomerProduct`; each opens with the customer's price. */
export class CustomerProducts extends define(ProductList, {
  type: 'customer_list_products',
  settings: {
    marked: null,
    /** For whom a product opens where the list itself is nobody's. */
    buyer: {} as Omit<ProductQuery, 'itemNo'>,
    /** Whose prices it shows, where its title doesn't say so. */
    buyerName: '',
  },
  eConfig: { disBuyer: element(Buyer) },
}) {
  static bindings = bindings<CustomerProducts>({
    disBuyer: { when: (me) => !!me.getBuyerName(), data: (me) => me.getBuyerName() },
    actions: (me) => [
      {
        text: 'Add All to Quote',
        icon: 'cart-plus',
        when: () => user.hasAccess('placeOrder'),
        // The open order would be closed for an empty one.
        disabled: () => !me.getStore()?.count,
        handler: () => me.addAllToQuote(),
      },
    ],
  });

  /** Begins an order for the customer with all products that have come. */
  async addAllToQuote() {
    const { params, allRows: products } = this.getStore()!;
    const { TQ_LOC: tqLoc, CUSTOMER_NO: customerNo } = params as Record<string, string>;
    const { success } = await order.createNewOrderWith({ tqLoc: tqLoc!, customerNo: customerNo!, products });
    if (success) await goToCart({}, { force: true });
  }

  protected override row(product: Product) {
    const price = knownPrice(product);
    return html`${photo(product.thumbNailImagePath)}<span class="main"
        ><span class="name">${product.displayName}</span
        ><span class=${price ? 'amount' : 'amount per'}
          >${price ?? 'Call for Price'} <span class="per">${price && product.uom}</span></span
        ></span
      >`;
  }

  protected override onListItemTap({ itemNo }: Product) {
    // A customer pays what the account pays for which they act, also by the time they come back to the product.
    if (user.isTqComUser) return goToProduct({ itemNo });
    const { CUSTOMER_NO: customerNo, TQ_LOC: tqLoc } = this.getStore()!.params;
    return goToProduct(pruneEmpty({ itemNo, customerNo, tqLoc, ...this.getBuyer() }) as ProductQuery);
  }
}

/** The first three, for a card. */
export class CustomerProductsShort extends define(CustomerProducts, {
  type: 'customer_list_products_short',
  settings: { scrollable: false, swipeActions: null, actions: [] },
  eConfig: { pullRefresh: null },
}) {
  static bindings = bindings<CustomerProductsShort>({
    fixedRecordLimit: (me) => Math.min(3, me.getStore()?.count ?? 0),
  });

  protected override row({ displayName, price }: Product) {
    return html`<span class="name">${displayName}</span
      ><span class="amount end">${formatMoney(price)}</span>`;
  }
}
