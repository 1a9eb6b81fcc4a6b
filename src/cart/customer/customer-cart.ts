import { notice } from '../../data/request/notice';
import type { Failure } from '../../data/request/outcome';
import { quiet } from '../../data/session/silent';
import { torvekMobileSOLRSearch } from '../../products/operations';
import { currentPlace } from '../../products/records/current-place';
import { Product } from '../../products/records/product';
import { CartItems } from '../cart-items';
import { CartItem, isInOwnWords, lineFor } from './cart-item';

/** Whoever looks at the cart is not disturbed. */
const quietly = { ...quiet, mask: false };

const notKept = {
  title: 'Cart Not Saved',
  message: 'This device has no room left to save your cart. It lasts only until you close this page.',
};
let isTold = false;

/** What a guest or customer is about to order. Until the checkout only the browser knows it. */
export class CustomerCart extends CartItems<CartItem> {
  constructor() {
    super({ model: CartItem, autoSync: true });
  }

  protected override onNotKept() {
    if (!isTold) void notice.alert(notKept);
    isTold = true;
  }

  fetchItem(itemNo: string): CartItem | undefined {
    return this.allRows.find((line) => line.itemNo === itemNo);
  }

  /** More of a product that is there already raises its line; items in people's own words stay apart. */
  addProducts(products: readonly Product[]) {
    this.change(() => {
      const added: CartItem[] = [];
      for (const product of products) {
        const line = isInOwnWords(product) ? undefined : this.fetchItem(product.itemNo);
        if (line) line.qty = (line.qty ?? 0) + (product.qty ?? 0);
        else added.push(lineFor(product));
      }
      this.add(added);
    });
  }

  /** Lines from before the person signed in, or for another account, get the present one's prices. Answers a failure. */
  async renewPrices(): Promise<Failure | undefined> {
    const place = currentPlace();
    const lines = this.allRows.filter((line) => line.isPricedElsewhere);
    if (!lines.length) return undefined;
    const ask = ({ itemNo }: CartItem) => torvekMobileSOLRSearch.productDetail({ itemNo }, quietly);
    const outcomes = await Promise.all(lines.map(ask));
    if (place !== currentPlace()) return this.renewPrices();
    this.change(() => {
      for (const [at, { success, data }] of outcomes.entries())
        if (success) lines[at]!.takePrice(data.itemList?.[0] && Product.read(data.itemList[0]));
    });
    return outcomes.find((each) => !each.success) as Failure | undefined;
  }

  /** What has been ordered leaves the cart; what was added since then stays. */
  takeOut(ordered: readonly ReturnType<CartItem['fetchServerData']>[]) {
    this.change(() => {
      for (const { item_no, mfr_part_no, qty } of ordered) {
        const line = this.allRows.find(
          (each) => each.itemNo === item_no && each.manufacturerPartNo === mfr_part_no,
        );
        if (!line) continue;
        line.qty = (line.qty ?? 0) - Number(qty);
        if (line.qty <= 0) this.remove(line);
      }
    });
  }

  /** The line itself, or that of the same product. */
  removeProduct(product: Product) {
    const line = this.allRows.find((each) => each === product) ?? this.fetchItem(product.itemNo);
    if (line) this.remove(line);
  }
}
