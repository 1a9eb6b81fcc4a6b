/*
 * Holds what customer searches return, for national accounts and for customers of a branch. Both
 * kinds extend one common summary and set their own flag by default, so that code can tell them
 * apart. Each answers ACCOUNT_NUMBER and DISPLAY_NAME from its own number field, which lets
 * callers treat them alike. Each kind has its own store and server operation.
 */
import { dashed, toProperCase } from '../../foundation/text';
import * as server from '../operations';
import { any, boolean, each, flag, number, record, text } from '../record';
import { serverSource } from '../request/server-source';
import { store } from '../store';

/** What every customer search tells of a customer. */
export class Customer extends record('customer summary', {
  CUSTOMER_NAME: text({ convert: toProperCase }),
  IS_CORPORATE: boolean(),
  IS_LOCAL: boolean(),
  TQ_LOC: text(),
  NATL_ACCT_NO: text(),
  SALES_YTD: number(),
}) {}

/** A national account. */
export class Corporate extends record(
  'corporate customer',
  {
    IS_CORPORATE: boolean({ default: true }),
    ...each(text(), ['PA_CA_CTL_NO', 'PA_TQ_LOC']),
    ...each(flag(), ['PREFERRED', 'VIEW_COST_COMMIT', 'VIEW_PROFILE']),
  },
  { base: Customer },
) {
  /**
   * The national number takes the place that CUSTOMER_NO has for a local customer.
   */
  get ACCOUNT_NUMBER() {
    return this.NATL_ACCT_NO;
  }

  get DISPLAY_NAME() {
    // Location and number are joined with nothing between them: T1 and 200 give T1200.
    return dashed(this.CUSTOMER_NAME, `${this.TQ_LOC}${this.NATL_ACCT_NO}`);
  }
}

/** A customer of a branch. */
export class Local extends record(
  'local customer',
  {
    IS_LOCAL: boolean({ default: true }),
    ...each(text(), ['ACCT_REP', 'ADDR_LINE_1', 'ADDR_LINE_2', 'ADDR_LINE_3', 'CITY', 'STATE', 'ZIP']),
    ...each(text(), ['ACTIVITY_ACCT', 'ACTIVITY_PLAN', 'CUSTOMER_NO', 'ROW_TYPE', 'SHORT_NAME']),
    ...each(text(), ['CONTACT_INTNET_ID', 'CONTACT_NAME', 'CONTACT_PHONE_1']),
    ...each(flag(), ['ACTIVE', 'ACTIVITY_FLAG', 'CATALOG_CUSTOMER', 'CATALOG_FLAG', 'CREDIT_CARD_ONLY']),
    ...each(flag(), ['HAS_CATALOG', 'MSR_CONSIGNMENT', 'TARGET_FLAG']),
    CATALOG_INFO: any(),
    SALES_PREV_YTD: number(),
  },
  { base: Customer },
) {
  /**
   * The number identifies a customer only together with the branch, so the same number at two
   * branches makes two customers.
   */
  static override readonly keyNames = ['TQ_LOC', 'CUSTOMER_NO'];

  get ACCOUNT_NUMBER() {
    return this.CUSTOMER_NO;
  }

  /**
   * Has the same form as for a national account, but with the customer's number at the branch.
   */
  get DISPLAY_NAME() {
    return dashed(this.CUSTOMER_NAME, `${this.TQ_LOC}${this.CUSTOMER_NO}`);
  }
}

export const Corporates = store({
  model: Corporate,
  source: serverSource(server.corporateCustomers),
});

export const Locals = store({
  model: Local,
  source: serverSource(server.localCustomers),
});
