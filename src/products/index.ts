import { route, router } from '../foundation/router';
import { user } from '../data/session/current';
import { goToAvailability, goToProduct, goToProducts } from './links';

// It comes with the first page that is opened.
const load = () => import('./open-page');

router.add(
  route(goToProducts, { page: async (query) => (await load()).productsPage(query) }),
  route(goToProduct, { page: async (query) => (await load()).productPage(query) }),
  /** The older form of links to a product. */
  route('products/detail/:itemNo', { page: goToProduct.hash }),
  route(goToAvailability, {
    before: () => user.isUldaUser,
    page: async (query) => (await load()).availabilityPage(query),
  }),
);
