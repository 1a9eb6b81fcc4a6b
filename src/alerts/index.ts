/*
 * Makes the alerts known to the rest of the program: a widget, five routes and a dashboard card.
 * The pages and the widget are imported only when they are asked for, and the import of
 * AlertSummary is one of types, so it loads nothing.
 */
import { user } from '../data/session/current';
import { named, register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { dashboardCards } from '../sales/contributions';
import { goToAlert, goToAlerts, goToCreateRule, goToRule, goToRules } from './links';
import type { AlertSummary } from './summary-card';

register('alerts_widget_summary', async () => (await import('./summary-card')).AlertSummary);

declare module '../foundation/component/registry' {
  interface Types {
    alerts_widget_summary: AlertSummary;
  }
}

/**
 * Calling this for each page costs little, because a module that has been imported is not
 * evaluated again.
 */
const load = () => import('./open-page');
/**
 * A function, so the right is looked up at each call and not once while this module loads.
 */
const before = () => user.hasAccess('AM_ALERTS_UPD');

router.add(
  route(goToAlerts, { before, page: async (to) => (await load()).alertsPage(to) }),
  route(goToAlert, { before, page: async (to) => (await load()).alertPage(to) }),
  route(goToRules, { before, page: async () => (await load()).rulesPage() }),
  route(goToRule, { before, page: async (to) => (await load()).rulePage(to) }),
  route(goToCreateRule, { before, page: async (to) => (await load()).createRulePage(to) }),
);

dashboardCards.add({ element: named('alerts_widget_summary'), when: before, order: 70 });
