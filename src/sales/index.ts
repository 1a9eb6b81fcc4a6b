/*
 * Makes the sales pages reachable while their code stays behind dynamic imports. The view is
 * imported by the function registered as 'sales_view', the pages by their routes through load. All
 * four routes are open to staff alone.
 */
import { user } from '../data/session/current';
import { preload, register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { dashboardCards } from './contributions';
import { goToFeatures, goToInsight, goToInsightChart, goToPerformance } from './links';
import type { SalesView } from './sales-view';

register('sales_view', async () => {
  // What other packages add comes along.
  for (const { element } of dashboardCards.all) void preload(element.kind as string);
  // The preloads above run unawaited, so the view doesn't wait for them.
  return (await import('./sales-view')).SalesView;
});

declare module '../foundation/component/registry' {
  interface Types {
    sales_view: SalesView;
  }
}

const load = () => import('./open-page');
/**
 * Read when called, so it judges whoever is signed in by then.
 */
const isStaff = () => user.isUldaUser;

router.add(
  route(goToPerformance, {
    before: isStaff,
    page: async (address) => (await load()).figurePage('performance', address),
  }),
  route(goToInsight, {
    before: isStaff,
    page: async (address) => (await load()).figurePage('insight', address),
  }),
  route(goToInsightChart, {
    before: isStaff,
    page: async (address) => (await load()).figurePage('chart', address),
  }),
  route(goToFeatures, { before: isStaff, page: async () => (await load()).featuresPage() }),
);
