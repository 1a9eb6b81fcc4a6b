/*
 * Shows the course of one figure as a total, a line chart and a list of rows, in dollars or
 * quantities. What is asked decides the period and the kind of figure, the option above decides
 * the unit, and the total, labels, lines and rows are derived from these and the store's reply. A
 * figure chosen in the page's actions is kept in `dataType`, and `applyParams` lays it over params
 * that come in later. Cards and detail pages use `chartOf` to turn a question about a year into
 * one the chart can draw by month.
 */
import { SalesDataTypes } from '../../data/common/sales-data';
import type { Params } from '../../data/store';
import { bindings, define, Display, element, html, nothing } from '../../foundation/component';
import { LineChart } from '../../foundation/charts/line-chart';
import { writeDate } from '../../foundation/date-pattern';
import { formatCount, formatDollars, formatNumber, readNumber } from '../../foundation/number';
import { dateFormats } from '../../foundation/settings';
import { toProperCase } from '../../foundation/text';
import { figureRow as figures, type Figure } from '../../components/cards/figures';
import { addressOf, dataTypeOf, subjectOf, type Asked } from '../asked';
import { FigurePage } from '../figure-page';
import { percent } from '../figures';
import { goToInsightChart } from '../links';
import { InsightCharts, type SalesInsightChart as Row } from '../records/figures';

/**
 * These are field names of a row and of the totals as well as prefixes: AMT also leads to AMT_AVG,
 * AMT_TREND and AMT_PCT_CHG.
 */
type Unit = 'AMT' | 'QTY';

/** Half a year is drawn month by month. */
export const chartOf = (asked: Asked): Asked =>
  asked.REQUEST_TYPE === 'YTD' ? { ...asked, REQUEST_TYPE: 'MTD' } : asked;

/**
 * Months count from 0, so August is 7, floor(7 / 3) is 2, and the result is Q3.
 */
const quarterOf = (day: Date) => `Q${Math.floor(day.getMonth() / 3) + 1}`;

const isRate = ({ DATA_TYPE }: Asked) => DATA_TYPE === 'QC';

/**
 * The unit is tested first, so a rate's quantity is still written as a count; only its AMT is a
 * percentage.
 */
function amountText(asked: Asked, unit: Unit, value: number) {
  if (unit === 'QTY') return formatCount(value);
  return isRate(asked) ? percent(value) : formatDollars(value);
}

class Totals extends define(Display, { type: 'sales_chart_totals' }) {
  override template(rows: readonly Figure[]) {
    return figures(rows);
  }
}

class Heading extends define(Display, { type: 'sales_chart_heading' }) {
  static tag = 'h2';
  override template(text: string) {
    return text;
  }
}

/** How one figure went from day to day or from month to month, in dollars or quantities. */
export class SalesInsightChart extends define(FigurePage, {
  type: 'sales_insight_chart',
  settings: {
    store: InsightCharts,
    striped: true,
    disableTap: true,
    /** The figure that was chosen here; it stays when the card asks for another period or location. */
    dataType: '',
  },
  eConfig: {
    options: {
      options: [
        { value: 'AMT', text: 'Dollars' },
        { value: 'QTY', text: 'Quantity' },
      ],
      value: 'AMT',
    },
    totalDisplay: element(Totals),
    titleDisplay: element(Heading),
    chart: element(LineChart),
  },
  eLayout: ['options', 'running', 'totalDisplay', 'titleDisplay', 'rows', 'state', 'chart'],
}) {
  static bindings = bindings<SalesInsightChart>({
    // The chart reaches further back than the period from which it was opened.
    title: (me) => dataTypeOf(me.asked)?.display,
    // The first of these that isn't empty wins: the subject given by whoever opened the page, the
    // name in the earliest row, then one derived from what is asked.
    subTitle: (me) => me.getSubject() || toProperCase(me.#fromFirst[0]?.NAME ?? '') || subjectOf(me.asked),
    // The other figures of the same place and time.
    actions: (me) =>
      SalesDataTypes.rows
        .filter(({ id, category }) => category === 'insight' && id !== me.asked.DATA_TYPE)
        .map(({ id, display }) => ({
          text: display,
          handler: () => {
            // The choice is stored before the params are set again, because `applyParams` reads it
            // to replace DATA_TYPE.
            me.setDataType(id as string);
            me.setParams({ ...me.asked });
          },
        })),
    totalDisplay: { data: (me) => me.#totals },
    titleDisplay: {
      data: (me) =>
        `Total ${me.unit === 'AMT' ? 'Dollars in' : 'Number of'} ${dataTypeOf(me.asked)?.display ?? ''}`,
    },
    chart: {
      when: (me) => !!me.getStore()?.count,
      name: (me) => dataTypeOf(me.asked)?.display,
      axis: (me) => (me.isDaily ? 'Business Day' : 'Month'),
      labels: (me) => me.#fromFirst.map((row) => me.#label(row)),
      lines: (me) => {
        // Values are taken in the same order as the labels, since a point and its label belong
        // together by position.
        const of = (name: string) => me.#fromFirst.map((row) => row.get(name) as number);
        return [
          { look: 'value', values: of(me.unit) },
          { look: 'avg', title: 'AVG', values: of(`${me.unit}_AVG`) },
          { look: 'trend', title: 'TREND', values: of(`${me.unit}_TREND`) },
        ];
      },
    },
  });

  /**
   * While nothing was chosen `dataType` is empty and the params pass unchanged. Null stays null
   * even after a choice.
   */
  applyParams(params: Params | null) {
    const DATA_TYPE = this.getDataType();
    return params && DATA_TYPE ? { ...params, DATA_TYPE } : params;
  }

  protected override ready() {
    super.ready();
    // The rows are written in the chosen unit, which is no part of the params, so a change of it
    // has to trigger the drawing itself.
    this.follow(
      () => this.unit,
      () => this.redraw(),
    );
  }

  get address() {
    // Nobody's levels are offered here.
    const { viewAs: _role, ...address } = addressOf(this.asked);
    return goToInsightChart.hash(address);
  }

  get unit(): Unit {
    return this.getOptions()!.getValue() as Unit;
  }

  get isDaily() {
    return this.asked.REQUEST_TYPE === 'DAILY';
  }

  /** The rows as the chart has them: from the first day to the last. */
  get #fromFirst(): readonly Row[] {
    // `toReversed` makes a copy; reversing in place would turn the store's own rows around, which
    // the list shows from the latest down.
    return ((this.getStore()?.rows ?? []) as readonly Row[]).toReversed();
  }

  get #totals(): readonly Figure[] {
    const { unit, asked } = this;
    const label = unit === 'AMT' ? 'DOLLARS' : 'QUANTITY';
    const store = this.getStore();
    // What didn't come isn't nothing, and what is still to come keeps its place.
    if (!store?.reply) return [{ value: store?.hasFailed ? null : '\u00a0', label }];
    const { totals = {} } = store.reply;
    const change = readNumber(totals[`${unit}_PCT_CHG`]);
    const sum = readNumber(totals[unit]);
    const decimals = unit === 'AMT' ? 1 : 2;
    // Quantities lose their fraction before they are formatted, so 12.9 counts as 12. Dollars and
    // rates keep theirs for the formatter.
    const total = { value: amountText(asked, unit, unit === 'QTY' ? Math.trunc(sum) : sum), label };
    // A change of zero gets no second figure, and neither does one that reads as null or NaN.
    if (!change) return [total];
    const text = `${formatNumber(change, { separators: true, decimals, round: false })}%`;
    return [total, { value: text, label: '% CHANGE', tone: change > 0 ? 'good' : 'bad' }];
  }

  /**
   * Labels stand alone under the chart, so they say more than the names of the rows: a quarter
   * comes with its year, as in Q3 2025.
   */
  #label({ DATE }: Row): string {
    if (!DATE) return '';
    if (this.isDaily) return writeDate(DATE, dateFormats.monthDayShort);
    if (this.asked.REQUEST_TYPE === 'MTD') return writeDate(DATE, 'M');
    return `${quarterOf(DATE)} ${DATE.getFullYear()}`;
  }

  protected override groupOf({ DATE }: Row) {
    // Days are grouped under their month, months and quarters under their year. This supplies what
    // `#name` leaves out: 5 August is just 5 within its month.
    return DATE && writeDate(DATE, this.isDaily ? 'F' : 'Y');
  }

  #name(day: Date): string {
    if (this.isDaily) return writeDate(day, 'j');
    return this.asked.REQUEST_TYPE === 'YTD' ? quarterOf(day) : writeDate(day, 'F');
  }

  protected override row(row: Row) {
    return html`<span>${row.DATE ? this.#name(row.DATE) : nothing}</span
      ><span class="amount end">${amountText(this.asked, this.unit, row[this.unit])}</span>`;
  }
}
