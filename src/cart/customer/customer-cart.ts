import { notice } from '../../data/request/notice';
import { sumOf } from '../../foundation/number';
import type { Product } from '../../products/records/product';
import { CartItems } from '../cart-items';
import { CartItem, isInOwnWords, lineFor, tellOfUnits } from './cart-item';

const notKept = {
  title: 'Cart Not Saved',
  message: 'This device has no room left to save your cart. It lasts only until you close this page.',
};
/** The owner of the cart of which that was said last. */
let told: string | undefined;

/** What a guest or customer is about to order. Until the checkout only the browser knows it. */
export class CustomerCart extends CartItems<CartItem> {
  constructor() {
    super({ model: CartItem, autoSync: true });
  }

  protected override onNotKept() {
    const owner = this.belonging?.().owner;
    if (told !== owner) void notice.alert(notKept);
    told = owner;
  }

  fetchItem(itemNo: string): CartItem | undefined {
    return this.allRows.find((line) => line.itemNo === itemNo);
  }

  /** More of a product that is there already raises its line; items in people's own words stay apart. */
  addProducts(products: readonly Product[]) {
    /** Those that were counted on an earlier day than their lines, and may have been sold in another unit. */
    const earlier = new Map<CartItem, CartItem['soldIn']>();
    this.change(() => {
      const added: CartItem[] = [];
      for (const product of products) {
        const line = isInOwnWords(product) ? undefined : this.fetchItem(product.itemNo);
        if (!line) {
          added.push(lineFor(product));
          continue;
        }
        line.qty = sumOf([line.qty, product.qty]);
        const { pricedOn, soldIn } = lineFor(product);
        if (+(pricedOn ?? 0) < +(line.pricedOn ?? 0)) earlier.set(line, soldIn);
        // Of an earlier cart that joins this one.
        if (product instanceof CartItem && product.hasOwnWords && !line.hasOwnWords)
          line.custComment = product.custComment;
      }
      this.add(added);
    });
    tellOfUnits([...earlier.keys()], [...earlier.values()]);
  }

  /** What has been ordered leaves the cart; what was added since then stays. */
  takeOut(ordered: readonly ReturnType<CartItem['fetchServerData']>[]) {
    this.change(() => {
      for (const { item_no, mfr_part_no, qty } of ordered) {
        const line = this.#lineOf(item_no, mfr_part_no);
        if (!line) continue;
        line.qty = sumOf([line.qty, -Number(qty)]);
        if (line.qty <= 0) this.remove(line);
      }
    });
  }

  /** Items in people's own words share one number: only the words tell them apart. */
  #lineOf(itemNo: string, partNo: string) {
    return this.allRows.find((line) => line.itemNo === itemNo && line.manufacturerPartNo === partNo);
  }

  /** The line itself, or the same one where another tab has changed the cart, and all lines have come anew. */
  removeProduct(product: Product) {
    const { itemNo, manufacturerPartNo } = product;
    const line = this.allRows.find((each) => each === product) ?? this.#lineOf(itemNo, manufacturerPartNo);
    if (line) this.remove(line);
  }
}
