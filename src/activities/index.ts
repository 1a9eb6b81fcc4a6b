/*
 * Makes the activities known to the rest of the app as it is loaded: two component types, six
 * routes and a dashboard card. The classes and pages come through dynamic imports, so their code
 * is fetched only when a type or route is asked for. The static imports of those classes are for
 * types alone and load nothing.
 */
import { user } from '../data/session/current';
import { named, register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { dashboardCards } from '../sales/contributions';
import type { ActivityCount } from './count-card';
import {
  goToActivities,
  goToAllActivities,
  goToActivity,
  goToCreateActivity,
  goToEditActivity,
  goToIntegration,
} from './links';
import type { ActivitiesView } from './list/activities-view';

register('activities_view', async () => (await import('./list/activities-view')).ActivitiesView);
register('activities_widget_count', async () => (await import('./count-card')).ActivityCount);

declare module '../foundation/component/registry' {
  interface Types {
    activities_view: ActivitiesView;
    activities_widget_count: ActivityCount;
  }
}

/**
 * A function rather than a promise, so that the import starts with the first navigation. Later
 * calls get the same module again.
 */
const load = () => import('./open-page');
const before = () => user.isLoggedIn;

router.add(
  route(goToActivities, { before, page: async (to) => (await load()).activitiesPage(to) }),
  route(goToAllActivities, { before, page: async (to) => (await load()).activitiesPage(to) }),
  route(goToActivity, { before, page: async (to) => (await load()).detailPage(to) }),
  route(goToCreateActivity, { before, page: async (to) => (await load()).createPage(to) }),
  route(goToEditActivity, { before, page: async (to) => (await load()).editPage(to) }),
  route(goToIntegration, { before, page: async (to) => (await load()).integrationPage(to) }),
);

dashboardCards.add({ element: named('activities_widget_count'), order: 80 });
