/*
 * Lists the insight figures of a location or account for a chosen period and opens a page for the
 * tapped one. A tap leads to a breakdown by level or, where nothing lies below, to the chart that
 * the swipe action also opens. Both pages take their parameters from a bound function around
 * askedAbout, and the card feeds the list its subject, customer name and shown page.
 */
import { SalesDataTypes } from '../../data/common/sales-data';
import { ROLE } from '../../data/constants';
import { pages } from '../../components/pages';
import { HelpCenter } from '../../components/panels/help-center';
import { bindings, bound, type Component, create, define, element, html } from '../../foundation/component';
import { SalesInsightDetail } from '../detail/insight-detail';
import { chartOf, SalesInsightChart } from '../detail/insight-chart';
import { figureRow, percent } from '../figures';
import { insightRole } from '../levels';
import { Insights, type SalesInsightDetail as Row } from '../records/figures';
import { topics } from './insight-help';
import { SummaryCard } from './summary-card';
import { SummaryList } from './summary-list';
import { formatDollars } from '../../foundation/number';

export class SalesInsightSummaryList extends define(SummaryList, {
  type: 'sales_insight_summary_list',
  settings: {
    store: Insights,
    fixedRecordLimit: 7,
    daysBehind: 1,
    /** Of the account whose figures they are. */
    custName: '',
  },
  eConfig: {
    options: {
      options: [
        { value: 'DAILY', text: 'Daily' },
        { value: 'MTD', text: 'MTD' },
        { value: 'YTD', text: '6 Months' },
      ],
      value: 'MTD',
    },
  },
}) {
  static bindings = bindings<SalesInsightSummaryList>({
    swipeActions: (me) => [
      { text: 'Trends', icon: 'chart-line', kind: 'steel', handler: (row: Row) => me.openChart(row) },
    ],
    marked: (me) => {
      const type = me.shownType;
      return ({ DATA_TYPE }: Row) => DATA_TYPE === type;
    },
  });

  /**
   * Breakdown and chart both count as this list's own pages, since a row can open either.
   */
  override isMine(page: Component | null) {
    return page instanceof SalesInsightDetail || page instanceof SalesInsightChart;
  }

  /**
   * A null amount reads "N/A" rather than zero, and QC is a rate, so it is written as a percentage
   * instead of dollars. A type that SalesDataTypes doesn't know shows its raw code in place of
   * both names.
   */
  protected override row({ DATA_TYPE, AMT, AMT_PCT_CHG }: Row) {
    const type = SalesDataTypes.get(DATA_TYPE);
    const name = html`${type?.name ?? DATA_TYPE}<span class="soft small"
        >${type?.subName ?? DATA_TYPE}</span
      >`;
    const amount = AMT === null ? 'N/A' : DATA_TYPE === 'QC' ? percent(AMT) : formatDollars(AMT);
    return figureRow(name, amount, AMT_PCT_CHG);
  }

  /** A branch and a single customer have no levels below: what is seen is how the figure went. */
  protected override onListItemTap(row: Row) {
    // Rows without an amount or with an unknown type open nothing.
    if (row.AMT === null || !SalesDataTypes.has(row.DATA_TYPE)) return undefined;
    const { NATL_ACCT_NO, CUSTOMER_NO } = this.getSubject();
    // The role is a function so that the bound parameters below work it out themselves instead of
    // keeping the one from the moment of the tap. An account number goes first: a subject with
    // both NATL_ACCT_NO and CUSTOMER_NO gets the breakdown as CORPCUST, not the chart.
    const role = () => (NATL_ACCT_NO ? 'CORPCUST' : insightRole());
    if (!NATL_ACCT_NO && (CUSTOMER_NO || role() === ROLE.BRANCH)) return this.openChart(row);
    const params = bound(() => this.askedAbout(row.DATA_TYPE, role()));
    return pages.addItemToTab(
      create(SalesInsightDetail, { params, followsCard: true, subject: this.getCustName() }),
    );
  }

  /**
   * Unlike the breakdown, the chart is asked for without passing a role; chartOf then turns the
   * request into the chart's parameters.
   */
  openChart({ DATA_TYPE }: Row) {
    const params = bound(() => chartOf(this.askedAbout(DATA_TYPE)));
    return pages.addItemToTab(
      create(SalesInsightChart, { params, followsCard: true, subject: this.getCustName() }),
    );
  }
}

/** Orders, quotes and supplier lines of a location or account. */
export class SalesInsightSummary extends define(SummaryCard, {
  type: 'sales_insight_summary',
  settings: {
    widgetTitle: 'Sales Insight',
    hasHelp: true,
    custName: '',
  },
  eConfig: { list: element(SalesInsightSummaryList) },
}) {
  static bindings = bindings<SalesInsightSummary>({
    list: {
      subject: (me) => me.getSubject(),
      // The list passes this name on as the subject of the pages it opens.
      custName: (me) => me.getCustName(),
      shown: (me) => me.getShown(),
    },
  });

  protected override ready() {
    super.ready();
    this.on(
      'btn_help_tap',
      () => void pages.addItemToTab(create(HelpCenter, { subTitle: 'Sales Insight', topics })),
    );
  }
}
