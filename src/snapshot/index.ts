/*
 * Registers the addresses of the customer search, the snapshot and the pages below it, all behind
 * the same condition on the user.
 */
import { user } from '../data/session/current';
import { goToCustomerSearch } from '../customers/links';
import { route, router } from '../foundation/router';
import {
  goToCustomer,
  goToCustomerOfPlan,
  goToFoundCustomer,
  goToGroup,
  goToPart,
  goToSalesPart,
} from './links';

/**
 * Imported only when a page is asked for; later calls get the same module again.
 */
const load = () => import('./open-page');
/**
 * A function, so that the user is asked at each call and not at registration.
 */
const before = () => user.isUldaUser;

// The links made by `below` come in pairs, alone and beside a search, and both lead to the same
// page function.
router.add(
  route(goToCustomerSearch, { before, page: async (to) => (await load()).searchPage(to) }),
  route(goToCustomer, { before, page: async (to) => (await load()).snapshotPage(to) }),
  route(goToFoundCustomer, { before, page: async (to) => (await load()).snapshotPage(to) }),
  route(goToCustomerOfPlan, { before, page: async (to) => (await load()).snapshotPage(to, true) }),
  ...goToPart.links.map((each) => route(each, { before, page: async (to) => (await load()).partPage(to) })),
  ...goToSalesPart.links.map((each) =>
    route(each, { before, page: async (to) => (await load()).salesPartPage(to) }),
  ),
  ...goToGroup.links.map((each) => route(each, { before, page: async (to) => (await load()).groupPage(to) })),
);
