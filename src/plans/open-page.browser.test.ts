import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../data/request/testing';
import { planPage } from './open-page';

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
