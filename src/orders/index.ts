/*
 * Makes the order pages known to the program: importing this module registers the view types and
 * adds the routes at once. The views and the page functions themselves sit behind dynamic imports,
 * so their code is fetched only when needed. The routes pair a condition on the user with a
 * function that provides the page.
 */
import { Navigator } from '../components/navigation';
import { pages } from '../components/pages';
import { user } from '../data/session/current';
import { register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { goToLine, goToLines, goToOrders, goToOwnOrder, goToOwnOrders, goToTransactions } from './links';
import type { OrderStatus } from './history/order-status';
import type { OcnSearch } from './search/ocn-search';
import type { SummariesView } from './summaries/summaries-view';

register(
  'om_page_transactions_summaries',
  async () => (await import('./summaries/summaries-view')).SummariesView,
);
register('orders', async () => (await import('./history/order-status')).OrderStatus);
register('ocn_search', async () => (await import('./search/ocn-search')).OcnSearch);

/**
 * For the compiler alone; the names have to match the strings given to register.
 */
declare module '../foundation/component/registry' {
  interface Types {
    om_page_transactions_summaries: SummariesView;
    ocn_search: OcnSearch;
    orders: OrderStatus;
  }
}

/**
 * Repeated calls get the same module, so the routes can share it freely.
 */
const load = () => import('./open-page');
const isStaff = () => user.isUldaUser;

/** The order tab on its first page, which everybody has. */
async function ordersTab() {
  const tab = await pages.showTab('om_panel_order_tab');
  // Anything but a Navigator is shown as it is.
  if (tab instanceof Navigator) await tab.resetToFirst({ destroy: true, animate: false });
}

router.add(
  route(goToOrders, {
    // Without a tqLoc the address is open to everybody.
    before: ({ tqLoc }) => !tqLoc || user.isUldaUser,
    page: async (address) => (address.tqLoc ? (await load()).ordersPage(address) : ordersTab),
  }),
  route(goToTransactions, {
    before: isStaff,
    page: async (address) => (await load()).transactionsPage(address),
  }),
  route(goToLines, { before: isStaff, page: async (address) => (await load()).linesPage(address) }),
  route(goToOwnOrders, {
    before: () => user.isTqComUser,
    page: async ({ group }) => (await load()).ownOrdersPage(group),
  }),
  route(goToOwnOrder, {
    before: () => user.isTqComUser,
    page: async (address) => (await load()).ownOrderPage(address),
  }),
  route(goToLine, { before: isStaff, page: async (address) => (await load()).linePage(address) }),
);
