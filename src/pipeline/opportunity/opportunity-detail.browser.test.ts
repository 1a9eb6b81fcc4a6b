/*
 * Mounts the detail page on a fake server and checks what a save sends and what the page shows
 * when a colleague has changed the same opportunity. `open` sets up a record read from `row`,
 * while the server already answers with newer values. Most tests change the record directly, press
 * "Save" and wait for the request or the notice that follows. The others renew the page by a told
 * change, or by leaving it and coming back.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { Opportunity } from '../records/opportunity';
import { OpportunityDetail } from './opportunity-detail';

const row = {
  PROJECT_CONTROL_NO: '7',
  PROJECT_TITLE: 'Belts',
  PROJECT_DESCRIPTION: 'All',
  PROJECT_TYPE_CD: 'B',
  TQ_LOC: 'TX13',
  CUSTOMER_NUMBER: 'TX1310000100',
  CUSTOMER_NAME: 'MILL',
  CUSTOMER_ADDRESS_CITY: 'Waco',
  CUSTOMER_ADDRESS_STATE: 'TX',
};

/** A colleague has chosen another customer since the opportunity was read. */
function open(isKnown = true, answered = Promise.resolve()) {
  // With `isKnown` false the server answers successfully but without any field of the opportunity.
  // `answered` holds its answer back until that promise is fulfilled.
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  // These win over `row` in the answer. The counts come as text, as `'4'`, while the record is
  // expected to hold the number 4.
  const theirs = {
    CUSTOMER_NUMBER: 'TX1310000500',
    CUSTOMER_NAME: 'PLANT',
    CUSTOMER_ADDRESS_CITY: 'Tyler',
    CUSTOMER_ADDRESS: 'Tyler, TX',
    ROADBLOCK: 'No budget',
    NOTEBOOK: 'Called',
    TASK_CNT: '4',
    OCN_CNT: '9',
  };
  // The fake server accepts an update but doesn't keep it: a later `ProjectDetail` still answers
  // with the colleague's values.
  const server = fakeServer(({ name }) =>
    name.endsWith('.ProjectDetail') && isKnown
      ? answered.then(() => ({ success: true, ...row, ...theirs }))
      : { success: true, rows: [] },
  );
  const opportunity = Opportunity.read(row);
  const detail = mount(OpportunityDetail, { projectNo: '7', opportunity, readOnly: false, height: 900 });
  const save = () => page.getByRole('button', { name: 'Save' }).click();
  // Undefined as long as no update was sent, which is how the tests tell a save that was held
  // back.
  const sent = () => server.sent.find(({ name }) => name.endsWith('.UpdateProject'))?.fields;
  return { detail, opportunity, notices, save, sent };
}

test('nobody of one customer is named for another whom a colleague has chosen meanwhile', async () => {
  const { opportunity, notices, save, sent } = open();
  opportunity.CUSTOMER_OWNER = 'Linda Perez';
  await save();
  await expect.poll(() => notices.shown.at(-1)).toContain('“TX1310000100” was changed to “TX1310000500”');
  // The first save sends nothing, but the record has gone over to the colleague's customer. That
  // is why the second save, with a person of that customer, goes through.
  expect([sent(), opportunity.CUSTOMER_NAME]).toEqual([undefined, 'PLANT']);
  opportunity.CUSTOMER_OWNER = 'Jean Martin';
  await save();
  await expect.poll(sent).toMatchObject({ CUSTOMER_OWNER: 'Jean Martin' });
  // The customer wasn't changed here, so it isn't sent back as if it had been.
  expect(sent()).not.toHaveProperty('CUSTOMER_NUMBER');
});

test('roadblocks and notes stay beside those that a colleague has written meanwhile', async () => {
  const { opportunity, save, sent } = open();
  opportunity.set({ ROADBLOCK: 'Plant closed', NOTEBOOK: 'Wrote' });
  await save();
  await expect.poll(sent).toMatchObject({
    ROADBLOCK: 'No budget\nPlant closed',
    NOTEBOOK: 'Called\nWrote',
  });
  // After the save the record holds the joined text too, and not just the line written here.
  await expect.poll(() => opportunity.ROADBLOCK).toBe('No budget\nPlant closed');
});

test('notes aren’t written over where the server has nothing to say of the opportunity', async () => {
  const { opportunity, notices, save, sent } = open(false);
  // `dirty: false` makes `Called` the text as read, so the line after it is the change. With no
  // text from the server to join it to, the save has to fail before anything is sent.
  opportunity.set({ NOTEBOOK: 'Called' }, { dirty: false });
  opportunity.NOTEBOOK = 'Called\nWrote';
  await save();
  await expect.poll(() => notices.shown.at(-1)).toContain('There was a problem');
  expect(sent()).toBeUndefined();
});

test('another customer brings the whole address along, and nobody whom a colleague has named at the one before', async () => {
  const { opportunity, save, sent } = open();
  // Only the state is changed, yet the city `Waco` has to go along. The empty owner clears the one
  // a colleague may have set for the customer before.
  opportunity.set({ CUSTOMER_NUMBER: 'TX1310000900', CUSTOMER_ADDRESS_STATE: 'OK' });
  await save();
  const address = { CUSTOMER_ADDRESS_CITY: 'Waco', CUSTOMER_ADDRESS_STATE: 'OK' };
  await expect.poll(sent).toMatchObject({ ...address, CUSTOMER_OWNER: '' });
});

test('the address of another customer stays in view once it is saved', async () => {
  const { opportunity, notices, save } = open();
  const another = { CUSTOMER_NUMBER: 'TX1310000900', CUSTOMER_ADDRESS: 'Tulsa, OK' };
  opportunity.set({ ...another, CUSTOMER_OWNER: 'Jean Martin' });
  await save();
  await expect.poll(() => notices.shown.at(-1)).toContain('updated');
  await expect.element(page.getByText('Tulsa, OK')).toBeVisible();
});

test.each([
  ['an activity that was added beside it', 'tasks', 'Activities', 4],
  ['an order that was linked to it from its own page', 'opportunities', 'Open Orders', 9],
] as const)('%s counts', async (_case, subject, name, count) => {
  open();
  const button = page.getByRole('button', { name });
  await expect.element(button).toHaveTextContent(`${name}0`);
  // `row` has no counts, so both buttons start at 0. Telling the subject makes the page ask again,
  // and 4 and 9 come from `theirs`.
  changes.tell(subject);
  await expect.element(button).toHaveTextContent(`${name}${count}`);
});

test('whoever comes back reads what a colleague has saved meanwhile, unless something of their own waits to be saved', async () => {
  const { detail, opportunity } = open();
  const comeBack = async () => {
    // The count is put back to 0 so that seeing 4 proves a new answer has arrived. Without that,
    // the second return would pass before its answer was there.
    opportunity.set({ TASK_CNT: 0 }, { dirty: false });
    (await leave(detail))();
    await expect.poll(() => opportunity.TASK_CNT).toBe(4);
  };
  opportunity.CUSTOMER_OWNER = 'Linda Perez';
  await comeBack();
  // The unsaved owner holds everything back but the counts. Once `reject` has dropped it, the next
  // return takes over the rest.
  expect([opportunity.CUSTOMER_NUMBER, opportunity.ROADBLOCK]).toEqual(['TX1310000100', '']);
  opportunity.reject();
  // They have saved another customer before.
  opportunity.CHOSEN_NAME = 'MILL';
  await comeBack();
  expect([opportunity.CUSTOMER_NUMBER, opportunity.ROADBLOCK]).toEqual(['TX1310000500', 'No budget']);
  await expect.element(page.getByText('PLANT')).toBeVisible();
  expect(opportunity.isDirty).toBe(false);
});

test('what was asked for when somebody came back leaves what they have saved before its answer', async () => {
  let answer = () => {};
  // The promise sets `answer` as it is made, so the real function is there before it is called
  // below. The answer then comes after the save, and the count shows that it was read while the
  // title stayed.
  const { detail, opportunity, notices, save } = open(true, new Promise((done) => (answer = done)));
  opportunity.PROJECT_TITLE = 'Belts and pulleys';
  (await leave(detail))();
  await save();
  await expect.poll(() => notices.shown.at(-1)).toContain('updated');
  answer();
  await expect.poll(() => opportunity.TASK_CNT).toBe(4);
  expect(opportunity.PROJECT_TITLE).toBe('Belts and pulleys');
});

test('files stay those of the location at which the server has the opportunity, until another one is saved', async () => {
  const { detail, opportunity, save } = open();
  opportunity.TQ_LOC = 'TX14';
  const files = detail.attachments()!;
  expect(files.getTqLoc()).toBe('TX13');
  await save();
  await expect.poll(() => files.getTqLoc()).toBe('TX14');
  // The page was made by calling `attachments` directly and was never mounted, so the test ends it
  // itself.
  files.end();
});
