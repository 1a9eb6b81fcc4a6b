/*
 * Mounts the lists that sum up plans by location, and the field that chooses a representative,
 * against a fake server. The tests check where a tap on a row leads once a person has been chosen,
 * how a due date is shown whatever its notation, and that an emptied field offers everyone again.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { noteOpened } from '../../foundation/testing/opened';
import { planLinks } from '../links';
import { CallPlanRep } from './call-plan-rep';
import { CallPlanRollupList, SalesPlanRollupList } from './rollup-lists';

// The same person travels under two names: below a GRP the tap opens a further rollup, which calls
// them `employeeId`, below a DIV the customers, where they are `id`.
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
  // Rows that came before this request were for everybody; the tap has to wait for those of the
  // chosen person.
  await expect.poll(() => server.sent.at(-1)?.fields).toMatchObject({ EMPLOYEE_ID: '10001' });
  // A tap while rows come may mean another one, and is left out.
  const tap = async () => {
    await page.getByText('Gulf Coast').click();
    return opened.at(-1);
  };
  // Polling `tap` clicks again and again until a link with the person has been noted.
  await expect.poll(tap).toMatchObject({ [name]: '10001' });
});

// One day in three notations, the second being the one in which it has to appear.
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

test('whoever takes a chosen representative away is offered all of them', async () => {
  fakeServer(() => ({ rows: [{ KEY: '10002', VALUE: 'PAUL MITCHELL' }], rows_count: 1 }));
  const accessControl = { SP_SALES_PLAN_INQ: 'Y' };
  const rolluptree = [{ id: 'DV05', tq_loc: 'DV05', hasRollupAccess: true }];
  session.setUserFacade({ sessionId: 'S', user: { accessControl, rolluptree, currentRollup: 'DV05' } });
  onTestFinished(() => void session.setUserFacade(null));
  // Starts with a value, so opening the list isn't enough for the field to ask for everyone: it
  // does so only while it is open and empty, which is the case after Clear.
  mount(CallPlanRep, { label: 'Assigned To', value: '10001' });
  await page.getByRole('button', { name: 'Open the list' }).click();
  await page.getByRole('button', { name: 'Clear' }).click();
  await expect.element(page.getByRole('option', { name: 'Paul Mitchell' })).toBeVisible();
});
