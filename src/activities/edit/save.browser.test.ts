/*
 * Checks what saving an activity does when answers get lost or colleagues change it meanwhile. The
 * faked servers often carry a request out and then answer with an error, so that the form and the
 * server disagree about what is there; saving again must find out what arrived instead of sending
 * it twice or dropping it. ActivityDetail tells what the server holds, and ActivityMaintenance
 * changes it. Most tests save a mounted form, change what the server or the user does, save again,
 * and then compare the requests, the notices and the server's own lists.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { GivenUp } from '../../components/submit';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { mount } from '../../foundation/testing/mount';
import { Activity } from '../records/activity';
import { Meeting } from '../records/meeting';
import { ActivityForm, IntegratedActivityForm } from './activity-form';
import { saveActivity } from './save';

test('a meeting whose answer got lost is there once, and its activity is saved', async () => {
  useDevice(simulatedDevice());
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  const MEETINGS: object[] = [];
  let isReached = false;
  const meetings = 'Activity.ActivityMeetingRequestMaintenance';
  const server = fakeServer(({ name, fields }) => {
    // While this fails as well, saving can't find out whether the meeting has arrived.
    if (name === 'Activity.ActivityDetail')
      return isReached ? { ACTIVITY_CTL_NO: '7', MEETINGS } : new Error('network');
    if (name !== meetings) return { success: true, rows: [] };
    // The meeting is kept before the error goes out: the server has done its work and just the
    // answer is lost.
    MEETINGS.push({ MEETING_ID: fields.MEETING_ID, SUBJECT: fields.SUBJECT });
    return new Error('network');
  });
  const original = Activity.read({ ACTIVITY_CTL_NO: '7', ACTIVITY_DESCRIPTION: 'Visit' });
  const form = mount(ActivityForm, { original });
  form.getValue().MEETINGS.add(new Meeting({ SUBJECT: 'Pumps', isPlanned: true }));
  expect(await saveActivity(form)).toBe(false);
  expect(notices.shown).toEqual([expect.stringContaining('No Answer: ')]);
  // The form must still count as changed, or the planned meeting could be left behind with the
  // page.
  expect(form.isChanged).toBe(true);
  isReached = true;
  expect(await saveActivity(form)).toBe(true);
  expect(form.isChanged).toBe(false);
  // Two saves, yet one request for the meeting: the second save found it in the detail. No further
  // notice was shown either.
  expect([server.names().filter((name) => name === meetings).length, notices.shown.length]).toEqual([1, 1]);
});

test('a colleague whose assignment was not answered gets one activity, also after an earlier one, and whoever was added since gets one, too', async () => {
  fakeSession();
  recordedNotices({ confirm: true });
  // This colleague has a finished activity already, so finding the employee among the children
  // doesn't prove that the new assignment arrived.
  const done = { EMP_ID: '10002', ACTIVITY_CTL_NO: '8', STATUS_CD: '03' };
  const CHILDREN: object[] = [done];
  let isLost = true;
  fakeServer(({ name, fields }) => {
    if (name === 'Activity.ActivityDetail') return { ACTIVITY_CTL_NO: '7', CHILDREN };
    if (name !== 'Activity.ActivityMaintenance') return { success: true, rows: [] };
    // The assignment is kept even when its answer is lost.
    CHILDREN.push(...JSON.parse(fields.assignees!).create);
    return isLost ? new Error('network') : { success: true, activityCtlNo: '7' };
  });
  const original = Activity.read({ ACTIVITY_CTL_NO: '7', CHILDREN });
  const form = mount(ActivityForm, { original });
  const assign = (EMP_ID: string) => form.getValue().CHILDREN.add({ EMP_ID });
  assign('10002');
  expect(await saveActivity(form)).toBe(false);
  isLost = false;
  const doneSince = { ...done, ACTIVITY_CTL_NO: '9' };
  // The assignment that arrived is finished before the second save. It must still be recognized as
  // the one that was asked for, and not be made again because it is closed.
  CHILDREN[1] = doneSince;
  expect(await saveActivity(form)).toBe(true);
  assign('10003');
  expect(await saveActivity(form)).toBe(true);
  // One entry for each assignment: the old one, the one whose answer was lost, and the one added
  // after that.
  expect(CHILDREN).toEqual([done, doneSince, { EMP_ID: '10003' }]);
});

test('a colleague whom a slow server may be about to assign isn’t assigned again unasked', async () => {
  fakeSession();
  const notices = recordedNotices({ confirm: false });
  // Only the date is faked; timers run on, so waiting inside the save isn't held up.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const server = fakeServer(({ name }) => {
    if (name !== 'Activity.ActivityMaintenance') return { ACTIVITY_CTL_NO: '7', rows: [] };
    // The clock moves on by 30 seconds during the request, which makes the server look slow rather
    // than out of reach.
    vi.setSystemTime(Date.now() + 30_000);
    return new Error('network');
  });
  const original = Activity.read({ ACTIVITY_CTL_NO: '7', ACTIVITY_DESCRIPTION: 'Visit' });
  const form = mount(ActivityForm, { original });
  form.getValue().CHILDREN.add({ EMP_ID: '10002' });
  for (let taps = 0; taps < 2; taps++) expect(await saveActivity(form)).toBe(false);
  // Two taps, one request: the second needs a yes to the question, and the answers here are no.
  expect(server.names().filter((name) => name === 'Activity.ActivityMaintenance')).toHaveLength(1);
  expect(notices.shown.at(-1)).toContain('Send Again?');
});

test('a colleague and a comment that are taken back after a lost answer are gone at the server, too', async () => {
  fakeSession();
  recordedNotices({ confirm: true });
  // What the server holds and tells in its detail; the first maintenance request changes it.
  const held = { ACTIVITY_CTL_NO: '7', CHILDREN: [] as object[], COMMENTS: [] as object[] };
  const bodies: Record<string, string>[] = [];
  fakeServer(({ name, fields }) => {
    if (name === 'Activity.ActivityDetail') return held;
    if (name !== 'Activity.ActivityMaintenance') return { success: true, rows: [] };
    bodies.push(fields);
    if (bodies.length > 1) return { success: true, activityCtlNo: '7' };
    // The first request is carried out, child and comment alike, before its answer is lost.
    held.CHILDREN = [{ EMP_ID: '10002', ACTIVITY_CTL_NO: '8' }];
    held.COMMENTS = [{ DESCRIPTION: fields.comment }];
    return new Error('lost');
  });
  const original = Activity.read({ ACTIVITY_CTL_NO: '7', ACTIVITY_DESCRIPTION: 'Visit' });
  const form = mount(ActivityForm, { original });
  const { CHILDREN, COMMENTS } = form.getValue();
  CHILDREN.add({ EMP_ID: '10002' });
  COMMENTS.add({});
  COMMENTS.rows[0]!.DESCRIPTION = 'Bring the belts';
  expect(await saveActivity(form)).toBe(false);
  // The form now looks as it did when it was opened, though the server has both the colleague and
  // the comment.
  CHILDREN.remove(CHILDREN.rows);
  COMMENTS.rows[0]!.DESCRIPTION = '';
  expect(await saveActivity(form)).toBe(true);
  // The empty comment has to be sent as such, since leaving it out wouldn't take back what the
  // server has.
  expect(bodies[1]).toMatchObject({ comment: '' });
  const { create, remove } = JSON.parse(bodies[1]!.assignees!);
  // Number 8 was given by the server and never came in an answer to the save, so it must have been
  // read from the detail. Nothing is created anew.
  expect([create, remove]).toEqual([undefined, [expect.objectContaining({ ACTIVITY_CTL_NO: '8' })]]);
});

test('a colleague who is taken off again is assigned nothing, also where the line was broken at first', async () => {
  fakeSession();
  recordedNotices({ confirm: true });
  const CHILDREN: object[] = [];
  let isBroken = true;
  fakeServer(({ name, fields }) => {
    // Assignments are kept here before the broken line is looked at, and nothing takes them out
    // again. The empty list at the end therefore proves that neither save sent one.
    if (name === 'Activity.ActivityMaintenance')
      CHILDREN.push(...(JSON.parse(fields.assignees!).create ?? []));
    if (isBroken) return new Error('network');
    return name === 'Activity.ActivityDetail'
      ? { ACTIVITY_CTL_NO: '7', CHILDREN }
      : { success: true, rows: [] };
  });
  const form = mount(ActivityForm, { original: Activity.read({ ACTIVITY_CTL_NO: '7' }) });
  const assignees = form.getValue().CHILDREN;
  assignees.add({ EMP_ID: '10002' });
  // Whether the first save returns false or throws doesn't matter here, just what it leaves
  // behind.
  await saveActivity(form).catch(() => {});
  assignees.remove(assignees.rows);
  isBroken = false;
  expect(await saveActivity(form)).toBe(true);
  expect(CHILDREN).toEqual([]);
});

// Each row makes a different kind of change, a field of the activity or a comment in its list, as
// both must lead to the same question.
test.each<[what: string, type: (activity: Activity) => unknown]>([
  ['another day', (activity) => (activity.DUE_DATE = new Date(2027, 0, 4))],
  ['a comment', ({ COMMENTS }) => (COMMENTS.add({}), (COMMENTS.rows[0]!.DESCRIPTION = 'Call Ida on Monday'))],
])(
  '%s for an activity that a colleague has closed meanwhile opens it again for whoever wants that',
  async (_, type) => {
    fakeSession();
    const notices = recordedNotices({ confirm: true });
    const known = { ACTIVITY_CTL_NO: '7', ACTIVITY_DESCRIPTION: 'Visit', STATUS_CD: '01' };
    const server = fakeServer(({ name }) =>
      name === 'Activity.ActivityDetail'
        ? { ...known, STATUS_CD: '03' }
        : { success: true, activityCtlNo: '7' },
    );
    const form = mount(ActivityForm, { original: Activity.read(known) });
    type(form.getValue());
    expect(await saveActivity(form)).toBe(true);
    expect(notices.shown).toEqual([expect.stringContaining('Activity Closed: ')]);
    const sent = server.sent.filter(({ name }) => name === 'Activity.ActivityMaintenance');
    // Sending the status that the form knows is what opens the activity again, and it goes out
    // once, after the yes.
    expect(sent.map(({ fields }) => fields.STATUS_CD)).toEqual(['01']);
  },
);

test('another day for what another system has closed meanwhile doesn’t open it again', async () => {
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  const known = { ACTIVITY_CTL_NO: '7', ACTV_CLASSF_CD: '13', STATUS_CD: '01' };
  const server = fakeServer(({ name }) =>
    name === 'Activity.ActivityDetail' ? { ...known, STATUS_CD: '03' } : { success: true },
  );
  const form = mount(IntegratedActivityForm, { original: Activity.read(known) });
  // Months count from zero, so 0 is January and the request carries 01 for it.
  form.getValue().DUE_DATE = new Date(2027, 0, 4);
  expect(await saveActivity(form)).toBe(true);
  const sent = server.sent.find(({ name }) => name === 'Activity.ActivityMaintenance')!;
  expect(sent.fields).toMatchObject({ DUE_DATE: '2027-01-04' });
  // Unlike for an activity that staff have planned, the status is left out and nobody is asked;
  // the new day is sent all the same.
  expect([sent.fields.STATUS_CD, notices.shown]).toEqual([undefined, []]);
});

test('a comment stays where the server has nothing to say of the activity: nothing is saved then', async () => {
  fakeSession();
  const notices = recordedNotices();
  // The answer is a success but holds nothing of the activity, so there is nothing to compare the
  // comment with.
  const server = fakeServer(() => ({ success: true, activityCtlNo: '7' }));
  const known = { ACTIVITY_CTL_NO: '7', COMMENTS: [{ DESCRIPTION: 'Call Ida' }] };
  const form = mount(ActivityForm, { original: Activity.read(known) });
  form.getValue().COMMENTS.rows[0]!.DESCRIPTION = 'Call Ida\nBring the belts';
  // Giving up is thrown and not returned as false, so callers have to expect both.
  await expect(saveActivity(form)).rejects.toBeInstanceOf(GivenUp);
  // The detail was asked for and nothing followed, so the longer comment can't have overwritten
  // anything.
  expect(server.sent.map(({ name, fields }) => [name, fields.comment])).toEqual([
    ['Activity.ActivityDetail', undefined],
  ]);
  expect(notices.shown).toEqual([expect.stringContaining('There was a problem')]);
});

test('a product group that was taken out without an answer and put back is there again', async () => {
  fakeSession();
  recordedNotices({ confirm: true });
  const group = { EXT_PROD_TYPE: 'BRG', DESCRIPTION: 'BEARINGS' };
  let PRODUCT_GROUPS = [group];
  let isLost = true;
  fakeServer(({ name, fields }) => {
    if (name === 'Activity.ActivityDetail') return { ACTIVITY_CTL_NO: '7', PRODUCT_GROUPS };
    if (name !== 'Activity.ActivityMaintenance') return { success: true, rows: [] };
    // This server takes what is created as its whole list: a request without any empties it.
    PRODUCT_GROUPS = JSON.parse(fields.prodGrps!).create ?? [];
    return isLost ? new Error('lost') : { success: true, activityCtlNo: '7' };
  });
  const original = Activity.read({ ACTIVITY_CTL_NO: '7', ACTIVITY_DESCRIPTION: 'Visit', PRODUCT_GROUPS });
  const form = mount(ActivityForm, { original });
  const groups = form.getValue().PRODUCT_GROUPS;
  groups.remove(groups.rows);
  // The array is filled in order, so the server's groups are read after the save has ended: they
  // are gone although the save reports false.
  expect([await saveActivity(form), PRODUCT_GROUPS]).toEqual([false, []]);
  // With the removed record back, the form holds what it was opened with. Comparing with that
  // state alone would find nothing to send, while the server has lost the group.
  groups.add(groups.changes.removed);
  isLost = false;
  expect([await saveActivity(form), PRODUCT_GROUPS]).toEqual([true, [group]]);
});

const assigned = (EMP_ID: string) => ({ CHILDREN: [{ ACTIVITY_CTL_NO: '8', EMP_ID }] });

// Each row gives what the server's activity has besides the same description, and whether saving
// may take it for the new one. The new activity has no number yet, so the search can go just by
// what it says, whom it is for and whether it is open.
test.each([
  ['is taken for it while it is open', assigned('10002'), true],
  ['is taken for it where it is what the assignee got', { ASSIGNED_EMP_ID: '10002' }, true],
  ['isn’t taken for it once it is done', { ...assigned('10002'), STATUS_CD: '03' }, false],
  ['isn’t taken for it where it is somebody else’s', assigned('10003'), false],
])('after a lost answer an activity that says the same %s', async (_, there, isIt) => {
  fakeSession();
  const notices = recordedNotices();
  const known = { ACTIVITY_CTL_NO: '7', ACTIVITY_DESCRIPTION: 'Call', ...there };
  fakeServer(({ name }) => {
    if (name === 'Activity.ActivityMaintenance') return new Error('network');
    // Other requests find the activity in a list; the detail then gives it in full.
    return name === 'Activity.ActivityDetail' ? known : { rows: [known] };
  });
  const form = mount(ActivityForm, { original: new Activity({ ACTIVITY_DESCRIPTION: 'Call' }) });
  form.getValue().CHILDREN.add({ EMP_ID: '10002' });
  // Taken for saved means true without a notice; otherwise the save is false and one notice tells
  // of it.
  expect([await saveActivity(form), notices.shown.length]).toEqual([isIt, isIt ? 0 : 1]);
});

test('the second of two activities that say the same isn’t taken for saved where its answer was lost', async () => {
  fakeSession();
  const notices = recordedNotices();
  const made: object[] = [];
  fakeServer(({ name }) => {
    if (name === 'Activity.ActivityDetail') return made.at(-1)!;
    if (name !== 'Activity.ActivityMaintenance') return { rows: made };
    // The second request is lost without making anything, so the list still holds just the first
    // activity, which says the same.
    if (made.length) return new Error('network');
    made.push({ ACTIVITY_CTL_NO: 7, ACTIVITY_DESCRIPTION: 'Call', STATUS_CD: '01' });
    return { success: true, activityCtlNo: 7 };
  });
  const save = () =>
    saveActivity(mount(ActivityForm, { original: new Activity({ ACTIVITY_DESCRIPTION: 'Call' }) }));
  // The second save starts after the first has ended, so activity 7 is known by then and must not
  // be taken for the second one.
  expect([await save(), await save()]).toEqual([true, false]);
  expect(notices.shown).toEqual([expect.stringContaining('No Answer: ')]);
});
