/*
 * Connects the cart with the rest of the application when it is imported: it supplies the order,
 * registers component types, adds routes and contributes to the catalogue. Most of the code behind
 * these is imported on demand, so what is set up here are mainly loaders and conditions.
 */
import { bringOrderBy, order, preloadOrder } from '../components/order';
import { user } from '../data/session/current';
import { named, register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { untilFetched } from '../foundation/until-fetched';
import { catalogue } from '../products/contributions';
import './staff/entry';
import './staff/line';
import { addToCart } from './in-catalogue/add-to-cart';
import { goToCartOrder, goToCartQuote, goToExpressOrder } from './links';
import type { CustomerCartPage } from './customer/customer-cart-page';
import type { OwnWords } from './in-catalogue/own-words';
import type { ProductQuantity, ProductToCart } from './in-catalogue/price-parts';

// Passes a loader, not the order itself; the module is imported when the loader is called.
bringOrderBy(async () => (await import('./current')).order);
// Whoever comes back sees what is in the cart, and staff the prices of whoever they order for.
void untilFetched(preloadOrder, () => true);

const customerPage = () => import('./customer/customer-cart-page');
/**
 * Shared by two types; a repeated import of the same module gives the one already loaded.
 */
const priceParts = () => import('./in-catalogue/price-parts');
register('om_page_ext_cart', async () => (await customerPage()).CustomerCartPage);
register('om_form_z_code_simple', async () => (await import('./in-catalogue/own-words')).OwnWords);
register('om_product_quantity', async () => (await priceParts()).ProductQuantity);
register('om_product_to_cart', async () => (await priceParts()).ProductToCart);

/**
 * Gives the registered names their types. They have to match the names above, and the classes are
 * imported as types only, so nothing is loaded for them.
 */
declare module '../foundation/component/registry' {
  interface Types {
    om_page_ext_cart: CustomerCartPage;
    om_form_z_code_simple: OwnWords;
    om_product_quantity: ProductQuantity;
    om_product_to_cart: ProductToCart;
  }
}

/**
 * A function, so that access is asked for at each use and follows a change of user.
 */
const mayOrder = () => user.hasAccess('placeOrder');
const load = () => import('./open-page');

router.add(
  route(goToCartOrder, {
    // Without access the page code isn't even loaded; with it, an empty cart still keeps the route
    // closed. Express orders skip the second condition, as they are a way to fill the cart.
    before: async () => mayOrder() && (await load()).hasItems(),
    page: async ({ guest }) => (await load()).checkout({ isQuote: false, asGuest: !!guest }),
  }),
  route(goToCartQuote, {
    before: async () => mayOrder() && (await load()).hasItems(),
    page: async ({ guest }) => (await load()).checkout({ isQuote: true, asGuest: !!guest }),
  }),
  route(goToExpressOrder, { before: mayOrder, page: async () => (await load()).expressOrder() }),
);

// Adds customer and location to a search only while an order is for somebody; otherwise there is
// nothing to add.
catalogue.searchParams.add(() => {
  const { orderedFor } = order;
  return orderedFor && { customerNo: orderedFor.customerNo, tqLoc: orderedFor.tqLoc };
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
catalogue.noResults.add({
  element: named('om_form_z_code_simple'),
  when: () => !user.isUldaUser && mayOrder(),
});
