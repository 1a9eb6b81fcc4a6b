/*
 * Checks who sees an activity, and how often, after somebody gives it to somebody else. The tests
 * go through a visitor's calls, as a client would: sign in as a sample user, create with
 * ActivityMaintenance, then read back by list, count or detail. The last test signs in a second
 * user on the same visitor, who has to find what the first one made.
 */
import { expect, test } from 'vitest';
import { visitor } from './testing.ts';

/**
 * Statuses 01 and 02 count as open, so an activity set to 03 drops out of whatever is filtered
 * with this.
 */
const open = { ACTIVITY_CLASSF_CD: ['12', '13'], STATUS_CD: ['01', '02'], CREATED_BY: '3' };

test('every assignee gets an activity, and whoever gives it to them lists it once', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const place = { ACCT_TQ_LOC: 'TX13', ...open };
  const count = async () => Number((await ask('Activity.ActivityCount', place)).TOTAL_ACTIVITIES);
  const before = await count();
  // At most five rows are asked for, yet total_rows has to tell all matches, not the length of the
  // page.
  expect((await ask('Activity.ActivityList', { ...place, limit: '5' })).total_rows).toBe(before);
  const made = await ask('Activity.ActivityMaintenance', {
    ACTIVITY_DESCRIPTION: 'Walk the line',
    ACCT_TQ_LOC: 'TX13',
    ACCT: '10000100',
    assignees: { create: [{ EMP_ID: '10004' }] },
  });
  const detail = await ask('Activity.ActivityDetail', { ACTIVITY_CTL_NO: made.activityCtlNo });
  expect(detail.CHILDREN).toMatchObject([{ EMP_ID: '10004', STATUS_CD: '01' }]);
  // The assignee now has a child activity beside the giver's own, but the giver's count rises by
  // one, not two.
  expect(await count()).toBe(before + 1);
  // With a control number the same operation changes the activity instead of making another.
  await ask('Activity.ActivityMaintenance', { ACTIVITY_CTL_NO: made.activityCtlNo, STATUS_CD: '03' });
  expect(await count()).toBe(before);
});

test('what a team has planned for a customer stands also at the customer’s branch', async () => {
  const { ask, signIn } = visitor();
  await signIn('OUTSIDE');
  const planned = { ACTIVITY_DESCRIPTION: 'Check the pumps', ACCT_TQ_LOC: 'OSV13', ACCT: '10010500' };
  await ask('Activity.ActivityMaintenance', planned);
  const { rows } = await ask('Activity.ActivityList', {
    ACCT_TQ_LOC: 'TX13',
    CUSTOMER_NO: '10010500',
    ...open,
  });
  expect(rows).toMatchObject([planned]);
});

test.each([
  ['region', 'REGION', { ACCT_TQ_LOC: 'RG13' }],
  ['team, for a customer', 'OUTSIDE', { ACCT_TQ_LOC: 'OSV13', TEAM_ID: 'OSV13', ACCT: '10010500' }],
])('whoever is given an activity by their %s, finds it at their branch', async (_giver, user, about) => {
  const { ask, signIn } = visitor();
  await signIn(user);
  const ACTIVITY_DESCRIPTION = 'Call the mills';
  const assignees = { create: [{ EMP_ID: '10001' }] };
  await ask('Activity.ActivityMaintenance', { ACTIVITY_DESCRIPTION, ...about, assignees });
  await signIn('SALES');
  const { rows } = await ask('Activity.ActivityList', { ACCT_TQ_LOC: 'TX13', ...open });
  expect(rows).toContainEqual(expect.objectContaining({ ACTIVITY_DESCRIPTION }));
});
