import { isOver } from '../../components/dates/today';
import { toProperCase } from '../../foundation/text';
import { date, each, flag, number, record, text } from '../../data/record';

/** What was planned with a customer, as far as both kinds of plans have it. */
export class Plan extends record('plan', {
  ...each(flag(), ['ACTIVE', 'DELETED']),
  ...each(text({ convert: toProperCase }), ['ASSIGNED_EMP_NAME', 'CONTACT_NAME', 'CUSTOMER_NAME']),
  ...each(text(), ['ASSIGNED_EMP_ID', 'CUSTOMER_NO']),
  ...each(text(), ['CUSTOMER_ADDRESS1', 'CITY', 'STATE', 'ZIP', 'NAME', 'TQ_LOC', 'SALES_PLAN_ID']),
  /** "C" for a call plan, "S" for a sales plan. */
  PLAN_TYPE: text(),
  /** As the server writes them. */
  ...each(text(), ['ACTIVE_ACTVS', 'PAST_DUE_ACTVS']),
  ...each(date('Y-m-d'), ['DUE_DATE', 'NEXT_DUE_DATE', 'TARGET_DATE']),
  ...each(number(), ['PCT_GOAL', 'TOTAL_SALES', 'YEARLY_SALES']),
  TARGET_AMT: number({ allowNull: true }),
}) {
  static override readonly keyNames = [
    'SALES_PLAN_ID',
    'TQ_LOC',
    'CUSTOMER_NO',
    'NAME',
    'CONTACT_NAME',
    'ASSIGNED_EMP_ID',
  ];

  get PAST_DUE() {
    return isOver(this.NEXT_DUE_DATE);
  }
}

/** A customer with call plans, of which the server gives a row for each of its contacts. */
export class CalledCustomer extends Plan {
  static override readonly keyNames = ['TQ_LOC', 'CUSTOMER_NO'];
}

/** A location, representative or customer with the sums of its plans. */
export class Rollup extends record('plan rollup', {
  VALUE: text({ convert: toProperCase }),
  ...each(text(), ['KEY', 'NEXT_PLAN_NAME', 'NEXT_PLAN_PAST_DUE']),
  ...each(number(), ['ACTIVE_ACTIVITIES', 'CUST_COUNT', 'PAST_DUE_ACTIVITIES', 'SALES', 'TOTAL_SALES_PLANS']),
  NEXT_PLAN_DATE: date(),
}) {
  static override readonly keyNames = ['KEY'];

  /** Locations have four characters, representatives and customers more. */
  get isLocation() {
    return this.KEY.length <= 4;
  }
}
