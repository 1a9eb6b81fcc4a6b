/*
 * Plays short histories of one record through the change log and checks what is left to tell the
 * server. A step takes the record's values and its pending change and returns both anew; `run`
 * applies the steps in order to a record whose A and B are 0, with each step's index as its time.
 * The first table checks the change that remains, the second the verdict on a value that the
 * server tells for field A.
 */
import { expect, test } from 'vitest';
import { areEqual } from '../../foundation/values';
import {
  afterAcceptance,
  afterDecision,
  afterEdit,
  afterRefusal,
  afterSending,
  judge,
  type Change,
  type SaveAction,
  type Values,
  type Verdict,
} from './change-log';

/** A record as the log sees it: each step changes its values, and what the server doesn't know of it. */
interface State {
  readonly values: Values;
  readonly change: Change | null;
}

type Step = (state: State, at: number) => State;

/**
 * Compares strictly by value, whatever the field, so the text "1" differs from the number 1 here.
 */
const same = (_name: string, a: unknown, b: unknown) => areEqual(a, b);
const nowOf = (values: Values) => (name: string) => values[name];

const save =
  (action: SaveAction, edit: Values = {}): Step =>
  ({ values, change }, at) => {
    const after = { ...values, ...edit };
    // Holds the old values of the edited fields only. A deletion edits none, so its `before` adds
    // nothing.
    const before = Object.fromEntries(Object.keys(edit).map((name) => [name, values[name]]));
    return { values: after, change: afterEdit(change, { action, before, now: nowOf(after), at }, same) };
  };
const create = save('create', { A: 1 });
const update = (edit: Values) => save('update', edit);
const remove = save('delete');

/** Sent, and nobody answers. */
const send: Step = ({ values, change }) => {
  // Needs a pending change: sending, accepting or refusing after a history that left null would
  // throw.
  const { action, timestamp, creation } = change!;
  // An unanswered creation goes out again as the same entry, with its old data, even if the record
  // has been edited or deleted since.
  const entry = creation ?? { type: 'machines', action, timestamp, data: values };
  return { values, change: afterSending(change!, entry, values) };
};
/**
 * The values now are compared with those last sent: created with A = 1, sent, edited to 2 and sent
 * again, acceptance leaves an update with `before` A = 1, since the creation was repeated with 1.
 */
const accept: Step = ({ values, change }, at) => ({
  values,
  change: afterAcceptance(change!, { now: nowOf(values), at }, same),
});
const refuse: Step = ({ values, change }) => ({ values, change: afterRefusal(change!) });
/**
 * The record keeps its own value; only what the log believes the server to have becomes `theirs`.
 * It works without a pending change too.
 */
const decide =
  (name: string, theirs: unknown): Step =>
  ({ values, change }, at) => ({ values, change: afterDecision(change, name, theirs, at) });

/**
 * The index counts every step, sends included, so `timestamp: 1` in a row means the second step.
 */
const run = (...steps: readonly Step[]) =>
  steps.reduce((state, step, at) => step(state, at), { values: { A: 0, B: 0 }, change: null } as State);

// A row names only the fields of the change that matter to it. Undoing shows why a send counts: A
// from 0 to 1 and back leaves null, but with an unanswered send between, the server may hold 1, so
// the 0 must still be told.
test.each<[what: string, steps: Step[], left: Partial<Change> | null]>([
  ['an update', [update({ A: 1 })], { action: 'update', before: { A: 0 }, timestamp: 0 }],
  [
    'a later one keeps what the server has',
    [update({ A: 1 }), update({ A: 2, B: 1 })],
    { before: { A: 0, B: 0 }, timestamp: 1 },
  ],
  ['one that is undone is none', [update({ A: 1 }), update({ A: 0 })], null],
  ['what is new stays new', [create, update({ A: 2 })], { action: 'create', timestamp: 0 }],
  ['what never left is gone when deleted', [create, remove], null],
  ['deleted is deleted', [update({ A: 1 }), remove, update({ B: 1 })], { action: 'delete', timestamp: 1 }],
  ['accepted, nothing is left', [update({ A: 1 }), send, accept], null],
  ['created, nothing is left', [create, send, accept], null],
  ['deleted, nothing is left', [remove, send, accept], null],
  ['refused, it waits', [update({ A: 1 }), send, refuse], { action: 'update', before: { A: 0 }, sent: [] }],
  ['a refused creation may change', [create, send, refuse, update({ A: 2 })], { creation: null }],
  ['and be deleted', [create, send, refuse, remove], null],
  [
    'without an answer, the old value has to be sent',
    [update({ A: 1 }), send, update({ A: 0 })],
    { action: 'update', before: { A: 0 } },
  ],
  [
    'an edit follows the creation that got lost',
    [create, send, update({ A: 2 }), send, accept],
    { action: 'update', before: { A: 1 }, creation: null, sent: [] },
  ],
  ['so does a deletion', [create, send, remove, send, accept], { action: 'delete', creation: null }],
  ['which has nothing to follow when that is refused', [create, send, remove, send, refuse], null],
  ['a decision for the server is told it', [update({ A: 1 }), decide('A', 5)], { before: { A: 5 } }],
])('%s', (_what, steps, left) => {
  const { change } = run(...steps);
  // Where null is expected, all fields are kept, so that a failure shows the whole change.
  const told = Object.entries(change ?? {}).filter(([name]) => !left || name in left);
  expect(change && Object.fromEntries(told)).toEqual(left);
});

test('a creation without an answer goes out again as it was', () => {
  // The second send happens while A is 2, yet the entry must still hold the 1 and the time 0 of
  // the first.
  const { change } = run(create, send, update({ A: 2 }), send);
  expect(change!.creation).toMatchObject({ action: 'create', timestamp: 0, data: { A: 1 } });
});

const edited = [update({ A: 1 })];

// After the edit A is 1 here and was 0 at the server: 0 from there is old news and ours stays, 1
// agrees with ours, and 5 is a conflict unless a decision has already put 5 into `before`.
test.each<[what: string, steps: Step[], theirs: unknown, verdict: Verdict]>([
  ['unchanged here', [], 5, 'take'],
  ['another field changed here', [update({ B: 1 })], 5, 'take'],
  ['the same on both sides', edited, 1, 'take'],
  ['unchanged there', edited, 0, 'keep'],
  ['changed on both sides', edited, 5, 'ask'],
  ['a text is no number', edited, '1', 'ask'],
  ['our own, which was never confirmed', [...edited, send, update({ A: 2 })], 1, 'keep'],
  ['an earlier one of our own', [...edited, send, update({ A: 2 }), send, update({ A: 3 })], 1, 'keep'],
  ['decided already', [...edited, decide('A', 5)], 5, 'keep'],
  ['changed again since the decision', [...edited, decide('A', 5)], 6, 'ask'],
  ['deleted here', [...edited, remove], 5, 'keep'],
])('a value of the server: %s', (_what, steps, theirs, verdict) => {
  const { values, change } = run(...steps);
  expect(judge('A', theirs, values.A, change, same)).toBe(verdict);
});
