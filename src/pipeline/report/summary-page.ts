/*
 * Shows the summary of one location or account as a table of figures and, where it has a value, a
 * stacked bar. Everything on the page is drawn from the one reply setting: until it is filled, the
 * waiting element stands there and is given the function that loads. The same loading runs again
 * through renewWhenChanged. The option bar switches the figures between dollars and quantities
 * without another request, as the reply holds both.
 */
import type { AnyReply } from '../../data/request/operation';
import type { RequestOptions } from '../../data/request/request';
import { Waiting } from '../../components/displays/waiting';
import { renewWhenChanged } from '../../components/renew-when-changed';
import { StackedBar } from '../../foundation/charts/stacked-bar';
import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { OptionBar } from '../../foundation/controls';
import { writeDate } from '../../foundation/date-pattern';
import { formatDollars, formatNumber, readNumber } from '../../foundation/number';
import { dashed, toProperCase } from '../../foundation/text';
import { projectTracking } from '../operations';
import { tally } from './tally';
import { accountParams } from './way-down';

/**
 * The keys are the values of the option bar, and the second entry of each pair is a field of the
 * reply. The ending of a field matters too, since it decides how its value is written.
 */
const rowsOf = {
  dollars: [
    ['Orders Shipped', 'SHIPPED_AMT'],
    ['Orders Not Shipped', 'BOOKED_NOT_SHIPPED_AMT'],
    ['Open Quote', 'QUOTED_NOT_BOOKED_AMT'],
    ['Percent Shipped', 'PERCENT_SHIPPED'],
    ['High', 'HIGH_AMT'],
    ['Medium', 'MEDIUM_AMT'],
    ['Low', 'LOW_AMT'],
  ],
  quantity: [
    ['Orders Shipped', 'SHIPPED_CNT'],
    ['Open Not Shipped', 'BOOKED_CNT'],
    ['Open Quote', 'QUOTED_CNT'],
    ['Percent Shipped', 'PERCENT_SHIPPED'],
    ['High', 'HIGH_CNT'],
    ['Medium', 'MEDIUM_CNT'],
    ['Low', 'LOW_CNT'],
  ],
} as const;

class Figures extends define(Display, {
  type: 'pipeline_summary_figures',
  settings: { reply: null as AnyReply | null, unit: 'dollars' as keyof typeof rowsOf },
}) {
  override template() {
    const reply = this.getReply();
    if (!reply) return nothing;
    const write = (name: string) => {
      const value: unknown = reply[name];
      // This field stands in both sets and is neither an amount nor a count, so it is handled
      // before the ending is looked at. It is written with one decimal and without rounding.
      if (name === 'PERCENT_SHIPPED')
        return `${formatNumber(value, { decimals: 1, separators: true, round: false })}%`;
      // Counts are written as they come, and a missing one as an empty text instead of
      // 'undefined'. Everything else is dollars.
      return name.endsWith('_CNT') ? String((value as number | undefined) ?? '') : formatDollars(value);
    };
    // Location and total value stay the same in both units; only the rows after them change.
    return tally([
      { label: 'Location', value: reply.ID ?? '' },
      { label: 'Value', value: formatDollars(reply.POTENTIAL_REVENUE), isLarge: true },
      ...rowsOf[this.getUnit()].map(([label, name]) => ({ label, value: write(name) })),
    ]);
  }
}

class ChartTitle extends define(Display, { type: 'pipeline_chart_title' }) {
  override template() {
    return html`<h2>Pipeline Report</h2>
      <span class="soft small">This Month</span>`;
  }
}

/** What the pipeline of a location or account comes to, in dollars or quantities. */
export class SummaryPage extends define(Container, {
  type: 'project_report_summary',
  settings: {
    title: 'Report Summary',
    scrollable: true,
    tqLoc: '',
    accountNo: '',
    accountName: '',
    pipelineReportOnly: '',
    reply: null as AnyReply | null,
  },
  eConfig: {
    units: element(OptionBar, {
      docked: 'top',
      options: [
        { value: 'dollars', text: 'Dollars' },
        { value: 'quantity', text: 'Quantity' },
      ],
      value: 'dollars',
    }),
    waiting: element(Waiting, { what: 'The report' }),
    figures: element(Figures),
    chartTitle: element(ChartTitle),
    chart: element(StackedBar, { limitTitle: '$ Value' }),
    month: element(Container),
  },
  eLayout: ['units', 'waiting', 'figures', { name: 'month', children: ['chartTitle', 'chart'] }],
}) {
  static css = 'paper';
  static bindings = bindings<SummaryPage>({
    // An account is named by its own name and number from the settings, so its subtitle is
    // complete before the reply comes. The name of a location is known only from the reply.
    subTitle: (me) =>
      me.getAccountNo()
        ? dashed(me.getAccountName(), me.getAccountNo())
        : dashed(me.getTqLoc(), toProperCase(me.getReply()?.SHORT_NAME ?? '')),
    waiting: { when: (me) => !me.getReply(), load: (me) => () => me.#load() },
    figures: { reply: (me) => me.getReply(), unit: (me) => me.getUnits()!.getValue() as keyof typeof rowsOf },
    month: { when: (me) => me.value > 0 },
    chart: {
      // The total value is the full length of the bar, and the parts below are amounts within it.
      // The whole month section is left out unless that total is above zero, so the bar has no
      // limit of zero.
      limit: (me) => me.value,
      label: () => writeDate(new Date(), 'F Y'),
      parts: (me) =>
        [
          ['Shipped', 'SHIPPED_AMT'],
          ['Quoted', 'QUOTED_NOT_BOOKED_AMT'],
          ['Not Shipped', 'BOOKED_NOT_SHIPPED_AMT'],
        ].map(([title = '', name = '']) => ({ title, value: readNumber(me.getReply()?.[name]) })),
    },
  });

  get value() {
    return readNumber(this.getReply()?.POTENTIAL_REVENUE);
  }

  protected override ready() {
    super.ready();
    // Watches the operation that #load asks. The options that come with a renewal are passed on to
    // the request.
    renewWhenChanged(
      this,
      () => projectTracking.summary.operation,
      (told) => this.#load(told),
    );
  }

  /**
   * Returns whether it succeeded, for whoever called it. A failed request leaves the reply as it
   * was, so figures already on show stay.
   */
  async #load(told: RequestOptions = {}) {
    const accountNo = this.getAccountNo();
    // An account of up to two characters is ignored and the location asked for as a whole. Longer
    // ones go by length: 'TX1310000500' has 12 characters and is sent as a customer, 'TX13700300'
    // has 10 and is sent as a corporate account.
    const asked = {
      TQ_LOC: this.getTqLoc(),
      PIPELINE_REPORTS_ONLY: this.getPipelineReportOnly() || false,
      ...(accountNo.length > 2 && accountParams(accountNo)),
    };
    // The options told come last and so win over the mask setting given here.
    const { success, data } = await projectTracking.summary(asked, { mask: false, ...told });
    if (success) this.setReply(data);
    return success;
  }
}
