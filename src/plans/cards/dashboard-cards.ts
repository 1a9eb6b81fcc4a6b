/*
 * Shows two dashboard cards that count call plans and sales plans for one location and role. The
 * shared base says what to ask for and which answers count; each card names its operation, turns
 * the first row of the answer into figures, and opens its overview. Nothing is asked until both
 * location and role are known.
 */
import { FigureCard } from '../../components/cards/figure-card';
import type { AnyReply } from '../../data/request/operation';
import { define } from '../../foundation/component';
import { nowhere } from '../../sales/contributions';
import { planLinks } from '../links';
import { salesPlan } from '../operations';

type Asked = {
  readonly TQ_LOC: string;
  readonly ROLLUP_TYPE: string;
};

/** The plans of the location for which somebody acts. */
abstract class LocationCard extends define(FigureCard<Asked>, {
  type: 'plan_dashboard_widget',
  settings: nowhere,
}) {
  /**
   * Either value missing or empty gives null, so no request is made for half a key.
   */
  protected get asked() {
    const [TQ_LOC, ROLLUP_TYPE] = [this.getTqLoc(), this.getUserRole()];
    return TQ_LOC && ROLLUP_TYPE ? { TQ_LOC, ROLLUP_TYPE } : null;
  }

  /**
   * An answer without rows has nothing to show. The figures are read from the first row unchecked,
   * and an empty list would make them throw.
   */
  protected override tells({ rows }: AnyReply) {
    return !!rows?.length;
  }
}

export class CallPlanCard extends define(LocationCard, {
  type: 'call_plan_dashboard_widget',
  settings: { widgetTitle: 'My Call Plans', footerLink: 'VIEW FULL DETAILS' },
}) {
  protected get ask() {
    return salesPlan.getCallPlanRollup;
  }

  /**
   * One line of three figures, the last two coloured by tone.
   */
  protected figuresOf({ rows: [row] }: AnyReply) {
    return [
      [
        { value: row.TOTAL_SALES_PLANS, label: 'ACTIVE CALL PLANS' },
        { value: row.ACTIVE_ACTIVITIES, label: 'ACTIVE ACTIVITIES', tone: 'good' as const },
        { value: row.PAST_DUE_ACTIVITIES, label: 'PAST DUE ACTIVITIES', tone: 'bad' as const },
      ],
    ];
  }

  protected open() {
    return planLinks.callPlans.rollup({}, { force: true });
  }
}

export class SalesPlanCard extends define(LocationCard, {
  type: 'sales_plan_dashboard_widget',
  settings: { widgetTitle: 'My Sales Plans', footerLink: 'VIEW ALL PLANS' },
}) {
  protected get ask() {
    return salesPlan.getSalesPlanRollup;
  }

  /**
   * A small table: the first line holds the headings, and each further line pairs a period with
   * its count.
   */
  protected figuresOf({ rows: [row] }: AnyReply) {
    return [
      [{ value: 'Due In' }, { value: 'TTY' }],
      [{ value: '5 Days' }, { value: row.DUE_FIVE_DAYS }],
      [{ value: '10 Days' }, { value: row.DUE_TEN_DAYS }],
      [{ value: '> 10 Days' }, { value: row.DUE_GRTR_TEN_DAYS }],
    ];
  }

  protected open() {
    return planLinks.salesPlans.rollup({}, { force: true });
  }
}
