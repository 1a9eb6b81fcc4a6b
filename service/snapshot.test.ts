/*
 * Checks that the figures of one customer account agree wherever they are asked for. Each test
 * signs a visitor in and puts the same question to several operations, or adds up the rows of one,
 * and compares the results. The tests on savings also change a saving's status, then read lists
 * and sums anew, since what they read before no longer holds.
 */
import { expect, test } from 'vitest';
import { stayOnABusyDay, visitor } from './testing.ts';

const sum = (values: readonly number[]) => values.reduce((all, each) => all + each, 0);

async function staff() {
  const person = visitor();
  await person.signIn('REGION');
  return person.ask;
}

const local = { TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' };

test("an account's figures are those that other pages show", async () => {
  stayOnABusyDay();
  const ask = await staff();
  // The snapshot wants the same account under other parameter names.
  const { CUSTOMER_NO: custNo, TQ_LOC: tqLoc } = local;
  const snapshot = await ask('torvekMobileCustomer.CustomerData', { custNo, tqLoc });
  // Turns the rows into a lookup by type: a row with TYPE "Quotes" and MTD_QTY 3 becomes
  // counts.Quotes = 3.
  const counts = Object.fromEntries(snapshot.transactioninfo.rows.map((row: any) => [row.TYPE, row.MTD_QTY]));
  const list = (OM_ORDER_SRCH_ORDERS_OR_QUOTES: string) =>
    ask('TorvekMobileTransactions.OrderManagementOrderList', {
      OTW_currLoc: tqLoc,
      tabType: 'orders',
      omType: 'Order',
      OM_ORDER_SRCH_CUSTOMER: custNo,
      OM_ORDER_SRCH_ORDERS_OR_QUOTES,
      OM_ORDER_SRCH_STATUS: 'CL',
      OM_ORDER_SRCH_STATUS_EXCLUDE: 'Y',
    });
  // Without open orders the comparison below would hold for two zeros and show nothing.
  expect(counts['Open Orders']).toBeGreaterThan(0);
  expect([counts['Open Orders'], counts.Quotes]).toEqual([
    (await list('O')).orders_count,
    (await list('Q')).orders_count,
  ]);

  const groups = await ask('torvekMobileCustomer.customerProductSalesByGroup', local);
  const today = new Date().toLocaleDateString('en-US');
  const sales = await ask('salesDB.summary', { ...local, BUS_PERIOD: today, REQUEST_TYPE: 'YTD' });
  // With two digits, toBeCloseTo allows a difference below 0.005, which absorbs the rounding
  // errors of adding up fractions.
  expect(sum(groups.rows.map((row: any) => row.SALES))).toBeCloseTo(sales.rows[0].amount, 2);

  const card = await ask('torvekMobileCustomer.vasDetailInfo', local);
  const savings = await ask('TorvekMobileCostSavings.CustomerDetail', local);
  for (const name of ['APPROVED', 'PENDING', 'COMMIT_ON_CUR_SALES']) expect(card[name]).toBe(savings[name]);
});

test.each([local, { TQ_LOC: 'TX13', NATL_ACCT_NO: '000700' }])(
  'what %j owes adds up by age',
  async (account) => {
    const ask = await staff();
    const owed = await ask('torvekMobileCustomer.aRDetailInfo', account);
    // Builds names such as ACCOUNT_STATUS_1_30. With 100 current and 20 and 5 in two of the late
    // ages, 25 is beyond terms and the balance is 125.
    const late = ['1_30', '31_60', '61_90', '91_120', 'OVER_120'].map((age) => owed[`ACCOUNT_STATUS_${age}`]);
    expect(sum(late)).toBeCloseTo(owed.ACCOUNT_STATUS_BEYOND_TERMS, 2);
    expect(sum([owed.ACCOUNT_STATUS_CURRENT, ...late])).toBeCloseTo(owed.ACCOUNT_STATUS_ACCOUNT_BALANCE, 2);
    expect(owed.ACCOUNT_STATUS_ACCOUNT_BALANCE).toBeGreaterThan(0);
  },
);

test('a saving about which somebody wants to know more stays among the pending ones, as in their sum', async () => {
  const { ask, signIn } = visitor();
  await signIn('MANAGER');
  // Asks again at each call, so that the list after the request can be compared with the sum after
  // it.
  const pending = async () =>
    (await ask('TorvekMobileCostSavings.CostSavingsList', { ...local, CUST_APPROVED: 'P' })).rows;
  const before = await pending();
  await ask('TorvekMobileCostSavings.SetStatusForCostSavings', {
    TQ_LOC: 'TX13',
    VAS_CTL_NO: before[0].VAS_CTL_NO,
    APPROVAL_STATUS: 'REQUEST',
    COMMENTS: 'Since when?',
  });
  const { PENDING } = await ask('TorvekMobileCostSavings.CustomerDetail', local);
  expect(sum((await pending()).map((row: any) => row.VAS_EXT_PRICE))).toBeCloseTo(PENDING, 2);
});

// The answer as it is sent, and the code under which the list then finds the saving.
test.each([
  ['REQUEST', 'I'],
  ['DENY', 'D'],
])(
  'a saving that got the answer %s is found by it, and decided on again once it is changed',
  async (answer, status) => {
    const { ask, signIn } = visitor();
    await signIn('MANAGER');
    const listed = async (asked: object) =>
      (await ask('TorvekMobileCostSavings.CostSavingsList', { ...local, ...asked })).rows.map(
        ({ VAS_CTL_NO }: any) => VAS_CTL_NO,
      );
    const waiting = () => listed({ VIEW_TYPE: 'approver' });
    // Needs at least one saving that waits for approval; the first one is decided on.
    const [VAS_CTL_NO] = await waiting();
    const saving = { TQ_LOC: 'TX13', VAS_CTL_NO };
    const decided = { ...saving, APPROVAL_STATUS: answer, COMMENTS: 'Since when?' };
    await ask('TorvekMobileCostSavings.SetStatusForCostSavings', decided);
    expect(await listed({ CUST_APPROVED: status })).toContain(VAS_CTL_NO);
    expect(await waiting()).not.toContain(VAS_CTL_NO);
    const known = await ask('TorvekMobileCostSavings.ViewCostSavingsDetail', saving);
    // Sends back all that the detail view gave, with one field changed. The change alone must
    // bring the saving back among those that wait.
    await ask('TorvekMobileCostSavings.UpdateCostSavings', { ...known, PROBLEM_SOLUTION: 'Since May' });
    expect(await waiting()).toContain(VAS_CTL_NO);
  },
);

test('a customer is found by location and number written together', async () => {
  const ask = await staff();
  // The location TX13 in small letters, directly followed by the number 10000100.
  const { rows } = await ask('TorvekMobileCustomer.Search', { query: 'tx1310000100', tqLoc: 'TX13' });
  expect(rows.map((row: any) => row.CUSTOMER_NO)).toEqual(['10000100']);
});
