/*
 * Lists the sales and profit figures of a location or account for a chosen period and opens the
 * breakdown of a tapped one. Rows are tied to the known kinds of figure through typeOf, which
 * serves both the marking of the open row and the tap. The card hands the list its subject, shown
 * page and whether to open the first figure.
 */
import { SalesDataTypes } from '../../data/common/sales-data';
import { pages } from '../../components/pages';
import { bindings, bound, type Component, create, define, element } from '../../foundation/component';
import { figureRow, percent } from '../figures';
import { SalesPerformanceDetail } from '../detail/performance-detail';
import { performanceRole } from '../levels';
import { PerformanceSummaries, type SalesPerformanceSummary as Row } from '../records/figures';
import { SummaryCard } from './summary-card';
import { SummaryList } from './summary-list';
import { formatDollars } from '../../foundation/number';

/**
 * Rows name their figure in Name, not DATA_TYPE; a name that isn't known gives no type, and such a
 * row can't be opened.
 */
const typeOf = ({ Name }: Row) => SalesDataTypes.get(Name);

export class SalesPerformanceSummaryList extends define(SummaryList, {
  type: 'sales_performance_summary_list',
  settings: { store: PerformanceSummaries, fixedRecordLimit: 4 },
  eConfig: {
    options: {
      options: [
        { value: 'DAILY', text: 'Daily' },
        { value: 'MTD', text: 'MTD' },
        { value: 'YTD', text: 'YTD' },
      ],
      value: 'DAILY',
    },
  },
}) {
  static bindings = bindings<SalesPerformanceSummaryList>({
    // An account's figures aren't broken down.
    disableTap: (me) => me.isAboutAccount,
    // The comparison uses the id of the looked-up type rather than Name as the row spells it,
    // because the id is also what the tap asks with.
    marked: (me) => {
      const type = me.shownType;
      return (row: Row) => typeOf(row)?.id === type;
    },
  });

  override isMine(page: Component | null) {
    return page instanceof SalesPerformanceDetail;
  }

  /**
   * A missing amount is drawn as zero, but the row keeps its null, by which the tap handler knows
   * to open nothing. Only GP% is a percentage; the other figures are dollars.
   */
  protected override row(row: Row) {
    const amount = row.amount ?? 0;
    return figureRow(row.Name, row.Name === 'GP%' ? percent(amount) : formatDollars(amount), row.change);
  }

  /** The page follows the period that is chosen here. */
  protected override onListItemTap(row: Row) {
    const type = typeOf(row)?.id as string | undefined;
    if (!type || row.amount === null) return undefined;
    // Period and role are read inside the bound function, so they aren't fixed at the tap; only
    // the type is.
    const params = bound(() => this.askedAbout(type, performanceRole()));
    return pages.addItemToTab(create(SalesPerformanceDetail, { params, followsCard: true }));
  }
}

/** Sales and profit of a location or account. */
export class SalesPerformanceSummary extends define(SummaryCard, {
  type: 'sales_performance_summary',
  settings: {
    widgetTitle: 'Sales Performance',
    /** Opens the first figure as soon as it is there. */
    openFirst: false,
  },
  eConfig: { list: element(SalesPerformanceSummaryList) },
}) {
  static bindings = bindings<SalesPerformanceSummary>({
    list: {
      subject: (me) => me.getSubject(),
      shown: (me) => me.getShown(),
      openFirst: (me) => me.getOpenFirst(),
    },
  });
}
