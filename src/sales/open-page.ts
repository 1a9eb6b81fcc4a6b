/*
 * Creates the pages that the sales routes open. A figure page gets what its address asks for as
 * params and has the sales view beside it, with the route of Home. The list of features is built
 * from what came with the sign-in.
 */
import { user } from '../data/session/current';
import { Ulda } from '../data/session/ulda';
import { create, element, type Kind } from '../foundation/component';
import { goToHome } from '../components/links';
import { askedFrom, type AskedAddress } from './asked';
import { FeaturesList, type Feature } from './announcements/features-list';
import { SalesInsightChart } from './detail/insight-chart';
import { SalesInsightDetail } from './detail/insight-detail';
import { SalesPerformanceDetail } from './detail/performance-detail';
import type { FigurePage } from './figure-page';
import { SalesView } from './sales-view';

const kinds: Readonly<Record<'performance' | 'insight' | 'chart', Kind<FigurePage>>> = {
  performance: SalesPerformanceDetail,
  insight: SalesInsightDetail,
  chart: SalesInsightChart,
};

/** Null where the address names no kind of figure. */
export function figurePage(kind: keyof typeof kinds, address: AskedAddress) {
  const params = askedFrom(address);
  return params && create(kinds[kind], { params, beside: element(SalesView, { route: goToHome.hash() }) });
}

/** Null where the sign-in brought no list. */
export function featuresPage() {
  const { userData } = user;
  // The list is the first entry and must itself be an array: [[a, b]] shows a and b, [[]] an empty
  // page, while [] gives null.
  const [features] = userData instanceof Ulda ? ((userData.features ?? []) as readonly unknown[]) : [];
  return Array.isArray(features) ? create(FeaturesList, { features: features as Feature[] }) : null;
}
