/*
 * Tests how a record takes up what others have saved before it is saved itself. A test reads a
 * record from a row, may change a clone of it, and hands it to catchUp or joinedTexts, which ask
 * the fake server. Three states meet there: the row as it was read, the change made here, and the
 * server's answer. Several tests keep that answer in a variable and swap it between calls, so it
 * has to be assigned before the request goes out.
 */
import { expect, test } from 'vitest';
import { date, each, number, record, storeOf, text } from '../data/record';
import { operation } from '../data/request/operation';
import { requestQueue } from '../data/request/request-queue';
import { giveUpWaiting } from '../data/request/view-mask';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { catchUp, joinedTexts, numbered } from './catch-up';
import { GivenUp, submit } from './submit';

class Part extends record('caught-up part', { NAME: text() }) {}
/**
 * TOOLS has NAME as the key of its rows, PARTS has no key. The tests in which both sides change a
 * list use TOOLS.
 */
class Machine extends record('caught-up machine', {
  SEQUENCE_NO: number(),
  ...each(text(), ['NAME', 'PLACE', 'NOTE']),
  PARTS: storeOf(() => ({ model: Part })),
  TOOLS: storeOf(() => ({ model: Part }), { rowKey: 'NAME' }),
}) {}

/**
 * Where a test adds no rowOf to this, the fake server answers with the row itself instead of a
 * list of rows.
 */
const origin = { operation: operation({ name: 'Test.Machines', shows: [] }), params: {} };

test('what others have saved stays, and what was changed here goes along', async () => {
  const row = { SEQUENCE_NO: 7, NAME: 'Dryer', PLACE: 'Hall 2', NOTE: 'Hot', PARTS: [{ NAME: 'Felt' }] };
  const theirs = { ...row, NAME: 'Press', PLACE: 'Hall 3', NOTE: '', PARTS: [{ NAME: 'Belt' }] };
  // The numbers come as text, and another row stands first: numbered(7) has to pass over "6" and
  // still recognise "7".
  let answer: object = {
    rows: [
      { ...row, SEQUENCE_NO: '6' },
      { ...theirs, SEQUENCE_NO: '7' },
    ],
  };
  fakeSession();
  fakeServer(() => answer);
  const edited = () => {
    const copy = Machine.read(row).deepClone();
    copy.NAME = 'Dryer 2';
    return copy;
  };
  const sent = async () => {
    const machine = edited();
    await catchUp(machine, { ...origin, rowOf: numbered(7) });
    return machine.getData(true);
  };
  // Only NAME was changed here, so the rest is theirs: Hall 3, the emptied note and the other
  // part.
  expect(await sent()).toMatchObject({ ...theirs, NAME: 'Dryer 2' });
  // The loop assigns the very variable that the fake server reads. An answer without the row is no
  // news, and the record stays as it was edited.
  for (answer of [{ rows: [] }, { rows: null }, { success: true }])
    expect(await sent()).toMatchObject({ ...row, NAME: 'Dryer 2' });
});

test('half of an address from here and half from somebody else would be a third one', async () => {
  class Placed extends Machine {
    static override readonly together = ['PLACE', 'NOTE'];
  }
  const row = { SEQUENCE_NO: 7, NAME: 'Mill', PLACE: 'Waco', NOTE: '1 Main St' };
  fakeSession();
  const theirs = { ...row, NAME: 'Old mill', PLACE: 'Dallas', NOTE: '9 Dock Rd' as string | undefined };
  fakeServer(() => theirs);
  const caughtUp = async (typed: object) => {
    const machine = Placed.read(row).deepClone();
    machine.set(typed);
    await catchUp(machine, origin);
    return [machine.NAME, machine.NOTE, machine.PLACE].join();
  };
  // PLACE and NOTE belong together: the new NOTE keeps Waco as well, since Dallas would not go
  // with 2 Main St. NAME stands outside the pair and is taken over.
  expect(await caughtUp({ NOTE: '2 Main St' })).toBe('Old mill,2 Main St,Waco');
  expect(await caughtUp({ NAME: 'Mill 2' })).toBe('Mill 2,9 Dock Rd,Dallas');
  // The server may leave out what is empty.
  delete theirs.NOTE;
  // The NOTE that was left out counts as emptied; 1 Main St must not stay behind beside Dallas.
  expect(await caughtUp({ NAME: 'Mill 2' })).toBe('Mill 2,,Dallas');
});

test('what a colleague has emptied doesn’t come back with another change, where the server leaves it out', async () => {
  class Person extends record('caught-up person', {
    SEQUENCE_NO: number(),
    ...each(text(), ['CONTACT_NAME', 'TQ_LOC', 'PHONE', 'MAIL']),
    REMINDER: date('Y-m-d'),
  }) {}
  const left = { SEQUENCE_NO: 7, CONTACT_NAME: 'Ida' };
  const row = { ...left, TQ_LOC: 'TX13', PHONE: '100', MAIL: 'ida@mill.example', REMINDER: '2027-02-01' };
  fakeSession();
  fakeServer(() => ({ rows: [left] }));
  const person = Person.read({ ...row, UNDECLARED: 'Hall 2' }).deepClone();
  person.PHONE = '200';
  // TQ_LOC is lacking in the answer too, but it is one of the params that were asked with, so it
  // stays TX13.
  await catchUp(person, { ...origin, params: { TQ_LOC: 'TX13' }, rowOf: numbered(7) });
  // What is left out turns into the empty value of its kind: null for the date, an empty text for
  // the others, even for a field that the record doesn't declare.
  const emptied = { MAIL: '', REMINDER: null, UNDECLARED: '' };
  expect(person.getData(true)).toMatchObject({ ...row, ...emptied, PHONE: '200' });
});

test('a long text that was changed here keeps what others have written into it, and no other is looked at', async () => {
  fakeSession();
  const server = fakeServer(() => ({ SEQUENCE_NO: 7, NOTE: 'Hot\nOiled in May' }));
  const machine = Machine.read({ SEQUENCE_NO: 7, NOTE: 'Hot' }).deepClone();
  const joined = () => joinedTexts(machine, ['NOTE'], origin);
  // With NOTE unchanged there is nothing to join, so not even a request is sent.
  expect([await joined(), server.sent.length]).toEqual([{}, 0]);
  machine.NOTE = 'Hot\nLoud';
  // Both sides have added a line after "Hot": both lines are kept, theirs before the one from
  // here.
  expect(await joined()).toEqual({ NOTE: 'Hot\nOiled in May\nLoud' });
});

test.each([
  ['a text', (machine: Machine) => joinedTexts(machine, ['NOTE'], origin)],
  ['a record', (machine: Machine) => catchUp(machine, origin)],
])('nobody writes over %s that the server doesn’t show', async (_what, take) => {
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  const refusal = { success: false, errors: { reason: 'It is archived.' } };
  const troubles = [new Error('lost'), new Response('', { status: 502 }), refusal];
  // Each request uses up one trouble, which is also what ends the loop below.
  fakeServer(() => troubles.shift());
  const machine = Machine.read({ SEQUENCE_NO: 7, NOTE: 'Hot' }).deepClone();
  machine.NOTE = 'Loud';
  while (troubles.length) await expect(take(machine)).rejects.toThrow(GivenUp);
  expect(notices.shown.map((each) => each.split(': ')[0])).toEqual(['Request Timeout', 'Error', 'Error']);
  expect(notices.shown.at(-1)).toContain('It is archived.');
});

test('nothing is saved that was meant for another account than the one that a customer has chosen meanwhile', async () => {
  const session = fakeSession({ actsFor: '100' });
  fakeServer(() => {
    // The account changes while the request is under way, so the answer finds another one than the
    // record was meant for.
    session.actsFor = '200';
    return { SEQUENCE_NO: 7, NAME: 'Dryer' };
  });
  const machine = Machine.read({ SEQUENCE_NO: 7, NAME: 'Press' });
  await expect(catchUp(machine, origin)).rejects.toThrow(GivenUp);
});

test('a list that two people have changed has what both have added, and nothing that one of them has removed', async () => {
  fakeSession();
  const list = (names: string) => Array.from(names, (NAME) => ({ NAME }));
  let reply: object = {};
  fakeServer(() => reply);
  // joinedTexts is asked for NOTE alone and has to join the changed TOOLS all the same.
  const ways = [
    (machine: Machine) => joinedTexts(machine, ['NOTE'], origin),
    (machine: Machine) => catchUp(machine, origin),
  ];
  // Each list starts as "abc". With "ad" here and "abde" there, b and c were removed here, e was
  // added there, and d, which both have added, appears once: "ade". With null the answer has no
  // TOOLS, and the list from here stays.
  for (const take of ways)
    for (const [mine, theirs, joined] of [
      ['abcd', 'abce', 'abcde'],
      ['bc', 'abc', 'bc'],
      ['abcd', 'ab', 'abd'],
      ['ad', 'abde', 'ade'],
      ['abcd', null, 'abcd'],
    ] as const) {
      reply = { SEQUENCE_NO: 7, ...(theirs && { TOOLS: list(theirs) }) };
      const machine = Machine.read({ SEQUENCE_NO: 7, TOOLS: list('abc') }).deepClone();
      machine.set({ TOOLS: list(mine) });
      await take(machine);
      const names = () => machine.TOOLS.rows.map(({ NAME }) => NAME).join('');
      expect(names()).toBe(joined);
      if (!theirs) continue;
      // It has arrived without an answer; what was added is taken back, and what was taken out is put back.
      machine.noteUnheard();
      // The server now shows the joined list, so the next change counts from that one. Counted
      // from "abc", the d and e of the first case would pass for additions of others, and "ab"
      // would come out as "abde".
      reply = { SEQUENCE_NO: 7, TOOLS: list(joined) };
      machine.set({ TOOLS: list('ab') });
      await take(machine);
      expect(names()).toBe('ab');
    }
});

test('a list goes on after a failure from what people see in it by then', async () => {
  fakeSession();
  const list = (names: string) => Array.from(names, (NAME) => ({ NAME }));
  let theirs = 'bd';
  fakeServer(() => ({ SEQUENCE_NO: 7, TOOLS: list(theirs) }));
  const machine = Machine.read({ SEQUENCE_NO: 7, TOOLS: list('ab') }).deepClone();
  const joined = async (mine: string) => {
    machine.set({ TOOLS: list(mine) });
    await catchUp(machine, origin);
    return machine.TOOLS.rows.map(({ NAME }) => NAME).join('');
  };
  // Colleagues have removed the first one and added another, and this save fails.
  expect(await joined('abc')).toBe('bcd');
  machine.noteUnheard();
  theirs = 'b';
  // This counts from "bcd", which people saw last. The a is added here anew, and d, a colleague's,
  // has been removed by now. The c is from here and its save had failed, so its absence on the
  // server is no removal.
  expect(await joined('abcd')).toBe('abc');
});

test('whoever has to sign in again first takes up the news then, and saves nothing where they leave', async () => {
  const session = fakeSession();
  let reply: object = { success: false, errors: { reason_code: 90001 } };
  fakeServer(() => reply);
  const saved: string[] = [];
  const save = async () => {
    const machine = Machine.read({ SEQUENCE_NO: 7, NAME: 'Dryer' }).deepClone();
    await catchUp(machine, { ...origin, rowOf: numbered(7) });
    saved.push(machine.NAME);
  };
  // Lets everything that is already under way run on before the test looks at it.
  const pause = () => new Promise((resolve) => setTimeout(resolve));
  const saving = save();
  await pause();
  // The save neither fails nor goes through: it waits for the sign-in.
  expect([saved, session.expiries]).toEqual([[], ['Session Expired']]);
  const lost = reply;
  // Has to be in place before the queue is processed, which sends the waiting request again.
  reply = { rows: [{ SEQUENCE_NO: 7, NAME: 'Press' }] };
  session.number++;
  await requestQueue.process();
  await saving;
  expect(saved).toEqual(['Press']);

  // After the sign-in the server refuses the location at which they were.
  reply = lost;
  const left = submit({ send: async () => (await save(), { success: true }) });
  await pause();
  session.number++;
  // Clearing the queue drops the request that waits for a sign-in; submit then answers false, and
  // nothing is saved.
  requestQueue.clear();
  expect(await left).toBe(false);
  void save();
  await pause();
  // This time nobody is signed in any more when the queue is cleared, and the save has no submit
  // around it. It still must not go through.
  session.person = null;
  requestQueue.clear();
  await pause();
  expect(saved).toEqual(['Press']);
});

test('whoever goes back while the news is awaited saves nothing over it', async () => {
  fakeSession();
  recordedNotices();
  // Replaced by the resolver of the waiting request, so that the test decides when the answer
  // comes.
  let answer = (_reply: object) => {};
  fakeServer(() => new Promise<object>((resolve) => (answer = resolve)));
  const machine = Machine.read({ SEQUENCE_NO: 7, NAME: 'Dryer' }).deepClone();
  const taken = catchUp(machine, origin);
  // Until the request has reached the fake server, answer is still the empty function, and calling
  // it would leave the test waiting forever.
  await new Promise((resolve) => setTimeout(resolve));
  // Going back is refused while the news is awaited, and the answer is taken up afterwards as
  // usual.
  expect(giveUpWaiting()).toBe(false);
  answer({ SEQUENCE_NO: 7, NAME: 'Press' });
  await taken;
  expect(machine.NAME).toBe('Press');
});
