/*
 * Lists how the pipeline of a location divides among the places or accounts below it, down to
 * single opportunities. A page is described by what its address asks for and by what was chosen in
 * the filter of the page before. The bindings turn the first into title, route and request, while
 * the second is set on the store's filter model when the page gets ready. Tapping a row or a view
 * action works out the next step with the helpers of way-down and opens another list of this same
 * class. The grouping picked in the options bar decides how rows are drawn and where a tap leads.
 */
import { labelled } from '../../components/displays/labelled';
import { values } from '../../components/displays/values';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { bindings, type Component, create, define, html, named, nothing } from '../../foundation/component';
import type { IconName } from '../../foundation/controls';
import { writeDate } from '../../foundation/date-pattern';
import { formatCount, formatDollars, formatNumber } from '../../foundation/number';
import { isEmpty, pruneEmpty } from '../../foundation/values';
import { goToOpportunity, goToReport, goToSummary, type ReportQuery } from '../links';
import { createOpportunity } from '../opportunity/opportunity-list';
import { ReportRows, type ReportRow } from '../records/report-row';
import { monthOf } from './month';
import { accountOf, below, requestOf, seenAs, tabsOf, type Chosen, type Step } from './way-down';
import { dashed } from '../../foundation/text';

const percent = (value: number) => formatNumber(value, { decimals: 2, separators: true });

/** How the pipeline of a location stands in a month, by what lies below it. */
export class ReportList extends define(List<ReportRow>, {
  type: 'project_tracking_report_list',
  settings: {
    asked: {} as ReportQuery,
    /** What was chosen in the filter of the page above. */
    chosen: {} as Chosen,
    store: ReportRows,
    beside: named<Component>('pipeline_report_view'),
    swipeActions: [
      {
        text: 'Summary',
        icon: 'chart-line',
        kind: 'steel',
        when: ({ MISC_ROLLUP }: ReportRow) => !MISC_ROLLUP,
        handler: (row: ReportRow) => {
          const accountNo = accountOf(row);
          // Only a row with an account number of more than one character passes an account on; for
          // other rows the summary is that of the location alone.
          const account = accountNo.length > 1 ? { accountNo, accountName: row.SHORT_NAME } : {};
          return goToSummary({ tqLoc: row.TQ_LOC, pipelineReportOnly: 'true', ...account }, { force: true });
        },
      },
    ] as const,
  },
  eConfig: { pullRefresh: true, options: { filter: 'ROLLUP' } },
}) {
  static bindings = bindings<ReportList>({
    // Without a timestamp the title names the current month, although the request then carries no
    // dates.
    title: (me) => `Pipeline Report - ${writeDate(monthOf(me.getAsked().timestamp), 'M Y')}`,
    // The filter may ask for another location.
    subTitle: (me) => (me.getStore()?.filterModel?.get('TQ_LOC') as string) || me.getAsked().tqLoc,
    route: (me) => goToReport.hash(pruneEmpty(me.getAsked())),
    params: (me) => {
      // The location takes the field name of the server, and the rest goes through requestOf. An
      // empty custNo makes it leave out the account while the month stays, so the page's account
      // and the chosen one are never asked for together.
      const { tqLoc: TQ_LOC, ...asked } = me.getAsked();
      // An account that is chosen in the filter takes the place of the page's own.
      return { TQ_LOC, ...requestOf(me.#account ? { ...asked, custNo: '' } : asked) };
    },
    options: {
      when: (me) => tabsOf(me.getAsked().rollup).length > 0,
      // A page of opportunities has just the one grouping, so there is nothing to pick. The bar is
      // hidden and not left out because level reads its value from it, here 'PROJ'.
      hidden: (me) => me.getAsked().rollup === 'PROJ',
      options: (me) => tabsOf(me.getAsked().rollup),
      // The first grouping is the nearest level below: a page of 'DIV' starts with 'BRCH', one of
      // 'EXEC' with 'CORP'.
      value: (me) => tabsOf(me.getAsked().rollup)[0]?.value,
    },
    actions: (me) => [
      me.#view('PROJ', 'View Opportunity List', 'calendar-check'),
      me.#view('CUST', 'View Customers', 'users'),
      me.#view('CORPCUST', 'View Corp Accounts', 'building'),
      // Sums stay those of the filter.
      createOpportunity(() => me.level === 'PROJ' && me.showAll()),
    ],
    trackViewConfig: (me) => {
      const { tqLoc, rollup, custNo } = me.getAsked();
      return { category: 'Projects/Reports/List', linker: [tqLoc, rollup, custNo] };
    },
  });

  protected override ready() {
    super.ready();
    const store = this.getStore()!;
    // The page's own location is no choice: clearing the filter keeps it.
    store.setFilterModel({ TQ_LOC: this.getAsked().tqLoc ?? '' });
    // This has to follow the base set above. What is set now counts as modified, so it is passed
    // on to the next page by #changed and is dropped when the filter is rejected.
    store.filterModel!.setAny(this.getChosen());
  }

  get #account() {
    return this.getStore()?.filterModel?.get('CUSTOMER_RECORD');
  }

  get level() {
    // Empty where the level of the page offers no groupings, as for a region.
    return (this.getOptions()?.getValue() as string | undefined) ?? '';
  }

  #view(level: string, text: string, icon: IconName) {
    return {
      text,
      icon,
      // A view of the level that the page already has would lead back to the same page.
      when: () => this.getAsked().rollup !== level,
      handler: () => this.#open(seenAs(level, this.getAsked(), this.#changed)),
    };
  }

  /** What people have chosen in the filter. */
  get #changed(): Chosen {
    // Emptied fields count as modified but choose nothing, so they are skipped. On a page of RG13,
    // setting TQ_LOC to RG12 gives { TQ_LOC: 'RG12' }, and emptying it again gives no entry, which
    // leaves the next page with RG13.
    const filter = this.getStore()!.filterModel!;
    const names = [...filter.modified.keys()].filter((name) => !isEmpty(filter.get(name)));
    return Object.fromEntries(names.map((name) => [name, filter.get(name)]));
  }

  /** Its address can't carry what was chosen. */
  #open({ asked, chosen }: Step) {
    // The choices are handed to the new page as a setting, since its route is built from asked
    // alone.
    return pages.addItemToTab(create(ReportList, { asked, chosen }));
  }

  protected override classOf({ MISC_ROLLUP }: ReportRow) {
    return MISC_ROLLUP ? 'top soft' : 'top';
  }

  protected override row(row: ReportRow) {
    // Rows of this level are opportunities with a title and a confidence level; those of the other
    // levels are sums over several projects.
    if (this.level === 'PROJ')
      return html`<span class="main"
        ><span class="name">${row.PROJECT_TITLE}</span
        ><span class="small soft">${labelled('Confidence Level', row.CONFIDENCE_LEVEL_DESC)}</span>${values([
          { label: 'VALUE', value: formatDollars(row.POTENTIAL_REVENUE) },
          { label: '% SHIPPED', value: percent(row.PERCENT_SHIPPED) },
        ])}</span
      >`;
    const account = accountOf(row);
    return html`<span class="main"
      ><span class="name">${dashed(row.SHORT_NAME, row.TQ_LOC)}</span>${
        // Several accounts of a place may have one name.
        account.length > 1 ? html`<span class="small soft code">${account}</span>` : nothing
      }${values([
        { label: 'PROJECTS', value: formatCount(row.TOTAL_PROJECTS) },
        { label: 'SHIPPED', value: formatDollars(row.SHIPPED_AMT) },
        { label: '% SHIPPED', value: `${percent(row.PERCENT_SHIPPED)}%` },
      ])}</span
    >`;
  }

  protected override onListItemTap(row: ReportRow) {
    const { level } = this;
    if (level === 'PROJ') return goToOpportunity({ projectNo: row.PROJECT_CONTROL_NO }, { force: true });
    // Nothing has this place as its own.
    if (row.MISC_ROLLUP) return undefined;
    // The grouping on show decides the next page: a row under 'BRCH' opens that branch, one under
    // 'CUST' opens the opportunities of that customer.
    return this.#open(below(level, row, this.getAsked(), this.#changed));
  }
}
