import { order } from '../../components/order';
import { notice } from '../../data/request/notice';
import { user } from '../../data/session/current';
import type { Product } from '../../products/records/product';

/** As many as the product says, at least one. An order of staff belongs to a branch. */
export async function addToCart(product: Product | null) {
  if (!product || !user.hasAccess('placeOrder')) return;
  if (user.isUldaUser && !user.isBranch) {
    const message = 'Rollup must be at a Branch level to add items to the cart';
    await notice.alert({ title: 'Branch Only', message });
    return;
  }
  if (!(product.qty! > 0)) product.qty = 1;
  await order.addToCart(product);
}
