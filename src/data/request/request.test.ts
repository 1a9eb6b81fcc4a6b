/*
 * Puts `request` to the test together with the real queue, mask and reading of replies, while
 * server, session and notices are fakes made anew for each test. A test sets `answer`, asks, and
 * compares the outcome with what reached the server, what people were told and whether the page is
 * covered. A lost session closes `requestQueue`; raising `session.number` stands for the new
 * sign-in and has to come before `process`, which sends what waits. The queue is one object for
 * the whole module, so tests that fill it also empty it again, with `process` or `clear`.
 */
import { beforeEach, expect, test } from 'vitest';
import { temporary } from '../../device/temporary';
import { changes } from '../changes';
import { showNoticesWith, type Message, type Notice } from './notice';
import type { Outcome } from './outcome';
import { request } from './request';
import { requestQueue } from './request-queue';
import { giveUpWaiting, holdMask } from './view-mask';
import { fakeServer, fakeSession, recordedNotices, type Sent } from './testing';

/**
 * Counts as a read in the tests below: an empty reply is a success without data, and a missing
 * answer gives the plain message about loading or time-out.
 */
const load = { name: 'Order.Load', shows: [] };
/**
 * Counts as a write and carries the token: a missing or unreadable answer leaves its fate unknown,
 * and people are told that it may have arrived.
 */
const save = { name: 'Order.Save', token: true };
/**
 * Ends as code 90001 with the fate 'unsent'. The server hasn't taken the request up, so sending it
 * again can't do anything twice.
 */
const lost = { success: false, errors: { reason_code: 90001, reason: 'Session expired' } };
/**
 * A timer runs only after the promise callbacks that are due, and those that they queue in turn.
 * Requests thereby get as far as they can without a further answer.
 */
const pause = () => new Promise((resolve) => setTimeout(resolve));

let notices: ReturnType<typeof recordedNotices>;
let session: ReturnType<typeof fakeSession>;
let server: ReturnType<typeof fakeServer>;
/**
 * Tests replace this while requests are under way. What is returned may be an object, JSON text, a
 * `Response`, a promise of a reply, or an `Error` for a broken connection.
 */
let answer: (sent: Sent) => unknown;

beforeEach(() => {
  notices = recordedNotices();
  session = fakeSession();
  answer = () => ({ success: true });
  // The arrow looks up `answer` at each request. Handing over `answer` itself would keep the first
  // one for the whole test.
  server = fakeServer((sent) => answer(sent));
});

/** What the session does after the same person has signed in again. */
const signInAgain = (token = 'new') => {
  // Number and token must be new before `process` runs, since the waiting requests leave with what
  // the session holds then.
  session.number++;
  session.csrfToken = token;
  // Sends the line back, so that a test can see whether each caller got the reply to its own
  // request.
  answer = ({ fields }) => ({ success: true, saved: fields.line });
  return requestQueue.process();
};

test('what met an expired session is sent again in the order in which it was made, with the new token', async () => {
  session.csrfToken = 'old';
  const replies: ((reply: unknown) => void)[] = [];
  // Holds every answer until the test gives it, at the index in which the requests reached the
  // server.
  answer = () => new Promise((resolve) => replies.push(resolve));
  const outcomes = ['first', 'second', 'third'].map((line) => request(save, { line }));
  await pause();
  // The third is lost first, so they join the queue as third, first, second. Sorting by `order`
  // has to bring them back to first, second, third.
  for (const index of [2, 0, 1]) {
    replies[index]!(lost);
    await pause();
  }
  // Each of the three lost answers reports the expiry, and the mask stands aside so that the
  // person can reach the sign-in.
  expect(session.expiries).toHaveLength(3);
  expect(notices.isMasked).toBe(false);
  // The queue is closed, so this one lines up without being sent: the server still has seen three
  // requests.
  const later = request(save, { line: 'asked meanwhile' });
  await pause();
  expect(server.sent).toHaveLength(3);
  expect(notices.isMasked).toBe(false);

  // `process` covers the page again before its first `await`. The mask is therefore looked at
  // before the promise is awaited; afterwards everything is answered and the page is free.
  const signedIn = signInAgain();
  expect(notices.isMasked).toBe(true);
  await signedIn;
  const settled = await Promise.all([...outcomes, later]);
  expect(notices.isMasked).toBe(false);
  expect(settled.map(({ success, data }) => success && data.saved)).toEqual([
    'first',
    'second',
    'third',
    'asked meanwhile',
  ]);
  // The first three went out with the old token and are skipped. The others show that the token is
  // read when a request leaves, not when it is made.
  expect(server.sent.slice(3).map(({ fields }) => [fields.line, fields.CSRF_AUTH_TOKEN])).toEqual([
    ['first', 'new'],
    ['second', 'new'],
    ['third', 'new'],
    ['asked meanwhile', 'new'],
  ]);
  expect(notices.shown).toEqual([]);
});

test('a session that is lost again while the waiting requests leave stops them, and none is lost or sent twice', async () => {
  answer = () => lost;
  const outcomes = ['first', 'second', 'third'].map((line) => request(save, { line }));
  await pause();
  session.number++;
  const saved: string[] = [];
  answer = ({ fields }) => {
    // The number is 2 after the first new sign-in. The second request is refused in that round and
    // accepted in the next, when the number is 3.
    if (fields.line === 'second' && session.number === 2) return lost;
    saved.push(fields.line!);
    return { success: true };
  };
  // The first is saved, the second meets the lost session and closes the queue. That starts
  // another round number, so the loop ends before the third leaves.
  await requestQueue.process();
  await pause();
  expect(saved).toEqual(['first']);
  // Three expiries from the start and one from the second request; the third stayed in the queue
  // and adds none.
  expect(session.expiries).toHaveLength(4);

  session.number++;
  await requestQueue.process();
  expect((await Promise.all(outcomes)).every(({ success }) => success)).toBe(true);
  expect(saved).toEqual(['first', 'second', 'third']);
  expect(requestQueue.isClosed).toBe(false);
});

test('an answer of the old session that arrives after the new sign-in asks nobody and is sent again', async () => {
  let reply!: (reply: unknown) => void;
  answer = () => new Promise((resolve) => (reply = resolve));
  const outcome = request(save, { line: 'late' });
  await pause();
  session.number++;
  session.csrfToken = 'new';
  // Has to be set before the late reply is given, because that reply makes the request leave once
  // more.
  answer = () => ({ success: true });
  // The request left under the earlier number, so its lost session is already replaced: no new
  // sign-in is asked for, and the token in this reply must not take the place of 'new'.
  reply({ ...lost, CSRF_AUTH_TOKEN: 'of the old session' });
  expect(await outcome).toMatchObject({ success: true });
  expect(session.expiries).toEqual([]);
  expect(session.csrfToken).toBe('new');
});

test.each<[string, () => void]>([
  ['the sign-in is given up', () => ((session.person = null), requestQueue.clear())],
  ['somebody else signs in', () => ((session.person = 2), session.number++, requestQueue.clear())],
])('a waiting request fails without a further message when %s', async (_, happen) => {
  answer = () => lost;
  const waiting = request(save);
  await pause();
  // Asked while the queue is closed, so it never reaches the server. That is why one request is
  // counted below though two fail.
  const notSent = request(save);
  await pause();
  answer = () => ({ success: true });
  happen();
  expect(await Promise.all([waiting, notSent])).toMatchObject([
    { success: false, code: 90001 },
    { success: false, code: 90001 },
  ]);
  expect(server.sent).toHaveLength(1);
  expect(notices.shown).toEqual([]);
});

test.each([
  [lost, 'unsent'],
  // Only the device that still holds it would send it once more.
  [{ success: true }, 'left'],
  [new Error('given up'), 'left'],
])('what somebody sent who has left is not sent again for whoever came after: %o', async (answered, fate) => {
  let reply!: (reply: unknown) => void;
  answer = () => new Promise((resolve) => (reply = resolve));
  const outcome = request(save);
  await pause();
  // The person changes while the answer is still on its way. Even a success then ends as a failure
  // without data, so that the newcomer doesn't get to see the reply.
  session.number++;
  session.person = 2;
  reply(answered);
  expect(await outcome).toMatchObject({ success: false, code: 90001, fate, data: null });
  expect(server.sent).toHaveLength(1);
  expect([session.expiries, notices.shown]).toEqual([[], []]);
});

test('whoever saves behind what is still waiting sees that, and cannot save twice', async () => {
  answer = () => lost;
  // Sent without a mask, so any cover seen later in this test comes from the second save.
  const waiting = request(save, { line: 'kept by itself' }, { mask: false });
  await pause();
  session.number++;
  let deliver = (_reply: object) => {};
  answer = () => new Promise((resolve) => (deliver = resolve));
  // Not awaited: `process` waits for the answer to the save, which comes only with `deliver`
  // further down.
  void requestQueue.process();
  await pause();
  const order = request(save);
  await pause();
  // Two were sent: the one that was refused and its repetition. The new save still waits its turn,
  // but covers the page already.
  expect([server.sent.length, notices.isMasked]).toEqual([2, true]);
  deliver({ success: true });
  await waiting;
  await pause();
  // By now `deliver` belongs to the second save, which left when the answer to the first ended its
  // turn.
  deliver({ success: true });
  expect([(await order).success, notices.isMasked]).toEqual([true, false]);
});

test('a guest and who asks for no dialog get the failure at once', async () => {
  answer = () => lost;
  expect(await request(save, {}, { showExpirePopup: false })).toMatchObject({ code: 90001 });
  session.person = null;
  expect(await request(save)).toMatchObject({ code: 90001 });
  expect(session.expiries).toEqual([]);
  expect(notices.shown).toEqual([]);
});

test('a page that was just opened fetches a token first, and learns when its session has ended', async () => {
  session.csrfToken = null;
  let isSignedIn = true;
  const status = () => ({ CSRF_AUTH_TOKEN: 'fetched', user: { logged_in: isSignedIn } });
  answer = ({ name }) => (name === 'Order.Save' ? { success: true } : status());
  expect(await Promise.all([request(save), request(save)])).toMatchObject([{ code: null }, { code: null }]);
  // Both saves share one question about the status. It goes out without a token, and both then
  // carry the one that it brought.
  expect(server.sent.map(({ fields }) => fields.CSRF_AUTH_TOKEN)).toEqual([undefined, 'fetched', 'fetched']);

  session.csrfToken = null;
  isSignedIn = false;
  const waiting = request(save);
  await pause();
  expect(session.expiries).toHaveLength(1);
  // The status said that nobody is signed in, so the save was held back. The sign-in brings a
  // token itself, and the save leaves without a second question.
  await signInAgain();
  expect(await waiting).toMatchObject({ success: true });
  expect(server.names().slice(3)).toEqual(['tqMobileLog.checkStatus', 'Order.Save']);
});

test.each([
  ['asks whoever has lost their session', false, ['Session Expired'], []],
  ['is told to whoever still has it', true, [], [expect.stringContaining('we have timed-out your session')]],
])('a refused token %s', async (_, logged_in, expiries, told) => {
  const reason = 'For your security, we have timed-out your session.';
  answer = ({ name }) =>
    name.endsWith('checkStatus')
      ? { success: true, CSRF_AUTH_TOKEN: 'next', user: { logged_in } }
      : { success: false, errors: { reason_code: -1, reason } };
  const saved = request(save);
  // The refusal is followed by a question about the status, so this takes several steps. The save
  // can't be awaited yet: in the first case it stays open until the sign-in.
  await expect.poll(() => [session.expiries, notices.shown]).toEqual([expiries, told]);
  if (!logged_in) await signInAgain();
  expect((await saved).success).toBe(!logged_in);
});

test('without an answer about the first token nothing is sent, which the server would refuse', async () => {
  session.csrfToken = null;
  answer = () => new Error('network');
  expect(await request(save)).toMatchObject({ code: 0 });
  expect(server.names()).toEqual(['tqMobileLog.checkStatus']);
  expect(notices).toMatchObject({ shown: [expect.stringContaining('Request Timeout')], isMasked: false });
});

test('whoever has sent something finds the page covered until it is done, also across a lost session', async () => {
  const uncover = holdMask();
  answer = () => lost;
  const saved = request(save, {}, { mask: false });
  await pause();
  // The sign-in covers itself.
  expect(notices.isMasked).toBe(false);
  // A mask taken after the session was lost does cover the page, and letting go of it leaves the
  // older holders aside.
  const unmask = holdMask();
  expect(notices.isMasked).toBe(true);
  unmask();
  expect(notices.isMasked).toBe(false);
  await signInAgain();
  expect(await saved).toMatchObject({ success: true });
  // The outer holder was only set aside; once the queue has been sent its mask is back, until it
  // lets go itself.
  expect(notices.isMasked).toBe(true);
  uncover();
  expect(notices.isMasked).toBe(false);
});

test('a tap is covered at once while another tab changes the session', async () => {
  let changed!: () => void;
  session.changing = new Promise<void>((resolve) => (changed = resolve));
  const saved = request(save);
  // Looked at without a pause: the cover must be there in the same step as the tap, although
  // nothing has been sent.
  expect([server.sent.length, notices.isMasked]).toEqual([0, true]);
  session.changing = null;
  changed();
  expect(await saved).toMatchObject({ success: true });
  expect(notices.isMasked).toBe(false);
});

test('people hear of what could not be sent also from whoever looks for lost answers themselves', async () => {
  // A change that ends with `false` keeps the request from leaving. Turning off the time-out
  // message doesn't silence that, turning off error messages does.
  session.changing = Promise.resolve(false);
  expect(await request(save, {}, { showTimeoutPopup: false })).toMatchObject({ fate: 'unsent' });
  expect([server.sent, notices.shown]).toEqual([[], [expect.any(String)]]);
  await request(save, {}, { showTimeoutPopup: false, showErrorPopup: false });
  expect(notices.shown).toHaveLength(1);
});

test('loads needn’t wait for each other’s answers; a waiting one can be aborted', async () => {
  answer = () => lost;
  const aborting = new AbortController();
  const aborted = request(save, {}, { isRead: true, signal: aborting.signal });
  const loads = ['a', 'b'].map((line) => request(save, { line }, { isRead: true }));
  await pause();
  aborting.abort();
  expect(await aborted).toMatchObject({ code: -1 });
  session.number++;
  const replies: ((reply: unknown) => void)[] = [];
  answer = () => new Promise((resolve) => replies.push(resolve));
  // Comes to its end although no load has been answered, since reads don't hold up the next one.
  // With writes this line would wait for ever.
  await requestQueue.process();
  await pause();
  expect(replies).toHaveLength(2);
  for (const reply of replies) reply({ rows: [] });
  expect(await Promise.all(loads)).toMatchObject([{ success: true }, { success: true }]);
});

test('what is asked while somebody signs in leaves afterwards, and not for somebody else', async () => {
  let signedIn!: () => void;
  session.person = null;
  session.changing = new Promise<void>((resolve) => (signedIn = resolve));
  // The person is noted at the call: this one belongs to a guest and may leave for whoever signs
  // in, the next belongs to person 1 and fails once person 2 is there.
  const asGuest = request(save, { line: 'guest' });
  session.person = 1;
  const asFirst = request(save, { line: 'first person' });
  await pause();
  expect(server.sent).toEqual([]);
  session.person = 2;
  signedIn();
  expect(await Promise.all([asGuest, asFirst])).toMatchObject([{ success: true }, { code: 90001 }]);
  expect(server.sent.map(({ fields }) => fields.line)).toEqual(['guest']);
});

test('what the server does for the account that a customer has chosen isn’t done for another one, nor for whoever signs in', async () => {
  const book = { ...save, name: 'AccountProfile.Insert', ofAccount: true };
  for (const person of [1, null]) {
    // First a customer who acts for '100', then a guest who acts for no account. Both find '200'
    // afterwards, so the operation with `ofAccount` stays unsent while the plain save goes out.
    Object.assign(session, { person, actsFor: person && '100' });
    let changed!: () => void;
    session.changing = new Promise<void>((resolve) => (changed = resolve));
    const asked = [book, save].map((operation) => request(operation));
    Object.assign(session, { person: 1, actsFor: '200' });
    changed();
    expect(await Promise.all(asked)).toMatchObject([{ fate: 'unsent' }, { success: true }]);
  }
  expect(notices.shown).toEqual([]);
});

test('what somebody may not see at the location to which they have moved isn’t asked there', async () => {
  let moved!: () => void;
  session.changing = new Promise<void>((resolve) => (moved = resolve));
  // Both need the same right, which is lost during the wait. Only the read is held back; the save
  // still goes to the server.
  const asked = [load, save].map((operation) => request({ ...operation, rights: ['ALERTS'] }));
  session.userHasAccess = () => false;
  moved();
  expect(await Promise.all(asked)).toMatchObject([{ fate: 'unsent' }, { success: true }]);
  expect([server.sent.map(({ name }) => name), notices.shown]).toEqual([['Order.Save'], []]);
});

test('many failures of one kind are told once', async () => {
  const shown: string[] = [];
  showNoticesWith({
    mask() {},
    unmask() {},
    // The notice stays open for one pause. The three failures fall into that time and give one
    // notice; the failure after it has closed gives the second.
    alert: async ({ title }: Message) => (shown.push(title), pause()),
  } as unknown as Notice);
  answer = () => new Error('no answer');
  await Promise.all([request(save), request(save), request(save)]);
  await pause();
  await request(save);
  await pause();
  expect(shown).toEqual(['No Answer', 'No Answer']);
});

const loading = 'Error: There was a problem loading the data. Please try again later.';
const lostWrite = expect.stringMatching(/^No Answer: .* What you sent may have arrived all the same/);
/**
 * For replies that aren't an object of the server, or have another status. The table holds
 * functions because the body of a `Response` can be read only once, and each row is asked twice.
 */
const page = (text: string, status = 200) => new Response(text, { status });

test.each<[string, () => unknown, number | null, Outcome['fate'], string | null]>([
  ['a good reply', () => ({ rows: [], errors: [] }), null, 'done', null],
  ['a reason code', () => ({ errors: { reason_code: '4' } }), 4, 'refused', loading],
  ['errors without a code', () => ({ errors: {} }), 10000, 'refused', loading],
  ['success false', () => ({ success: false }), 10000, 'refused', loading],
  ['a failed update', () => ({ success: true, update_successful: false }), 10000, 'refused', loading],
  ['an exception', () => ({ status: 'exception' }), 10000, 'refused', loading],
  [
    'a missing right',
    () => ({ errors: { reason_code: 90002 } }),
    90002,
    'refused',
    `${loading}. Insufficient Access.`,
  ],
  [
    'a refused token',
    () => ({
      errors: {
        reason_code: -1,
        reason: 'For your security, we have timed-out your session. Please log in.',
      },
    }),
    -4,
    'unsent',
    'Error: For your security, we have timed-out your session. Please log in again, or you may contact the ' +
      'TorvekMRO Help Desk at (800) 555-0142 or (800) 555-0177, for additional assistance.',
  ],
  ['a firewall', () => page('<html>', 403), 403, 'unsent', loading],
  ['an error status', () => page('{"errors":{"reason":"Full"}}', 500), 500, 'unknown', loading],
  ['a gateway that gave up waiting', () => page('<html>', 502), 502, 'unknown', loading],
  ['a page in place of a reply', () => page('<html>'), 10000, 'unknown', loading],
  ['half a reply', () => page('{"rows":['), 10000, 'unknown', loading],
  [
    'no answer',
    () => new Error('network'),
    0,
    'unknown',
    'Request Timeout: The request timed out. Please try again later.',
  ],
])('%s', async (_, reply, code, fate, message) => {
  answer = reply;
  const read = await request(load);
  expect(read).toMatchObject({ success: code === null, code, fate });
  // Empties the list, so that the check after the save sees the save's notices alone.
  expect(notices.shown.splice(0)).toEqual(message ? [message] : []);
  expect(await request(save)).toMatchObject({ success: code === null, code, fate });
  // Read and write are told the same unless the fate is unknown: then the write gets the warning
  // that it may have arrived, also where the read has an ordinary error.
  expect(notices.shown).toEqual(fate === 'unknown' ? [lostWrite] : message ? [message] : []);
  expect(notices.isMasked).toBe(false);
});

test('a code comes without the blanks that its column has behind it, and a text as it was written', async () => {
  // A note may come in pieces, of which one ends behind a quotation mark.
  const texts = { TEXT: 'Call ANN ', WORD: 'Bearing ', PIECE: 'Hose of 3/4" ' };
  // 'TX13  ' becomes 'TX13' and '  ' becomes ''. Small letters or a blank inside mark a text,
  // which keeps its end: 'Bearing ' stays. The escaped quotation mark in 'Hose of 3/4" ' must not
  // pass for the start of a new string.
  const rows = [{ TQ_LOC: 'TX13  ', FLAGS: ['Y ', '  '], SIZE: '3/4"  ', ...texts }];
  const plain = { TQ_LOC: 'TX13', FLAGS: ['Y', ''], SIZE: '3/4"', ...texts };
  // Indented JSON also has blanks between a name and its value. Both forms must give the same
  // rows.
  for (const indent of [0, 2]) {
    answer = () => JSON.stringify({ rows }, null, indent);
    expect((await request(load)).data).toEqual({ rows: [plain] });
  }
});

test('an empty reply is no data for who reads, and no answer for who writes', async () => {
  answer = () => page(' ');
  expect(await request(load)).toMatchObject({ success: true, data: {} });
  expect(await request(save)).toMatchObject({ success: false, fate: 'unknown' });
  expect(notices.shown).toEqual([lostWrite]);
});

test('a new record whose number the reply keeps back may be there', async () => {
  // The reply must hold a value under this name that counts as true; a number 0 would be taken for
  // a missing one.
  const create = { ...save, answers: 'orderNo' };
  answer = () => ({ success: true });
  expect(await request(create)).toMatchObject({ success: false, fate: 'unknown' });
  // Whoever opens one that was deleted meanwhile finds no empty form.
  expect(await request({ ...load, answers: 'orderNo' })).toMatchObject({ success: false });
  expect(notices.shown).toEqual([lostWrite, expect.stringContaining('problem loading')]);
  answer = () => ({ success: true, orderNo: 7 });
  expect(await request(create)).toMatchObject({ success: true, data: { orderNo: 7 } });
});

test('whoever goes back gives up what only reads, but nothing while something is being saved', async () => {
  answer = () => new Promise(() => {});
  const saving = new AbortController();
  const read = request(load);
  const saved = request(save, {}, { signal: saving.signal });
  await pause();
  // One open save is enough to refuse: the read goes on and the page stays covered.
  expect([giveUpWaiting(), notices.isMasked]).toEqual([false, true]);
  saving.abort();
  await saved;
  // With the save aborted only the read is left. Giving it up uncovers the page and ends it with
  // code -1, without a notice.
  expect([giveUpWaiting(), notices.isMasked]).toEqual([true, false]);
  expect([(await read).code, notices.shown]).toEqual([-1, []]);
});

test('what writes have changed, or may have, is told once, and what somebody else may have where they are refused', async () => {
  const told: string[][] = [];
  temporary(changes.on('told', (_changes, subjects) => void told.push([...subjects])));
  const order = { name: 'Order.Save', changes: ['orders'] } as const;
  const note = { name: 'Note.Save', changes: ['notes', 'orders'] } as const;
  await Promise.all([request(order), request(note), request({ name: 'Order.List', shows: ['orders'] })]);
  // The answers are there but nothing has been told yet: subjects are gathered first and told
  // once, after the pause. 'orders' from both saves appears a single time, and the list that only
  // shows orders adds nothing.
  expect(told).toEqual([]);
  await pause();
  answer = () => ({ errors: { reason: 'No' } });
  await request(order);
  await pause();
  answer = () => new Error('no answer');
  await request(order);
  await pause();
  session.isOnline = false;
  await request(order);
  session.isOnline = true;
  await pause();
  // One entry for the two saves, one for the refusal and one for the missing answer. The save made
  // without a connection changed nothing and adds none.
  expect(told).toEqual([['orders', 'notes'], ['orders'], ['orders']]);
});

test('without a connection people read that once, and always what may have arrived', async () => {
  notices = recordedNotices();
  const open: Message[] = [];
  showNoticesWith({
    alert: (message: Message) => (open.push(message), new Promise(() => {})),
  } as unknown as Notice);
  session.isOnline = false;
  await request(load, {}, { failureMessage: 'No orders', mask: false });
  await request(load, {}, { failureMessage: 'No lines', mask: false });
  session.isOnline = true;
  // The connection breaks while the save is under way, so it may have arrived. It is told although
  // the first notice is still open, whereas the second load was not.
  answer = () => ((session.isOnline = false), new Error('network'));
  await request(save, {}, { mask: false });
  expect(open.map(({ title, signal }) => [title, !!signal])).toEqual([
    ['Error', true],
    ['No Answer', false],
  ]);
});
