/*
 * Follows a count from its download to its upload in a browser, with a simulated device and a fake
 * server. beforeEach fills the shared variables with an empty disk, recorded notices, a table of
 * answers and a signed-in employee; tests then replace single answers, so that the server refuses,
 * stays silent or holds a colleague's figures. begun() leaves 18 on the first of three items,
 * stored on the device, and restart() drops what was in memory but keeps the disk. Later tests
 * mount the pages and send keys, scans and touches to them, and compare the figures that arrive in
 * the items.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as tab, userEvent } from 'vitest/browser';
import { browserDevice } from '../device/browser-device';
import { useDevice } from '../device/device';
import { memoryDisk, type Disk } from '../device/simulated/disk';
import { simulatedDevice } from '../device/simulated/simulated-device';
import { changes } from '../data/changes';
import { sqlite } from '../data/local/sqlite';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../data/request/testing';
import { session } from '../data/session/current';
import { keepGroup, loadCountItems, saveCount } from './group-content';
import { leavePage } from '../components/navigation';
import { isChanged } from '../components/navigation/unsaved';
import { pages, setPages } from '../components/pages';
import { type Component, Container } from '../foundation/component';
import { mask, unmask } from '../foundation/controls';
import { settle } from '../foundation/reactive';
import { drag } from '../foundation/testing/drag';
import { mount } from '../foundation/testing/mount';
import { orderList } from '../orders/operations';
import { beltSize, unprocessed } from './keypad/entries';
import { KeepFillPad } from './keypad/keep-fill-pad';
import { Keypad } from './keypad/keypad';
import { GroupList } from './lists/group-list';
import { NewCount } from './lists/new-count';
import { createNewCount } from './new-counts';
import { openCountGroup } from './open-group';
import { CountingView } from './page/counting-view';
import { findItem } from './page/find-item';
import { GroupPage } from './page/group-page';
import { ManualItemTray } from './page/manual-item-tray';
import { RecentActivityPage } from './page/recent-activity-page';
import { uploadCountGroup } from './page/upload';
import { Group, keyOf } from './records/group';
import { Item, itemsOnDevice } from './records/item';
import { Groups } from './records/groups';
import { QuarnGroups } from './records/quarn';
import { pruneLocalData } from './tidy';

const day = 86_400_000;
const key = { TQ_LOC: 'TX13', GROUP_ID: '1', COUNT_PLAN_ID: '7', STOREROOM_NO: '000' };
const listed = { ...key, NAME: 'Aisle C', PLAN_TYPE: 'Cycle Count', LINES: 3 };
/**
 * row('2') has the label 12342A12345, the item number 00000002 and a stamp that ends in 120002. It
 * has no ACTUAL_COUNT, so the item arrives uncounted.
 */
const row = (LINE_NO: string) => ({
  TQNO: `1234${LINE_NO}A12345`,
  ITEM_NO: `0000000${LINE_NO}`,
  TYPE: 'S',
  PAGE_NO: '1',
  LINE_NO,
  LAST_UPD_TMSTMP: `2026-11-02-08.15.02.12000${LINE_NO}`,
});

/**
 * Outlives the devices of a test: restart() puts a new one on the same disk.
 */
let disk: Disk;
/**
 * A test puts a new recorder here where its questions are to be answered with yes. What was shown
 * before isn't in the new one.
 */
let notices: ReturnType<typeof recordedNotices>;
/** What the server answers; an operation without an answer succeeds. */
let answers: Record<string, (sent: Sent) => unknown>;
let server: ReturnType<typeof fakeServer>;

const operation = (name: string) => `TorvekMobileInventory.${name}`;
const update = operation('UpdateMobileGroupItemsArray');
const mail = operation('QuarnCountGroupPassThrough');
const items = operation('mobileInventoryCountItems');

/** Staff at a place of the organisation, or a customer. */
function signIn(place: 'TX13' | 'OSV13' | { customer: string; customerNum?: string }, USERID = 'ANN') {
  // A customer's session carries userInfo in place of user, and with it neither a role nor a tree
  // of places.
  if (typeof place === 'object') {
    const { customer: userID, customerNum } = place;
    return session.setUserFacade({ sessionId: 'S', userInfo: { userID, customerNum, allowQUARN: 'Y' } });
  }
  const role = place === 'TX13' ? 'BRCH' : 'TEAM';
  const node = (id: string, PERCEIVED_USER_ROLE: string) => ({
    id,
    SHORT_NAME: id,
    PERCEIVED_USER_ROLE,
    hasRollupAccess: true,
  });
  // Both roles get the same branch, team and tree. Only the role differs, so a test can look at
  // one count from the branch and from the team.
  const attribute = { PERCEIVED_ROLE: role, BRANCH_CODE: 'TX13', TEAM_ID: 'OSV13', TEAM_TYPE: 1 };
  return session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID, CT_UPD: 'Y' },
      attribute: { ROZODAVA_VEZUZU: attribute },
      rolluptree: [node('TX13', 'BRCH'), node('OSV13', 'TEAM'), node('RG13', 'REG')],
    },
  });
}

/**
 * Groups and items that a test still holds belong to the device before. It has to list and load
 * them again to see what was really stored.
 */
const restart = () => useDevice(simulatedDevice({}, disk));

// The disk must be there before restart() puts a device on it, and the answers before anything
// asks the server.
beforeEach(() => {
  disk = memoryDisk();
  restart();
  notices = recordedNotices();
  fakeSession();
  answers = {
    [operation('InventoryCountGroups')]: ({ fields }) => ({
      rows: fields.COUNT_COMPLETED === 'Y' ? [] : [listed],
    }),
    [items]: () => ({
      rows: ['1', '2', '3'].map(row),
      planOptions: { HAS_MANUAL_SHEETS: 'Y' },
      sortFields: ['ITEM_NO'],
      // Its item lies on two shelves.
      itemBarcodes: Array.from({ length: 2 }, () => ({ ITEM_NO: '00000002', BARCODE_VALUE: 'BIN2' })),
    }),
  };
  // The answer is looked up at each request, so a test can replace or delete it midway. One that
  // gives undefined counts as a success too.
  server = fakeServer((sent) => answers[sent.name]?.(sent) ?? { success: true });
  signIn('TX13');
});
afterEach(() => session.setUserFacade(null));

/**
 * Makes a new list each time, so that its groups come from the device and the server and not from
 * a list that was loaded before.
 */
async function listAt(place: string | null) {
  const groups = new Groups({ autoLoad: false, loadDefer: 0 });
  groups.choose(place);
  await groups.load();
  return groups.rows;
}

/** Downloads the group and counts its first item. */
async function begun(): Promise<Group> {
  const [group] = await listAt('TX13');
  await loadCountItems(group!);
  // The other two items stay uncounted, hence the 18 and the null in so many expectations below.
  group!.ITEMS.rows[0]!.ACTUAL_COUNT = 18;
  expect(await saveCount(group!)).toBe(true);
  return group!;
}

// A check of the connection goes before the upload. Its 504 stops everything else: the requests
// hold this check alone, and no count that would have to wait for its time to run out.
test('nobody waits for an upload where the network leads nowhere, which the device does not notice', async () => {
  const group = await begun();
  answers['tqMobileLog.checkStatus'] = () => new Response('', { status: 504 });
  // Emptied in place, so that server.names() gives what is asked from here on.
  server.sent.length = 0;
  expect(await uploadCountGroup(group)).toBe(false);
  expect(server.names()).toEqual(['tqMobileLog.checkStatus']);
  expect(notices.shown).toEqual([expect.stringContaining('No connection to Torvek found')]);
});

// One of three lines is counted, which makes 33.3 percent. Were the added line part of the sum,
// the share would rise to two of four.
test('what was added by hand hides from nobody how much of a count is left', async () => {
  const group = await begun();
  const share = group.PCT_COMPLETE;
  const added = { PAGE_NO: '0', LINE_NO: '1', MFG_PART_NO: 'X1', ACTUAL_COUNT: 3, NEW_MANUAL_ITEM: true };
  group.ITEMS.add(new Item(added));
  expect(await saveCount(group)).toBe(true);
  expect(group.PCT_COMPLETE).toBe(share);
});

test('a count goes on after a restart, without the server, and is sent with all that was changed', async () => {
  await begun();
  restart();
  server.sent.length = 0;
  // find() and loadCountItems() get along with what the disk holds: options, sort fields and
  // barcodes are there again, and the server hears nothing.
  const group = (await new Groups({ autoLoad: false, loadDefer: 0 }).find(keyOf(key)))!;
  await loadCountItems(group);
  expect(server.names()).toEqual([]);
  expect(group).toMatchObject({ ALLOW_MANUAL_ITEMS: true, SORT_FIELDS: ['ITEM_NO'] });
  expect(group.PCT_COMPLETE).toBeCloseTo(33.3, 1);
  expect(group.ITEM_BARCODES.rows.map(({ BARCODE_VALUE }) => BARCODE_VALUE)).toEqual(['BIN2']);

  // The filter leaves item 2 alone, which is uncounted: one is shown and one remains. Nothing has
  // been added by hand yet, so the next such line is number 1.
  group.ITEMS.offerChoices([]);
  group.ITEMS.filterModel!.setAny('MFR_CTL_NO', '12342');
  expect([group.ITEMS.count, group.ITEMS.remaining, group.ITEMS.getNextManualLine()]).toEqual([1, 1, '1']);
  // The range is that of the letter in 12341A12345. From A to A fits the three labels, and from B
  // on none does.
  const letters = (from: string, to: string) => ({ MFR_CTL_NO: '', GROUP_RANGE: { from, to } });
  expect(group.ITEMS.wouldShowAny(letters('A', 'A'))).toBe(true);
  expect(group.ITEMS.wouldShowAny(letters('B', ''))).toBe(false);
  expect(await uploadCountGroup(group)).toBe(true);
  // The filter still hides item 1, yet its count is sent, and alone, as nothing else was changed.
  // The stamp goes back to its last digit, since the server tells by it whether the line is still
  // the one that was downloaded.
  const { itemsArray, planType, createOrder } = server.sent.find(({ name }) => name === update)!.fields;
  expect(JSON.parse(itemsArray!)).toMatchObject([
    { ACTUAL_COUNT: 18, LAST_UPD_TMSTMP: row('1').LAST_UPD_TMSTMP },
  ]);
  expect([planType, createOrder]).toEqual(['CYCLE COUNT', undefined]);
  // Once the server has the count, the device keeps neither the group nor its items and barcodes.
  for (const table of ['COUNT_GROUPS', 'COUNT_ITEMS', 'COUNT_ITEM_BARCODES'])
    expect((await sqlite.query(`SELECT id FROM ${table}`)).rows).toEqual([]);
});

// A range without a start reaches up to A-2, whatever the case of its letters. Item 1 keeps its
// 18, item 2 becomes 0, and item 3 in A-3 stays uncounted.
test('items outside of the bins that were typed in small letters aren’t counted as 0', async () => {
  const { ITEMS } = await begun();
  ITEMS.allRows.forEach((item, at) => (item.BIN_LOCATION = `A-${at + 1}`));
  ITEMS.offerChoices([]);
  ITEMS.filterModel!.setAny('BIN_RANGE', { from: null, to: 'a-2' });
  ITEMS.countRestAsZero();
  expect(ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 0, null]);
});

// No list of orders is on the screen. The follower takes its place and has to hear once that the
// orders may have changed.
test('orders that are open are loaded again once a count may have become one', async () => {
  const reload = vi.fn<() => void>();
  const stop = changes.follow(() => orderList, reload);
  await uploadCountGroup(await begun());
  await expect.poll(() => reload.mock.calls.length).toBe(1);
  stop();
});

// The count and its mail are two requests, and the device notes when the first is done. From then
// on an upload sends the mail alone, to the recipients that the group has by then. The correction
// has to be on the disk as well, or the restarted device would write to the first address.
test('a count whose mail fails is sent once, and after a restart only its mail, to whom it was corrected', async () => {
  const group = await begun();
  group.set({ PASS_THRU: true, SHIP_TO_CUST_NO: '10000100', EMAIL_RECIPIENTS: [{ EMAIL: 'b@a.example' }] });
  answers[mail] = () => ({ success: false });
  expect(await uploadCountGroup(group)).toBe(false);
  const corrected = { EMAIL_BODY: 'Bin 4 is broken', EMAIL_CLOSE_COUNT: false };
  group.set({ EMAIL_RECIPIENTS: [{ EMAIL: 'a@b.example' }], ...corrected });
  expect(await uploadCountGroup(group)).toBe(false);
  restart();
  const [again] = await listAt('TX13');
  await openCountGroup(again!);
  expect(again!.EMAIL_RECIPIENTS).toEqual([{ EMAIL: 'a@b.example' }]);
  delete answers[mail];
  expect(await uploadCountGroup(again!)).toBe(true);
  // One update, then a mail for each of the three attempts, of which the last succeeds.
  expect(server.names().filter((name) => [update, mail].includes(name))).toEqual([update, mail, mail, mail]);
  // The next one begins anew.
  expect(again!.fetchEmailData()).toMatchObject({ emailTo: '', emailBody: '', closeCountGroup: 'Y' });
});

// The group carries a recipient and EMAIL_CLOSE_COUNT false, both left over from a mail that was
// never sent. The plain upload must heed neither: no mail goes out, and createOrder is Y all the
// same.
test('a mail that somebody has begun and then only uploads the count goes nowhere, and keeps no plan open', async () => {
  const group = await begun();
  notices = recordedNotices({ confirm: true });
  // The page goes back to the tabs after an upload. No tabs are mounted here, so this answers for
  // them.
  setPages({ ...pages, goBackToTabs: async () => true });
  const page = mount(GroupPage, { countGroup: group });
  group.set({ PASS_THRU: true, SHIP_TO_CUST_NO: '10000100' });
  group.set({ EMAIL_RECIPIENTS: [{ EMAIL: 'a@b.example' }], EMAIL_CLOSE_COUNT: false });
  const upload = page
    .getDoneTray()!
    .getActions()
    .find(({ text }) => text === 'Upload Count');
  await upload!.handler!();
  const sent = server.sent.filter(({ name }) => [update, mail].includes(name));
  expect(sent.map(({ name, fields }) => [name, fields.createOrder])).toEqual([[update, 'Y']]);
  page.end();
});

// The page is mounted while the person acts for 10000100 and has to remember that. Another account
// in the session stops the upload and asks to change back; a session that is gone doesn't, and the
// upload goes through.
test.each([
  ['waits where another tab has changed to another account', '10000200', false],
  ['is uploaded for the account whose stock it is', '10000100', true],
  ['is uploaded by whoever has to sign in again', null, true],
])('a count of a customer with several accounts %s', async (_case, customerNum, isSent) => {
  const group = await begun();
  notices = recordedNotices({ confirm: true });
  setPages({ ...pages, goBackToTabs: async () => true });
  signIn({ customer: 'BO', customerNum: '10000100' });
  const page = mount(GroupPage, { countGroup: group });
  if (customerNum) session.user.set({ customerNum });
  else session.setUserFacade(null);
  const actions = page.getDoneTray()!.getActions();
  await actions.find(({ text }) => text === 'Upload Count')!.handler!();
  expect(server.names().includes(update)).toBe(isSent);
  expect(notices.shown[0]).toContain(isSent ? 'Upload Count?' : 'change back');
});

// A mail can't be called back, so one whose answer isn't known is not repeated by itself. The
// first attempt afterwards asks, gets no for an answer and sends nothing; the second gets yes and
// sends the mail again, which makes two.
test.each([
  ['a restart', false],
  ['they were signed out', true],
])(
  'a mail that may have arrived before %s is sent again only to whoever wants that',
  async (_, isSignedOut) => {
    const link = fakeSession();
    const first = await begun();
    first.set({ PASS_THRU: true, SHIP_TO_CUST_NO: '10000100', EMAIL_RECIPIENTS: [{ EMAIL: 'a@b.example' }] });
    let arrive = (_reply: object) => {};
    // Resolves once the server has the mail. The answer stays open until arrive() gives it, so the
    // test can end the device or change the person in between.
    const asked = new Promise<void>((resolve) => {
      answers[mail] = () => (resolve(), new Promise((reply) => (arrive = reply)));
    });
    const uploaded = uploadCountGroup(first);
    await asked;
    if (isSignedOut) {
      // Another person is in the session before the answer comes. Its success therefore doesn't
      // settle the mail, and the question is asked as after a restart.
      link.person = 2;
      arrive({ success: true });
      await uploaded;
      notices.shown.length = 0;
    }
    restart();
    delete answers[mail];
    const [group] = await listAt('TX13');
    await openCountGroup(group!);
    const mails = () => server.names().filter((name) => name === mail).length;
    expect([await uploadCountGroup(group!), mails()]).toEqual([false, 1]);
    expect(notices.shown).toEqual([expect.stringContaining('email that you sent before may have arrived')]);
    recordedNotices({ confirm: true });
    expect([await uploadCountGroup(group!), mails()]).toEqual([true, 2]);
  },
);

// The refused save leaves the 5 in memory. The next one has to write it again and must not take it
// for stored, or the restarted device would show 18 and two empty counts.
test('a device that can’t keep the count says so, and the count goes on', async () => {
  const group = await begun();
  useDevice(simulatedDevice({ database: 'refuse' }, disk));
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  group.ITEMS.rows[1]!.ACTUAL_COUNT = 5;
  expect(await saveCount(group)).toBe(false);
  log.mockRestore();
  useDevice(simulatedDevice({}, disk));
  expect(await saveCount(group)).toBe(true);
  restart();
  const [again] = await listAt('TX13');
  await loadCountItems(again!);
  expect(again!.ITEMS.rows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 5, null]);
});

// The expected numbers are the notices so far. The first refusal is told and the second isn't; a
// save that works ends the silence, so the next refusal is told again.
test('whoever counts all day reads each time the device has become full, and only once', async () => {
  const group = await begun();
  const page = mount(GroupPage, { countGroup: group });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const told: number[] = [];
  for (const database of ['refuse', 'refuse', 'accept', 'refuse'] as const) {
    useDevice(simulatedDevice({ database }, disk));
    // Changes the count in each round, so that the save has something to write and meets the
    // database.
    group.ITEMS.rows[0]!.ACTUAL_COUNT! += 1;
    await page.save();
    told.push(notices.shown.length);
  }
  expect(told).toEqual([1, 1, 1, 2]);
  page.end();
});

// Leaving wants to remove the count from a device that refuses to change anything. The failure is
// told after the question, but the page goes back to the tabs nevertheless. Otherwise a full
// device would hold people in the count.
test('a device that can’t store anything lets people leave the count', async () => {
  const group = await begun();
  const leave = vi.fn<() => Promise<boolean>>(async () => true);
  setPages({ ...pages, goBackToTabs: leave });
  const page = mount(GroupPage, { countGroup: group });
  useDevice(simulatedDevice({ database: 'refuse' }, disk));
  notices = recordedNotices({ confirm: true });
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const exit = page
    .getDoneTray()!
    .getActions()
    .find(({ text }) => text === 'Exit and Lose Count');
  await exit!.handler!();
  page.end();
  log.mockRestore();
  expect(leave).toHaveBeenCalledOnce();
  expect(notices.shown).toEqual([
    expect.stringContaining('Exit Count'),
    expect.stringContaining('could not be removed'),
  ]);
});

// ANN has begun the count, and BEN is new to it, so opening it would have to note him on the
// device. Neither may be kept out because the group can't be written, as sending it is the way to
// make room.
test.each(['ANN', 'BEN'])('%s opens a count also on a full device, to send it', async (name) => {
  await begun();
  // The triggers let reading go on and fail each change of the table, as a full disk would. They
  // come after begun(), whose rows have to be there.
  for (const change of ['INSERT', 'UPDATE', 'DELETE'])
    await sqlite.query(
      `CREATE TRIGGER FULL_${change} BEFORE ${change} ON COUNT_GROUPS BEGIN SELECT RAISE(ABORT, 'disk is full'); END`,
    );
  restart();
  signIn('TX13', name);
  answers[operation('InventoryCountGroups')] = () => ({ rows: [{ ...listed, COUNT_STARTED: 'Y' }] });
  // Ends the page instead of showing it. That it was called once proves that the count was opened.
  const cover = vi.fn<(page: Component) => Promise<void>>(async (page) => page.end());
  setPages({ ...pages, cover, goBackToTabs: async () => true });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await openCountGroup((await listAt('TX13'))[0]!);
  expect([notices.shown, cover.mock.calls.length]).toEqual([[], 1]);
});

// After an upload without an answer, the next one first asks the server for its lines, to see what
// has arrived. Neither an error nor a success without rows tells that, so the count stays on the
// device, still marked as changed and not as uploaded.
test('without an answer the count stays, and the person reads that it may have arrived', async () => {
  const group = await begun();
  answers[update] = () => new Error('The connection is lost');
  expect(await uploadCountGroup(group)).toBe(false);
  // Nor does what it asks then get a whole one.
  for (const answer of [new Error('The connection is lost'), { success: true }]) {
    answers[items] = () => answer;
    expect(await uploadCountGroup(group)).toBe(false);
  }
  const unread = expect.stringContaining('problem loading the count items');
  expect(notices.shown).toEqual([expect.stringContaining('may have arrived'), unread, unread]);
  expect([group.hasLocalUpdates(), group.LOCAL_UPLOADED]).toEqual([true, null]);
});

// The server shows 18 under a new stamp, so the lost upload has arrived, and as long as nothing
// changes there is nothing to send. With 20 and 5 entered since, item 1 goes with the stamp that
// its line has now, and item 2, which the first upload didn't hold, with its old one.
test.each([
  ['nothing', {}, []],
  [
    'what was counted since',
    { 0: 20, 1: 5 },
    [
      ['1', 20, 'anew'],
      ['2', 5, row('2').LAST_UPD_TMSTMP],
    ],
  ],
])(
  'of a count that arrived without an answer, %s is sent again, also after a restart',
  async (_what, since, again) => {
    const first = await begun();
    answers[update] = () => new Error('The connection is lost');
    expect(await uploadCountGroup(first)).toBe(false);
    restart();
    const there = { ...row('1'), ACTUAL_COUNT: 18, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
    answers[items] = () => ({ rows: [there, row('2'), row('3')] });
    answers[update] = () => ({ success: true });
    const [group] = await listAt('TX13');
    await loadCountItems(group!);
    for (const [at, count] of Object.entries(since)) group!.ITEMS.rows[Number(at)]!.ACTUAL_COUNT = count;
    server.sent.length = 0;
    expect(await uploadCountGroup(group!)).toBe(true);
    const sent = server.sent
      .filter(({ name }) => name === update)
      .flatMap(({ fields }) => JSON.parse(fields.itemsArray!));
    expect(sent.map((item) => [item.LINE_NO, item.ACTUAL_COUNT, item.LAST_UPD_TMSTMP])).toEqual(again);
  },
);

// COMPLETED_BY tells whose order has closed the count. Ann's name, in small letters too, means
// that her upload arrived and the mail alone is missing, even if Ben has the device now. Ben's
// name leaves open whether her count is in: no mail goes out, and the person is told so.
test.each([
  ['ann', 'ANN', [update, mail], 'Success'],
  ['ANN', 'BEN', [update, mail], 'Success'],
  ['BEN', 'ANN', [update], 'may be in it'],
  ['BEN', 'BEN', [update], 'may be in it'],
])('of a count that Ann sent and %s completed the server gets from %s %j', async (by, next, sent, told) => {
  const group = await begun();
  group.set({ PASS_THRU: true, SHIP_TO_CUST_NO: '10000100', EMAIL_RECIPIENTS: [{ EMAIL: 'a@b.example' }] });
  answers[update] = () => new Error('The connection is lost');
  expect(await uploadCountGroup(group)).toBe(false);
  notices = recordedNotices({ confirm: true });
  signIn('TX13', next);
  answers[items] = () => ({ success: false, errors: { reason_code: 413, reason: 'It is completed.' } });
  answers[operation('InventoryCountGroups')] = () => ({ rows: [{ ...listed, COMPLETED_BY: by }] });
  expect(await uploadCountGroup(group)).toBe(told === 'Success');
  expect(server.names().filter((name) => [update, mail].includes(name))).toEqual(sent);
  expect(notices.shown.at(-1)).toContain(told);
});

// Two uploads went without an answer, and either may have completed the count. If both held the
// same, it is in. If the second held a 5 more, that 5 may be missing, and the person has to read
// so. In both cases the device lets go of the count.
test.each([
  ['the same twice', null, /^Success/],
  ['more the second time', 5, /may not be in it/],
])('a count that an upload without an answer has completed leaves the device: %s', async (_, count, told) => {
  const group = await begun();
  answers[update] = () => new Error('The connection is lost');
  await uploadCountGroup(group);
  // Null is what the item has already, so the first case uploads the same again.
  group.ITEMS.rows[1]!.ACTUAL_COUNT = count;
  await uploadCountGroup(group);
  notices = recordedNotices({ confirm: true });
  answers[items] = () => ({ success: false, errors: { reason_code: 413, reason: 'It is completed.' } });
  answers[operation('InventoryCountGroups')] = () => ({ rows: [{ ...listed, COMPLETED_BY: 'ANN' }] });
  expect(await uploadCountGroup(group)).toBe(true);
  // The question comes first and the outcome second.
  expect(notices.shown[1]).toMatch(told);
  expect(group.LOCAL_COUNT_DOWNLOADED).toBe(false);
});

// A save that never ends is a device that stops at this point. The notice has to come before it,
// or nobody would read of the 7 that stands against the 18.
test('whoever has counted the same as a colleague reads so also where the device is ended right then', async () => {
  const group = await begun();
  answers[update] = () => new Error('The connection is lost');
  await uploadCountGroup(group);
  const theirs = { ...row('1'), ACTUAL_COUNT: 7, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
  answers[items] = () => ({ rows: [theirs] });
  vi.spyOn(itemsOnDevice, 'save').mockReturnValue(new Promise(() => {}));
  void uploadCountGroup(group);
  await expect.poll(() => notices.shown).toContainEqual(expect.stringContaining('Counted Twice'));
});

// Opening the page asks the server for completed groups. An empty list means that this one is
// still open, and nothing is shown; once the group is in that list, others have closed it.
test('whoever goes on with a count that others have completed reads so at once, not after an hour', async () => {
  const group = await begun();
  mount(GroupPage, { countGroup: group });
  await vi.waitFor(() => expect(server.sent.at(-1)!.fields.COUNT_COMPLETED).toBe('Y'));
  expect(notices.shown).toEqual([]);
  answers[operation('InventoryCountGroups')] = () => ({ rows: [listed] });
  mount(GroupPage, { countGroup: group });
  await vi.waitFor(() => expect(notices.shown).toEqual([expect.stringContaining('Count Completed')]));
});

test('whoever is counting reads soon that others have completed the count meanwhile', async () => {
  const group = await begun();
  answers['tqMobileLog.checkStatus'] = () => ({ success: true, sessionId: 'S' });
  // Fakes the interval alone. Requests and polls need setTimeout, which would stand still if it
  // were faked too.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  mount(GroupPage, { countGroup: group });
  await expect.poll(() => server.sent.at(-1)!.fields.COUNT_COMPLETED).toBe('Y');
  answers[operation('InventoryCountGroups')] = () => ({ rows: [listed] });
  // Five minutes pass at once, enough for the page to ask a second time without being opened
  // again.
  vi.advanceTimersByTime(300_000);
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('Count Completed')]);
});

// The check in the background gets no answer here. An upload tells of that, since somebody has
// asked for it; this check has to keep silent.
test('nobody is interrupted while they count, as the server doesn’t answer what they haven’t asked', async () => {
  answers['tqMobileLog.checkStatus'] = () => new Error('No answer');
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  mount(GroupPage, { countGroup: await begun() });
  vi.advanceTimersByTime(300_000);
  await expect.poll(() => server.names()).toContain('tqMobileLog.checkStatus');
  // Gives a notice time to appear that might come after the failed check. Without the wait, the
  // comparison could pass too early.
  await new Promise((done) => setTimeout(done, 50));
  expect(notices.shown).toEqual([]);
});

// The name alone doesn't prove that the count of this device is in, as one person may use two. So
// the person is asked, and as the answer is no, the count stays here with its changes.
test.each(['a count', 'a count whose upload was lost'])(
  '%s keeps what was counted here when another device has completed it under the same name',
  async (what) => {
    const group = await begun();
    if (what !== 'a count') {
      answers[update] = () => new Error('The connection is lost');
      await uploadCountGroup(group);
      notices.shown.length = 0;
    }
    const completed = { success: false, errors: { reason_code: 413, reason: 'It is completed.' } };
    answers[update] = answers[items] = () => completed;
    answers[operation('InventoryCountGroups')] = () => ({ rows: [{ ...listed, COMPLETED_BY: 'ANN' }] });
    expect([await uploadCountGroup(group), group.hasLocalUpdates()]).toEqual([false, true]);
    expect(notices.shown).toEqual([
      expect.stringContaining('Was it uploaded from this device?'),
      expect.stringContaining('from another device'),
    ]);
  },
);

// The server has the count, but the device couldn't note that and still takes it for unsent. After
// the restart it is sent again and refused as changed. Then it is recognised at the server, either
// by the name of whoever completed it or by the same 18 in its line, and the upload ends well.
test.each([
  ['completed by it', { success: false, errors: { reason_code: 413, reason: 'It is completed.' } }],
  ['still open', { rows: [{ ...row('1'), ACTUAL_COUNT: 18, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' }] }],
])('a full device delivers a count, and finishes it after a restart: %s', async (_what, there) => {
  const first = await begun();
  useDevice(simulatedDevice({ database: 'refuse' }, disk));
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await uploadCountGroup(first)).toBe(false);
  log.mockRestore();
  expect(notices.shown).toEqual([
    expect.stringContaining('has been uploaded, but this device still holds it'),
  ]);

  restart();
  notices = recordedNotices({ confirm: true });
  const [group] = await listAt('TX13');
  await loadCountItems(group!);
  group!.set({ PASS_THRU: true, SHIP_TO_CUST_NO: '10000100', EMAIL_RECIPIENTS: [{ EMAIL: 'a@b.example' }] });
  answers[update] = () => ({ success: false, errors: { reason: 'It was changed meanwhile.' } });
  answers[items] = () => there;
  answers[operation('InventoryCountGroups')] = () => ({ rows: [{ ...listed, COMPLETED_BY: 'ANN' }] });
  expect(await uploadCountGroup(group!)).toBe(true);
  // The second update is the refused one. The mail follows once the count is known to be in, and
  // once only.
  expect(server.names().filter((name) => [update, mail].includes(name))).toEqual([update, update, mail]);
  expect(notices.shown.at(-1)).toContain('Success');
});

// Without its column the whole stamp is gone from the device, while this server takes nothing
// else. The upload has to get the stamp by itself; the notices show the success alone, so nobody
// was asked about a conflict that there isn't.
test('a count that an earlier version has begun, which kept no whole stamps, is sent without a question', async () => {
  await begun();
  await sqlite.query('ALTER TABLE COUNT_ITEMS DROP COLUMN LAST_UPD_TEXT');
  restart();
  answers[update] = ({ fields }) =>
    JSON.parse(fields.itemsArray!)[0].LAST_UPD_TMSTMP === row('1').LAST_UPD_TMSTMP
      ? { success: true }
      : { success: false, errors: { reason: 'Line 1 was changed meanwhile.' } };
  const [group] = await listAt('TX13');
  await loadCountItems(group!);
  expect(await uploadCountGroup(group!)).toBe(true);
  expect(notices.shown).toEqual([expect.stringContaining('Success')]);
});

test('a count that the first versions have begun, which knew no empty count, is sent with its zeros', async () => {
  await begun();
  for (const name of ['ACTUAL_COUNT', 'ORDER_QTY', 'UNPROCESSED_RECEIPT_QTY', 'UNPROCESSED_USAGE_QTY'])
    for (const change of [
      `ALTER TABLE COUNT_ITEMS RENAME COLUMN ${name}_ORIG TO ${name}_INITIAL`,
      `UPDATE COUNT_ITEMS SET ${name}_INITIAL = 0, ${name} = COALESCE(${name}, 0)`,
    ])
      await sqlite.query(change);
  for (const name of ['USER_UPDATED', 'FORCE_UPDATED'])
    await sqlite.query(`ALTER TABLE COUNT_ITEMS DROP COLUMN ${name}`);
  await sqlite.query("UPDATE COUNT_ITEMS SET LOCAL_USER_UPDATED = 'true' WHERE LINE_NO = '2'");
  restart();
  const [group] = await listAt('TX13');
  await loadCountItems(group!);
  const counts = group!.ITEMS.rows.map((item) => [item.ACTUAL_COUNT, item.LOCAL_USER_UPDATED]);
  expect(counts).toEqual([
    [18, true],
    [0, true],
    [null, false],
  ]);
});

test('what two have counted is sent over the other count once the person knows', async () => {
  const group = await begun();
  group.ITEMS.rows[1]!.ACTUAL_COUNT = 5;
  answers[update] = () => ({ success: false, errors: { reason: 'Line 1 was changed meanwhile.' } });
  const theirs = (line: string, ACTUAL_COUNT: number) => {
    return { ...row(line), ACTUAL_COUNT, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: `anew ${line}` };
  };
  answers[items] = () => ({ rows: [theirs('1', 7), row('2'), theirs('3', 4)] });
  expect(await uploadCountGroup(group)).toBe(false);
  expect(notices.shown).toEqual([expect.stringContaining('12341A12345: 7, here 18')]);
  answers[update] = () => ({ success: true });
  expect(await uploadCountGroup(group)).toBe(true);
  const sent = JSON.parse(server.sent.findLast(({ name }) => name === update)!.fields.itemsArray!);
  expect(sent).toMatchObject([
    { ACTUAL_COUNT: 18, LAST_UPD_TMSTMP: 'anew 1' },
    { ACTUAL_COUNT: 5, LAST_UPD_TMSTMP: row('2').LAST_UPD_TMSTMP },
  ]);
});

// The 9 from before the recount stands there under a new stamp, so somebody has touched the line
// since. It must not pass for an upload that never arrived: the person reads of 9 and 18 before
// the 18 goes over it.
test('a recount that arrived without an answer, and that a colleague has put back, is sent again only on purpose', async () => {
  const before = { ...row('1'), ACTUAL_COUNT: 9, USER_UPDATED: 'Y' };
  answers[items] = () => ({ rows: [before] });
  const group = await begun();
  answers[update] = () => new Error('The connection is lost');
  await uploadCountGroup(group);
  answers[items] = () => ({ rows: [{ ...before, LAST_UPD_TMSTMP: 'anew' }] });
  answers[update] = () => ({ success: true });
  expect(await uploadCountGroup(group)).toBe(false);
  expect(notices.shown.at(-1)).toContain('12341A12345: 9, here 18');
});

// takeOver() settles each figure by itself. 18 against 7 and 3 against 8 are counted twice: ours
// stay and theirs are reported. 5 against nothing stays, and the 0 of the rest gives way to 9. The
// 4 receipts are taken over everywhere, as nobody has entered any here.
test('a count doesn’t take away the receipts and the usage that a colleague has entered meanwhile', async () => {
  const group = await begun();
  group.ITEMS.rows[1]!.ACTUAL_COUNT = 5;
  group.ITEMS.countRestAsZero();
  const added = { TYPE: 'M', PAGE_NO: '0', LINE_NO: '1', ITEM_NO: '00100020' };
  group.ITEMS.add(new Item({ ...added, ACTUAL_COUNT: 3, NEW_MANUAL_ITEM: true }));
  const theirs = (line: object, ACTUAL_COUNT: number | null) => {
    const entered = { ACTUAL_COUNT, UNPROCESSED_RECEIPT_QTY: 4, USER_UPDATED: 'Y' };
    return { ...line, ...entered, LAST_UPD_TMSTMP: 'anew' };
  };
  const twice = group.ITEMS.takeOver([
    theirs(row('1'), 7),
    theirs(row('2'), null),
    theirs(row('3'), 9),
    theirs(added, 8),
  ]);
  expect(twice.map((each) => each.theirs)).toEqual([7, 8]);
  // The first two figures of an item are its count and its receipts.
  expect(group.ITEMS.rows.map(({ figures }) => figures.slice(0, 2))).toEqual([
    [18, 4],
    [5, 4],
    [9, 4],
    [3, 4],
  ]);
});

test('a count that a full device has lost after its upload wasn’t answered stays at the server', async () => {
  const group = await begun();
  vi.spyOn(itemsOnDevice, 'save').mockRejectedValueOnce(new Error('disk is full'));
  group.ITEMS.rows[1]!.ACTUAL_COUNT = 5;
  answers[update] = () => new Error('no answer');
  expect(await uploadCountGroup(group)).toBe(false);
  const arrived = [18, 5].map((ACTUAL_COUNT, at) => ({
    ...row(String(at + 1)),
    ACTUAL_COUNT,
    USER_UPDATED: 'Y',
    LAST_UPD_TMSTMP: 'anew',
  }));
  answers[items] = () => ({ rows: [...arrived, row('3')] });
  // Takes an upload with the new stamp only, so one that still carries the old stamps is refused.
  answers[update] = ({ fields }) => ({ success: fields.itemsArray!.includes('anew') });
  restart();
  const [again] = await listAt('TX13');
  await loadCountItems(again!);
  expect(await uploadCountGroup(again!)).toBe(true);
  const uploads = server.sent.filter(({ name }) => name === update);
  const sent = uploads.flatMap(({ fields }) => JSON.parse(fields.itemsArray!) as Item[]);
  // 18 and 5 belong to the first upload and the last 18 to the one after the restart. A further
  // figure would mean that a line which had arrived was sent once more.
  expect(sent.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 5, 18]);
});

test('a colleague’s receipts stay where a device was ended while it noted what had arrived of its count', async () => {
  const group = await begun();
  answers[update] = () => new Error('no answer');
  await uploadCountGroup(group);
  const arrived = { ...row('1'), ACTUAL_COUNT: 18, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
  const withReceipts = (UNPROCESSED_RECEIPT_QTY: number, LAST_UPD_TMSTMP: string) => () => ({
    rows: [{ ...arrived, UNPROCESSED_RECEIPT_QTY, LAST_UPD_TMSTMP }, row('2'), row('3')],
  });
  answers[items] = withReceipts(0, 'anew');
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const ended = vi.spyOn(Group.source, 'save').mockRejectedValue(new Error('ended'));
  await uploadCountGroup(group);
  ended.mockRestore();
  restart();
  const [again] = await listAt('TX13');
  await loadCountItems(again!);
  again!.ITEMS.rows[1]!.ACTUAL_COUNT = 5;
  answers[items] = withReceipts(4, 'later');
  answers[update] = () => ({ success: true });
  expect(await uploadCountGroup(again!)).toBe(true);
  const sent = JSON.parse(server.sent.findLast(({ name }) => name === update)!.fields.itemsArray!);
  expect(sent).toEqual([expect.objectContaining({ LINE_NO: '2', ACTUAL_COUNT: 5 })]);
});

// The receipts of item 2 are ours, but its count was empty here. An upload carries both figures of
// a line, so the colleague's 17 has to be taken over first and travel with our 4; an empty count
// would wipe it out.
test('a receipt whose upload wasn’t answered doesn’t take away what a colleague has counted meanwhile', async () => {
  const group = await begun();
  const item = group.ITEMS.rows[1]!;
  item.UNPROCESSED_RECEIPT_QTY = 4;
  answers[update] = () => new Error('The connection is lost');
  expect(await uploadCountGroup(group)).toBe(false);
  const theirs = { ...row('2'), ACTUAL_COUNT: 17, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
  answers[items] = () => ({ rows: [row('1'), theirs, row('3')] });
  delete answers[update];
  expect(await uploadCountGroup(group)).toBe(true);
  const sent = JSON.parse(server.sent.findLast(({ name }) => name === update)!.fields.itemsArray!);
  expect(sent).toMatchObject([{ ACTUAL_COUNT: 18 }, { ACTUAL_COUNT: 17, UNPROCESSED_RECEIPT_QTY: 4 }]);
});

test('whoever takes their own count out again leaves the colleague’s there', async () => {
  const group = await begun();
  const [first, second] = group.ITEMS.rows;
  second!.ACTUAL_COUNT = 5;
  const theirs = { ...row('1'), ACTUAL_COUNT: 7, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
  answers[items] = () => ({ rows: [theirs, row('2'), row('3')] });
  answers[update] = () => ({ success: false, errors: { reason: 'Line 1 was changed meanwhile.' } });
  expect(await uploadCountGroup(group)).toBe(false);
  first!.ACTUAL_COUNT = null;
  group.ITEMS.countRestAsZero();
  answers[update] = () => ({ success: true });
  expect(await uploadCountGroup(group)).toBe(true);
  const sent = JSON.parse(server.sent.findLast(({ name }) => name === update)!.fields.itemsArray!);
  expect(sent).toMatchObject([
    { LINE_NO: '2', ACTUAL_COUNT: 5 },
    { LINE_NO: '3', ACTUAL_COUNT: 0 },
  ]);
});

// Both lines stood at 9 when they were downloaded and still do at the server, where just the
// receipts are new. So 18 and null replace a count that the person had before them, and no
// question is due. The 4 receipts go back with both.
test('a count of an earlier upload can be corrected and taken out while a colleague enters receipts', async () => {
  const before = ['1', '2'].map((line) => ({ ...row(line), ACTUAL_COUNT: 9, USER_UPDATED: 'Y' }));
  answers[items] = () => ({ rows: before });
  const group = await begun();
  group.ITEMS.rows[1]!.ACTUAL_COUNT = null;
  const now = before.map((each) => ({ ...each, UNPROCESSED_RECEIPT_QTY: 4, LAST_UPD_TMSTMP: 'anew' }));
  answers[items] = () => ({ rows: now });
  answers[update] = ({ fields }) => ({ success: fields.itemsArray!.includes('anew') });
  expect(await uploadCountGroup(group)).toBe(true);
  const sent = JSON.parse(server.sent.findLast(({ name }) => name === update)!.fields.itemsArray!);
  expect(sent).toMatchObject([
    { ACTUAL_COUNT: 18, UNPROCESSED_RECEIPT_QTY: 4 },
    { ACTUAL_COUNT: null, UNPROCESSED_RECEIPT_QTY: 4 },
  ]);
  expect(notices.shown).toEqual([expect.stringContaining('Success')]);
});

test('what a colleague has counted meanwhile isn’t made 0 with the rest', async () => {
  const group = await begun();
  group.ITEMS.countRestAsZero();
  // Its receipts came first, with an upload that stopped here at another item.
  const received = { ...row('2'), UNPROCESSED_RECEIPT_QTY: 4, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'before' };
  group.ITEMS.takeOver([received]);
  await saveCount(group);
  const theirs = { ...received, ACTUAL_COUNT: 7, LAST_UPD_TMSTMP: 'anew' };
  answers[items] = () => ({ rows: [row('1'), theirs, row('3')] });
  answers[update] = ({ fields }) => ({ success: !fields.itemsArray!.includes('before') });
  restart();
  const [again] = await listAt('TX13');
  await loadCountItems(again!);
  expect(await uploadCountGroup(again!)).toBe(true);
  const sent = JSON.parse(server.sent.findLast(({ name }) => name === update)!.fields.itemsArray!);
  expect(sent).toMatchObject([
    { LINE_NO: '1', ACTUAL_COUNT: 18 },
    { LINE_NO: '3', ACTUAL_COUNT: 0 },
  ]);
  expect(notices.shown).toEqual([expect.stringContaining('Success')]);
});

// The key 0 leaves the figure as it was, yet turns it into a count that somebody has made.
// takeOver() therefore keeps it and reports the 7, where a 0 of the rest would have given way
// without a word.
test('a shelf found empty after the rest was made 0 doesn’t give way to a colleague’s count', async () => {
  const group = await begun();
  group.ITEMS.countRestAsZero();
  const [, item] = group.ITEMS.rows;
  mount(Keypad, { item: item! }).press('0');
  const theirs = { ...row('2'), ACTUAL_COUNT: 7, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
  expect(group.ITEMS.takeOver([theirs])).toEqual([{ item, theirs: 7 }]);
  expect(item!.ACTUAL_COUNT).toBe(0);
});

// The receipt marks the line as changed but says nothing of its count. Whether the 0 came before
// or after it, it stays one of the rest and gives way to the 7, while the 3 receipts still wait to
// be sent.
test.each(['before', 'after'])(
  'a receipt that is entered %s the rest is made 0 leaves a colleague’s count there',
  async (when) => {
    const group = await begun();
    const [, item] = group.ITEMS.rows;
    if (when === 'after') group.ITEMS.countRestAsZero();
    mount(Keypad, { item: item!, entries: unprocessed }).press('3');
    group.ITEMS.countRestAsZero();
    const theirs = { ...row('2'), ACTUAL_COUNT: 7, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
    expect(group.ITEMS.takeOver([theirs])).toEqual([]);
    expect(item).toMatchObject({ ACTUAL_COUNT: 7, UNPROCESSED_RECEIPT_QTY: 3, LOCAL_USER_UPDATED: true });
  },
);

// A 0 with USER_UPDATED N is a line that nobody has counted. If it passed for the same 0 as ours,
// the count would seem delivered and item 2 would be left out of the next upload.
test('an item of which nothing is left stays counted when the server has changed its line meanwhile', async () => {
  const group = await begun();
  group.ITEMS.rows[1]!.ACTUAL_COUNT = 0;
  const moved = { ...row('2'), ACTUAL_COUNT: 0, USER_UPDATED: 'N', LAST_UPD_TMSTMP: 'anew' };
  answers[items] = () => ({ rows: [row('1'), moved, row('3')] });
  answers[update] = ({ fields }) => ({ success: fields.itemsArray!.includes('anew') });
  expect(await uploadCountGroup(group)).toBe(true);
  const sent = JSON.parse(server.sent.findLast(({ name }) => name === update)!.fields.itemsArray!);
  expect(sent).toMatchObject([{ ACTUAL_COUNT: 18 }, { ACTUAL_COUNT: 0, LAST_UPD_TMSTMP: 'anew' }]);
});

// The item came uncounted, so null looks like no change at all. But the unanswered upload has put
// a 0 there, which stays unless it is taken back: the null has to be sent.
test('a 0 that is taken out again after its upload wasn’t answered is uncounted at the server, too', async () => {
  const group = await begun();
  const [item] = group.ITEMS.rows;
  item!.ACTUAL_COUNT = 0;
  answers[update] = () => new Error('The connection is lost');
  expect(await uploadCountGroup(group)).toBe(false);
  item!.ACTUAL_COUNT = null;
  const there = { ...row('1'), ACTUAL_COUNT: 0, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
  answers[items] = () => ({ rows: [there, row('2'), row('3')] });
  answers[update] = () => ({ success: true });
  server.sent.length = 0;
  expect(await uploadCountGroup(group)).toBe(true);
  const sent = server.sent.filter(({ name }) => name === update);
  expect(sent.flatMap(({ fields }) => JSON.parse(fields.itemsArray!))).toMatchObject([
    { LINE_NO: '1', ACTUAL_COUNT: null },
  ]);
});

// Both devices gave number 1 to the line that they added. Where the item, the lot or the bin
// differs, these are different goods and no double count. Ours moves on to number 2, the
// colleague's line stays as it is, and the person reads of the success alone.
test.each([
  ['item', { ITEM_NO: '00106531' }],
  ['lot', { LOT_NO: 902 }],
  ['bin', { BIN_LOCATION: 'C-2' }],
])(
  'whoever adds goods under the number that a colleague’s of another %s have got delivers both',
  async (_what, other) => {
    const group = await begun();
    const added = {
      TYPE: 'M',
      PAGE_NO: '0',
      LINE_NO: '1',
      ACTUAL_COUNT: 5,
      ITEM_NO: '00100020',
      LOT_NO: 901,
      BIN_LOCATION: 'C-1',
    };
    group.ITEMS.add(new Item({ ...added, NEW_MANUAL_ITEM: true }));
    const theirs = { ...added, ...other, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
    answers[items] = () => ({ rows: [...['1', '2', '3'].map(row), theirs] });
    // Number 1 belongs to the colleague by now, so an upload that still holds it is refused.
    answers[update] = ({ fields }) => {
      const isTaken = JSON.parse(fields.itemsArray!).some(
        (each: Item) => each.TYPE === 'M' && each.LINE_NO === '1',
      );
      return isTaken
        ? { success: false, errors: { reason: 'Line 1 was changed meanwhile.' } }
        : { success: true };
    };
    expect(await uploadCountGroup(group)).toBe(true);
    const sent = JSON.parse(server.sent.findLast(({ name }) => name === update)!.fields.itemsArray!);
    expect(sent).toMatchObject([
      { ACTUAL_COUNT: 18 },
      { ITEM_NO: '00100020', LINE_NO: '2', ACTUAL_COUNT: 5 },
    ]);
    expect(notices.shown).toEqual([expect.stringContaining('Success')]);
  },
);

// The reply has two rows, and the third item is gone afterwards: the rows replace the list and
// aren't merged into it. What came from the server is no change of ours, so another upload has
// nothing to send and answers false.
test('the rows that the server sends back take the place of the counted ones', async () => {
  const group = await begun();
  answers[update] = () => ({ groupData: [{ ...row('1'), ACTUAL_COUNT: 18, USER_UPDATED: 'Y' }, row('2')] });
  expect(await uploadCountGroup(group)).toBe(true);
  restart();
  const [again] = await listAt('TX13');
  await loadCountItems(again!);
  expect(again!.ITEMS.rows.map((item) => [item.ACTUAL_COUNT, item.LOCAL_USER_UPDATED])).toEqual([
    [18, false],
    [null, false],
  ]);
  expect([again!.LINES_UPDATED, await uploadCountGroup(again!)]).toEqual([1, false]);
});

// What was counted at the branch belongs to the group by its key, so the team finds the 18 in its
// own list and can go on with it.
test('a team finds the count that was begun at a branch', async () => {
  await begun();
  restart();
  signIn('OSV13');
  const [group] = await listAt('OSV13');
  expect(group).toMatchObject({ LOCAL_COUNT_DOWNLOADED: true, LINES_UPDATED: 1, ALLOW_MANUAL_ITEMS: true });
  await openCountGroup(group!);
  expect([notices.shown, group!.ITEMS.rows[0]!.ACTUAL_COUNT]).toEqual([[], 18]);
  // Replaces all the answers and fails the list, so the group can come from nowhere but the
  // device.
  answers = { [operation('InventoryCountGroups')]: () => new Error('No connection') };
  restart();
  expect((await listAt('OSV13')).map(({ NAME }) => NAME)).toEqual(['Aisle C']);
});

// The location tells the first two apart. The third adds the name of its customer, no longer in
// capitals, and the number.
test('counts with the same name say whose they are', async () => {
  signIn('OSV13');
  const rows = [
    listed,
    { ...listed, TQ_LOC: 'TX14' },
    { ...listed, GROUP_ID: '2', CUST_NAME: 'LARKFIELD PAPER CO', SHIP_TO_CUST_NO: '10000101' },
  ];
  answers = { [operation('InventoryCountGroups')]: () => ({ rows }) };
  const owners = async (tqLoc: string) => {
    const list = mount(GroupList, { tqLoc, height: 600 });
    // The second child in the main part of a row holds the owner.
    const shown = () =>
      [...list.el.querySelectorAll('.row .main')].map((each) => each.children[1]?.textContent);
    await expect.poll(() => shown().length).toBe(3);
    return shown();
  };
  expect(await owners('OSV13')).toEqual(['TX13', 'TX14', 'TX13 - Larkfield Paper Co - 10000101']);
});

// The answer to the creation brings the items and the options along. They have to be stored with
// the group, as neither opening it, before or after the restart, may ask the server for them
// again.
test('a new count can be opened without another download, also after a restart', async () => {
  const made = { tqLoc: 'TX13', groupId: 1, planId: 7, storeroomNo: '000', rows: [row('1')] };
  const planOptions = { HAS_EMAIL: 'Y' };
  answers[operation('CreateInventoryPlanAndGroups')] = () => ({
    items: [{ ...made, planOptions }],
    groups: { rows: [listed] },
  });
  const required = {
    countPlanName: 'A',
    countPlanLocation: 'TX13',
    countPlanType: 'QUARN',
    countPlanCustNo: '1',
  };
  const [group] = (await createNewCount({ ...required, records: '[{}]' }))!;
  await openCountGroup(group!);
  restart();
  const [again] = await listAt('TX13');
  await openCountGroup(again!);
  expect(again).toMatchObject({ LOCAL_COUNT_DOWNLOADED: true, USE_EMAIL: true });
  expect([again!.ITEMS.count, server.names().includes(items)]).toEqual([1, false]);

  // An answer without the new count gives an empty list and a notice, and no group that could be
  // opened without items.
  answers[operation('CreateInventoryPlanAndGroups')] = () => ({ groups: { rows: [] } });
  expect(await createNewCount({ ...required, records: '[{}]' })).toEqual([]);
  expect(notices.shown).toEqual([expect.stringContaining('could not be stored')]);
});

// At this width the stock stands beside the list of customers, so a mark in the list shows whose
// it is. The mark has to go together with the page.
test('the customer whose stock stands beside the others is marked, and nobody after going back', async () => {
  await tab.viewport(1024, 768);
  onTestFinished(() => tab.viewport(400, 800));
  answers[operation('QuarnCustomers')] = () => ({
    quarn_customers: { rows: ['1', '2'].map((CUSTOMER_NO) => ({ TQ_LOC: 'TX13', CUSTOMER_NO })) },
  });
  const view = mount(NewCount, { tqLoc: 'TX13', height: 600 });
  // Puts what is opened into the view itself, where leavePage() finds it again as the one that is
  // shown.
  setPages({ ...pages, addItemToTab: async (added) => void (await view.addItem((await added)!)) });
  const marked = () => [...view.el.querySelectorAll('[aria-current=true]')].map((row) => row.textContent);
  await userEvent.click(tab.getByText('Account: 2'));
  await expect.poll(marked).toEqual(['Account: 2']);
  await leavePage(view.shown!);
  await expect.poll(marked).toEqual([]);
});

// NEWER is unknown to the profile and is dropped on the way back, while ITEM_COUNT stays the
// number 12 and isn't made a text. SELECTED is the one field that is added.
test('a Min/Max profile goes back as it came, without what nobody knows, and its count stays one', async () => {
  const profile = {
    CONSIGN: 'N',
    CUSTOMER_NUMBER: '1',
    ITEM_COUNT: 12,
    TQ_LOC: 'TX13',
    MODEL: 'Min/Max',
    NAME: 'Cabinet',
    ORDERS: 'Y',
    PLAN_TYPE: 'QUARN',
    REPLEN: 'M',
  };
  answers['CountPlan.PossibleQUARNGroups'] = () => ({ rows: [{ ...profile, NEWER: '1' }] });
  const profiles = new QuarnGroups({ params: { countPlanLocation: 'TX13', countPlanCustNo: '1' } });
  await profiles.load();
  expect(profiles.rows[0]!.getFormatted()).toEqual({
    ...profile,
    SELECTED: false,
  });
});

// Offline or with a request that fails, the same error has to appear; otherwise the tap on the
// group would seem to do nothing.
test.each([
  ['without a connection', false],
  ['that takes too long', true],
])('whoever opens a group %s reads why nothing comes', async (_what, isOnline) => {
  const [group] = await listAt('TX13');
  fakeSession({ isOnline });
  answers[items] = () => new Error('No answer in time');
  await openCountGroup(group!);
  expect(notices.shown).toEqual([
    expect.stringMatching(/^Error: There was a problem loading the count items\./),
  ]);
});

// A customer sees a group if the server lists it for them or if they have opened it on this
// device, and can remove it if nobody else has. LOCAL_USERS keeps who has, as a list in JSON.
test('customers see and remove only their own counts, and those that the server lists for them', async () => {
  const lists = answers[operation('InventoryCountGroups')]!;
  const seenBy = async (customer: string) => {
    signIn({ customer });
    return (await listAt(null)).map(({ isRemovable }) => isRemovable);
  };
  await begun();
  signIn('OSV13');
  await openCountGroup((await listAt('OSV13'))[0]!);
  answers[operation('InventoryCountGroups')] = () => ({ rows: [] });
  expect(await seenBy('BO')).toEqual([]);
  answers[operation('InventoryCountGroups')] = lists;
  // Listed for BO, but staff have the count on this device as well, so BO can't remove it.
  expect(await seenBy('BO')).toEqual([false]);
  await openCountGroup((await listAt(null))[0]!);
  answers[operation('InventoryCountGroups')] = () => ({ rows: [] });
  // BO has opened it by now and still sees it when the server lists nothing. CY never has, and
  // sees none.
  expect([await seenBy('BO'), await seenBy('CY')]).toEqual([[false], []]);

  // Earlier versions knew one of them at most.
  const keepOnly = (users: string | null) => sqlite.query('UPDATE COUNT_GROUPS SET LOCAL_USERS = ?', [users]);
  // With BO as its one user the group can be removed. Without a list of users it is shown to no
  // customer on the word of the device alone.
  await keepOnly('["BO"]');
  expect([await seenBy('BO'), await seenBy('CY')]).toEqual([[true], []]);
  await keepOnly(null);
  expect(await seenBy('BO')).toEqual([]);
});

// The device keeps the opened group for 10000100, the account for which BO acted, though the group
// itself has another number. Then the server lists nothing, so both lengths come from the device:
// none for the other account and one for this.
test('customers of several accounts find the counts of the one for which they act', async () => {
  answers[operation('InventoryCountGroups')] = () => ({
    rows: [{ ...listed, SHIP_TO_CUST_NO: '10000101' }],
  });
  const found = async (customerNum: string) => {
    signIn({ customer: 'BO', customerNum });
    return (await listAt(null)).length;
  };
  await found('10000100');
  await openCountGroup((await listAt(null))[0]!);
  answers[operation('InventoryCountGroups')] = () => ({ rows: [] });
  expect([await found('10000200'), await found('10000100')]).toEqual([0, 1]);
});

// A new count is open and would be missing from a list of completed ones, so createCount() has to
// set the filter back, which loads the list again.
test('whoever begins a count while they look at completed ones sees the open ones again', async () => {
  setPages({ ...pages, addItemToTab: async (page) => (await page)?.end() });
  const list = mount(GroupList, { tqLoc: 'TX13', height: 600 });
  const asked = () => server.sent.at(-1)?.fields.COUNT_COMPLETED;
  list.getStore()!.filterModel!.setAny({ COUNT_COMPLETED: 'Y' });
  await expect.poll(asked).toBe('Y');
  await list.createCount();
  await expect.poll(asked).toBe('N');
});

// The choice of customers is already open when the branch changes. It has to ask again for TX14,
// or somebody would choose from the customers of TX13.
test('whoever goes to another branch chooses from its customers whose stock to count', async () => {
  const tab = mount(Container, { height: 600 });
  setPages({ ...pages, addItemToTab: async (page) => tab.insert((await page)!) });
  const list = mount(GroupList, { tqLoc: 'TX13', height: 600 });
  // Takes the last request of this operation, as the list of groups sends requests of its own in
  // between.
  const asked = () => server.sent.findLast(({ name }) => name === operation('QuarnCustomers'))?.fields.tqLoc;
  await list.createCount();
  await expect.poll(asked).toBe('TX13');
  list.setTqLoc('TX14');
  await expect.poll(asked).toBe('TX14');
});

// RG13 is neither a branch nor a team. The text that says so has to replace the one for an empty
// list, and createCount() ends in a notice instead of a count without a place.
test('whoever goes on to a region reads where the counts are, and begins none that would stand nowhere', async () => {
  answers[operation('InventoryCountGroups')] = () => ({ rows: [] });
  const list = mount(GroupList, { tqLoc: 'TX13', height: 600 });
  await expect.poll(() => list.el.textContent).toContain('No data available');
  list.setTqLoc('RG13');
  await expect.poll(() => list.el.textContent).toContain('You must be at a branch or team level');
  await list.createCount();
  expect(notices.shown).toEqual([expect.stringContaining('Branch/Team Only')]);
});

// The answer names its group after the account at the time of the request, so the text on the
// screen shows for whom the list was loaded last.
test('a list that is open follows a customer to another of their accounts', async () => {
  answers[operation('InventoryCountGroups')] = () => ({
    rows: [{ ...listed, NAME: session.user.customerNo }],
  });
  signIn({ customer: 'BO', customerNum: '10000100' });
  const { el } = mount(GroupList, {});
  await expect.poll(() => el.textContent).toContain('10000100');
  session.user.set({ customerNum: '10000200' });
  await expect.poll(() => el.textContent).toContain('10000200');
  expect(el.textContent).not.toContain('10000100');
});

/** Presses the keys so many milliseconds apart, waits at "…", and uncovers the view at "|"; `missed` hears of those that nobody has taken. */
function typeKeys(keys: string, pause: number, missed: (key: string) => void = () => {}) {
  // Only the differences between the times matter. With a pause of 5, the keys of "4…5" come at
  // 1005 and 1110.
  let timeStamp = 1000;
  for (const char of keys) {
    if (char === '…') {
      timeStamp += 100;
      settle();
    }
    if (char === '|') unmask();
    if ('…|'.includes(char)) continue;
    const key = { '\n': 'Enter', '\t': 'Tab' }[char] ?? char;
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
    // The constructor of an event takes no timeStamp, so the time is defined over the one that the
    // browser gives.
    Object.defineProperty(event, 'timeStamp', { value: (timeStamp += pause) });
    // dispatchEvent() answers true where nobody has called preventDefault(), so true stands for a
    // key that no one has taken.
    if (document.activeElement!.dispatchEvent(event)) missed(key);
  }
}

// The pace tells a scanner from a person. At 5 ms the keys end up in the search and the count
// stays 18, with or without a closing Enter or Tab. At 70 ms they go on from the figure that is
// there: 18 and 1234567 make 181234567.
test.each([
  ['a scanner’s', 5, '012345678905\n', 18, ['012345678905']],
  ['a scanner’s without Enter', 5, 'SHELF-00471182', 18, ['SHELF-00471182']],
  ['a scanner’s with a space', 5, 'A7 4103 99', 18, ['A7 4103 99']],
  ['a scanner’s few', 5, '4711\n', 18, ['4711']],
  ['a scanner’s few with Tab', 5, '4711\t', 18, ['4711']],
  ['a scanner’s that the air has held up', 5, '012…345678905\n', 18, ['012345678905']],
  ['a scanner’s that has read before the count was open', 5, '01234567|8905', 18, ['012345678905']],
  ['somebody’s quick', 70, '1234567', 181234567, []],
])('%s keys %i ms apart: %s', async (_whose, pause, keys, count, searched) => {
  const group = await begun();
  const [item] = group.ITEMS.rows;
  const view = mount(CountingView, { group, item: item! });
  const searches: string[] = [];
  view.getSearchBox()!.setHandler((text) => searches.push(text));
  // The view is covered before the first key and uncovered at the "|" between them. Both parts
  // have to arrive as one number.
  if (keys.includes('|')) mask();
  // A space presses "Next", where that has the focus.
  typeKeys(keys, pause, (key) => key === ' ' && view.setItem(group.ITEMS.rows[1]!));
  await expect.poll(() => searches).toEqual(searched);
  expect(item!.ACTUAL_COUNT).toBe(count);
});

// The search box has the focus at first. Enter or Tab has to hand the keys over to the pad, so
// that the 7 becomes the count of item 2 and isn't typed behind the number.
test.each(['{Enter}', '{Tab}'])(
  'on a keyboard, the count is typed right after the item was looked for: %s',
  async (end) => {
    const group = await begun();
    const page = mount(GroupPage, { countGroup: group });
    page.getCounting()!.getSearchBox()!.focus();
    await userEvent.keyboard(`00000002${end}`);
    const pad = page.getCounting()!.getDetail()!.getKeypad()!;
    // The pad changes its item a moment after the key. A 7 before that would go to item 1 and make
    // 187.
    await expect.poll(() => pad.getItem()).toBe(group.ITEMS.rows[1]);
    await userEvent.keyboard('7');
    await page.save();
    expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 7, null]);
  },
);

// A button that was clicked keeps the focus, and Enter would press it again. Here it has to lead
// on instead: from item 2 to item 3, where a second press would have made 44 of the 4. After the
// last item the page stays where it is.
test('on a keyboard, Enter goes on from an item that was tapped in the list, or whose last figure was', async () => {
  // Wide enough for the list and the keypad to stand side by side, so both can be clicked.
  await tab.viewport(1024, 768);
  const group = await begun();
  const page = mount(GroupPage, { countGroup: group });
  await tab.getByText('00000002').first().click();
  await userEvent.keyboard('7{Enter}');
  await tab.getByRole('button', { name: '4' }).click();
  await userEvent.keyboard('{Enter}');
  // Set back before the comparison, so that one that fails still leaves the usual size to the next
  // test.
  await tab.viewport(400, 800);
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 7, 4]);
  expect(page.getItem()).toBe(group.ITEMS.rows[2]);
});

// Visible alone would not do: the lower edge of the bin has to lie above the upper edge of the
// pad, so that neither covers the other.
test('a small phone shows the bin of an item above the keys', async () => {
  await tab.viewport(360, 568);
  onTestFinished(() => tab.viewport(400, 800));
  const group = await begun();
  group.ITEMS.rows[0]!.set({ BIN_LOCATION: 'A-1-1', CUSTOMER_STOCK_NO: '84-4046' });
  const page = mount(GroupPage, { countGroup: group, height: 568 });
  const bin = tab.getByText('A-1-1', { exact: true });
  await expect.element(bin).toBeVisible();
  const pad = page.getCounting()!.getDetail()!.getKeypad()!.el;
  expect(bin.element().getBoundingClientRect().bottom).toBeLessThan(pad.getBoundingClientRect().top);
});

// The place has to stand within a polite live region, whose changes a screen reader speaks without
// taking the focus from the button.
test('whoever can’t see the count hears to which item “Next” has led', async () => {
  const group = await begun();
  mount(GroupPage, { countGroup: group });
  await userEvent.click(tab.getByRole('button', { name: 'Next' }));
  const place = tab.getByText('Item 2 of 3');
  await expect.element(place).toBeVisible();
  expect(place.element().closest('[aria-live=polite]')).not.toBeNull();
});

// The arrows change the item and keep what was typed. Back at item 2, the 5 goes on from the 7
// that stands there and makes 75.
test('on a keyboard, counts are entered as into a table', async () => {
  await tab.viewport(1024, 768);
  const group = await begun();
  mount(GroupPage, { countGroup: group });
  await tab.getByText('00000002').first().click();
  await userEvent.keyboard('7{ArrowDown}4{ArrowUp}5');
  await tab.viewport(400, 800);
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 75, 4]);
});

// The waits make typed keys of 4 and 5, which turn 18 into 1845. The digits after Enter follow
// each other at a scanner's pace and lead to item 3; none of them may end up in a count.
test('on a keyboard, what is counted stays also where the next item is scanned at once', async () => {
  const group = await begun();
  const page = mount(GroupPage, { countGroup: group, item: group.ITEMS.rows[0]! });
  typeKeys('4…5…\n…00000003\n', 5);
  await expect.poll(() => page.getItem()).toBe(group.ITEMS.rows[2]);
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([1845, null, null]);
});

// Enter stores nothing of 4*25, stays at the item and says why. The text isn't thrown away, so it
// can be mended: three times Backspace leaves the 4, which counts again at once.
test('on a keyboard, nobody goes on from what is neither a number nor a sum', async () => {
  const group = await begun();
  const [, item] = group.ITEMS.rows;
  const page = mount(GroupPage, { countGroup: group, item: item! });
  typeKeys('4*25\n', 200);
  expect([item!.ACTUAL_COUNT, page.getItem()]).toEqual([null, item]);
  expect(notices.shown).toEqual([expect.stringContaining('Enter one number')]);
  await userEvent.keyboard('{Backspace}{Backspace}{Backspace}');
  expect(item!.ACTUAL_COUNT).toBe(4);
  // What a scanner reads and nobody finds leaves nothing behind.
  await userEvent.keyboard('{Backspace}');
  typeKeys('12-34-5678\n', 5);
  typeKeys('7', 200);
  expect(item!.ACTUAL_COUNT).toBe(7);
  // Ends the page so that its pad doesn't take the keys that are meant for the next one.
  page.end();
  // Nor to the next figure of the same item.
  const pad = mount(Keypad, { item: item!, entries: unprocessed });
  typeKeys('2x50', 200);
  await userEvent.click(tab.getByRole('button', { name: 'Usage' }));
  // 2x50 is no number either, so the pad doesn't let go of the receipts when "Usage" is clicked.
  expect(pad.entry.label).toBe('Receipt');
});

// The pad is out of sight but still takes the keys, and .reading shows the figure in its place.
// Otherwise people would type without seeing what arrives.
test('on a keyboard, counts are entered and seen also while the keys on the screen are hidden', async () => {
  await tab.viewport(1024, 768);
  const group = await begun();
  mount(GroupPage, { countGroup: group });
  await tab.getByText('00000002').first().click();
  await tab.getByRole('button', { name: 'Hide Keypad' }).click();
  await userEvent.keyboard('7{Enter}4');
  expect(document.querySelector('.reading')!.textContent.trim()).toBe('4');
  await tab.viewport(400, 800);
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 7, 4]);
});

// The focus is on the row of item 1, which is counted. ArrowDown moves on to item 2, and the
// digits go to its count without a click on the pad; Enter then leads to item 3.
test('on a keyboard, what is typed at a row of the list is the count of its item', async () => {
  await tab.viewport(1024, 768);
  const group = await begun();
  mount(GroupPage, { countGroup: group });
  await expect.element(tab.getByText('00000002').first()).toBeVisible();
  document.querySelector<HTMLElement>('.row.counted')!.focus();
  await userEvent.keyboard('{ArrowDown}7{Enter}4');
  await tab.viewport(400, 800);
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 7, 4]);
});

// After the clicks the tab "Detail" has the focus. Enter has to go on to item 3 and must not press
// the tab again, or the 4 would be added to the 7.
test('on a keyboard, Enter goes on from a count also where another button was tapped before', async () => {
  const group = await begun();
  const page = mount(GroupPage, { countGroup: group });
  await page.search('00000002');
  for (const name of ['List', 'Detail']) await tab.getByRole('tab', { name }).click();
  await userEvent.keyboard('7{Enter}4');
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 7, 4]);
});

// On a phone the list lies over the pad. The search brings the detail of the item forward, and the
// keys have to belong to it from then on, the second time as well as the first.
test('on a keyboard, the count is typed also where the item was looked for over the list of a phone', async () => {
  const group = await begun();
  const page = mount(GroupPage, { countGroup: group });
  await tab.getByRole('tab', { name: 'List' }).click();
  await page.search('00000002');
  await userEvent.keyboard('7{Enter}');
  await page.search('00000003');
  await userEvent.keyboard('4{Enter}');
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 7, 4]);
});

// Enter has led back to the list, so item 2 is finished. If the 8 still reached the pad behind it,
// the count would be 78.
test('what is typed after Enter has led back to a phone’s list is no part of the count before', async () => {
  const group = await begun();
  const page = mount(GroupPage, { countGroup: group });
  await tab.getByRole('tab', { name: 'List' }).click();
  await page.search('00000002');
  await userEvent.keyboard('7{Enter}8');
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 7, null]);
});

// Item 2 gets a number of twelve digits, and the codes are forms in which that number or the item
// number may come in. Zeros in front make no difference, but a code of nothing but zeros must find
// no item.
test.each([
  ['the address of its page', 'https://torvek.example/item?sku=00000002'],
  ['its number with one zero more', '0012345678905'],
  ['its number without the first zero', '12345678905'],
  ['its item number without the zeros before it', '2'],
])('an item is found by what people and scanners make of its numbers: %s', async (_what, code) => {
  const group = await begun();
  const [, item] = group.ITEMS.rows;
  item!.set('UPC_NO', '012345678905');
  expect(findItem(group, code)).toBe(item);
  expect(findItem(group, '000')).toBe(null);
});

// The first keys of a scan look like typed ones and may reach the count before the pace gives them
// away. Taking them back has to bring back the mark of the rest along with the 0, or the 0 would
// stand against the colleague's 7.
test('what is scanned where the rest was made 0 counts nothing over a colleague’s count', async () => {
  const group = await begun();
  const [, item] = group.ITEMS.rows;
  const view = mount(CountingView, { group, item: item! });
  view.getSearchBox()!.setHandler(() => {});
  group.ITEMS.countRestAsZero();
  typeKeys('00000003\n', 5);
  const theirs = { ...row('2'), ACTUAL_COUNT: 7, USER_UPDATED: 'Y', LAST_UPD_TMSTMP: 'anew' };
  expect(group.ITEMS.takeOver([theirs])).toEqual([]);
  expect(item!.ACTUAL_COUNT).toBe(7);
});

// The page passes the scan on as an event with its text. The pad for receipts listens on the same
// page, and its 4 must not get any of the digits.
test('what is scanned at the recent activity of an item is no receipt of it', () => {
  const item = new Item({ ...row('1'), UNPROCESSED_RECEIPT_QTY: 4, USER_UPDATED: 'Y' });
  const searches: string[] = [];
  mount(RecentActivityPage, { item }).on('scanned', (_page, text) => void searches.push(text));
  typeKeys('012345678905\n', 5);
  expect([searches, item.UNPROCESSED_RECEIPT_QTY]).toEqual([['012345678905'], 4]);
});

// A belt needs both of its measures. With the width alone the tap is refused and the panel stays
// closed. With both it opens, and the item is stored on the way, before a filter can take it out
// of sight.
test('whoever goes on to the actions, where a filter may hide the item, leaves it whole and kept', async () => {
  const group = await begun();
  group.PLAN_TYPE = 'PI BELTING';
  const view = mount(GroupPage, { countGroup: group }).getCounting()!;
  const [belt] = group.ITEMS.rows;
  belt!.ACTUAL_ITEM_WIDTH = 5;
  view.fire('btn_action_tap');
  expect(notices.shown).toEqual([expect.stringContaining('Both the length and width')]);
  expect(view.getActionPanel()!.getOpen()).toBe(false);
  belt!.ACTUAL_ITEM_LENGTH = 2;
  view.fire('btn_action_tap');
  expect(view.getActionPanel()!.getOpen()).toBe(true);
  const kept = async () => (await sqlite.query('SELECT ACTUAL_ITEM_LENGTH FROM COUNT_ITEMS')).rows[0];
  await expect.poll(kept).toEqual({ ACTUAL_ITEM_LENGTH: 2 });
});

// One item number fits two lines. The line that is still uncounted goes first, so a second scan
// leads to the other bin; once both are counted, it is the first in the list.
test('an item that lies in two bins is found where it isn’t counted yet', async () => {
  const group = await begun();
  const [here, there] = group.ITEMS.rows;
  there!.ITEM_NO = here!.ITEM_NO;
  expect(findItem(group, here!.ITEM_NO)).toBe(there);
  there!.ACTUAL_COUNT = 7;
  expect(findItem(group, here!.ITEM_NO)).toBe(here);
});

// The search shows a hidden item and leaves the filter as it is. countRestAsZero() therefore still
// reaches item 2 alone, the one that passes the filter, and item 3 stays uncounted.
test('an item that a filter hides is found, and the others that it hides still aren’t counted as 0', async () => {
  const group = await begun();
  group.ITEMS.offerChoices([]);
  group.ITEMS.filterModel!.setAny('MFR_CTL_NO', '12342');
  const page = mount(GroupPage, { countGroup: group });
  await page.search('12341A12345');
  await page.save();
  expect(page.getItem()).toMatchObject({ ITEM_NO: '00000001', ACTUAL_COUNT: 18 });
  group.ITEMS.countRestAsZero();
  expect(group.ITEMS.allRows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 0, null]);
  const view = page.getCounting()!;
  const [tabs, detail] = [view.getTabs()!, view.getDetail()!];
  // Its place in the list is gone: the next one is the first that is shown.
  detail.fire('action_next');
  expect(page.getItem()).toMatchObject({ ITEM_NO: '00000002' });
  // Whoever looks for it in the list sees that it is there.
  await tabs.activate(view.getList());
  // Item 2 passes the filter, so the list can stay in front and show it. Item 1 isn't in the list,
  // so the detail has to come forward, and going on from it leads back to the list.
  await page.search('12342A12345');
  expect(tabs.activeItem).toBe(view.getList());
  await page.search('12341A12345');
  expect(tabs.activeItem).toBe(detail);
  detail.fire('action_next');
  expect(tabs.activeItem).toBe(view.getList());
});

// An added item that the filter hides seems to be lost, so a notice tells that it is in the count.
// Without a filter the list shows it, and nothing is told. Both are there in the end: three rows
// and two added ones.
test('whoever adds an item that the filter hides reads that it is in the count', async () => {
  notices = recordedNotices({ confirm: true });
  const group = await begun();
  group.ITEMS.offerChoices([]);
  const page = mount(GroupPage, { countGroup: group });
  // The page makes the tray itself. The last context of the spy is the tray on which show() was
  // called, which is how the test gets hold of it.
  const shown = vi.spyOn(ManualItemTray.prototype, 'show');
  const add = async (GROUP_SERIAL_NO: string) => {
    notices.shown.length = 0;
    await page.search('nothing');
    const tray = shown.mock.contexts.at(-1) as ManualItemTray;
    tray.getItem()!.set({ MFR_CTL_NO: '10013', GROUP_SERIAL_NO, ACTUAL_COUNT: 3 });
    await tray['save']();
    tray.end();
    return notices.shown.slice(1);
  };
  expect(await add('A01000')).toEqual([]);
  group.ITEMS.filterModel!.setAny('MFR_CTL_NO', '12342');
  expect(await add('A01001')).toEqual([expect.stringMatching(/^Item Added/)]);
  expect(group.ITEMS.allRows).toHaveLength(5);
});

// After the first tap the tray holds a new, empty item. The second click of a pair has a detail of
// 2 and must not try to add that one, which would end in a notice about what is missing.
test('whoever taps twice to add an item reads nothing of the empty next one', async () => {
  const group = await begun();
  const tray = mount(ManualItemTray, { group });
  tray.show();
  const item = tray.getItem()!;
  item.set({ MFR_CTL_NO: '10013', GROUP_SERIAL_NO: 'A01000', ACTUAL_COUNT: 3 });
  const { el } = tray.getBtnAnother()!;
  const tap = (detail: number) =>
    el.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail }));
  tap(1);
  await expect.poll(() => group.ITEMS.rows).toContain(item);
  tap(2);
  expect(notices.shown).toEqual([]);
});

// The answers here are Yes and No in place of figures. Yes has to bring back the 3 that was
// entered in the tray, also after a No has made it 0.
test('goods that were added to a keep-fill count are ordered as they were entered, also after a second thought', async () => {
  answers[operation('InventoryCountGroups')] = () => ({
    rows: [{ ...listed, PLAN_TYPE: 'QUARN', ORDERS: 'N', REPLEN: 'Y' }],
  });
  const group = await begun();
  const tray = mount(ManualItemTray, { group });
  tray.show();
  const item = tray.getItem()!;
  item.set({ MFR_CTL_NO: '10013', GROUP_SERIAL_NO: 'A01000', ACTUAL_COUNT: 3 });
  tray.getBtnAnother()!.el.click();
  await expect.poll(() => group.ITEMS.rows).toContain(item);
  const { el } = mount(KeepFillPad, { item });
  const press = (name: string) => {
    [...el.querySelectorAll('button')].find((each) => each.textContent.trim() === name)!.click();
    return item.ACTUAL_COUNT;
  };
  expect(['Yes', 'No', 'Yes'].map(press)).toEqual([3, 0, 3]);
});

// The letters are passed over and the dash is no minus: SLAB-412 gives the number 412, neither a
// text nor -412.
test('the lot of a slab is the number on its label, also behind a dash', async () => {
  const group = await begun();
  const tray = mount(ManualItemTray, { group });
  tray.show();
  const lot = tab.getByRole('textbox', { name: 'Lot Number' });
  await userEvent.click(lot);
  await userEvent.keyboard('SLAB-412');
  expect(tray.getItem()!.LOT_NO).toBe(412);
});

// 00104967 is finished with its eight digits and outlasts the serial that is typed after it. 1049
// isn't, and is emptied.
test('an item number stays that was typed before the serial, unless it is unfinished: nobody could mend it then', async () => {
  const tray = mount(ManualItemTray, { group: await begun() });
  tray.show();
  const typed = async (number: string) => {
    tray.getItem()!.set({ MFR_CTL_NO: '10013', GROUP_SERIAL_NO: '', ITEM_NO: number });
    await userEvent.click(tab.getByRole('textbox', { name: 'Group Serial' }));
    await userEvent.keyboard('A01000');
    return tray.getItem()!.ITEM_NO;
  };
  expect([await typed('00104967'), await typed('1049')]).toEqual(['00104967', '']);
});

/** A thumb comes down on a button while the other one still holds the first. */
function tapTogether(el: HTMLElement, ...names: readonly string[]) {
  // No touch ends here, so each further touchstart also lists the fingers that are still down.
  const touches: Touch[] = [];
  for (const name of names) {
    const target = [...el.querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))!;
    touches.push(new Touch({ identifier: touches.length, target }));
    target.dispatchEvent(new TouchEvent('touchstart', { touches, bubbles: true, cancelable: true }));
  }
}

// A press has to count as the finger comes down. "Yes" fills in the reorder quantity of 12 before
// "Next" goes on. On the belt, 2 is the width, and after "Length" the 7 and the 5 make 75 of the
// other figure.
test('two thumbs answer and go on, or go to the other figure, before each is lifted', () => {
  const item = new Item({ ...row('1'), TQ_REORD_QTY: 12 });
  const keepFill = mount(KeepFillPad, { item });
  let steps = 0;
  keepFill.on('action_next', () => void steps++);
  tapTogether(keepFill.el, 'Yes', 'Next');
  expect([item.ACTUAL_COUNT, steps]).toEqual([12, 1]);
  const belt = new Item({ ...row('2'), PLAN_TYPE: 'PI BELTING' });
  const { el } = mount(Keypad, { item: belt, entries: beltSize });
  tapTogether(el, '2', 'Length');
  tapTogether(el, '7', '5');
  expect([belt.ACTUAL_ITEM_WIDTH, belt.ACTUAL_ITEM_LENGTH]).toEqual([2, 75]);
});

// "Next" has to change the item while its thumb is still down. The 8 then counts item 2; if the
// change waited for the lift, item 1 would become 188.
test('a thumb that comes down before the one on “Next” is lifted counts the next item', async () => {
  const group = await begun();
  const { el } = mount(GroupPage, { countGroup: group });
  settle();
  tapTogether(el, 'Next', '8');
  expect(group.ITEMS.rows.map(({ ACTUAL_COUNT }) => ACTUAL_COUNT)).toEqual([18, 8, null]);
  await saveCount(group);
});

// 18 pixels sideways or upwards still end on the key, and a whole height of it doesn't. So 1 and 3
// count, 2 is dropped, and 13 is left.
test('a thumb that slips a little has pressed its key, and none that leaves it', async () => {
  const item = new Item(row('1'));
  const { el } = mount(Keypad, { item });
  const key = (text: string) =>
    [...el.querySelectorAll('.key')].find((each) => each.textContent.trim() === text)!;
  await drag(key('1'), { x: 18 });
  await drag(key('2'), { y: key('2').clientHeight });
  await drag(key('3'), { y: -18 });
  expect(item.ACTUAL_COUNT).toBe(13);
});

// The second finger belongs to the page and not to the pad. It must neither cancel the key nor
// press it twice: the count is 1, neither empty nor 11.
test('a key counts also where the other hand touches the page beside the pad before it is lifted', () => {
  const item = new Item(row('1'));
  const { el } = mount(Keypad, { item });
  const key = el.querySelector('.key')!;
  const { x, y } = key.getBoundingClientRect();
  const thumb = new Touch({ identifier: 0, target: key, clientX: x + 9, clientY: y + 9 });
  const hand = new Touch({ identifier: 1, target: document.body });
  const touch = (type: string, finger: Touch, touches: Touch[]) =>
    finger.target.dispatchEvent(
      new TouchEvent(type, { touches, changedTouches: [finger], bubbles: true, cancelable: true }),
    );
  touch('touchstart', thumb, [thumb]);
  touch('touchstart', hand, [thumb, hand]);
  touch('touchend', thumb, [hand]);
  expect(item.ACTUAL_COUNT).toBe(1);
});

// In 12,5 the comma is the decimal mark and gives 12.5. In 1,012.5 the point is, and the comma
// before it merely groups the thousands.
test('a keyboard’s point or comma is the decimal mark of a belt’s width and of goods by the foot', () => {
  const belt = new Item({ ...row('2'), PLAN_TYPE: 'PI BELTING' });
  const pad = mount(Keypad, { item: belt, entries: beltSize });
  typeKeys('12,5', 200);
  expect(belt.ACTUAL_ITEM_WIDTH).toBe(12.5);
  // Ended first, so that the keys reach the second pad alone.
  pad.end();
  const hose = new Item(row('3'));
  mount(Keypad, { item: hose });
  typeKeys('1,012.5', 200);
  expect(hose.ACTUAL_COUNT).toBe(1012.5);
});

// choose() moves the pad to the length. setItem() has to move it back to the width, or the 9 of
// the second belt would be entered as its length.
test('the next belt is measured from its width on, like the one before', () => {
  const [first, second] = ['1', '2'].map((line) => new Item({ ...row(line), PLAN_TYPE: 'PI BELTING' }));
  const pad = mount(Keypad, { item: first, entries: beltSize });
  for (const item of [first!, second!]) {
    pad.setItem(item);
    pad.press('9');
    pad.choose(beltSize.entries[1]!);
    pad.press('5');
    expect([item.ACTUAL_ITEM_WIDTH, item.ACTUAL_ITEM_LENGTH]).toEqual([9, 5]);
    // On a keyboard, Enter and Tab go on to the length.
    for (const keys of ['8\n6\n', '8\t6\t']) {
      // Empties both measures and goes back to the width, so that the round with Enter and the one
      // with Tab start alike.
      item.set({ ACTUAL_ITEM_WIDTH: null, ACTUAL_ITEM_LENGTH: null });
      pad.setActive(0);
      typeKeys(keys, 200);
      expect([item.ACTUAL_ITEM_WIDTH, item.ACTUAL_ITEM_LENGTH]).toEqual([8, 6]);
    }
  }
});

// On the simulated device the count is stored, so leaving the page loses nothing. The browser's
// device keeps nothing: there the first change makes the page one that asks, while a count that
// was just downloaded doesn't yet.
test('a browser, which keeps no count, asks before one is lost with the page', async () => {
  const page = mount(GroupPage, { countGroup: await begun() });
  expect(isChanged(page)).toBe(false);
  page.end();
  useDevice(browserDevice());
  const [group] = await listAt('TX13');
  await loadCountItems(group!);
  const inBrowser = mount(GroupPage, { countGroup: group! });
  expect(isChanged(inBrowser)).toBe(false);
  group!.ITEMS.rows[0]!.ACTUAL_COUNT = 5;
  expect(isChanged(inBrowser)).toBe(true);
});

// The cases lie on both sides of the rule. An inventory valuation is removed 61 days after its
// plan but not after 59, and not while a count in it waits for its upload. A cycle count stays
// even after 900 days.
test.each([
  ['INVENTORY VALUATION', 61, null, 0],
  ['INVENTORY VALUATION', 61, 18, 1],
  ['INVENTORY VALUATION', 59, null, 1],
  ['CYCLE COUNT', 900, null, 1],
])(
  'of %s, %i days after its plan and with a count of %s, %i groups are left',
  async (type, days, count, left) => {
    const group = await begun();
    group.ITEMS.rows[0]!.ACTUAL_COUNT = count;
    await saveCount(group);
    // The plan and its date are set on the group and then stored with keepGroup(), since pruning
    // goes by what is on the disk.
    group.set({ PLAN_TYPE: type, PLAN_END_DATE: new Date(Date.now() - days * day) });
    await keepGroup(group);
    expect(await pruneLocalData()).toBe(true);
    const counted = await sqlite.query(
      'SELECT (SELECT COUNT(*) FROM COUNT_GROUPS) AS G, (SELECT COUNT(*) FROM COUNT_ITEMS) AS I, (SELECT COUNT(*) FROM COUNT_ITEM_BARCODES) AS B',
    );
    // A group that is left has three items and one barcode, as the two equal ones from the server
    // are kept as one. One that is removed must leave no items or barcodes behind.
    expect(counted.rows).toEqual([{ G: left, I: 3 * left, B: left }]);
  },
);
