/*
 * Mounts both lists of activities in a browser against a fake server and checks what they ask for
 * and show. The first two tests go through the page that creates an activity: `planner` catches it
 * on its way to the tabs, so that its form can be filled by code and saved with a real click. What
 * the list sends, or the rows that the server has gathered, then tell the outcome. The last test
 * is about layout only.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { pages, setPages } from '../../components/pages';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { mount, show } from '../../foundation/testing/mount';
import type { CreateActivity } from '../activity/edit-pages';
import { STATUS, TYPE } from '../records/activity';
import { PlanActivities } from '../records/stores';
import { ActivityList, EmployeeActivityList } from './activity-lists';

/**
 * With a location given, `place` isn't empty, which the footer with Create New asks for besides
 * the right to write.
 */
const subject = { kind: 'callPlans', salesPlanId: '7', customerNo: '10000100', tqLoc: 'TX13' } as const;

/** Whoever may write plans; answers the page that was opened last. */
function planner() {
  fakeSession();
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: { USERID: 'ANN', SP_SALES_PLAN_UPD: 'Y' } },
  });
  temporary(() => session.setUserFacade(null));
  let made: CreateActivity | undefined;
  const addItemToTab: typeof pages.addItemToTab = async (opened) =>
    void (made = show((await opened)!) as CreateActivity);
  temporary(setPages({ ...pages, addItemToTab }));
  // A function and not the page itself: nothing has been opened yet when `planner` returns, and a
  // later page takes the place of the one before.
  return () => made;
}

// The last column is the status that the list asks for in the end. A visit leaves it at open; a
// note is closed from the start, so the status is no longer sent, even when the answer was lost.
test.each([
  ['note', TYPE.note, null, undefined],
  ['note whose answer is lost', TYPE.note, new Error('lost'), undefined],
  ['visit', TYPE.onSiteVisit, null, STATUS.open],
])(
  'whoever has planned or noted something finds it in the list: a %s',
  async (_what, type, answer, asked) => {
    const made = planner();
    recordedNotices();
    // A `null` from the table falls through `??` to success, an Error is handed back as it is.
    const server = fakeServer(({ name }) =>
      name === 'SalesPlan.CreateActivity' ? (answer ?? { success: true }) : { rows: [], total_rows: 0 },
    );
    const list = mount(ActivityList, { subject, height: 400 });
    const lists = () => server.sent.filter(({ name }) => name === 'SalesPlan.ActivitiesList');
    await expect.poll(() => lists().at(-1)?.fields.STATUS_CD).toBe(STATUS.open);
    // Neither a note nor a visit would pass a filter for events, so the list has to drop it to
    // show what was created.
    list.getStore()!.filterModel!.setAny({ ACTV_TYPE_CD: TYPE.event });
    await expect.poll(() => lists().at(-1)?.fields.ACTV_TYPE_CD).toBe(TYPE.event);

    await page.getByRole('button', { name: 'Create New' }).click();
    await expect.poll(() => made()?.getForm()).toBeTruthy();
    const activity = made()!.getForm()!.getValue();
    made()!.getSelType()!.setValue(type);
    activity.ACTIVITY_DESCRIPTION = 'Walk the line';
    activity.COMMENTS.rows[0]!.DESCRIPTION = 'All is well';
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => lists().at(-1)!.fields.ACTV_TYPE_CD).toBeUndefined();
    await expect.poll(() => lists().at(-1)!.fields.STATUS_CD).toBe(asked);
  },
);

test('whoever notes the same again, once they have found the one without an answer in the list, has both', async () => {
  const made = planner();
  const { shown } = recordedNotices({ confirm: true });
  const rows: object[] = [];
  let isBroken = true;
  fakeServer(({ name, fields }) => {
    // As soon as a note is stored, loading the list fails too while `isBroken` holds, so the list
    // can't show the note until the server has recovered.
    if (name !== 'SalesPlan.CreateActivity') return isBroken && rows.length ? new Error('lost') : { rows };
    // Stored before the answer is lost. The number is worked out before the push, so the notes get
    // 1 and 2.
    rows.push({ ...fields, COMMENT: fields.comment, ACTIVITY_CTL_NO: `${rows.length + 1}` });
    return isBroken ? new Error('lost') : rows.at(-1)!;
  });
  const list = mount(ActivityList, { subject, height: 400 });
  for (const told of ['No Answer', 'Success']) {
    const before = made();
    await page.getByRole('button', { name: 'Create New' }).click();
    // Until the new page is opened `made()` still returns that of the round before, and the second
    // round would fill in the old form.
    await expect.poll(() => made() !== before && made()!.getForm()).toBeTruthy();
    const note = made()!.getForm()!.getValue();
    note.set({ ACTIVITY_DESCRIPTION: 'Left message', ACTV_TYPE_CD: TYPE.note, STATUS_CD: STATUS.closed });
    note.COMMENTS.rows[0]!.DESCRIPTION = 'Mailbox';
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => shown.join()).toContain(told);
    made()!.end();
    isBroken = false;
    // Puts the first note among the rows that the list hands to the next page as `known`.
    await list.getStore()!.load();
  }
  expect(rows).toHaveLength(2);
});

test('the long report of a visit leaves room for what else is planned', async () => {
  fakeSession();
  // Each report has 1,640 characters: shown in full, the first would push the second row out of a
  // list 400 high.
  const rows = ['Walk the line', 'Meet the buyer'].map((ACTIVITY_DESCRIPTION, index) => ({
    ACTIVITY_CTL_NO: `${index}`,
    ACTIVITY_DESCRIPTION,
    COMMENT: 'Two bearings of the second line run hot. '.repeat(40),
  }));
  fakeServer(() => ({ rows, total_rows: 2 }));
  mount(EmployeeActivityList, { store: new PlanActivities(), height: 400 });
  await expect.element(page.getByText('Meet the buyer')).toBeInViewport();
});
