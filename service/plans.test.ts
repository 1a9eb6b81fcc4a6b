/*
 * Checks that call plans add up alike however they are grouped, and that a user without the right
 * to write can't add an activity. The sums of one region are taken at four levels and then
 * compared with the plain list of plans.
 */
import { expect, test } from 'vitest';
import { visitor } from './testing.ts';

type Row = Record<string, number>;
const sum = (rows: readonly Row[], name: string) => rows.reduce((all, row) => all + row[name]!, 0);

test('plans and what is to be done for them add up to the same at every level', async () => {
  const { ask, signIn } = visitor();
  await signIn('REGION');
  const levels = await Promise.all(
    ['REG', 'BRCH', 'REP', 'CUST'].map((ROLLUP_TYPE) =>
      ask('SalesPlan.CallPlanRollup', { TQ_LOC: 'RG13', ROLLUP_TYPE }),
    ),
  );
  const names = ['TOTAL_SALES_PLANS', 'ACTIVE_ACTIVITIES', 'PAST_DUE_ACTIVITIES'];
  const sums = levels.map(({ rows }) => names.map((name) => sum(rows, name)));
  expect(levels[0].rows).toHaveLength(1);
  expect(sums).toEqual(levels.map(() => sums[0]));
  const { rows } = await ask('SalesPlan.CallPlanList', { TQ_LOC: 'RG13', ACTIVE: 'Y' });
  // A customer may have several rows, each with the same customer's activities; keyed by number,
  // the customer counts once.
  const customers = new Map<string, Row>(rows.map((row: Row) => [row.CUSTOMER_NO, row]));
  // Compares the number of customers with TOTAL_SALES_PLANS and their open activities with
  // ACTIVE_ACTIVITIES. The slice drops the past due ones.
  expect([
    customers.size,
    sum(
      [...customers.values()].map(({ ACTIVE_ACTVS }) => ({ open: Number(ACTIVE_ACTVS) })),
      'open',
    ),
  ]).toEqual(sums[0]!.slice(0, 2));
});

test('who only looks changes nothing', async () => {
  const { ask, signIn } = visitor();
  await signIn('LOOK');
  const given = { ACCT: '10000100', ACCT_TQ_LOC: 'TX13', ACTIVITY_DESCRIPTION: 'Walk the line' };
  expect(await ask('SalesPlan.CreateActivity', given)).toMatchObject({ errors: { reason_code: 90002 } });
  const { rows } = await ask('SalesPlan.ActivitiesList', { CUSTOMER_NO: '10000100' });
  // The refusal must also have left nothing behind.
  expect(rows.some((row: typeof given) => row.ACTIVITY_DESCRIPTION === 'Walk the line')).toBe(false);
});
