import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { noteOpened } from '../../foundation/testing/opened';
import { planLinks } from '../links';
import { CallPlanRollupList, SalesPlanRollupList } from './rollup-lists';

test.each([
  ['GRP', 'rollup', 'employeeId'],
  ['DIV', 'customers', 'id'],
] as const)('call plans of one person lead to that person’s below a %s', async (rollupType, link, name) => {
  fakeSession();
  const server = fakeServer(() => ({
    rows: [{ KEY: 'RG12', VALUE: 'GULF COAST', TOTAL_SALES_PLANS: 3 }],
    rows_count: 1,
  }));
  const opened = noteOpened(planLinks.callPlans[link]);
  const list = mount(CallPlanRollupList, { height: 600, key: 'DV05', rollupType });
  list.getStore()!.filterModel!.setAny({ EMPLOYEE_ID: '10001' });
  await expect.poll(() => server.sent.at(-1)?.fields).toMatchObject({ EMPLOYEE_ID: '10001' });
  // A tap while rows come may mean another one, and is left out.
  const tap = async () => {
    await page.getByText('Gulf Coast').click();
    return opened.at(-1);
  };
  await expect.poll(tap).toMatchObject({ [name]: '10001' });
});

test.each(['2026-03-10', '03/10/2026', '2026-03-10 00:00:00.000'])(
  'the next sales plan says when it is due: %s',
  async (NEXT_PLAN_DATE) => {
    fakeSession();
    const next = { NEXT_PLAN_NAME: 'Second Plant', NEXT_PLAN_DATE, NEXT_PLAN_PAST_DUE: 'N' };
    fakeServer(() => ({ rows: [{ KEY: 'RG12', VALUE: 'GULF COAST', ...next }], rows_count: 1 }));
    mount(SalesPlanRollupList, { height: 600, key: 'DV05', rollupType: 'DIV' });
    await expect.element(page.getByText('03/10/2026')).toBeVisible();
  },
);
