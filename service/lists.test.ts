/*
 * Checks that list operations really obey the sort orders and filters they are asked for. A table
 * describes each list: what is sent, who asks, and which sorts and filters to try. One
 * parametrised test signs in, fetches the unfiltered rows, then asks again for each sort in both
 * directions and for each filter alone. Whatever makes no visible difference is collected and
 * reported together at the end. Many filter values are functions that pick a value from the
 * unfiltered rows, so these must be fetched first.
 */
import { expect, test } from 'vitest';
import { dayText, inDays } from './company/dates.ts';
import { visitor } from './testing.ts';

type Row = Record<string, any>;
/**
 * The values of one column in ascending order. Empty strings and nulls are dropped, as they would
 * make useless filter values: from '02', '', '01' and '03' remain '01', '02', '03', so lowest
 * gives '01' and highest '03'.
 */
const values = (name: string, rows: readonly Row[]) => {
  const found = rows.map((row) => row[name]).filter((value) => value !== '' && value !== null);
  return found.toSorted((a, b) => (a > b ? 1 : -1));
};
/**
 * Takes the column now and the rows later, so that the table can name a value before there are any
 * rows. Without usable values the result is undefined.
 */
const highest = (name: string) => (rows: readonly Row[]) => values(name, rows).at(-1);
const lowest = (name: string) => (rows: readonly Row[]) => values(name, rows)[0];
/**
 * Cuts the highest timestamp to its first ten characters, for filters that take a day. The column
 * needs at least one value, or slice throws.
 */
const day = (name: string) => (rows: readonly Row[]) => highest(name)(rows).slice(0, 10);

const place = { TQ_LOC: 'TX13' };
const region = { TQ_LOC: 'RG13' };
/**
 * Common to the three order lists below. An entry that spreads it can replace a field by naming it
 * afterwards, as the third does with omType.
 */
const orders = { OTW_currLoc: 'TX13', omType: 'OCN', OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'O' };

interface List {
  readonly operation: string;
  /**
   * Sent with every request of the entry, also with the one for the unfiltered rows.
   */
  readonly asked: Readonly<Record<string, unknown>>;
  /**
   * The user to sign in as; MANAGER when it is left out.
   */
  readonly user?: string;
  readonly sorts?: readonly string[];
  /**
   * By field name, either a fixed value or a function from the unfiltered rows to the value. The
   * test tells them apart at run time by typeof.
   */
  readonly filters?: Readonly<Record<string, unknown>>;
}

/** What the panels of the lists offer: by each filter some of the rows stay. */
const lists: readonly List[] = [
  {
    operation: 'TorvekMobileTransactions.OrderManagementOrderList',
    asked: { ...orders, tabType: 'orders' },
    sorts: ['DUE_DATE', 'CUSTOMER_NAME', 'EXTENDED_PRICE', 'ORDER_DATE'],
    filters: {
      OM_ORDER_SRCH_STATUS: 'OP',
      // On some days nothing has to be sourced.
      OM_ORDER_SRCH_ACTION: 'SH',
      OM_OTHER_DATE_LO: dayText(inDays(-45)),
      OM_ORDER_SRCH_CUSTOMER: highest('CUSTOMER_NO'),
      OM_ORDER_SRCH_CURR_ACCOUNT_REP: highest('CURR_ACCOUNT_REP_ID'),
      OM_ORDER_SRCH_CPO: highest('CUST_PO_NO'),
      OM_ORDER_SRCH_OCN: highest('ORDER_CTL_NO'),
    },
  },
  {
    operation: 'TorvekMobileTransactions.OrderManagementOrderList',
    asked: { ...orders, tabType: 'lines' },
    filters: { OM_ORDER_SRCH_ACTION: 'SH' },
  },
  {
    operation: 'TorvekMobileTransactions.OrderManagementOrderList',
    asked: { ...orders, tabType: 'orders', omType: 'Shipper' },
    sorts: ['DUE_DATE', 'CUSTOMER_NAME', 'EXTENDED_PRICE', 'ORDER_DATE'],
  },
  {
    operation: 'Activity.ActivityList',
    asked: { ACTIVITY_CLASSF_CD: ['12', '13'], ACCT_TQ_LOC: 'TX13' },
    sorts: ['DUE_DATE', 'STATUS_CD', 'CREATION_TMSTMP'],
    filters: {
      STATUS_CD: highest('STATUS_CD'),
      CREATED_BY: '1',
      DUE_DATE: highest('DUE_DATE'),
      CREATION_TMSTMP: day('CREATION_TMSTMP'),
      ACTV_TYPE_CD: highest('ACTV_TYPE_CD'),
      EXT_PROD_TYPE: 'BRG',
    },
  },
  {
    operation: 'SalesPlan.ActivitiesList',
    asked: {},
    sorts: ['DUE_DATE', 'STATUS_CD', 'CREATION_TMSTMP'],
    filters: {
      STATUS_CD: '02',
      DUE_DATE: highest('DUE_DATE'),
      CREATION_TMSTMP: day('CREATION_TMSTMP'),
      ACTV_TYPE_CD: highest('ACTV_TYPE_CD'),
    },
  },
  {
    operation: 'SalesPlan.SalesPlanList',
    asked: place,
    sorts: `YEARLY_SALES CUSTOMER_NAME NEXT_DUE_DATE ASSIGNED_EMP_NAME NAME TARGET_DATE TARGET_AMT TOTAL_SALES
      PCT_GOAL DUE_DATE STATUS_CD CREATION_TMSTMP`.split(/\s+/),
    filters: {
      STATUS_CD: ['02'],
      DUE_DATE: highest('DUE_DATE'),
      CREATION_TMSTMP: day('CREATION_TMSTMP'),
      ACTV_TYPE_CD: '07',
      CUSTOMER_NO: highest('CUSTOMER_NO'),
      NAME: highest('NAME'),
      targetDateFrom: highest('TARGET_DATE'),
      SALES_MIN: highest('TOTAL_SALES'),
      employeeId: highest('ASSIGNED_EMP_ID'),
    },
  },
  {
    operation: 'SalesPlan.CallPlanRollup',
    asked: { ...place, ROLLUP_TYPE: 'REP' },
    user: 'REGION',
    sorts: ['SALES', 'TOTAL_SALES_PLANS', 'KEY', 'VALUE'],
    filters: {
      EMPLOYEE_ID: highest('KEY'),
      NEXT_DUE_DATE_TO: lowest('NEXT_PLAN_DATE'),
      SALES_MIN: highest('SALES'),
      QUERY: highest('VALUE'),
    },
  },
  {
    operation: 'ProjectTrackingCommon.ProjectList',
    asked: region,
    user: 'REGION',
    sorts: ['TQ_LOC', 'PERCENT_SHIPPED', 'PROJECT_TITLE'],
    filters: {
      CUSTOMER_ACCOUNT: highest('CUSTOMER_NUMBER'),
      CORPORATE_ACCOUNT: highest('CORPORATE_ACCOUNT'),
      CORP_ACCOUNTS_ONLY: 'true',
      INDUSTRY: highest('INDUSTRY'),
      TQ_OWNER: highest('TQ_OWNER'),
      CONFIDENCE_LEVEL: highest('CONFIDENCE_LEVEL'),
      PROJECT_EXPENSE_TYPE: highest('PROJECT_EXPENSE_TYPE'),
      RECURRENCE_TYPE: highest('RECURRENCE_TYPE'),
      ESTIMATED_START_FROM: highest('ESTIMATED_START'),
      ESTIMATED_FINISH_TO: lowest('ESTIMATED_FINISH'),
    },
  },
  {
    operation: 'ProjectTrackingCommon.ProjectReportList',
    asked: { ...region, ROLLUP: 'PROJ', PROJECT_TYPE: 'B' },
    user: 'REGION',
    sorts: ['TQ_LOC', 'SHIPPED_AMT', 'PERCENT_SHIPPED'],
    filters: {
      VALUE_LOW: highest('POTENTIAL_REVENUE'),
      SHIPPED_LOW: highest('SHIPPED_AMT'),
      QUOTED_LOW: 1,
      BOOKED_LOW: 1,
    },
  },
  {
    operation: 'LeadsManagement.LeadsList',
    asked: place,
    filters: { STATUS_CD: highest('STATUS_CD'), REASON_CD: highest('CLOSE_REASON_CD'), SOURCE_CD: 'WEB' },
  },
  {
    operation: 'AlertsManagement.Alerts',
    asked: {},
    user: 'REGION',
    filters: {
      NAME: highest('NAME'),
      TYPE_CD: highest('TYPE_CD'),
      TQ_LOC: highest('TQ_LOC'),
      AMOUNT: lowest('AMOUNT'),
      START_DATE: day('CREATION_TMSTMP'),
      STATUS: 'R',
      PARTNER: highest('PARTNER_ID'),
    },
  },
  {
    operation: 'TorvekMobileCostSavings.CostSavingsList',
    asked: place,
    filters: {
      CUST_APPROVED: highest('CUST_APPROVED'),
      VAS_CODE: highest('VAS_CODE'),
      VAS_CTL_NO: highest('VAS_CTL_NO'),
      SUPPLIER_ASSISTANCE: 'Y',
      COST_SAVINGS_BLITZ: 'Y',
      SUPPLIER_ASST_MFR_CTL_NO: highest('SUPPLIER_ASST_MFR_CTL_NO'),
    },
  },
  {
    operation: 'Meeting.Meetings',
    asked: { ACTIVE: 'true' },
    sorts: ['title', 'eventStartDate', 'eventEndDate', 'location'],
    filters: { START_DATE: highest('eventEndDate'), END_DATE: lowest('eventStartDate') },
  },
  {
    operation: 'SiteProfileMaintenance.SiteList',
    asked: { USER_TQ_LOC: 'TX13' },
    sorts: ['CUSTOMER_NAME', 'CUSTOMER_SITE_ID', 'SITE_ID', 'SITE_NAME'],
    filters: { PRIMARY_CUSTOMER: highest('PRIMARY_CUSTOMER'), SITE_ID: highest('SITE_ID') },
  },
  {
    operation: 'TorvekMobileInventory.InventoryCountGroups',
    asked: { tqLoc: 'TX13' },
    filters: { COUNT_COMPLETED: 'N' },
  },
];

// One test for each entry, so a list that fails does not keep the others from being tried.
test.each(lists)(
  '$operation follows all that its panel offers',
  async ({ operation, asked, user = 'MANAGER', sorts = [], filters = {} }) => {
    const { ask, signIn } = visitor();
    await signIn(user);
    // Sends the common fields with those of one trial added. An error reply throws here, since a
    // refused request would otherwise look like a list without rows. The rows come under one of
    // two names, depending on the operation.
    const rowsOf = async (more: object): Promise<Row[]> => {
      const reply = await ask(operation, { ...asked, ...more });
      if (reply.errors) throw new Error(JSON.stringify(reply.errors));
      return reply.rows ?? reply.orders;
    };
    // The measure for everything below: filter functions choose their value from these rows, and
    // filtered results are compared with their number.
    const all = await rowsOf({});
    const ignored: string[] = [];
    for (const property of sorts) {
      // The rows as one text, so that a different order alone makes a difference.
      const sorted = async (direction: string) =>
        JSON.stringify(await rowsOf({ sort: [{ property, direction }] }));
      // Equal texts in both directions mean that the sort had no effect. The list therefore needs
      // at least two rows that differ in the property; a single row would be reported too.
      if ((await sorted('ASC')) === (await sorted('DESC'))) ignored.push(`sort by ${property}`);
    }
    // Filters are tried one at a time and not added up, so each must narrow the list by itself.
    for (const [name, given] of Object.entries(filters)) {
      const value = typeof given === 'function' ? given(all) : given;
      const found = await rowsOf({ [name]: value });
      // A filter must keep some rows and drop some. Of 40 rows, 12 left is fine, while 0 or 40 is
      // reported with the value that was tried.
      if (!found.length || found.length === all.length) ignored.push(`${name}: ${value}`);
    }
    // Compared once after all trials, so that a failure names every sort and filter that had no
    // effect, not just the first.
    expect(ignored).toEqual([]);
  },
);
