import { bringOrderBy, order, preloadOrder } from '../components/order';
import { user } from '../data/session/current';
import { named, register } from '../foundation/component';
import { report } from '../foundation/reactive';
import { route, router } from '../foundation/router';
import { catalogue } from '../products/contributions';
import type { Product } from '../products/records/product';
import { goToCartOrder, goToCartQuote } from './links';
import type { ProductQuantity, ProductToCart } from './products/price-parts';

bringOrderBy(async () => (await import('./current')).order);
// Whoever comes back sees what is in the cart.
void preloadOrder().catch(report);

const priceParts = () => import('./products/price-parts');
register('om_product_quantity', async () => (await priceParts()).ProductQuantity);
register('om_product_to_cart', async () => (await priceParts()).ProductToCart);

declare module '../foundation/component/registry' {
  interface Types {
    om_product_quantity: ProductQuantity;
    om_product_to_cart: ProductToCart;
  }
}

/** Not with an empty cart, whose lines may still have to come from the browser. */
const mayCheckOut = async () => {
  await (
    await preloadOrder()
  ).loaded;
  return mayOrder() && order.itemCount > 0;
};
const checkout =
  (isQuote: boolean) =>
  async ({ guest }: { readonly guest?: string }) => {
    const { beginCheckout } = await import('./begin-checkout');
    return () => beginCheckout({ isQuote, asGuest: !!guest });
  };

router.add(
  route(goToCartOrder, { before: mayCheckOut, page: checkout(false) }),
  route(goToCartQuote, { before: mayCheckOut, page: checkout(true) }),
);

const mayOrder = () => user.hasAccess('placeOrder');
const addToCart = async (product: Product) => (await import('./products/add-to-cart')).addToCart(product);

catalogue.searchParams.add(() => {
  const { customer } = order;
  return customer && { customerNo: customer.customerNo, tqLoc: customer.tqLoc };
});
catalogue.productSwipeActions.add({
  text: 'Add To\nCart',
  icon: 'shopping-cart',
  kind: 'go',
  when: mayOrder,
  handler: addToCart,
});
catalogue.besidePrice.add({ element: named('om_product_quantity'), when: mayOrder });
catalogue.belowPrice.add({ element: named('om_product_to_cart'), when: mayOrder });
