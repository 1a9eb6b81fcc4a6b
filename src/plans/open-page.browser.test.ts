import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../data/request/testing';
import { session, user } from '../data/session/current';
import { settle } from '../foundation/reactive';
import { show } from '../foundation/testing/mount';
import { planLinks } from './links';
import { createPage, planPage, rollupPage } from './open-page';

test.each([
  [{ PLAN_TYPE: 'C' }, 'callPlans'],
  [{}, 'salesPlans'],
])('a call plan is one also where its activity was opened without it: %j', async (plan, kind) => {
  fakeSession();
  fakeServer(() => ({ SALES_PLAN_ID: '7', CUSTOMER_NO: '10000100', TQ_LOC: 'TX13', ...plan }));
  const page = await planPage('salesPlans', { salesPlanId: '7' });
  expect(page?.getSubject()).toMatchObject({ kind, customerNo: '10000100' });
  page?.end();
});

test('for a customer whose call plan has no number, calls are planned also after a reload', async () => {
  fakeSession();
  const customer = { salesPlanId: '0', customerNo: '10000100', tqLoc: 'TX13' };
  const list = await planPage('callPlans', customer);
  expect(list?.getMaster()?.place).toBe('TX13');
  const page = await createPage('callPlans', customer);
  expect(page?.getRoute()).toBe(planLinks.callPlans.createActivity.hash(customer));
  expect(page?.getOriginal()).toMatchObject({ ACCT: '10000100', ACCT_TQ_LOC: 'TX13' });
  for (const each of [list, page]) each?.end();
});

test.each(['callPlans', 'salesPlans'] as const)(
  'whoever goes from a region to its branch sees the %s there',
  async (kind) => {
    const { sent } = fakeServer(() => ({ rows: [] }));
    fakeSession();
    const branch = { id: 'TX1', PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true };
    session.setUserFacade({
      sessionId: 'S',
      user: {
        accessControl: { USERID: 'ANN' },
        attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'REG', BRANCH_CODE: 'SOUTH' } },
        rolluptree: [{ ...branch, id: 'SOUTH', PERCEIVED_USER_ROLE: 'REG', items: [branch] }],
      },
    });
    const goTo = (place: string) => {
      user.currentRollup = user.fetchRollupNode(place);
      settle();
    };
    goTo('SOUTH');
    show(rollupPage(kind, {})).setHeight(400);
    const asked = () =>
      sent.flatMap(({ fields: { TQ_LOC, ROLLUP_TYPE } }) => (ROLLUP_TYPE ? `${TQ_LOC} ${ROLLUP_TYPE}` : []));
    await expect.poll(asked).toEqual(['SOUTH BRCH']);
    goTo('TX1');
    await expect.poll(asked).toEqual(['SOUTH BRCH', 'TX1 BRCH']);
  },
);
