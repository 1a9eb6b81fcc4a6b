/*
 * Makes the plans known to the rest of the program when it is imported: widgets by name, pages by
 * route, and cards for the dashboard and the customer snapshot. Views, cards and pages are loaded
 * by dynamic import when first needed; the classes are imported here as types only, which leaves
 * no trace at run time. Links are imported outright, because routes are built from them.
 */
import { user } from '../data/session/current';
import { named, register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { dashboardCards } from '../sales/contributions';
import { customerCards } from '../snapshot/contributions';
import type { CallPlanCard, SalesPlanCard } from './cards/dashboard-cards';
import type { AccountCallPlans, AccountSalesPlans } from './cards/snapshot-cards';
import {
  goToActivity,
  goToCallPlan,
  goToCallPlansOf,
  goToSalesPlan,
  goToSalesPlansOf,
  planLinks,
} from './links';
import type { PlanView } from './plan-view';

// A name given here must match the type of the class and the entry in Types below, or named
// elements lose their typing.
register('sales_plans_view', async () => (await import('./plan-view')).PlanView);
register('call_plan_dashboard_widget', async () => (await import('./cards/dashboard-cards')).CallPlanCard);
register('sales_plan_dashboard_widget', async () => (await import('./cards/dashboard-cards')).SalesPlanCard);
register(
  'call_plan_activities_widget',
  async () => (await import('./cards/snapshot-cards')).AccountCallPlans,
);
register(
  'sales_plan_activities_widget',
  async () => (await import('./cards/snapshot-cards')).AccountSalesPlans,
);

/**
 * Merges into the registry's own interface, so that the compiler knows which class each name
 * stands for.
 */
declare module '../foundation/component/registry' {
  interface Types {
    sales_plans_view: PlanView;
    call_plan_dashboard_widget: CallPlanCard;
    sales_plan_dashboard_widget: SalesPlanCard;
    call_plan_activities_widget: AccountCallPlans;
    sales_plan_activities_widget: AccountSalesPlans;
  }
}

/**
 * Loads the module once; later calls get the same one.
 */
const load = () => import('./open-page');
/**
 * These are functions so that access is looked up when a card or route needs it, not while this
 * module loads.
 */
const mayRead = () => user.hasAccess(['SP_SALES_PLAN_INQ', 'SP_SALES_PLAN_UPD']);
const before = () => user.hasAccess('SP_SALES_PLAN_INQ');
const toWrite = () => user.hasAccess(['SP_SALES_PLAN_INQ', 'SP_SALES_PLAN_UPD'], true);

router.add(
  route(goToCallPlansOf, { before, page: async (to) => (await load()).callPlansPage(to) }),
  route(goToSalesPlansOf, { before, page: async (to) => (await load()).salesPlansPage(to) }),
  route(goToCallPlan, { before, page: async (to) => (await load()).planPage('callPlans', to) }),
  route(goToSalesPlan, { before, page: async (to) => (await load()).planPage('salesPlans', to) }),
  route(goToActivity, { before, page: async (to) => (await load()).singleActivityPage(to) }),
);

// Both kinds have the same set of pages, and the kind is handed on to tell them apart. Creating
// and editing are guarded by toWrite, the other pages by before.
for (const kind of ['callPlans', 'salesPlans'] as const) {
  const links = planLinks[kind];
  router.add(
    route(links.breakdown, { before, page: async () => (await load()).breakdownPage(kind) }),
    route(links.rollup, { before, page: async (to) => (await load()).overviewPage(kind, to) }),
    route(links.customers, { before, page: async (to) => (await load()).customersPage(kind, to) }),
    route(links.activity, { before, page: async (to) => (await load()).activityPage(kind, to) }),
    route(links.createActivity, { before: toWrite, page: async (to) => (await load()).createPage(kind, to) }),
    route(links.editActivity, { before: toWrite, page: async (to) => (await load()).editPage(kind, to) }),
  );
}

// Cards are given by name, so adding them here does not load their classes.
dashboardCards.add(
  { element: named('sales_plan_dashboard_widget'), when: mayRead, order: 30 },
  { element: named('call_plan_dashboard_widget'), when: mayRead, order: 40 },
);

customerCards.add(
  { element: named('call_plan_activities_widget'), when: mayRead, order: 10 },
  { element: named('sales_plan_activities_widget'), when: mayRead, order: 20 },
);
