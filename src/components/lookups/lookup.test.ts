import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { record, text } from '../../data/record';
import { ChainedStore, Store, type Loaded, type LoadRequest } from '../../data/store';
import { Lookup, type LookupRules } from './lookup';

class Maker extends record('maker', { CODE: text(), NAME: text() }) {}

const makers = [
  { CODE: 'XHAL', NAME: 'Kessim' },
  { CODE: 'HAL', NAME: 'Halvorn' },
  { CODE: 'OST', NAME: 'Ostrand' },
  { CODE: 'MOR', NAME: 'Morrow' },
];

/**
 * Rules for a list that is filtered on the device. The store is null here because `lookupOver`
 * puts in the one that each test passes.
 */
const local: LookupRules = {
  store: null,
  displayField: 'NAME',
  valueField: 'CODE',
  queryField: 'NAME',
  isRemote: false,
  minChars: 1,
  delay: 10,
  anyMatch: true,
  caseSensitive: false,
  autoSelect: false,
  allowCustomValue: false,
  autoLoad: false,
  offersText: false,
};
/**
 * The typed text goes to the source as the parameter QUERY, after 500 ms without typing and from
 * three characters on.
 */
const remote = { ...local, queryField: 'QUERY', isRemote: true, minChars: 3, delay: 500 };

const ended: { end(): void }[] = [];

/**
 * The rules are put together anew at each call, and `more` comes last, so it wins over both the
 * base rules and the store.
 */
function lookupOver(store: Store<Maker>, rules: LookupRules, more: Partial<LookupRules> = {}) {
  const lookup = new Lookup(
    () => ({ ...rules, store, ...more }),
    () => {},
  );
  // A lookup doesn't listen to its store by itself. Without this line, loaded rows would never
  // reach `refresh`, and a shown value would not find its record.
  store.on('data_changed', () => lookup.refresh());
  ended.push(lookup, store);
  return lookup;
}

/** A server that answers with the makers whose name holds the typed text. */
function server() {
  const asked: unknown[] = [];
  const load = ({ params }: LoadRequest): Promise<Loaded> => {
    asked.push(params.QUERY);
    const typed = String(params.QUERY).toUpperCase();
    // Code and name are searched as one string, so "hal" answers with both XHAL Kessim and HAL
    // Halvorn, in that order.
    const rows = makers.filter(({ CODE, NAME }) => `${CODE} ${NAME}`.toUpperCase().includes(typed));
    return Promise.resolve({ success: true, rows });
  };
  return { asked, store: new Store({ model: Maker, source: { load } }) };
}

/**
 * The third entry is null when a text or value stands there without a record behind it, which the
 * text alone wouldn't tell.
 */
const stateOf = ({ text, value, record }: Lookup) => [text, value, record?.get('NAME') ?? null];
const names = (store: Store<Maker>) => store.rows.map(({ NAME }) => NAME);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // `splice(0)` hands over the entries and empties the array in one step, so the next test doesn't
  // end them again. Pending searches are stopped while the fake timers are still in place.
  for (const each of ended.splice(0)) each.end();
  vi.useRealTimers();
});

test('typing narrows the list on the device; a choice gives its value and the whole list back', () => {
  const store = new Store({ model: Maker, data: makers });
  const lookup = lookupOver(store, local);
  // The blank at the end is trimmed before the search; with it, neither "Halvorn" nor "Morrow"
  // would match.
  lookup.type('or ');
  vi.advanceTimersByTime(10);
  expect(names(store)).toEqual(['Halvorn', 'Morrow']);
  lookup.type('hálv');
  vi.advanceTimersByTime(10);
  expect(names(store)).toEqual(['Halvorn']);
  lookup.type('or');
  vi.advanceTimersByTime(10);
  // The index counts in the narrowed list: "or" leaves Halvorn and Morrow, so 1 is Morrow.
  lookup.choose(store.rows[1]!);
  expect(stateOf(lookup)).toEqual(['Morrow', 'MOR', 'Morrow']);
  expect(names(store)).toHaveLength(4);
  lookup.type('Mo');
  // Typing "Mo" left the record in place, so leaving writes its name back. It also stops the
  // search that was still waiting out its 10 ms.
  lookup.leave();
  expect(stateOf(lookup)).toEqual(['Morrow', 'MOR', 'Morrow']);
  lookup.choose(null);
  expect(stateOf(lookup)).toEqual(['', null, null]);
});

test('a state is found by its letters or name, and taken before others whose names hold them', () => {
  const states = Object.entries({ AR: 'Arkansas', KS: 'Kansas', NV: 'Nevada', TX: 'Texas', VA: 'Virginia' });
  const data = states.map(([CODE, NAME]) => ({ CODE, NAME }));
  const store = new Store({ model: Maker, data });
  const lookup = lookupOver(store, local);
  const find = (text: string) => {
    lookup.type(text);
    vi.advanceTimersByTime(10);
    return [lookup.firstFound?.get('NAME'), names(store)];
  };
  // "tx" isn't a part of "Texas"; the filter lets the row through because its code is equal.
  expect(find('tx')).toEqual(['Texas', ['Texas']]);
  // The rows keep their order, with Nevada first because it holds "va", but `firstFound` prefers
  // an equal code. For "kans" no code or full name fits, so the name that begins with it wins over
  // Arkansas.
  expect(find('VA')).toEqual(['Virginia', ['Nevada', 'Virginia']]);
  expect(find('kans')).toEqual(['Kansas', ['Arkansas', 'Kansas']]);
  // Only blanks at the ends are dropped: "vad" stands in Nevada, "va d" doesn't.
  expect(find('va d')).toEqual([undefined, []]);
});

test('the server is asked once, for the text that stands after a pause, and never for a short one', async () => {
  const { asked, store } = server();
  const lookup = lookupOver(store, remote);
  lookup.type('os');
  await vi.advanceTimersByTimeAsync(1000);
  // Each text comes 400 ms after the one before, which is less than the delay of 500, so each
  // restarts the wait and nothing has been asked when the loop ends.
  for (const typed of ['ost', 'ostr', 'ostra']) {
    lookup.type(typed);
    await vi.advanceTimersByTimeAsync(400);
  }
  expect(asked).toEqual([]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(asked).toEqual(['ostra']);
  lookup.choose(store.rows[0]!);
  expect(stateOf(lookup)).toEqual(['Ostrand', 'OST', 'Ostrand']);
  // One character is below the minimum of three: the list is emptied without a request. That
  // happens quietly, so `refresh` doesn't take the empty list as a reason to drop OST.
  lookup.type('o');
  await vi.advanceTimersByTimeAsync(1000);
  expect([asked.length, store.count, lookup.value]).toEqual([1, 0, 'OST']);
});

test('a search that is answered late changes nothing once somebody has chosen or emptied the field', async () => {
  // Holds the resolver of the latest load, so the test decides when an answer arrives. A new load
  // replaces it.
  let answer = (_loaded: Loaded) => {};
  const load = () => new Promise<Loaded>((resolve) => (answer = resolve));
  const store = new Store({ model: Maker, source: { load } });
  const lookup = lookupOver(store, remote);
  const search = async (text: string) => {
    lookup.type(text);
    await vi.advanceTimersByTimeAsync(1000);
  };
  const answered = async (rows: object[]) => {
    answer({ success: true, rows });
    await vi.advanceTimersByTimeAsync(0);
  };
  await search('orr');
  await answered(makers);
  await search('morr');
  // The rows are still those of the first answer, as "morr" is unanswered. Choosing ends that
  // load, so its answer can't replace the list afterwards.
  lookup.choose(store.rows[1]!);
  await answered([makers[3]!]);
  expect(stateOf(lookup)).toEqual(['Halvorn', 'HAL', 'Halvorn']);

  await search('ostr');
  // An empty text starts no load, so `answer` still belongs to "ostr" when it is called next.
  await search('');
  await answered([makers[2]!]);
  expect([store.count, store.isLoading]).toEqual([0, false]);
});

test('a value waits for its list, also for one that is shown through another; a name shows at once', () => {
  // This source never answers, so the list counts as not there until `loadData` fills it by hand.
  const codes = new Store({ model: Maker, source: { load: () => new Promise<Loaded>(() => {}) } });
  const lookup = lookupOver(new ChainedStore({ of: codes }), local, { autoSelect: true });
  ended.push(codes);
  lookup.show('OST');
  // Even with `autoSelect`, a refresh must leave the value alone here: the chained store is judged
  // by the one behind it, which hasn't loaded.
  lookup.refresh();
  expect(stateOf(lookup)).toEqual(['', 'OST', null]);
  const named = lookupOver(codes, local, { valueField: 'NAME' });
  named.show('Ostrand');
  expect(stateOf(named)).toEqual(['Ostrand', 'Ostrand', null]);
  codes.loadData(makers);
  expect(stateOf(lookup)).toEqual(['Ostrand', 'OST', 'Ostrand']);
});

test.each([
  [false, ['', null, null]],
  [true, ['Kessim', 'XHAL', 'Kessim']],
])('a list without the chosen value clears it, or offers its first record: %s', (autoSelect, state) => {
  const store = new Store({ model: Maker, data: makers });
  const lookup = lookupOver(store, local, { autoSelect });
  lookup.show('OST');
  store.loadData(makers.slice(0, 1));
  expect(stateOf(lookup)).toEqual(state);
});

test('a code stays when its list no longer has it, but not for another list', () => {
  // `getRules` returns this very object, so replacing its `store` further down gives the lookup
  // another list. Nothing listens to the stores here, which is why the test calls `refresh`
  // itself.
  const rules = { ...local, keepsValue: true, store: new Store({ model: Maker, data: makers }) };
  const lookup = new Lookup(
    () => rules,
    () => {},
  );
  ended.push(lookup, rules.store);
  lookup.show('OST');
  rules.store.loadData(makers.slice(0, 1));
  lookup.refresh();
  expect([...stateOf(lookup), lookup.isKnown]).toEqual(['Ostrand', 'OST', 'Ostrand', false]);
  rules.store = new Store({ model: Maker, data: makers.slice(0, 1) });
  ended.push(rules.store);
  lookup.refresh();
  expect(stateOf(lookup)).toEqual(['', null, null]);
});

test.each([false, true])(
  'a name stays that its list no longer has, but not for another customer: %s',
  (any) => {
    const store = new Store({ model: Maker, data: makers });
    const lookup = lookupOver(store, local, { valueField: 'NAME', allowCustomValue: any });
    // The code stays OST while the name changes, so the old name is no longer found as a value.
    const rename = () => store.loadData([{ CODE: 'OST', NAME: 'Ostrander' }]);
    lookup.choose(store.rows[2]!);
    rename();
    expect(stateOf(lookup).slice(0, 2)).toEqual(['Ostrand', 'Ostrand']);
    // A parameter other than the typed text changes what the list stands for, so the name that was
    // kept until now is given up at the next load.
    store.setParams({ CUSTOMER_NO: '2' });
    rename();
    expect(stateOf(lookup)).toEqual(['', null, null]);
  },
);

test('what was chosen from the list before is known by the same row of this one', () => {
  const store = new Store({ model: Maker, data: makers });
  const lookup = lookupOver(store, local, { valueField: '' });
  // A separate instance with the same fields: records are compared by `isSameAs`, not by identity.
  lookup.choose(new Maker(makers[2]));
  expect(lookup.isKnown).toBe(true);
  lookup.choose(new Maker({ CODE: 'OLD', NAME: 'Oldham' }));
  expect(lookup.isKnown).toBe(false);
});

test('the answer to a typed text changes neither that nor the choice; a list for something else does', async () => {
  const { store } = server();
  const lookup = lookupOver(store, remote, { autoSelect: true });
  store.loadData(makers);
  lookup.show('OST');
  lookup.type('morr');
  await vi.advanceTimersByTimeAsync(600);
  // Ostrand is missing only because QUERY narrows the list, so the choice stays and `autoSelect`
  // doesn't put Morrow in its place.
  expect([...stateOf(lookup), names(store)]).toEqual(['morr', 'OST', 'Ostrand', ['Morrow']]);
  lookup.leave();
  expect(stateOf(lookup)).toEqual(['Ostrand', 'OST', 'Ostrand']);
  lookup.type('');
  lookup.leave();
  expect(stateOf(lookup)).toEqual(['', null, null]);

  store.loadData(makers);
  lookup.show('OST');
  lookup.type('morr');
  await vi.advanceTimersByTimeAsync(600);
  // COUNTRY differs from what was noted when OST was shown, so the missing record now counts as
  // gone. The typed text stays, since somebody is still typing.
  store.setParams({ COUNTRY: 'US' });
  void store.reload();
  await vi.advanceTimersByTimeAsync(600);
  expect(stateOf(lookup)).toEqual(['morr', null, null]);
});

test('a half-typed text gives way to the value, also to none and where its record is not in the list', () => {
  const lookup = lookupOver(server().store, remote);
  lookup.show('KES');
  lookup.type('ostr');
  lookup.leave();
  expect(stateOf(lookup)).toEqual(['KES', 'KES', null]);
  lookup.choose(null);
  lookup.type('ostr');
  lookup.leave();
  expect(stateOf(lookup)).toEqual(['', null, null]);
});

test('tells when the list answers what was typed, unless that has changed meanwhile', async () => {
  const { asked, store } = server();
  const lookup = lookupOver(store, remote);
  const answers: [string, boolean, readonly string[]][] = [];
  const wait = async () => {
    const { text } = lookup;
    // `isAnswered` runs a waiting search at once, so "morr" is asked for after 100 ms or less
    // instead of 500.
    const isFound = await lookup.isAnswered();
    answers.push([text, isFound, names(store)]);
  };
  lookup.type('morr');
  void wait();
  await vi.advanceTimersByTimeAsync(100);
  lookup.type('ostr');
  void wait();
  // Typed before the answer to "ostr" is in: that wait ends with false, although the list does
  // hold Ostrand by then.
  lookup.type('kess');
  await vi.advanceTimersByTimeAsync(1000);
  void wait();
  await vi.advanceTimersByTimeAsync(0);
  expect(answers).toEqual([
    ['morr', true, ['Morrow']],
    ['ostr', false, ['Ostrand']],
    ['kess', true, ['Kessim']],
  ]);
  expect(asked).toEqual(['morr', 'ostr', 'kess']);
});

test('a value that no record has is searched for when asked; the one with exactly that key wins', async () => {
  const { asked, store } = server();
  const plain = lookupOver(store, remote);
  plain.show('MOR');
  await vi.advanceTimersByTimeAsync(1000);
  expect([stateOf(plain), asked]).toEqual([['MOR', 'MOR', null], []]);
  const found = lookupOver(server().store, remote, { autoLoad: true, autoSelect: true });
  found.show('HAL');
  await vi.advanceTimersByTimeAsync(1000);
  expect(stateOf(found)).toEqual(['Halvorn', 'HAL', 'Halvorn']);
  // No maker holds "rra", so the list comes back empty and there is no first record to take; the
  // value stays as it was set. "stra" finds Ostrand by its name, no code equals it, and
  // `autoSelect` turns the value into OST.
  found.show('rra');
  await vi.advanceTimersByTimeAsync(1000);
  expect(found.value).toBe('rra');
  found.show('stra');
  await vi.advanceTimersByTimeAsync(1000);
  expect(stateOf(found)).toEqual(['Ostrand', 'OST', 'Ostrand']);
});

test('a typed text can be the value, or a choice of its own', async () => {
  const free = lookupOver(new Store({ model: Maker, data: makers }), local, { allowCustomValue: true });
  free.type('Kess');
  vi.advanceTimersByTime(10);
  free.leave();
  expect(stateOf(free)).toEqual(['Kess', 'Kess', null]);
  free.choose(free.firstFound);
  // With custom values, typing drops the chosen Kessim at once and the text itself becomes the
  // value.
  free.type('Quill');
  vi.advanceTimersByTime(10);
  free.leave();
  expect(stateOf(free)).toEqual(['Quill', 'Quill', null]);

  const { store } = server();
  const offered = lookupOver(store, remote, { offersText: true });
  offered.type('halv');
  await vi.advanceTimersByTimeAsync(1000);
  // The answer replaces all rows, including the offered one; `refresh` then puts the typed text
  // back at the top.
  expect(names(store)).toEqual(['halv', 'Halvorn']);
  offered.choose(store.rows[0]!);
  // The offered record is in no loaded list, yet it stays chosen because `refresh` recognises it
  // as the typed one.
  store.loadData(makers);
  expect(stateOf(offered)).toEqual(['halv', 'halv', 'halv']);
});
