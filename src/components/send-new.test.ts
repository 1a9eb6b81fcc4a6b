/*
 * Saves new things through `sendNew` against a fake server, and checks the outcome together with
 * what was sent and which notices people saw. Typically a first save loses its answer and is
 * remembered, and a later one shows what is made of that. Two saves belong together when person,
 * account and content are the same, or when they share the draft object and the operation: hence
 * some tests pass one `draft` again and others a new `{}`. Where a test gives its own `find`, an
 * object says that the thing is there, undefined that it isn't, and null that nobody knows.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { record } from '../data/record';
import { ERROR_BAD_SESSION } from '../data/request/error-codes';
import { requestQueue } from '../data/request/request-queue';
import { service } from '../data/request/service';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { findListed } from './find-created';
import { notThere, sendNew } from './send-new';

const notes = service({ create: { name: 'Notes.Create' } });
const draft = {};
/**
 * A draft that is a `DataRecord`: for those `sendNew` asks whether whoever writes the same anew
 * means another one, while a plain object stands for something like a chosen file.
 */
class Note extends record('note', {}) {}

test('who sends something new reads one message, also where the server is in trouble', async () => {
  fakeSession();
  const notices = recordedNotices();
  let status = 500;
  fakeServer(() => new Response('{"success":false}', { status }));
  await sendNew('note', draft, (options) => notes.create({}, options));
  expect(notices.shown).toEqual([expect.stringContaining('No Answer: ')]);
  // Now the server answers and refuses, so the fate is known. The other text and the new draft
  // keep this save from being taken for the one before.
  status = 200;
  await sendNew('note', {}, (options) => notes.create({ text: 'Belt' }, options));
  expect(notices.shown.slice(1)).toEqual([expect.stringContaining('Error: ')]);
});

test('what may have arrived is sent again only to whoever wants that, and anything else at once', async () => {
  const session = fakeSession();
  const answer = { confirm: false };
  const notices = recordedNotices(answer);
  let reply: unknown = new Error('network');
  const server = fakeServer(() => reply);
  const save = (text: string) => sendNew('note', {}, (options) => notes.create({ text }, options));
  await save('Belt');
  reply = { success: true };
  expect(await save('Belt')).toMatchObject({ success: false, fate: 'unsent' });
  expect(notices.shown).toEqual([
    expect.stringContaining('No Answer: '),
    expect.stringContaining('Send Again?: The note that you sent before may have arrived.'),
  ]);
  // Another text gives another key, and the draft is new, so nothing links Pump to the lost Belt.
  // Two requests have arrived by now: the first Belt and Pump, as the refused repeat was not sent.
  expect([(await save('Pump')).success, server.sent.length]).toEqual([true, 2]);

  // Agreeing sends Belt as the third request. Its success removes the remembered one, so that the
  // fourth goes out unasked, even though a question would now be answered with no.
  answer.confirm = true;
  expect([(await save('Belt')).success, server.sent.length]).toEqual([true, 3]);
  // It has become another one: whoever writes the same again means that.
  answer.confirm = false;
  expect([(await save('Belt')).success, server.sent.length]).toEqual([true, 4]);

  reply = new Error('network');
  await save('Seal');
  reply = { success: true };
  // The person is part of the key: the Seal that the first person lost is no reason to ask the
  // second one.
  session.person = 2;
  expect((await save('Seal')).success).toBe(true);
});

test('where answers take 20 seconds, whoever sends again what has arrived makes no second one', async () => {
  fakeSession();
  const notices = recordedNotices();
  // The clock for timeouts is moved by the fake server itself, so that a slow answer costs the
  // test no real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const server = fakeServer(({ name }) => {
    // Creating takes 40 seconds and is given up. Listing takes 20: too long for the quick look
    // after a failure, which waits 10, but not for the look before sending again.
    vi.advanceTimersByTime(name === 'Notes.Create' ? 40_000 : 20_000);
    return { rows: [{ text: 'Belt' }] };
  });
  const find = findListed<{ text: string }>({ name: 'Notes.List', shows: [] }, {}, ['Belt'], ({ text }) => [
    text,
  ]);
  const save = () => sendNew('note', draft, (options) => notes.create({ text: 'Belt' }, options), find);
  expect([(await save()).success, (await save()).success]).toEqual([false, true]);
  // One list request belongs to the quick look that timed out, the other to the second save, which
  // found Belt and therefore created nothing.
  expect(server.sent.map(({ name }) => name)).toEqual(['Notes.Create', 'Notes.List', 'Notes.List']);
  expect(notices.shown).toEqual([expect.stringContaining('No Answer: ')]);
});

test.each([
  ['again finds what has arrived, and isn’t asked about it', 1, { success: true }],
  ['no more sends nothing', 2, { success: false, fate: 'unsent' }],
])('whoever comes back after the session has ended and signs in %s', async (_what, next, outcome) => {
  const session = fakeSession();
  const notices = recordedNotices();
  let reply: unknown = new Error('network');
  const server = fakeServer(() => reply);
  const list = { name: 'Notes.List', shows: [] };
  const find = findListed<{ text: string }>(list, {}, ['Belt'], ({ text }) => [text]);
  const save = () => sendNew('note', draft, (options) => notes.create({ text: 'Belt' }, options), find);
  await save();
  reply = { errors: { reason_code: ERROR_BAD_SESSION } };
  const again = save();
  // The second save is now held up in its look at the list, as the session has expired. Reply and
  // person may be changed only after this, or the look would not meet the expired session.
  await expect.poll(() => session.expiries).toHaveLength(1);
  reply = { rows: [{ text: 'Belt' }] };
  session.person = next;
  // The same person signing in lets the waiting look go on, and it finds Belt. For somebody else
  // the queue is emptied, and `sendNew` sees that the person has changed and asks nothing.
  await (next === 1 ? requestQueue.process() : requestQueue.clear());
  expect(await again).toMatchObject(outcome);
  expect(server.names().filter((name) => name === 'Notes.Create')).toHaveLength(1);
  expect(notices.shown).toEqual([expect.stringContaining('No Answer: ')]);
});

test('what one account may have got is made for another one without a question', async () => {
  const session = fakeSession();
  const notices = recordedNotices({ confirm: false });
  let reply: unknown = new Error('network');
  fakeServer(() => reply);
  // With `ofAccount` the account becomes part of the key; without it both accounts would share
  // one, and the second would be asked about what the first may have got.
  const counts = service({ create: { name: 'Counts.Create', ofAccount: true } });
  const create = () => sendNew('count', {}, (options) => counts.create({}, options));
  session.actsFor = 'TX13 100';
  await create();
  reply = { success: true };
  session.actsFor = 'TX14 200';
  expect((await create()).success).toBe(true);
  // Success for the second account has forgotten nothing of the first, so going back there brings
  // the question, which is declined.
  session.actsFor = 'TX13 100';
  expect((await create()).success).toBe(false);
  expect(notices.shown.map((text) => text.split(':')[0])).toEqual(['No Answer', 'Send Again?']);
});

test.each([
  ['may have arrived', null, 'may have arrived'],
  ['has arrived', { id: '7' }, 'has arrived, without what you have changed since'],
])('of what %s nobody makes another one by a change alone', async (_what, found, told) => {
  fakeSession();
  const notices = recordedNotices();
  // Nothing is found at first, even in the second case: otherwise the first save would succeed at
  // once and leave nothing to remember.
  let [reply, seen]: [unknown, typeof found] = [new Error('network'), null];
  const server = fakeServer(() => reply);
  const save = (text: string, from = draft) =>
    sendNew(
      'note',
      from,
      (options) => notes.create({ text }, options),
      async () => seen,
    );
  await save('Belt');
  [reply, seen] = [{ success: true }, found];
  // Belts has another key than Belt, but the same draft links them. What is found can't stand for
  // the changed text, so people are asked instead of being told that it is done.
  expect(await save('Belts')).toMatchObject({ success: false, fate: 'unsent' });
  expect(notices.shown[1]).toContain(told);
  // With a new draft and another text neither link holds, so this is sent without a question.
  expect([(await save('Belts', {})).success, server.sent.length]).toEqual([true, 2]);
});

// The columns after the trouble are how long the request took, how long people wait before they
// try again, what `find` says, the requests sent and the notices. After 30 seconds without an
// answer the server may still be at it for four times as long, 120 seconds: a try after 60 asks,
// one after 180 doesn't. After 500 ms that is 2 seconds, so 5 are enough.
test.each([
  ['is there', new Error('network'), 30_000, 0, { id: '7' }, 1, []],
  ['isn’t there yet', new Error('network'), 30_000, 60_000, undefined, 1, ['No Answer', 'Send Again?']],
  ['isn’t there after minutes', new Error('network'), 30_000, 180_000, undefined, 2, ['No Answer']],
  ['isn’t there after a broken line', new Error('network'), 500, 5000, undefined, 2, ['No Answer']],
  ['isn’t there after trouble', new Response('{}', { status: 500 }), 30_000, 0, undefined, 2, ['No Answer']],
  [
    'is given up by a gateway',
    new Response('', { status: 504 }),
    30_000,
    60_000,
    undefined,
    1,
    ['No Answer', 'Send Again?'],
  ],
  ['may be there', new Error('network'), 500, 180_000, null, 1, ['No Answer', 'Send Again?']],
])(
  'where the server can tell, people are asked only while nobody knows: what %s',
  async (_what, trouble, waited, later, found, sent, told) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
    fakeSession();
    const notices = recordedNotices();
    let reply: unknown = trouble;
    const server = fakeServer(() => {
      // Time passes while the request is under way, as `sendNew` measures from before sending
      // until the failure.
      vi.setSystemTime(Date.now() + waited);
      return reply;
    });
    const save = () =>
      sendNew<{ id?: string }>(
        'list',
        draft,
        (options) => notes.create({}, options),
        async () => found,
      );
    expect(await save()).toMatchObject(found ? { success: true, data: found } : { fate: 'unknown' });
    reply = { success: true };
    vi.setSystemTime(Date.now() + later);
    // What was found has already made the first save a success, so there is nothing to repeat.
    if (!found) await save();
    expect(server.sent).toHaveLength(sent);
    expect(notices.shown.map((each) => each.split(': ')[0])).toEqual(told);
  },
);

test('what comes while people are asked whether to send it again is there once', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  const server = fakeServer(() => {
    vi.setSystemTime(Date.now() + 30_000);
    return new Error('network');
  });
  // It turns up once the question is on the screen. This needs the second look, after people have
  // agreed: without it their yes would make another one.
  const find = async () => (notices.shown.at(-1)?.startsWith('Send Again?') ? { id: '7' } : undefined);
  const save = () => sendNew<{ id?: string }>('list', draft, (options) => notes.create({}, options), find);
  await save();
  expect([await save(), server.sent.length]).toMatchObject([{ success: true, data: { id: '7' } }, 1]);
});

test('a line that breaks at once makes no slow server quicker: what it may still make isn’t sent again unasked', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  fakeSession();
  const notices = recordedNotices();
  const server = fakeServer(() => new Error('network'));
  // The request fails in no time, but this look takes 5 seconds and finds nothing. So the server
  // may be at it for another 20, and the second save, whose own look takes 5, still falls within
  // them.
  const find = async () => void vi.setSystemTime(Date.now() + 5000);
  const save = () => sendNew('list', draft, (options) => notes.create({}, options), find);
  await save();
  await save();
  expect(server.sent).toHaveLength(1);
  expect(notices.shown.map((each) => each.split(': ')[0])).toEqual(['No Answer', 'Send Again?']);
});

test('a second try that ends at once says nothing of the first, which a slow server may still make', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  // The first try leaves 120 seconds open, the second just 2. The later end has to be kept: 5
  // seconds after the second try the first may still come, so people are asked again.
  const troubles = [30_000, 500];
  const server = fakeServer(() => {
    vi.setSystemTime(Date.now() + (troubles.shift() ?? 0));
    return new Error('network');
  });
  const save = () => sendNew('list', draft, (options) => notes.create({}, options), notThere);
  await save();
  await save();
  vi.setSystemTime(Date.now() + 5000);
  await save();
  expect(server.sent).toHaveLength(3);
  const told = ['No Answer', 'Send Again?', 'No Answer', 'Send Again?', 'No Answer'];
  expect(notices.shown.map((each) => each.split(': ')[0])).toEqual(told);
});

test('what is found after the second try is no answer to whoever means another one', async () => {
  fakeSession();
  recordedNotices({ confirm: true });
  let [reply, found]: [unknown, object | undefined] = [new Error('network'), undefined];
  const server = fakeServer(({ fields }) => {
    // The second request arrives although its answer is lost. The look after that failure finds
    // it, which makes the second save a success and clears what was remembered.
    if (server.sent.length === 2) found = fields;
    return reply;
  });
  const save = () =>
    sendNew(
      'note',
      {},
      (options) => notes.create({ text: 'Belt' }, options),
      async () => found,
    );
  expect([(await save()).success, (await save()).success]).toEqual([false, true]);
  reply = { success: true };
  // Nothing is remembered any more, so the third save is sent, although `find` would still return
  // the second one.
  expect([(await save()).success, server.sent.length]).toEqual([true, 3]);
});

test('whoever has seen that the first one is there gets another one alike', async () => {
  // The clock stands still, so the failed request took no time and leaves no period in which
  // people would be asked.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  fakeSession();
  recordedNotices();
  let isBroken = true;
  const { sent } = fakeServer(() => (isBroken ? new Error('network') : { success: true }));
  const save = () => {
    // Each save looks only for what comes after those known when it began. The second one
    // therefore doesn't take the first for its own, which it would if the older `find` were used.
    const known = sent.length;
    const find = async () => (isBroken ? null : sent[known]);
    return sendNew<unknown>('note', {}, (options) => notes.create({ text: 'Left message' }, options), find);
  };
  await save();
  isBroken = false;
  expect([(await save()).success, sent.length]).toEqual([true, 2]);
});

test.each([
  ['once to whoever writes it anew and means that one', false, () => new Note(), 1, 1],
  ['twice to whoever means another one', true, () => new Note(), 2, 1],
  ['once to whoever chooses its file again', true, () => ({}), 1, 0],
])('what has arrived without an answer is there %s', async (_what, confirm, begin, sent, asked) => {
  fakeSession();
  const notices = recordedNotices({ confirm });
  let [reply, found]: [unknown, object | null] = [new Error('network'), null];
  const server = fakeServer(() => reply);
  const save = () =>
    sendNew(
      'note',
      begin(),
      (options) => notes.create({ text: 'Belt' }, options),
      async () => found,
    );
  await save();
  // From here on the first one can be found, and whatever is still sent succeeds, so the count of
  // requests tells whether another was made.
  [reply, found] = [{ success: true }, { id: '7' }];
  expect([(await save()).success, server.sent.length]).toEqual([true, sent]);
  // This wording belongs to the question about an identical one that is known to be there, not to
  // the one about what may have arrived.
  expect(notices.shown.filter((each) => each.includes('has arrived. Would you like'))).toHaveLength(asked);
});
