/*
 * Shows what the pipeline of a location amounts to on a dashboard card, as a whole or for one
 * month. The span and period selectors decide the month, which goes into the request of
 * projectTracking.summary as a first and a last day. The reply is stored in the card's reply
 * setting, and a binding hands it on to the display of the amounts. The footer link opens the full
 * report with the same month in its address.
 */
import { DashboardWidget, refresh } from '../../components/cards/dashboard-widget';
import { loadWhenSeen } from '../../components/cards/load-when-seen';
import { BusPeriodSelector, TimeSpanSelector } from '../../components/dates';
import type { AnyReply } from '../../data/request/operation';
import { user } from '../../data/session/current';
import { levelOf } from '../../data/session/rollup-node';
import { bindings, define, Display, element, nothing } from '../../foundation/component';
import { formatDollars } from '../../foundation/number';
import { nowhere } from '../../sales/contributions';
import { goToReport } from '../links';
import { projectTracking } from '../operations';
import { monthParams, timestampOf } from './month';
import { tally } from './tally';

/**
 * Takes its reply from the card's binding and draws nothing while that is null, so no empty
 * amounts appear before an answer has come.
 */
class Amounts extends define(Display, {
  type: 'pipeline_report_amounts',
  settings: { reply: null as AnyReply | null },
}) {
  override template() {
    const reply = this.getReply();
    if (!reply) return nothing;
    return tally([
      { label: 'Value', value: formatDollars(reply.POTENTIAL_REVENUE), isLarge: true },
      { label: 'Orders', of: 'Shipped', value: formatDollars(reply.SHIPPED_AMT) },
      { label: 'Orders', of: 'Not Shipped', value: formatDollars(reply.BOOKED_NOT_SHIPPED_AMT) },
      { label: 'Quotes', of: 'Open', value: formatDollars(reply.QUOTED_NOT_BOOKED_AMT) },
    ]);
  }
}

/**
 * The month getter compares with 'M', so that value can't be changed here alone.
 */
const spans = {
  today: { value: 'ALL', text: 'Current' },
  mtd: { value: 'M', text: 'MTD' },
  ytd: { value: 'Y', text: 'YTD' },
};

/** What the pipeline of a location comes to, as a whole or in a month. */
export class ReportCard extends define(DashboardWidget, {
  type: 'pipeline_report_widget',
  settings: {
    ...nowhere,
    widgetTitle: 'Pipeline Report',
    btnAction: refresh,
    footerLink: 'VIEW FULL DETAILS',
    reply: null as AnyReply | null,
  },
  eConfig: {
    span: element(TimeSpanSelector, { spans, showToday: true, showYtd: false }),
    period: element(BusPeriodSelector, { level: 'M', dateFormat: 'Y-m-d' }),
    amounts: element(Amounts),
  },
  eLayout: ['header', 'span', 'period', 'amounts', 'footer'],
}) {
  static bindings = bindings<ReportCard>({
    period: { hidden: (me) => !me.month },
    amounts: { reply: (me) => me.getReply() },
  });

  /** Null while the whole pipeline is shown. */
  get month(): Date | null {
    // Any span other than 'M' gives null, whatever date the hidden period selector still holds.
    return this.getSpan()!.getValue() === 'M' ? this.getPeriod()!.getDate() : null;
  }

  protected override ready() {
    super.ready();
    const load = loadWhenSeen(this, {
      asked: () => {
        const TQ_LOC = this.getTqLoc();
        if (!TQ_LOC) return null;
        // Spreading null adds no fields, so the whole pipeline is asked for without dates. With a
        // day in March 2024 chosen, the request also carries 2024-03-01 and 2024-03-31.
        return { TQ_LOC, PIPELINE_REPORTS_ONLY: true, ...(this.month && monthParams(this.month)) };
      },
      ask: projectTracking.summary,
      take: (reply) => this.setReply(reply),
    });
    this.on('refresh_tap', load);
    this.on('footer_link_tap', () => void this.#open());
  }

  #open() {
    const place = { rollup: levelOf(user.currentRole ?? ''), tqLoc: user.currentRollup?.id ?? '' };
    // Null stays null here and is then left out of the address below, where the report takes a
    // missing timestamp as no limit by date.
    const timestamp = this.month && timestampOf(this.month);
    return goToReport({ ...place, ...(timestamp && { timestamp }) }, { force: true });
  }
}
