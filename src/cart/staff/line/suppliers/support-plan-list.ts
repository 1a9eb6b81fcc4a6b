/*
 * Lists the support plans of one order line, each row with its description and a set of labelled
 * facts; whoever creates the list passes the parameters that name the line, and rows don't react
 * to taps.
 */
import { facts } from '../../../../components/displays/labelled';
import { List } from '../../../../components/list/list';
import { define, html } from '../../../../foundation/component';
import { formatNumber } from '../../../../foundation/number';
import { type SupportPlan, SupportPlans } from '../records/support-plan';

/** The plans by which suppliers support the sale of one line. */
export class SupportPlanList extends define(List<SupportPlan>, {
  type: 'om_list_int_sss_plans',
  settings: {
    title: 'Supplier Sales Support Plans',
    store: SupportPlans,
    striped: true,
    disableTap: true,
  },
  eConfig: { pullRefresh: true },
}) {
  protected override row(plan: SupportPlan) {
    // A helper within `row` because the sign depends on the plan: `DISCOUNT_TYPE` "D" puts a
    // percent sign after the number, any other type leaves the number bare.
    const amount = (value: number) =>
      formatNumber(value, { separators: true, decimals: 3 }) + (plan.DISCOUNT_TYPE === 'D' ? '%' : '');
    return html`<div>
      <div class="name">${plan.PLAN_DESC}</div>
      ${facts([
        ['Quote Number', plan.QUOTE_NUMBER],
        ['Plan Type', plan.PLAN_TYPE_DESC],
        ['Retained Type', plan.DISCOUNT_TYPE_DESC],
        ['Retained Amount', amount(plan.RETAINED_AMT)],
        ['Shared Type', plan.S_DISCOUNT_TYPE_DESC],
        ['Shared amount', amount(plan.SHARED_AMT)],
      ])}
    </div>`;
  }
}
