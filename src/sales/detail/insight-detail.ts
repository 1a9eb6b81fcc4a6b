/*
 * Lists how an insight figure is made up at the level chosen above the rows, and leads on from
 * each row. A tap opens either the same kind of page one step further down or, at the lowest
 * levels, the figure's chart; a swipe opens the chart from any level. Both ways build their params
 * in `#askedOf`, which narrows the page's own question to the row, and pass them through `partOf`.
 */
import { LEVEL, ROLE } from '../../data/constants';
import { loadSorted } from '../../components/list/load-rest';
import { pages } from '../../components/pages';
import { bindings, create, define, html } from '../../foundation/component';
import { formatDollars, formatNumber } from '../../foundation/number';
import { toProperCase } from '../../foundation/text';
import { pruneEmpty } from '../../foundation/values';
import { addressOf, type Asked } from '../asked';
import { FigurePage } from '../figure-page';
import { figureRow } from '../figures';
import { insightOptions } from '../levels';
import { goToInsight } from '../links';
import { InsightDetails, type SalesInsightDetail as Row } from '../records/figures';
import { chartOf, SalesInsightChart } from './insight-chart';

/** Below these there is only the figure's own course. */
const lowest: readonly string[] = [LEVEL.CUSTOMER, LEVEL.REP, ROLE.BRANCH];

/** How orders, quotes or supplier lines are made up, by the levels below a location. */
export class SalesInsightDetail extends define(FigurePage, {
  type: 'sales_insight_detail',
  settings: { store: InsightDetails },
  eConfig: { options: { filter: 'GROUP_BY' }, columnHeader: {} },
}) {
  static bindings = bindings<SalesInsightDetail>({
    swipeActions: (me) => [
      {
        text: 'Trends',
        icon: 'chart-line',
        kind: 'steel',
        // Handing over `chartOf` makes a yearly question monthly in the chart. A tap on a row of
        // the lowest levels passes nothing, so the chart keeps the yearly period there.
        handler: (row: Row) => me.openChart(row, chartOf),
      },
    ],
    options: {
      options: (me) => insightOptions(me.asked),
      // The level is picked from the same list that is offered, so the two must be computed from
      // the same question.
      value: (me) => me.levelAmong(insightOptions(me.asked)),
    },
    columnHeader: {
      headers: (me) => [
        { ...me.column, flex: '1' },
        { text: 'DOLLARS', sort: 'AMT', isEnd: true, flex: '1' },
        { text: '%CHANGE', sort: 'AMT_PCT_CHG', isEnd: true, flex: '0 0 88px' },
      ],
      // Sorting starts with the first column, whose field changes with the level: NAME for
      // customers, TQ_LOC otherwise.
      sorter: (me) => ({ property: me.column.sort, direction: 'ASC' }),
    },
  });

  protected override ready() {
    super.ready();
    loadSorted(this);
  }

  get address() {
    return goToInsight.hash(addressOf(this.asked));
  }

  getSelectedLevel(): string {
    return (this.getOptions()?.getValue() as string | null) ?? '';
  }

  get column() {
    const isCustomer = this.getSelectedLevel() === LEVEL.CUSTOMER;
    return isCustomer ? { text: 'CUSTOMER', sort: 'NAME' } : { text: 'LOCATION', sort: 'TQ_LOC' };
  }

  protected override classOf() {
    return 'level';
  }

  protected override row({ TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO, NAME, AMT, AMT_PCT_CHG }: Row) {
    // A national account is named by its number alone. A customer number is written with its
    // location before it, as in TX13-123, and other rows show just the location.
    const key = NATL_ACCT_NO || (CUSTOMER_NO ? `${TQ_LOC}-${CUSTOMER_NO}` : TQ_LOC);
    const isRate = this.asked.DATA_TYPE === 'QC';
    // Only null means that there is no amount; zero is formatted like any other figure.
    const amount =
      AMT === null ? 'N/A' : isRate ? `${formatNumber(AMT, { decimals: 2 })}%` : formatDollars(AMT);
    return figureRow(
      html`<span class="name">${toProperCase(NAME)}</span><span class="soft small code">${key}</span>`,
      amount,
      AMT_PCT_CHG,
    );
  }

  protected override onListItemTap(row: Row) {
    // A row shown as N/A leads nowhere.
    if (row.AMT === null) return undefined;
    const level = this.getSelectedLevel();
    if (lowest.includes(level)) return this.openChart(row);
    // The level chosen here becomes the role of the next page, from which that page works out the
    // levels it offers.
    return pages.addItemToTab(
      create(SalesInsightDetail, {
        params: this.partOf({ ...this.#askedOf(row), VIEW_AS_ROLE: level }),
        subject: toProperCase(row.NAME),
      }),
    );
  }

  /** What belongs to a row asks for that row's location and customer. */
  #askedOf({ TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO }: Row): Asked {
    const { asked } = this;
    // The account and its location are taken from the row only if the page isn't about an account
    // yet. Further down, a row of TX13 changes TQ_LOC but leaves NATL_ACCT_LOC as it was.
    const account = NATL_ACCT_NO && !asked.NATL_ACCT_NO ? { NATL_ACCT_NO, NATL_ACCT_LOC: TQ_LOC } : {};
    return pruneEmpty({ ...asked, ...account, TQ_LOC: TQ_LOC || asked.TQ_LOC, CUSTOMER_NO }) as Asked;
  }

  openChart(row: Row, as?: typeof chartOf) {
    // The chart offers no levels, so the role is dropped from its question.
    const { VIEW_AS_ROLE: _role, ...asked } = this.#askedOf(row);
    const params = this.partOf(asked, as);
    return pages.addItemToTab(create(SalesInsightChart, { params, subject: toProperCase(row.NAME) }));
  }
}
