/*
 * Runs `DualStore` on two sources in memory, the first in place of the device's table, the second
 * in place of the server. `given` builds both and the store; a test then changes a source's
 * `rows`, `success` or `load` between loads and looks at the list through `states`. The letter
 * that ends a state is what the next `sync` would do: R nothing, U update, C create. Stores are
 * collected in `stores` and ended after the test that made them.
 */
import { afterEach, expect, test } from 'vitest';
import { integer, record, text } from '../record';
import type { Changes, Loaded, LoadRequest, Source } from '../store';
import { DualStore, type DualStoreSettings } from './dual-store';

/**
 * NOTE is the device's own: the first test expects "mine" to outlive the empty NOTE that the
 * server sends.
 */
class Item extends record('dual item', {
  id: integer({ allowNull: true }),
  NAME: text(),
  QTY: text(),
  NOTE: text({ internalOnly: true }),
}) {}

const stores: DualStore<any>[] = [];
afterEach(() => stores.splice(0).forEach((store) => store.end()));

/** A source that answers with these rows and notes what it was asked. */
function source(rows: object[], success = true) {
  const asked: Pick<LoadRequest, 'params' | 'filters'>[] = [];
  const saved: Changes[] = [];
  const made = {
    rows,
    success,
    asked,
    saved,
    load: async ({ params, filters }: LoadRequest): Promise<Loaded> => {
      asked.push({ params, filters });
      // `made` is read when the call comes, so changes made between loads count. Rows become new
      // records on every load, which lets a test tell by identity whether the store kept its own.
      return { success: made.success, rows: made.rows.map((row) => Item.read(row)), reply: 'reply' };
    },
    save: async (changes: Changes) => (saved.push(changes), { success: true }),
  };
  return made satisfies Source;
}

function given(first: object[], second: object[], settings: Partial<DualStoreSettings<Item>> = {}) {
  const [local, server] = [source(first), source(second)];
  const store = new DualStore<Item>({
    model: Item,
    source: local,
    secondary: server,
    loadDefer: 0,
    ...settings,
  });
  stores.push(store);
  const states = () => store.rows.map((each) => `${String(each.id)} ${each.NAME} ${each.crudState}`);
  return { local, server, store, states };
}

const first = [
  { id: 1, NAME: 'a' },
  { id: 2, NAME: 'b', NOTE: 'mine' },
];
const second = [
  { id: 2, NAME: 'B', NOTE: '' },
  { id: 3, NAME: 'C' },
];

test('what the second source has is merged in, and saved with the next sync', async () => {
  const { store, local, states } = given(first, second);
  const loads: unknown[] = [];
  const changes: unknown[] = [];
  store.on('load', (_store, _records, success) => loads.push(success));
  store.on('data_changed', () => changes.push(1));
  await store.load();
  // Record 1 is the device's alone, 2 got another NAME from the server, and 3 is the server's
  // alone, hence phantom and to be created.
  expect(states()).toEqual(['1 a R', '2 B U', '3 C C']);
  expect(store.getById(2)!.NOTE).toBe('mine');
  // One load changes the list twice: `showFirst` shows the device's rows, then the server's are
  // appended.
  expect([loads, changes.length]).toEqual([[true], 2]);
  await store.sync();
  expect(local.saved.map(({ created, updated }) => [created.length, updated.length])).toEqual([[1, 1]]);
});

test('the device’s records for a location that has been left meanwhile are not shown', async () => {
  const { store, local } = given(first, second, { params: { TQ_LOC: 'A1' } });
  const seen: number[] = [];
  store.on('data_changed', (_store, rows: readonly Item[]) => seen.push(rows.length));
  const { load } = local;
  // The location changes while the device is being read, so `showFirst` must refuse the answer for
  // A1. The second load sets B2 again, which changes nothing, and goes through.
  local.load = (request) => (store.setParams('TQ_LOC', 'B2'), load(request));
  expect([(await store.load()).success, seen]).toEqual([false, []]);
  expect([(await store.load()).success, store.count]).toEqual([true, 3]);
});

test('what only the server lists stays while it is asked again, also in vain, until it goes there', async () => {
  const { store, local, server, states } = given(first, [...second, { id: 4, NAME: 'D' }]);
  await store.load();
  const seen: number[] = [];
  store.on('data_changed', (_store, rows: readonly Item[]) => seen.push(rows.length));
  server.success = false;
  local.rows = [{ id: 1, NAME: 'newer' }];
  for (const again of ['renew', 'reload'] as const) {
    await store[again]();
    // Records 3 and 4 are phantom, so `showFirst` carries them over. Record 2 had been merged into
    // a device row, isn't phantom, and goes once the device no longer lists it.
    expect(states()).toEqual(['1 newer R', '3 C C', '4 D C']);
  }
  server.success = true;
  server.rows = second;
  await store.renew();
  // What has come anew stands where the server has it.
  expect(states()).toEqual(['1 newer R', '2 B C', '3 C C']);
  // The device has one row now; a length of 1 would mean that the server's records had vanished
  // for a moment.
  expect(Math.min(...seen)).toBeGreaterThan(1);
});

test.each([
  ['beyond the fields', { NAME: 'b', LAST_UPD_USERID: 'SALES' }],
  ['otherwise than the device', { NAME: 'B' }],
])('what the server says %s leaves room for what the device has stored since', async (_how, said) => {
  // Neither a key without a field nor another NAME from the server may make the merged record
  // cling to its old NOTE.
  const { store, local } = given(first, [{ id: 2, ...said }]);
  await store.load();
  local.rows = [{ id: 2, NAME: 'b', NOTE: 'newer' }];
  await store.load();
  const { NAME, NOTE } = store.getById(2)!;
  expect([NAME, NOTE]).toEqual([said.NAME, 'newer']);
});

test('what a person has changed stays; what came from outside gives way to what is newer', async () => {
  const { store, server } = given(first, second);
  await store.load();
  const known = store.getById(2)!;
  known.QTY = '5';
  server.rows = [{ id: 2, NAME: 'BB', QTY: '9' }];
  await store.load();
  // `#unsaved` merges into the edited record instead of replacing it. NAME came from outside and
  // moves on to "BB"; QTY was typed and outlasts the server's "9".
  expect(store.getById(2)).toBe(known);
  expect([known.NAME, known.QTY]).toEqual(['BB', '5']);
  known.NAME = 'typed';
  // Appending merges records of a known id, so the count stays at 2; record 3 left with the load
  // before.
  await store.load({ addRecords: true });
  expect([known.NAME, known.QTY, store.count]).toEqual(['typed', '5', 2]);
});

// Columns: the case, the store's settings, the options of the load, and how often the server is
// asked.
test.each<[string, Partial<DualStoreSettings<Item>>, object, number]>([
  ['a load that skips it', {}, { skipSecondaryLoad: true }, 0],
  ['data in the first one', { loadSecondaryIfData: false }, {}, 0],
  ['data in the first one, but forced', { loadSecondaryIfData: false }, { forceSecondaryLoad: true }, 1],
  ['a switched-off second source', { autoLoadSecondary: false }, {}, 0],
  ['a missing parameter', { secondaryRequiredParams: ['codeType'] }, {}, 0],
  ['an empty parameter', { secondaryRequiredParams: ['codeType'], secondaryParams: { codeType: '' } }, {}, 1],
])('with %s', async (_what, settings, options, times) => {
  const { store, server } = given(first, second, settings);
  const { success } = await store.load(options);
  expect([success, server.asked.length, store.count]).toEqual([true, times, times ? 3 : 2]);
});

test('each source gets its own parameters', async () => {
  const { store, local, server } = given([], [], {
    params: { GROUP: 1, TQ_LOC: 'A' },
    secondaryParams: { TQ_LOC: 'B' },
    remoteFilter: true,
    secondaryFiltersAsParams: true,
    filters: [{ property: 'NAME', value: 'x' }],
  });
  await store.load({ params: { extra: 2 } });
  expect(local.asked[0]).toMatchObject({
    params: { GROUP: 1, TQ_LOC: 'A', extra: 2 },
    filters: [{ value: 'x' }],
  });
  // GROUP is the store's own parameter and is held back, `extra` came with the load and reaches
  // both, and the filter turns into the parameter NAME.
  expect(server.asked[0]).toEqual({ params: { TQ_LOC: 'B', NAME: 'x', extra: 2 }, filters: [] });
  store.setSecondaryParams({ codeType: 'X', TQ_LOC: null, text: '' });
  expect(store.secondaryParams).toEqual({ codeType: 'X', text: '' });
});

test('what the first source had is there while the second one is slow, and what a person adds then stays', async () => {
  const { store, server, states } = given(first, second);
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  const { load } = server;
  // Holds the server's answer until `answer` is called, so that the list can be looked at and
  // added to in between.
  server.load = (request) => answered.then(() => load(request));
  const loading = store.load();
  await expect.poll(states).toEqual(['1 a R', '2 b R']);
  store.add({ id: 9, NAME: 'mine' });
  answer();
  await loading;
  // The server's rows are appended, not put in place of the list; that is why 9 survives and 3
  // comes after it.
  expect(states()).toEqual(['1 a R', '2 B U', '9 mine C', '3 C C']);
});

test('when the second source fails, what the first one had is shown, and the rest can be asked for', async () => {
  const { store, server } = given(first, second);
  server.success = false;
  expect((await store.load()).success).toBe(false);
  // `hasMore` is true because the load failed and no phantom record is here; `loadNextPage` then
  // reloads from the start.
  expect([store.count, store.hasMore]).toEqual([2, true]);
  server.success = true;
  await store.loadNextPage();
  expect([store.count, store.hasMore]).toEqual([3, false]);
});

test('when the first source fails, the second one is not asked', async () => {
  const { store, local, server } = given(first, second);
  local.success = false;
  expect((await store.load()).success).toBe(false);
  // The failed answer is returned before `showFirst`, so even the rows it carried stay out of the
  // list.
  expect([store.count, server.asked.length]).toEqual([0, 0]);
});
