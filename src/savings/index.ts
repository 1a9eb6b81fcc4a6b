/*
 * Ties the addresses of cost savings to their pages and registers the view under a name for other
 * code to use. The view and the pages are imported on demand, so nothing here pulls them in at
 * startup: the one import from `home` is of a type alone. Every route shares the same `before`,
 * which asks whether somebody is logged in.
 */
import { user } from '../data/session/current';
import { register } from '../foundation/component';
import { route, router } from '../foundation/router';
import type { CostSavingsView } from './home';
import {
  goToCorporateAccount,
  goToCreate,
  goToEdit,
  goToItem,
  goToLocalAccount,
  goToPending,
  goToSavings,
  goToSummary,
} from './links';

register('cost_savings_view', async () => (await import('./home')).CostSavingsView);

declare module '../foundation/component/registry' {
  interface Types {
    cost_savings_view: CostSavingsView;
  }
}

/**
 * Calling this again costs nothing: a module that has been imported once is reused.
 */
const load = () => import('./open-page');
const before = () => user.isLoggedIn;

// The bare `costsavings` has no page of its own and answers with the address of the list.
router.add(
  route(goToSavings, { before, page: async (to) => (await load()).homePage(to) }),
  route('costsavings', { before, page: () => goToSavings.hash() }),
  route(goToCorporateAccount, { before, page: async (to) => (await load()).corporateAccountPage(to) }),
  route(goToLocalAccount, { before, page: async (to) => (await load()).localAccountPage(to) }),
  route(goToPending, { before, page: async (to) => (await load()).pendingPage(to) }),
  route(goToSummary, { before, page: async (to) => (await load()).summaryPage(to) }),
  route(goToItem, { before, page: async (to) => (await load()).itemPage(to) }),
  route(goToEdit, { before, page: async (to) => (await load()).editPage(to) }),
  route(goToCreate, { before, page: async (to) => (await load()).createPage(to) }),
);
