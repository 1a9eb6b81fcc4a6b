/*
 * Checks which page, if any, an address of plans leads to, and what that page then knows of its
 * subject. The tests run with a faked session and, where a plan must be loaded, a faked server
 * whose reply stands for the plan. Pages are created directly, without the router, so each test
 * ends those it has created.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { session, user } from '../data/session/current';
import { temporary } from '../device/temporary';
import { planLinks } from './links';
import { createPage, overviewPage, planPage, rollupPage } from './open-page';

// Both cases open the address as a sales plan. The first reply says PLAN_TYPE C, and the subject
// must then be a call plan; without that field the kind from the address stays.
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

test('nobody plans something for a customer of whom the server says nothing', async () => {
  fakeSession();
  const { shown } = recordedNotices();
  // The reply succeeds but names no customer. The result is undefined, from loading the subject,
  // and not the null that createPage gives for an address with neither number nor customer.
  fakeServer(() => ({ success: true }));
  expect(await createPage('salesPlans', { salesPlanId: '7' })).toBe(undefined);
  expect(shown).toHaveLength(1);
});

test('for a customer whose call plan has no number, calls are planned also after a reload', async () => {
  fakeSession();
  // The number 0 counts as none, so the subject is made from the address alone and no server has
  // to be faked.
  const customer = { salesPlanId: '0', customerNo: '10000100', tqLoc: 'TX13' };
  const list = await planPage('callPlans', customer);
  expect(list?.getMaster()?.place).toBe('TX13');
  const page = await createPage('callPlans', customer);
  // The route holds the customer and the location as well as the number. That is what lets a
  // reload, which has nothing but the address, find the customer again.
  expect(page?.getRoute()).toBe(planLinks.callPlans.createActivity.hash(customer));
  expect(page?.getOriginal()).toMatchObject({ ACCT: '10000100', ACCT_TQ_LOC: 'TX13' });
  for (const each of [list, page]) each?.end();
});

test('beside the calls at a customer stands no form for another branch’s customer of the same number', async () => {
  fakeSession();
  // Both subjects have the same number and customer and differ in the location alone, so only the
  // location can make the list refuse the second form.
  const at = (tqLoc: string) => ({ salesPlanId: '0', customerNo: '10000100', tqLoc });
  const list = (await planPage('callPlans', at('TX13')))!;
  const forms = [await createPage('callPlans', at('TX13')), await createPage('callPlans', at('GA10'))];
  expect(forms.map((form) => list.takes(form!))).toEqual([true, false]);
  for (const each of [list, ...forms]) each?.end();
});

// DIV and TEAM have the same two levels below them. BRCH is not in the table of levels, so both
// kinds of plan offer nothing.
test.each([
  ['DIV', ['Branch', 'Rep']],
  ['TEAM', ['Branch', 'Rep']],
  ['BRCH', []],
])('the plans of a location of level %s are put together by %j', (type, offered) => {
  fakeSession();
  for (const kind of ['callPlans', 'salesPlans'] as const) {
    const list = rollupPage(kind, { type, key: 'TX13' });
    expect(list.offered.map(({ text }) => text)).toEqual(offered);
    list.end();
  }
});

test('the plans of a region are still there after an order at one of its branches', () => {
  fakeSession();
  const at = (id: string, PERCEIVED_USER_ROLE: string) => ({
    id,
    PERCEIVED_USER_ROLE,
    hasRollupAccess: true,
  });
  // Two regions and a branch: the change from RG12 to RG13 must be followed, the change to TX13
  // must not.
  const rolluptree = [at('RG12', 'REG'), at('RG13', 'REG'), at('TX13', 'BRCH')];
  session.setUserFacade({ sessionId: 'S', user: { accessControl: { USERID: 'ANN' }, rolluptree } });
  // Takes the session back out after the test, or later tests would run with this user.
  temporary(() => session.setUserFacade(null));
  user.currentRollup = user.fetchRollupNode('RG12');
  const list = rollupPage('callPlans', {});
  // Key and type are read after each change, because they are bound to the current location and
  // not fixed when the page is created. A region, REG, counts as DIV here.
  const shown = ['RG13', 'TX13'].map((id) => {
    user.currentRollup = user.fetchRollupNode(id);
    return [list.getKey(), list.getRollupType()];
  });
  expect(shown).toEqual([
    ['RG13', 'DIV'],
    ['RG13', 'DIV'],
  ]);
  list.end();
  // Nothing lies below the branch, as whoever reloads the page there read.
  expect(overviewPage('callPlans', {})).toContain('callPlans/customers/TX13');
  // For a branch the overview is an address to go to instead of a page: the customers' page for
  // call plans, the rollup by CUST for sales plans.
  expect(overviewPage('salesPlans', {})).toContain('salesPlans/rollup/CUST/TX13');
});
