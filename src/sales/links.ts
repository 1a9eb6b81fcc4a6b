import { link } from '../foundation/router';

/** Figures broken down by the levels below a location, or one figure over time; see `asked.ts` for what stands there. */
export const goToPerformance = link(
  'sales/performance/detail/:type/:timeSpan/:viewAs/:tqLoc/:cust?',
  {} as { readonly rep?: string; readonly group?: string },
);
export const goToInsight = link(
  'sales/insight/detail/:type/:timeSpan/:viewAs/:tqLoc/:cust?',
  {} as { readonly agreement?: string },
);
export const goToInsightChart = link(
  'sales/insight/chart/:type/:timeSpan/:tqLoc/:cust?',
  {} as { readonly agreement?: string },
);
export const goToFeatures = link('features');
