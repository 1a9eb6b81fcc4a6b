import { order } from '../../components/order';
import { user } from '../../data/session/current';
import type { Product } from '../../products/records/product';
import { isAtBranch } from '../at-branch';

/** As many as the product says, at least one. */
export async function addToCart(product: Product | null) {
  if (!product || !user.hasAccess('placeOrder') || !isAtBranch('add items to the cart')) return;
  if (!(product.qty! > 0)) product.qty = 1;
  await order.addToCart(product);
}
