/*
 * Builds the pieces that several lists of plans show alike: a whole row for a customer and single
 * labelled values. The functions keep no state and turn a plan or an amount into content or a
 * Value. Amounts go through one formatter for whole dollars, except in the customer row, which
 * shows its sales through formatMoney. A value that doesn't apply is given as null.
 */
import { labelled } from '../../components/displays/labelled';
import { dayText } from '../../components/displays/due';
import { html, type Content } from '../../foundation/component';
import { formatCount, formatMoney } from '../../foundation/number';
import { toProperCase } from '../../foundation/text';
import { cityLine, code, lines, parted } from '../../components/displays/contact';
import type { Value } from '../../components/displays/values';
import type { Plan } from '../records/plan';

/**
 * Puts the dollar sign before the same text that counts get, so amounts and counts are grouped
 * alike.
 */
export const wholeDollars = (value: number) => `$${formatCount(value)}`;

/**
 * Shared by the customer rows; the value form of the same fact, for lists that show labelled
 * values, is assignedTo.
 */
const assigned = ({ ASSIGNED_EMP_NAME }: Plan) =>
  html`<span class="small soft">${labelled('Assigned to', ASSIGNED_EMP_NAME)}</span>`;

/** Where a customer is, when something is to be done there and what the customer buys. */
export const customerRow = (plan: Plan, sales: number, contact?: Content, below?: Content) => {
  // The sales are a parameter of their own and not read from the plan, so each caller decides
  // which amount belongs in its row. What is passed as contact stands above the assignee, what is
  // passed as below stands under it.
  const { CUSTOMER_NAME, CUSTOMER_NO, CUSTOMER_ADDRESS1, CITY, STATE, ZIP, NEXT_DUE_DATE } = plan;
  return html`<span class="main"
      ><span
        >${parted(CUSTOMER_NAME && html`<span class="name">${CUSTOMER_NAME}</span>`, code(CUSTOMER_NO))}</span
      ><span>${toProperCase(CUSTOMER_ADDRESS1)}</span
      ><span>${cityLine(toProperCase(CITY), STATE, ZIP)}</span>${contact}${assigned(plan)}${below}</span
    ><span class="end small"
      >${lines(
        html`<span class="soft">Target Date</span>`,
        NEXT_DUE_DATE && html`<b>${dayText(NEXT_DUE_DATE)}</b>`,
        dayText(plan.DUE_DATE),
        plan.ACTIVE ? 'Active' : 'Inactive',
        html`<b>${formatMoney(sales)}</b>`,
      )}</span
    >`;
};

/** Whether something is still to be done, and late. */
export function status({ ACTIVE, PAST_DUE }: Plan): Value {
  // Being closed is asked first: a plan that is inactive and past due reads Closed, without the
  // tone of a late one.
  if (!ACTIVE) return { label: 'STATUS', value: 'Closed' };
  return PAST_DUE
    ? { label: 'STATUS', value: 'Past Due', tone: 'bad' }
    : { label: 'STATUS', value: 'Active', tone: 'good' };
}

export const assignedTo = ({ ASSIGNED_EMP_NAME }: Plan): Value => ({
  label: 'ASSIGNED TO',
  value: ASSIGNED_EMP_NAME,
});

/**
 * Only sales above 0 are marked as good; 0 and negative amounts stay without a tone.
 */
export const totalSales = (sales: number): Value => ({
  label: 'TOTAL SALES',
  value: wholeDollars(sales),
  tone: sales > 0 ? 'good' : '',
});

/**
 * Only null means that there is no target. A target of 0 is a value and is shown as such.
 */
export const targetSales = ({ TARGET_AMT }: Plan): Value | null =>
  TARGET_AMT === null ? null : { label: 'TARGET SALES', value: wholeDollars(TARGET_AMT) };
