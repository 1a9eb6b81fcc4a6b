/*
 * Lists the customers who were leads once, with their sales over three spans, and opens the full
 * figures of the one that is tapped. The tapped row itself goes to the detail, which hands it on
 * to its figures, so nothing more is asked of the server for them. Both views read the server's
 * names through `row.get`.
 */
import { section } from '../../components/displays/labelled';
import { figureRow } from '../../components/cards/figures';
import { values } from '../../components/displays/values';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { bindings, Container, create, define, Display, element, html } from '../../foundation/component';
import { goToLeadSales } from '../links';
import { type LeadSales, LeadSalesPerformance, placeOf } from '../records/leads';
import { dashed } from '../../foundation/text';
import { formatDollars } from '../../foundation/number';

/**
 * The keys are the ends of the server's names, and their order is the order on the screen.
 */
const spans = { LAST_MONTH: 'Last 30 days', LAST_6_MONTH: 'Last 6 Months', LAST_YEAR: 'Last Year' };

/**
 * `SALES` with `LAST_MONTH` reads `SALES_LAST_MONTH`. The names are put together here, so a
 * renamed span shows up as a missing value and not as a type error.
 */
const inSpans = (row: LeadSales, kind: 'SALES' | 'QUOTES') =>
  Object.entries(spans).map(([span, label]) => ({ value: formatDollars(row.get(`${kind}_${span}`)), label }));

/** Both kinds in one row, each with what `write` makes of its value. */
const inTotal = (row: LeadSales, name: 'TOTAL' | 'CNT', write = (value: any) => value) =>
  figureRow([
    { value: write(row.get(`SALES_${name}`)), label: 'Sales' },
    { value: write(row.get(`QUOTES_${name}`)), label: 'Quotes' },
  ]);

class Figures extends define(Display, {
  type: 'leads_sales_figures',
  settings: { record: null as LeadSales | null },
}) {
  override template() {
    // The setting begins as null, but the template needs a row: whoever creates the figures has to
    // give one.
    const row = this.getRecord()!;
    return html`${[
      section('Sales', figureRow(inSpans(row, 'SALES'))),
      section('Quotes', figureRow(inSpans(row, 'QUOTES'))),
      section('Amount Totals', inTotal(row, 'TOTAL', formatDollars)),
      section('Qty Totals', inTotal(row, 'CNT')),
    ]}`;
  }
}

/** What one customer has bought and been quoted who was a lead once. */
class SalesPerformanceDetail extends define(Container, {
  type: 'leads_sales_performance_detail',
  settings: { title: 'Leads Sales Performance', scrollable: true, record: null as LeadSales | null },
  eConfig: { figures: element(Figures) },
}) {
  static css = 'paper';
  static bindings = bindings<SalesPerformanceDetail>({
    subTitle: (me) => me.getRecord()?.get('DISPLAY_NAME'),
    figures: { record: (me) => me.getRecord() },
  });
}

/** What came of the leads of a location. */
export class SalesPerformanceList extends define(List<LeadSales>, {
  type: 'leads_sales_performance_list',
  settings: {
    title: 'Leads Sales Performance',
    route: goToLeadSales.hash(),
    store: LeadSalesPerformance,
    loadOnPainted: true,
    tqLoc: '',
  },
  eConfig: { pullRefresh: true },
}) {
  /**
   * An empty `tqLoc` is sent as null, not as an empty text; a new one changes the parameters of
   * the store.
   */
  static bindings = bindings<SalesPerformanceList>({ params: (me) => placeOf(me.getTqLoc()) });

  protected override classOf() {
    return 'top';
  }

  protected override row(row: LeadSales) {
    return html`<span class="main"
      ><span class="name">${dashed(row.get('DISPLAY_NAME'), row.get('ID'))}</span
      >${values(inSpans(row, 'SALES'))}</span
    >`;
  }

  protected override onListItemTap(record: LeadSales) {
    return pages.addItemToTab(create(SalesPerformanceDetail, { record }));
  }
}
