/*
 * Runs the activity forms, the meeting page and the meeting list in a real browser against a faked
 * server and session. A test first settles what the server answers and who is signed in, then
 * mounts a component, acts through accessible roles as a user would, and reads the fields, the
 * requests or the record in the form. Requests and changes of the record may follow an action
 * later, so many checks poll instead of reading at once.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pages, setPages } from '../../components/pages';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { giveUpWaiting } from '../../data/request/view-mask';
import { session } from '../../data/session/current';
import { Store } from '../../data/store';
import type { DeviceCalendar } from '../../device/abilities';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { mount } from '../../foundation/testing/mount';
import { Activity } from '../records/activity';
import { Meeting } from '../records/meeting';
import { ActivityForm, IntegratedActivityForm } from './activity-form';
import { MeetingPage } from './meeting-page';
import { MeetingList } from './sections';

test('whoever is above a branch finds its customers as the branch does', async () => {
  const { sent } = fakeServer(() => ({ rows: [] }));
  fakeSession();
  // The user's own role is REG while the branch beneath has BRCH, so the search must take its role
  // from the place and not from the user.
  const branch = { id: 'TX13', PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true };
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'REG', REGION_CODE: 'RG13' } },
      rolluptree: [{ id: 'RG13', PERCEIVED_USER_ROLE: 'REG', hasRollupAccess: true, items: [branch] }],
    },
  });
  mount(ActivityForm, { original: new Activity({ ACCT_TQ_LOC: 'TX13' }) });
  await page.getByRole('combobox', { name: 'Customer' }).fill('Blue');
  await expect.poll(() => sent.at(-1)?.fields).toMatchObject({ tqLoc: 'TX13', SEARCH_ROLE: 'BRCH' });
});

test('whoever hands on what a former colleague was to do reads whose it was', async () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const original = Activity.read({
    ACTIVITY_CTL_NO: '7',
    ASSIGNED_EMP_ID: '10003',
    ASSIGNED_NAME: 'CAROL DIAZ',
  });
  mount(IntegratedActivityForm, { original });
  const assigned = page.getByRole('combobox', { name: 'Assigned To' });
  await expect.element(assigned).toHaveValue('Carol Diaz');
  // The server has no rows, so nobody can be chosen for this text; leaving the field then has to
  // bring back the name that came with the activity.
  await assigned.fill('nobody');
  await userEvent.tab();
  await expect.element(assigned).toHaveValue('Carol Diaz');
});

test('whoever types on after the products writes a comment, and takes no product away', async () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const PRODUCT_GROUPS = [{ EXT_PROD_TYPE: 'BRG', DESCRIPTION: 'BEARINGS' }];
  const form = mount(ActivityForm, { original: Activity.read({ PRODUCT_GROUPS, COMMENTS: [{}] }) });
  const remove = page.getByRole('button', { name: 'REMOVE' });
  await expect.element(remove).toBeVisible();
  // Focus starts on the button itself, so that one Tab shows what comes next: the comment, not
  // REMOVE, where typing a space could press the button and take the product away.
  page.getByRole('button', { name: 'Products' }).element().focus();
  await userEvent.tab();
  await userEvent.keyboard('Ask for prices');
  await expect.element(page.getByRole('textbox', { name: 'Comments' })).toHaveValue('Ask for prices');
  expect(form.getValue().PRODUCT_GROUPS.count).toBe(1);
  await userEvent.tab({ shift: true });
  await expect.element(remove).toHaveFocus();
});

test('managers who have tapped the wrong customer find the right one at another branch', async () => {
  // Name and number are the same at both branches: the location alone tells the two options apart.
  const mills = ['TX13', 'TX14'].map((TQ_LOC) => ({ CUSTOMER_NAME: 'MILL', CUSTOMER_NO: '5', TQ_LOC }));
  const { sent } = fakeServer(() => ({ rows: mills }));
  fakeSession();
  const node = (id: string, PERCEIVED_USER_ROLE: string, items: object[] = []) => ({
    id,
    PERCEIVED_USER_ROLE,
    hasRollupAccess: true,
    items,
  });
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'REG', REGION_TQ_LOC: 'RG13' } },
      rolluptree: [node('RG13', 'REG', [node('TX13', 'BRCH'), node('TX14', 'BRCH')])],
    },
  });
  const form = mount(ActivityForm, { original: new Activity({ ACCT_TQ_LOC: 'RG13' }) });
  // Choosing the mill at TX13 moves the activity from RG13 to TX13, yet the second search must
  // still go to RG13, which is above both branches.
  for (const [text, tqLoc] of [
    ['Mil', 'TX13'],
    ['Mill', 'TX14'],
  ] as const) {
    await page.getByRole('combobox', { name: 'Customer' }).fill(text);
    // The query is compared as well, so that the request of the round before can't pass for this
    // one.
    await expect.poll(() => sent.at(-1)?.fields).toMatchObject({ query: text, tqLoc: 'RG13' });
    await page.getByRole('option', { name: tqLoc }).click();
    await expect.poll(() => form.getValue().ACCT_TQ_LOC).toBe(tqLoc);
  }
  // Whom somebody looks for at a branch is searched there.
  form.getValue().ACCT_TQ_LOC = 'TX13';
  // The chosen customer is at TX14 by now, so setting the location to TX13 drops that customer and
  // moves the search there.
  await page.getByRole('combobox', { name: 'Customer' }).fill('Mi');
  await expect.poll(() => sent.at(-1)?.fields).toMatchObject({ query: 'Mi', tqLoc: 'TX13' });
});

test('an activity names its location also where that is a colleague’s', async () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  mount(ActivityForm, { original: Activity.read({ ACTIVITY_CTL_NO: '7', ACCT_TQ_LOC: 'LA07' }) });
  await expect.element(page.getByRole('combobox', { name: 'TQ Location' })).toHaveValue('LA07');
});

test('the customer of a team’s activity isn’t named by the team, and others find another one where they are', async () => {
  const { sent } = fakeServer(() => ({
    rows: [{ CUSTOMER_NAME: 'BLUE MILL', CUSTOMER_NO: '5', TQ_LOC: 'TX13' }],
  }));
  fakeSession();
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX13' } },
      rolluptree: [{ id: 'TX13', PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true }],
    },
  });
  // The team's id equals the location, which is how the form knows that a team looks after the
  // activity.
  const team = { ACCT_TQ_LOC: 'OSV13', TEAM_ID: 'OSV13' };
  const original = Activity.read({ ACTIVITY_CTL_NO: '7', ...team, ACCT: '88', CUSTOMER_NAME: 'RIDGE MILL' });
  const form = mount(ActivityForm, { original });
  const customer = page.getByRole('combobox', { name: 'Customer' });
  await expect.element(customer).toHaveValue('Ridge Mill - 88');
  await customer.fill('Blue');
  await page.getByRole('option', { name: 'Blue Mill' }).click();
  expect(sent.at(-1)!.fields.tqLoc).toBe('TX13');
  // The account changes but location and team stay; without a team the location would have become
  // TX13.
  expect(form.getValue()).toMatchObject({ ACCT: '5', ...team });
});

test('a meeting that was arranged elsewhere is shown at its own minutes', async () => {
  // A start at 10:15 and a length of 15 minutes fit neither the half-hour steps nor the least
  // length that new meetings have.
  const meeting = Meeting.read({ FRM_TIME: '2025-03-12 10:15:00.000', TO_TIME: '2025-03-12 10:30:00.000' });
  mount(MeetingPage, { meeting, readOnly: true });
  await expect.element(page.getByRole('combobox', { name: 'From' })).toHaveValue('10:15 AM');
  await expect.element(page.getByRole('combobox', { name: 'To' })).toHaveValue('10:30 AM');
});

test('no meeting opens for whoever has gone back while the calendars of the device were awaited', async () => {
  const device = simulatedDevice();
  const calendars = await device.calendar!.list();
  // Each call of list puts its own resolve here, so the test decides when the calendars arrive.
  let answer = (_calendars: readonly DeviceCalendar[]) => {};
  const list = () => new Promise<readonly DeviceCalendar[]>((resolve) => (answer = resolve));
  // The prototype keeps the rest of the simulated device; just its calendar is replaced.
  onTestFinished(useDevice(Object.create(device, { calendar: { value: { list } } })));
  const addItemToTab = vi.fn<typeof pages.addItemToTab>(async (opened) => (await opened)!.end());
  onTestFinished(setPages({ ...pages, addItemToTab }));
  const notices = recordedNotices();
  mount(MeetingList, { store: new Store({ model: Meeting }) });
  const tap = () => userEvent.click(page.getByRole('button', { name: 'Schedule Meeting' }));
  await tap();
  // The order counts: the mask is read before giveUpWaiting ends the wait.
  expect([notices.isMasked, giveUpWaiting()]).toEqual([true, true]);
  answer(calendars);
  // That nothing happens can't be polled for, so late work gets 50 milliseconds to show itself.
  await new Promise((later) => setTimeout(later, 50));
  expect(addItemToTab).not.toHaveBeenCalled();
  await tap();
  // The second tap has asked for the list anew, and this answers the new promise; the first is
  // settled already.
  answer(calendars);
  await expect.poll(() => addItemToTab.mock.calls.length).toBe(1);
});
