import { user } from '../data/session/current';
import { register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { goToFeatures, goToInsight, goToInsightChart, goToPerformance } from './links';
import type { SalesView } from './sales-view';

register('sales_view', async () => (await import('./sales-view')).SalesView);

declare module '../foundation/component/registry' {
  interface Types {
    sales_view: SalesView;
  }
}

const load = () => import('./open-page');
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
