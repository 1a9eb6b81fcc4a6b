import { date, each, number, record, text } from '../../data/record';
import { store } from '../../data/store';
import { allPages } from '../../data/store/paged';
import { serverSource } from '../../data/request/server-source';
import { toProperCase } from '../../foundation/text';
import { insight, insightChart, performanceDetail, performanceSummary } from '../operations';

const properText = text({ convert: toProperCase });
/** Null where the server sends no number. */
const figure = number({ allowNull: true });

/** A figure of a location: how much, and by how much more than a year before. */
export class SalesPerformanceSummary extends record('sales performance', {
  /** As the server calls it: Sales, GP$, GP%, Unbilled. */
  Name: text(),
  amount: figure,
  change: number(),
}) {}

/** The same figure of one of those below. */
export class SalesPerformanceDetail extends record('sales performance detail', {
  amount: figure,
  change: number(),
  ...each(text(), [
    'key',
    'custNo',
    'tqLoc',
    'natlAcctNo',
    'repNo',
    'productCatCode',
    'productCatDesc',
    'dataType',
  ]),
  ...each(properText, ['custName', 'tqLocName', 'repName']),
}) {
  static override readonly keyNames = [
    'dataType',
    'key',
    'tqLoc',
    'custNo',
    'natlAcctNo',
    'repNo',
    'productCatCode',
  ];
}

/** Orders, quotes or supplier lines of a location or customer. */
export class SalesInsightDetail extends record('sales insight', {
  ...each(text(), ['TQ_LOC', 'CUSTOMER_NO', 'NATL_ACCT_NO', 'NAME', 'DATA_TYPE', 'REQUEST_TYPE']),
  AMT: figure,
  ...each(number(), ['AMT_PCT_CHG', 'QTY', 'QTY_PCT_CHG']),
}) {
  static override readonly keyNames = [
    'DATA_TYPE',
    'REQUEST_TYPE',
    'TQ_LOC',
    'CUSTOMER_NO',
    'NATL_ACCT_NO',
    'NAME',
  ];
}

/** One day or month of a figure. */
export class SalesInsightChart extends record('sales insight chart', {
  ...each(text(), ['TQ_LOC', 'CUSTOMER_NO', 'NATL_ACCT_NO', 'NAME', 'DATA_TYPE', 'REQUEST_TYPE']),
  DATE: date('Y-m-d'),
  ...each(number(), ['AMT', 'QTY', 'AMT_PCT_CHG', 'QTY_PCT_CHG']),
  ...each(figure, ['AMT_AVG', 'QTY_AVG', 'AMT_TREND', 'QTY_TREND']),
}) {}

/** Nobody may take a figure for another one, that of a month for that of a day, nor a branch for a region. */
const ownerParams = ['DATA_TYPE', 'REQUEST_TYPE', 'BUS_PERIOD', 'GROUP_BY'];
const asked = { remoteFilter: true, filtersAsParams: true, ownerParams };

/** Staff wait for these first, and nothing changes them quickly. */
const atOnce = { ...asked, loadDefer: 0 };

export const PerformanceSummaries = store({
  model: SalesPerformanceSummary,
  source: serverSource(performanceSummary),
  ...atOnce,
});
/** An account's own figures, which whoever sees the account may see. */
export const AccountPerformance = store({
  model: SalesPerformanceSummary,
  source: serverSource({ ...performanceSummary, rights: undefined }),
  ...asked,
});
export const PerformanceDetails = store({
  model: SalesPerformanceDetail,
  source: serverSource(performanceDetail),
  paging: true,
  remoteSort: true,
  ...asked,
});
export const Insights = store({ model: SalesInsightDetail, source: serverSource(insight), ...atOnce });
/** Sorted here from the beginning: rows that came page by page would move others away under a finger. */
export const InsightDetails = store({
  model: SalesInsightDetail,
  source: serverSource(insight),
  requiredParams: ['DATA_TYPE', 'GROUP_BY'],
  paging: true,
  pageSize: allPages.limit,
  ...asked,
});
/** The latest first. */
export const InsightCharts = store({
  model: SalesInsightChart,
  source: serverSource(insightChart),
  ownerParams,
  sorters: [{ property: 'DATE', direction: 'DESC' }],
});
