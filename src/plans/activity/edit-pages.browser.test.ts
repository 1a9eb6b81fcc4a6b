/*
 * Drives the pages that create and edit an activity through a real browser, against a fake server
 * that can change its data, lose its answer or be slow. Most tests load a page, alter either the
 * server's copy or the typed record, press Save and then look at the request that was sent. They
 * pin down how edits of two people are joined, what happens when no answer comes, and which input
 * holds a save back. The notices are recorded because they tell how a save has ended.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { CreateActivity, EditActivity } from './edit-pages';

const subject = { kind: 'salesPlans', salesPlanId: '7', customerNo: '10000100', tqLoc: 'TX13' } as const;

/** The next test would hear it. */
const saidToBeSaved = ({ shown }: ReturnType<typeof recordedNotices>) =>
  expect.poll(() => shown).toContainEqual(expect.stringContaining('Success'));

// Each case has what is typed and what must be sent. A phone typed alone leaves the colleague's
// new street and city in place. A typed street keeps the city and the four digits that it was
// typed for, yet takes over the colleague's phone. A new zip keeps its city too, but empties the
// four digits, which belonged to the old zip.
test.each([
  [{ PHONE: '2145550100' }, { ADDRESS1: '9 Dock Rd', CITY: 'Dallas', PHONE: '2145550100' }],
  [
    { ADDRESS1: '1 Main Ave' },
    { ADDRESS1: '1 Main Ave', CITY: 'Waco', ZIP_PLUS_FOUR: '1204', PHONE: '8175550123' },
  ],
  [{ ZIP: '76702' }, { CITY: 'Waco', ZIP: '76702', ZIP_PLUS_FOUR: '' }],
])('a planned call keeps when and where colleagues have put it meanwhile', async (typed, sent) => {
  const place = { ADDRESS1: '1 Main St', CITY: 'Waco', STATE_CD: 'TX', COUNTRY_CD: 'US' };
  const address = { ...place, ZIP: '76701', ZIP_PLUS_FOUR: '1204' };
  // The server answers with whatever this holds at the time, so a later assignment plays the
  // colleague.
  let theirs: object = {
    ACTIVITY_CTL_NO: '810000',
    ACTIVITY_DESCRIPTION: 'Walk the line',
    ACTV_TYPE_CD: '07',
    HAS_ADDRESS: 'Y',
    ADDRESS: address,
    IS_RECURRING: 'Y',
    SCHEDULE: {
      ACTIVITY_SCHEDULE_ID: 'S1',
      TYPE: 'D',
      START_DATE: '2026-12-01',
      FREQUENCY: { FREQUENCY: 2 },
    },
  };
  const server = fakeServer(() => theirs);
  fakeSession();
  const notices = recordedNotices();
  const edit = mount(EditActivity, { subject, activityCtlNo: '810000', height: 900 });
  // The page must have loaded the first version before the colleague's comes. Otherwise it would
  // start from the newer one and have nothing to join.
  await expect.poll(() => edit.getForm()?.getValue().isSaved).toBe(true);
  theirs = {
    ...theirs,
    ADDRESS: {
      ...address,
      ADDRESS1: '9 Dock Rd',
      CITY: 'Dallas',
      ZIP: '75201',
      ZIP_PLUS_FOUR: '3377',
      PHONE: '8175550123',
    },
    SCHEDULE: { ACTIVITY_SCHEDULE_ID: 'S1', TYPE: 'W', FREQUENCY: { FREQUENCY: 1, DAYS: { MON: true } } },
  };
  edit.getForm()!.getValue().ADDRESS.set(typed);
  await page.getByRole('button', { name: 'Save' }).click();
  // Loading is among the sent requests too, so the update is looked up by name; it is undefined
  // until Save has sent it.
  const bodyOf = () => server.sent.find(({ name }) => name === 'SalesPlan.UpdateActivity')?.fields;
  await expect.poll(bodyOf).toBeDefined();
  const { ADDRESS, SCHEDULE } = bodyOf()!;
  expect(JSON.parse(ADDRESS!)).toMatchObject(sent);
  // Nobody has touched the schedule here, so the colleague's weekly one goes along in place of the
  // daily one. Days that the server didn't name are sent as false.
  expect(JSON.parse(SCHEDULE!)).toMatchObject({ TYPE: 'W', FREQUENCY: { DAYS: { MON: true, SUN: false } } });
  await saidToBeSaved(notices);
});

/** What the server answers of a planned walk to which people are invited. */
const withMeeting = (meeting: object) => ({
  ACTIVITY_CTL_NO: '810000',
  ACTIVITY_DESCRIPTION: 'Walk the line',
  ACTV_TYPE_CD: '03',
  DUE_DATE: '2026-12-01',
  MEETINGS: [
    {
      MEETING_ID: 'M1',
      SUBJECT: 'Walk the line',
      MEETING_DATE: '2026-12-01',
      FRM_TIME: '2026-12-01 10:00:00.000',
      TO_TIME: '2026-12-01 11:00:00.000',
      ...meeting,
    },
  ],
});

// In the first case both have added a line, and the colleague's comes before the own one. In the
// second each has deleted a different line, both deletions count, and nothing is left.
test.each([
  {
    begun: 'Ask for Ned.',
    other: 'Ask for Ned.\nTake boots.',
    mine: 'Ask for Ned.\nBring samples.',
    both: 'Ask for Ned.\nTake boots.\nBring samples.',
  },
  { begun: 'Ask for Ned.\nTake boots.', other: 'Take boots.', mine: 'Ask for Ned.', both: '' },
])('whoever is invited to a meeting reads what two people have made of its words', async (given) => {
  // The same words stand in two places, the comment of the activity and that of its meeting, and
  // both have to change together.
  const words = (text: string) => ({
    ...withMeeting({ COMMENTS: text }),
    COMMENTS: [{ DESCRIPTION: text }],
  });
  let theirs = words(given.begun);
  const server = fakeServer(() => theirs);
  fakeSession();
  const notices = recordedNotices();
  const edit = mount(EditActivity, { subject, activityCtlNo: '810000', height: 900 });
  await expect.poll(() => edit.getForm()?.getValue().isSaved).toBe(true);
  theirs = words(given.other);
  edit.getForm()!.getValue().COMMENTS.rows[0]!.DESCRIPTION = given.mine;
  await page.getByRole('button', { name: 'Save' }).click();
  const bodyOf = () => server.sent.find(({ name }) => name === 'SalesPlan.UpdateActivity')?.fields;
  await expect.poll(bodyOf).toBeDefined();
  const { comment, MEETINGS } = bodyOf()!;
  // Compared as a pair, since invitees read the meeting's copy and would otherwise miss what the
  // colleague wrote.
  expect([comment, JSON.parse(MEETINGS!).update[0].COMMENTS]).toEqual([given.both, given.both]);
  await saidToBeSaved(notices);
});

// Whoever agrees sends the status 01 and opens the activity again. Whoever declines still saves
// the new day, but no status goes along.
test.each([
  { confirm: true, status: '01' },
  { confirm: false, status: undefined },
])('what is planned in an activity that a colleague has closed opens it again: $confirm', async (given) => {
  let theirs = { ...withMeeting({}), STATUS_CD: '01' };
  const server = fakeServer(() => theirs);
  fakeSession();
  const notices = recordedNotices(given);
  const edit = mount(EditActivity, { subject, activityCtlNo: '810000', height: 900 });
  await expect.poll(() => edit.getForm()?.getValue().isSaved).toBe(true);
  theirs = { ...theirs, STATUS_CD: '02' };
  // Months count from 0, so this is the 25th of January. The far year keeps the day in the future.
  edit.getForm()!.getValue().DUE_DATE = new Date(2099, 0, 25);
  await page.getByRole('button', { name: 'Save' }).click();
  const bodyOf = () => server.sent.find(({ name }) => name === 'SalesPlan.UpdateActivity')?.fields;
  await expect.poll(bodyOf).toMatchObject({ DUE_DATE: '2099-01-25' });
  expect(bodyOf()!.STATUS_CD).toBe(given.status);
  // The order matters: the question comes before the update is sent, the success after it.
  const told = [expect.stringContaining('has been closed meanwhile'), expect.stringContaining('Success')];
  await expect.poll(() => notices.shown).toEqual(told);
});

test('a contact whom a slow server may be about to add to a call isn’t added again unasked', async () => {
  fakeSession();
  const notices = recordedNotices({ confirm: false });
  const call = { ACTIVITY_CTL_NO: '810000', ACTIVITY_DESCRIPTION: 'Walk the line', ACTV_TYPE_CD: '07' };
  // Only the date is faked. Real timers have to go on, or the polling would stand still.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const server = fakeServer(({ name }) => {
    if (name !== 'SalesPlan.UpdateActivity') return { ...call, rows: [] };
    // Half a minute passes during the request before it breaks off, so the server may still be at
    // work on it.
    vi.setSystemTime(Date.now() + 30_000);
    return new Error('network');
  });
  const edit = mount(EditActivity, { subject, activityCtlNo: '810000', height: 900 });
  await expect.poll(() => edit.getForm()?.getValue().isSaved).toBe(true);
  edit.getForm()!.getValue().CONTACTS.add({ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100', SEQUENCE_NO: '3' });
  // The first Save ends without an answer. The second asks whether to send again, and as the
  // recorded reply is no, the count below stays at one.
  for (const told of ['No Answer', 'Send Again?']) {
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => notices.shown.at(-1)).toContain(told);
  }
  expect(server.names().filter((name) => name === 'SalesPlan.UpdateActivity')).toHaveLength(1);
});

test('a call whose answer was lost is found among those of its plan, but not taken for another one that says the same', async () => {
  fakeSession();
  const rows: object[] = [];
  // Says whether the server keeps the activity before its answer is lost. It does in the first
  // round and doesn't in the second.
  let hasArrived = true;
  const server = fakeServer(({ name, fields }) => {
    if (name !== 'SalesPlan.CreateActivity') return { rows };
    // The request calls the text comment, while the rows of the list call it COMMENT.
    if (hasArrived) rows.push({ ...fields, COMMENT: fields.comment, ACTIVITY_CTL_NO: '810001' });
    return new Error('lost');
  });
  // In the first round the call is found in the list and counts as saved. In the second the list
  // holds only 810001, which was already recognised as the first call, so the new one stays
  // without an answer although it says the same.
  for (const told of ['Success', 'No Answer']) {
    const notices = recordedNotices();
    const create = mount(CreateActivity, { subject, height: 900 });
    const call = { ACTIVITY_DESCRIPTION: 'Ask for Ned', ACTV_TYPE_CD: '07', STATUS_CD: '01' };
    create.getForm()!.getValue().set(call);
    await page.getByRole('button', { name: 'Save' }).last().click();
    await expect.poll(() => notices.shown).toEqual([expect.stringContaining(told)]);
    create.end();
    hasArrived = false;
  }
  // Both rounds really have sent their call; the second wasn't dropped for being a duplicate.
  expect(server.names().filter((name) => name === 'SalesPlan.CreateActivity')).toHaveLength(2);
});

// A phone call begun on the 28th moves to the 29th, because its form shows no day that anybody
// could have corrected. A visit keeps the 28th, which was there to be seen.
test.each([
  ['a phone call, which shows no day', '07', '2026-12-29'],
  ['a visit, whose day stands there', '05', '2026-12-28'],
])('what is finished the next morning is planned for the right day: %s', async (_what, ACTV_TYPE_CD, day) => {
  fakeSession();
  recordedNotices();
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // The page is mounted at five in the afternoon of the 28th of December and takes that as its
  // day.
  vi.setSystemTime(new Date(2026, 11, 28, 17));
  const server = fakeServer(() => ({ rows: [] }));
  const create = mount(CreateActivity, { subject, height: 900 });
  create.getForm()!.getValue().set({ ACTIVITY_DESCRIPTION: 'Ask for Ned', ACTV_TYPE_CD });
  // Eight the next morning, with the page still open and not yet saved.
  vi.setSystemTime(new Date(2026, 11, 29, 8));
  await page.getByRole('button', { name: 'Save' }).click();
  const sent = () => server.sent.find(({ name }) => name === 'SalesPlan.CreateActivity')?.fields.DUE_DATE;
  await expect.poll(sent).toBe(day);
});

test('other pages show what has arrived of a call without an answer, and what was typed stays', async () => {
  fakeSession();
  recordedNotices();
  let call = { ACTIVITY_CTL_NO: '810000', ACTIVITY_DESCRIPTION: 'Walk the line', ACTV_TYPE_CD: '07' };
  fakeServer(({ name, fields }) => {
    if (name !== 'SalesPlan.UpdateActivity') return { ...call, rows: [] };
    // The change is kept before the answer is lost, so a later look at the server finds it.
    call = { ...call, ACTIVITY_DESCRIPTION: fields.ACTIVITY_DESCRIPTION! };
    return new Error('lost');
  });
  const edit = mount(EditActivity, { subject, activityCtlNo: '810000', height: 900 });
  await expect.poll(() => edit.getForm()?.getValue().isSaved).toBe(true);
  edit.getForm()!.getValue().ACTIVITY_DESCRIPTION = 'Walk both lines';
  await page.getByRole('button', { name: 'Save' }).click();
  // The original changes although the save got no answer: the page reads the activity again, and
  // the record behind the original takes that in.
  await expect.poll(() => edit.getOriginal()!.ACTIVITY_DESCRIPTION).toBe('Walk both lines');
  // The form has its own copy, which the second reading must not overwrite.
  expect(edit.getForm()!.getValue().ACTIVITY_DESCRIPTION).toBe('Walk both lines');
});

test('a meeting waits until whoever was to be invited is chosen', async () => {
  fakeSession();
  const notices = recordedNotices();
  const server = fakeServer(() => ({
    ACTIVITY_CTL_NO: '810000',
    ACTIVITY_DESCRIPTION: 'Walk the line',
    ACTV_TYPE_CD: '03',
    DUE_DATE: '2026-12-01',
    MEETINGS: [{ MEETING_ID: 'M1', FRM_TIME: '2026-12-01 10:00:00.000', TO_TIME: '2026-12-01 11:00:00.000' }],
  }));
  const edit = mount(EditActivity, { subject, activityCtlNo: '810000', height: 900 });
  await expect.poll(() => edit.getForm()?.getValue().isSaved).toBe(true);
  const invitees = edit.getForm()!.getValue().MEETING.ATTENDEES;
  // One invitee is named and the other is an empty row, as if somebody had asked for one more and
  // not chosen yet.
  invitees.add([{ NAME: 'Ida' }, {}]);
  const shown = page.getByPlaceholder('Select Invitee');
  // The check goes through the fields on the page, so the rows have to be shown before Save is
  // pressed.
  await expect.element(shown.first()).toHaveValue('Ida');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => notices.shown).toEqual(['Error: Attendee is required']);
  // Taking the empty row out is enough to let the meeting be saved.
  invitees.remove(invitees.rows[1]!);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => server.names()).toContain('SalesPlan.UpdateActivity');
});

test('whoever was invited without an answer, and taken out again, isn’t invited', async () => {
  fakeSession();
  recordedNotices();
  const bob = { NAME: 'Bob Lee', EMAIL: 'bob.lee@torvek.example', ID: '1' };
  const ida = { NAME: 'Ida Berg', EMAIL: 'ida.berg@torvek.example' };
  // The invitees as the server has them. It takes them over even when its answer is lost, which is
  // what makes Ida invited without the page knowing.
  let recipients: readonly object[] = [bob];
  let isHeard = false;
  fakeServer(({ name, fields }) => {
    if (name === 'SalesPlan.UpdateActivity') {
      if (fields.MEETINGS) ({ recipients } = JSON.parse(fields.MEETINGS).update[0]);
      if (!isHeard) return new Error('lost');
    }
    return withMeeting({ recipients });
  });
  const edit = mount(EditActivity, { subject, activityCtlNo: '810000', height: 900 });
  await expect.poll(() => edit.getForm()?.getValue().isSaved).toBe(true);
  const invitees = edit.getForm()!.getValue().MEETING.ATTENDEES;
  const save = page.getByRole('button', { name: 'Save' });
  const names = () => recipients.map((each) => (each as typeof ida).NAME);
  // The record that was added is kept, as the very same one has to be taken out later.
  const [added] = invitees.add(ida);
  await save.click();
  await expect.poll(names).toEqual(['Bob Lee', 'Ida Berg']);
  // Two waits are needed: the server has to have Ida, and the page has to have noticed that no
  // answer came, before she is taken out.
  await expect.poll(() => edit.getForm()!.getValue().isUnheard).toBe(true);
  invitees.remove(added!);
  isHeard = true;
  await save.click();
  // Dropping her on the page alone would leave her invited. The second save has to tell the
  // server.
  await expect.poll(names).toEqual(['Bob Lee']);
});

test('a contact who is taken off a call and chosen again stays with it', async () => {
  fakeSession();
  recordedNotices();
  const of = { TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' };
  // The same two people are needed in two shapes: with NAME as contacts of the call, with
  // CONTACT_NAME as the customer's people to choose from.
  const [ann, bo] = ['Ann', 'Bo'].map((name, at) => ({ ...of, SEQUENCE_NO: String(at + 1), name }));
  const call = { ACTIVITY_CTL_NO: '810000', ACTIVITY_DESCRIPTION: 'Walk the line', ACTV_TYPE_CD: '04' };
  const CONTACTS = [ann!, bo!].map(({ name: NAME, ...each }) => ({ ...each, NAME }));
  const rows = [ann!, bo!].map(({ name: CONTACT_NAME, ...each }) => ({ ...each, CONTACT_NAME }));
  // One reply serves every request, so it carries the activity and the rows of the selector
  // together.
  const server = fakeServer(() => ({
    ...call,
    ...of,
    ACCT: '10000100',
    ACCT_TQ_LOC: 'TX13',
    CONTACTS,
    rows,
  }));
  const edit = mount(EditActivity, { subject, activityCtlNo: '810000', height: 900 });
  await expect.poll(() => edit.getForm()?.getValue().isSaved).toBe(true);
  // Counting starts at 0, so this takes off Bo. The row added next is the second one again.
  await page.getByRole('button', { name: 'Remove' }).nth(1).click();
  await page.getByRole('button', { name: 'Add Another Contact' }).click();
  await page.getByPlaceholder('Select Contact').nth(1).fill('Bo');
  await page.getByRole('option', { name: 'Bo' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  const sent = () => server.sent.find(({ name }) => name === 'SalesPlan.UpdateActivity')?.fields;
  await expect.poll(sent).toBeDefined();
  // Taking Bo off and choosing him again cancel out, so the update doesn't mention contacts at
  // all.
  expect(sent()!.CONTACTS).toBeUndefined();
});
