/*
 * Checks sales opportunities through the calls that a signed-in visitor makes: their sums from the
 * top level down to single projects, the refusals when one is created, and their links to orders.
 * Each test makes its own visitor and signs in before it asks for anything.
 */
import { expect, test } from 'vitest';
import { visitor } from './testing.ts';

const amounts = ['POTENTIAL_REVENUE', 'SHIPPED_AMT', 'BOOKED_NOT_SHIPPED_AMT', 'QUOTED_NOT_BOOKED_AMT'];
type Row = Record<string, any>;
/**
 * Sums are compared in whole cents, so that 0.1 + 0.2 gives 30 and not a fraction beside it. The
 * project count is multiplied too, which does no harm as both sides are treated alike.
 */
const sumsOf = (rows: readonly Row[]) =>
  ['TOTAL_PROJECTS', ...amounts].map((name) =>
    Math.round(rows.reduce((sum, row) => sum + row[name], 0) * 100),
  );

test('each level of the report adds up to the row above it', async () => {
  const { ask, signIn } = visitor();
  await signIn('EXECUTIVE');
  const list = (ROLLUP: string, asked: object) =>
    ask('ProjectTrackingCommon.ProjectReportList', { ROLLUP, PROJECT_TYPE: 'B', STATUS: 'O', ...asked });
  let above: Row = (await list('EXEC', { TQ_LOC: 'EXEC' })).rows[0];
  expect(above.SHIPPED_AMT).toBeGreaterThan(0);
  expect(above.QUOTED_NOT_BOOKED_AMT).toBeGreaterThan(0);
  // Each request needs the row picked in the round before, so these can't run in parallel.
  for (const level of ['CORP', 'GRP', 'DIV', 'BRCH', 'CUST']) {
    const { rows } = await list(level, { TQ_LOC: above.TQ_LOC });
    // The level stands on both sides so that a failure names it.
    expect([level, ...sumsOf(rows)]).toEqual([level, ...sumsOf([above])]);
    // Goes down by way of TX13 where the rows allow it, else by the first row. After the last
    // round this is a customer's row, whose CUST_NO the next request needs.
    above = rows.find(({ TQ_LOC }: Row) => ['US00', 'GP02', 'DV05', 'TX13'].includes(TQ_LOC)) ?? rows[0];
  }
  const own = await list('PROJ', { TQ_LOC: above.TQ_LOC, CUSTOMER_ACCOUNT: above.CUST_NO });
  expect(sumsOf(own.rows)).toEqual(sumsOf([above]));
});

test('an opportunity needs a title, a customer that there is, and the right to write it', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  // The customer number here is the branch and the account run together: TX13 and 10000100.
  const given = {
    TQ_LOC: 'TX13',
    PROJECT_TITLE: 'Belts',
    CUSTOMER_NUMBER: 'TX1310000100',
    PROJECT_TYPE_CD: 'B',
  };
  const create = (other: object) => ask('ProjectTrackingCommon.CreateProject', { ...given, ...other });
  expect(await create({ PROJECT_TITLE: '' })).toMatchObject({ errors: { reason: 'The title is missing.' } });
  expect(await create({ CUSTOMER_NUMBER: 'TX1399999900' })).toHaveProperty('errors');
  expect(await create({})).not.toHaveProperty('errors');
  await signIn('LOOK');
  expect(await create({})).toMatchObject({ errors: { reason_code: 90002 } });
  const { rows } = await ask('ProjectTrackingCommon.ProjectList', { TQ_LOC: 'TX13' });
  // Four attempts were made and one was accepted, so the refused ones must have stored nothing.
  expect(rows.filter(({ PROJECT_TITLE }: Row) => PROJECT_TITLE === 'Belts')).toHaveLength(1);
});

test('an order that was just placed belongs to no opportunity before somebody links it', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const customerInfo = { tqLoc: 'TX13', customerNo: '10000100' };
  const itemList = [{ itemNo: '00106735', quantity: 4 }];
  const { orderCtlNo } = await ask('TorvekMobileShoppingCart.AddItems', {
    customerInfo,
    orderInfo: {},
    itemList,
  });
  await ask('TorvekMobileShoppingCart.SaveAsOrder', { orderCtlNo, tqLoc: 'TX13' });
  const { rows } = await ask('ProjectTrackingCommon.ProjectsForOrder', {
    TQ_LOC: 'TX13',
    CUSTOMER_NUMBER: '10000100',
    ORDER_CTL_NO: orderCtlNo,
  });
  // The customer's two opportunities are both offered, neither marked as linked.
  expect(rows.map(({ LINKED }: Row) => LINKED)).toEqual(['N', 'N']);
});
