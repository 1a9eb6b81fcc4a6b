/*
 * Checks two ways in which open pages load their data again. After a save elsewhere, told through
 * changes, a failure has to be reported in words that say what failed. When people merely come
 * back to a page, a failure stays silent. Both tables open real pages on a fake server that works
 * at first and is then made to fail, and both count requests, so that a page that asks for nothing
 * can't pass.
 */
import { expect, test } from 'vitest';
import { ActivityCount } from './activities/count-card';
import { ActivityDetail } from './activities/detail/activity-detail';
import { Activity } from './activities/records/activity';
import { AlertPage } from './alerts/detail/alert-page';
import { NotebookText } from './components/notebooks/text-page';
import { CustomerNotebook } from './customers/notebook/customer-notebook';
import { changes, type Subject } from './data/changes';
import { ERROR_BAD_SESSION } from './data/request/error-codes';
import { fakeServer, fakeSession, recordedNotices } from './data/request/testing';
import type { Component } from './foundation/component';
import { leave } from './foundation/testing/leave';
import { mount } from './foundation/testing/mount';
import { LeadDetail } from './leads/detail/lead-detail';
import { ContentPageView } from './meetings/content/content-page';
import { MeetingPage } from './meetings/page/meeting-page';
import { ContentPage, Meeting } from './meetings/records/meeting';
import { LineDetail } from './orders/lines/line-detail';
import { Transaction } from './orders/lines/transaction';
import { TaskDetail } from './pipeline/tasks/task-detail';
import { ActivityDetail as PlannedActivity } from './plans/activity/detail-page';
import { LocalAccountDetail } from './savings/account/account-detail';
import { ItemDetail } from './savings/item/item-detail';
import { SupplierNotebooks } from './suppliers/detail/supplier-notebooks';
import { Supplier } from './suppliers/records/supplier';

const height = 600;
/**
 * One answer for every request: it carries the key fields of the different records together, so
 * each page finds its own.
 */
const row = { ID: 7, ACTIVITY_CTL_NO: '7', LEAD_ID: '7', TASK_ID: '7', VAS_CTL_NO: '7', TQ_LOC: 'TX13' };
/**
 * These openers are functions because a page may be mounted only inside a test, once the fakes are
 * in place; both tables use them.
 */
const openAccount = () => mount(LocalAccountDetail, { tqLoc: 'TX13', customerNo: '10000100', height });
const openTask = () => mount(TaskDetail, { projectNo: '7', taskId: '7', height });
const openLead = () => mount(LeadDetail, { leadId: '7', height });
const openActivity = () =>
  mount(ActivityDetail, { activity: Activity.read({ ACTIVITY_CTL_NO: '7' }), height });
const meeting = Meeting.read({ id: '7' });
const order = { tqLoc: 'TX13', orderTypeCd: 'AO', orderCtlNo: '7' };

// Each row pairs a subject with a page that has to listen for it; activities and savings have two
// such pages each.
test.each<[Subject, () => Component]>([
  ['activities', () => mount(ActivityCount, { tqLoc: 'TX13' })],
  ['activities', openActivity],
  ['alert rules', () => mount(AlertPage, { alertId: '7', height })],
  ['leads', openLead],
  ['savings', openAccount],
  ['savings', () => mount(ItemDetail, { tqLoc: 'TX13', vasCtlNo: '7', height })],
  ['tasks', openTask],
])(
  'what shows %s and fails to load again after a save says so, and not only that there was a problem',
  async (subject, open) => {
    fakeSession();
    const notices = recordedNotices();
    let isDown = false;
    const { sent } = fakeServer(() => (isDown ? new Response('', { status: 500 }) : row));
    open();
    // Lets the first requests finish, so that none of them is counted as the reload or meets the
    // failure.
    await new Promise((resolve) => setTimeout(resolve, 300));
    const before = sent.length;
    // The server has to be down before the change is told, since the pages may ask at once.
    isDown = true;
    changes.tell(subject);
    await expect.poll(() => sent.length).toBeGreaterThan(before);
    // Exactly one notice: a second, general one beside it would fail the comparison.
    await expect.poll(() => notices.shown).toEqual([expect.stringContaining('could not be loaded again')]);
  },
);

// The subject is only a name for the test here; coming back to the page is what sets off the
// reading, without any change being told.
test.each<[string, () => Component]>([
  ['a task', openTask],
  ['a lead', openLead],
  ['an activity', openActivity],
  ['an order', () => mount(LineDetail, { transaction: Transaction.from(order), lineNo: '1', height })],
  ['a customer’s savings', openAccount],
  ['a planned activity', () => mount(PlannedActivity, { activityCtlNo: '7', height })],
  [
    'notes about a customer',
    () =>
      mount(CustomerNotebook, { notebook: new NotebookText(), tqLoc: 'TX13', custNo: '10000100', height }),
  ],
  [
    'notes about a supplier',
    () => mount(SupplierNotebooks, { supplier: Supplier.read({ SUP_LOC_NO: '7' }), height }),
  ],
  ['a meeting', () => mount(MeetingPage, { meeting, height })],
  [
    'a page of a meeting',
    () => mount(ContentPageView, { meeting, contentPage: ContentPage.read({ id: '8' }), height }),
  ],
])('%s is read again when people come back to it, and a failure of that goes untold', async (_what, open) => {
  const { expiries } = fakeSession();
  const notices = recordedNotices();
  // While this is null the server answers with the row, so the page opens with data.
  let failure: object | null = null;
  const { sent } = fakeServer(() => failure ?? row);
  // First a server error, then a session that is no longer valid; the same page has to bear both,
  // one after the other.
  const page = open();
  // Whoever must sign in again hears of that once they ask for something themselves.
  for (const each of [new Response('', { status: 500 }), { errors: { reason_code: ERROR_BAD_SESSION } }]) {
    // In the first round nothing fails yet during this wait, so the opening load is over before
    // the failure is set.
    await new Promise((resolve) => setTimeout(resolve, 1100));
    failure = each;
    const back = await leave(page);
    // Counted after leaving and before coming back, so only what the return sets off can raise the
    // number.
    const before = sent.length;
    back();
    await expect.poll(() => sent.length).toBeGreaterThan(before);
    // That no notice comes can't be polled for, so the failed answer gets time to have an effect.
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
  // Checked once for both rounds: neither a notice nor an expired session may have been reported
  // in either.
  expect([...notices.shown, ...expiries]).toEqual([]);
});
