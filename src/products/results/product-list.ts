/*
 * Draws products as rows with picture, name, numbers, description and price, and opens a product
 * on a tap. The rows are drawn from the product and from shared state: the user, the screen and
 * the current place. Where that state affects prices, the list follows it and draws itself again.
 */
import { bindings, define, html, nothing } from '../../foundation/component';
import { List } from '../../components/list/list';
import { photo } from '../../components/photo';
import { screen } from '../../foundation/screen';
import { user } from '../../data/session/current';
import { catalogue } from '../contributions';
import { priceText } from '../detail/price';
import { supportMarks } from '../detail/support-marks';
import { goToProduct } from '../links';
import { currentPlace } from '../records/current-place';
import type { Product } from '../records/product';
import './product-list.css';

const code = (name: string, text: string) => html`<span>${name}: <span class="code">${text}</span></span>`;

/**
 * The TQNO is for ULDA users only; a guest sees just the CSN of a product that has both, and no
 * line at all if it has only a TQNO.
 */
function numbersOf({ customerStockNo: csn, tqno }: Product) {
  const shownTqno = user.isUldaUser ? tqno : '';
  if (!csn && !shownTqno) return nothing;
  return html`<span class="more">${csn && code('CSN', csn)}${shownTqno && code('TQNO', shownTqno)}</span>`;
}

/** Products with picture and price; a tap opens the product's page. */
export class ProductList extends define(List<Product>, {
  type: 'products_list_products',
  settings: {
    /** The product that stands beside the list. */
    shown: null as Product | null,
  },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<ProductList>({
    swipeActions: () => catalogue.productSwipeActions.all,
    // Until one is chosen, it is the first.
    marked: (me) => {
      // Compared by itemNo and not by object, so the mark survives a reload that brings new
      // records for the same products. On a narrow screen nothing is marked.
      const shown = me.getShown() ?? me.getStore()?.rows[0];
      return screen.isWide ? ({ itemNo }) => itemNo === shown?.itemNo : null;
    },
  });

  protected override ready() {
    super.ready();
    // Prices go before those of another account or location come.
    this.follow(currentPlace, () => this.redraw());
  }

  protected override classOf() {
    return 'top';
  }

  /**
   * Line breaks stand inside the tags and not between them, because a break between inline
   * elements would show as a gap. Without a price the row says "Call for Price" and leaves out the
   * unit.
   */
  protected override row(product: Product) {
    const price = priceText(product);
    return html`${photo(product.thumbNailImagePath, screen.isWide ? 'mid' : '')}<span class="main"
        ><span class="name">${product.displayName}${supportMarks(product)}</span>${numbersOf(product)}<span
          class="small"
          >${product.shortDescription}</span
        ><span class=${price ? 'amount' : 'amount per'}
          >${price ?? 'Call for Price'} <span class="per">${price && product.uom}</span></span
        ></span
      >`;
  }

  /**
   * The buyer goes along, so that the product opens for the customer it was found for.
   */
  protected override onListItemTap({ itemNo, buyer }: Product) {
    return goToProduct({ itemNo, ...buyer });
  }
}
