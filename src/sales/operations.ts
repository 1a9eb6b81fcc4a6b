import { operation } from '../data/request/operation';

const rights = ['v_SALES_COMPARISON', 'v_VIEW_SALES_INQ'] as const;
const period = ['TQ_LOC', 'BUS_PERIOD', 'REQUEST_TYPE'] as const;

export const performanceSummary = operation({ name: 'salesDB.summary', shows: [], required: period, rights });
export const performanceDetail = operation({
  name: 'salesDB.drilldown',
  shows: [],
  required: [...period, 'DATA_TYPE', 'VIEW_AS_ROLE', 'GROUP_BY'],
  rights,
});
/** One row a kind of figure; of a single kind, one a location or customer. */
export const insight = operation({
  name: 'salesInsight.salesInsightData',
  shows: ['orders'],
  required: period,
});
export const insightChart = operation({
  name: 'salesInsight.salesInsightChartData',
  shows: ['orders'],
  required: [...period, 'DATA_TYPE'],
});
export const currentAnnouncements = operation({ name: 'announcements.current', shows: [] });

/** Who may see how sales went. */
export const performanceRights = rights;
