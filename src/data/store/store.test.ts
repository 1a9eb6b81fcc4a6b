/*
 * Runs the stores against sources held in memory and checks what is asked, what is shown and what
 * is announced. Time is faked, so a load goes out once a case moves the clock on, and its answer
 * arrives when the case gives it or the source computes it. Most paging cases keep a small server
 * list that changes between two requests and compare the ids shown with those expected. The later
 * cases need no clock: they change filters, sorters, records or bindings and read the rows
 * directly afterwards. Cases with a watcher call `settle` before they look at what it saw.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { settle, watch } from '../../foundation/reactive';
import { any, date, number, record, text, ticked } from '../record';
import {
  ChainedStore,
  Store,
  TreeStore,
  type Loaded,
  type LoadRequest,
  type Source,
  type StoreSettings,
} from './index';

class Part extends record('part', { id: number(), NAME: text(), QTY: number(), DUE: date('Y-m-d') }) {}

/**
 * The rows are uneven on purpose: 2 and 3 share a quantity, so a second sorter has to decide
 * between them, the names differ in capitals and one holds a quote mark, and the order by `DUE` is
 * 2, 3, 1. Changing a value here shifts the expected ids of many cases.
 */
const parts = [
  { id: 1, NAME: 'nut', QTY: 5, DUE: '2024-03-01' },
  { id: 2, NAME: 'Bolt', QTY: 7, DUE: '2024-01-01' },
  { id: 3, NAME: 'bolt long 6"', QTY: 7, DUE: '2024-02-01' },
];

/**
 * Reads `rows`, so filters and order count; inside `watch` it also makes the watcher depend on
 * them.
 */
const idsOf = (store: Store<any>) => store.rows.map(({ id }) => id as unknown);

/**
 * Serves as filter record and as sort record. `IS_OPEN` filters under another name, `OPEN`,
 * `SALES` splits into two bounds, and `ORDER` sorts downwards unless its value brings a direction
 * of its own.
 */
class Choices extends record('part choices', {
  NAME: text({ isFilter: true, filterConfig: { operator: 'like' } }),
  IS_OPEN: ticked({ filterConfig: { property: 'OPEN' } }),
  SALES: any({ isFilter: true, filterConfig: { isRange: true, lowProperty: 'MIN', highProperty: 'MAX' } }),
  ORDER: any({ isSort: true, direction: 'DESC' }),
}) {}

/** A source that notes what it was asked, and answers when the test says so. */
function testSource() {
  // In the order of the requests, so `asked[0]` is the first and `asked.at(-1)` the latest. An
  // answer states just what differs from a success without rows.
  const asked: { request: LoadRequest; answer: (loaded: Partial<Loaded>) => void }[] = [];
  // Pays no heed to the abort signal: a request that was replaced can still be answered late, and
  // the store has to cope with that.
  const load = (request: LoadRequest) =>
    new Promise<Loaded>((resolve) =>
      asked.push({ request, answer: (loaded) => resolve({ success: true, rows: [], ...loaded }) }),
    );
  return { asked, load };
}

beforeEach(() => {
  // Loads wait a moment before they leave, so without a faked clock each case would have to sit
  // that out. The async way of advancing it also lets promises go on, which is why some cases
  // advance by 0.
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const storeFrom = (settings: StoreSettings<Part> = {}) => {
  // A source given in the settings is laid over the fresh one and may add just `save` or
  // `mayLoad`. If it brings its own `load`, it must bring the matching `asked` too, or the list
  // returned here stays empty.
  const source = { ...testSource(), ...settings.source };
  return { store: new Store({ model: Part, ...settings, source }), asked: source.asked };
};

/** The same, with loads that are answered at once. */
function answered(settings: StoreSettings<Part>) {
  const { store, asked } = storeFrom(settings);
  const load = async (start: () => unknown, loaded: Partial<Loaded>) => {
    // Not awaited: the promise of a load settles after the answer below, so waiting here would
    // hang.
    void start();
    await vi.advanceTimersByTimeAsync(60);
    // Takes the latest request, so `start` must have led to one within the 60 ms. Otherwise an
    // older promise is resolved a second time, which does nothing.
    asked.at(-1)!.answer(loaded);
    await vi.advanceTimersByTimeAsync(1);
  };
  return { store, asked, load };
}

describe('loading', () => {
  test('waits for the parameters, and a burst gives one request with the last ones', async () => {
    const { store, asked } = storeFrom({
      autoLoad: true,
      requiredParams: ['TQ_LOC', 'NO'],
      params: { NO: 1 },
    });
    await vi.advanceTimersByTimeAsync(100);
    expect(asked).toHaveLength(0);
    // The load and the clock have to run side by side, since the refusal comes when the waiting
    // time is over. `TQ_LOC` is still absent, so the outcome is a failure and no request is made.
    await expect(Promise.all([store.load(), vi.advanceTimersByTimeAsync(60)])).resolves.toMatchObject([
      { success: false },
      {},
    ]);
    store.setParams('TQ_LOC', 'A1');
    store.setParams('TQ_LOC', 'B2');
    // Sets what is there already. The three calls fall within one waiting time, and the request
    // carries the values that hold when it leaves.
    store.setParams({ TQ_LOC: 'B2' });
    await vi.advanceTimersByTimeAsync(60);
    expect(asked.map(({ request }) => request.params)).toEqual([{ NO: 1, TQ_LOC: 'B2' }]);
    store.end();
  });

  test('that a later one replaces ends with its outcome', async () => {
    const { store, asked } = storeFrom();
    const first = store.load({ params: { A: 1 } });
    await vi.advanceTimersByTimeAsync(60);
    const second = store.load({ params: { A: 2 } });
    await vi.advanceTimersByTimeAsync(60);
    // The second request aborts the first as it leaves, and whoever waited for the first now waits
    // for the second.
    expect(asked[0]!.request.signal.aborted).toBe(true);
    asked[1]!.answer({ rows: [parts[1]!], count: 12, reply: { note: 'new' } });
    // Comes after the second load is settled. The loader finds that its controller is no longer
    // the current one and drops the row with id 1.
    asked[0]!.answer({ rows: [parts[0]!] });
    expect([await first, await second].map(({ records }) => records[0]!.id)).toEqual([2, 2]);
    expect(store).toMatchObject({ count: 1, totalCount: 12, reply: { note: 'new' }, isLoading: false });
  });

  test('that failed keeps the records, and one without the right asks nothing', async () => {
    const { store, asked } = storeFrom({ data: parts });
    const outcome = store.load();
    await vi.advanceTimersByTimeAsync(60);
    asked[0]!.answer({ success: false });
    expect((await outcome).success).toBe(false);
    expect(store.count).toBe(3);
    const refused = new Store({ model: Part, source: { ...testSource(), mayLoad: () => false } });
    // The clock stands still here, so the refusal has to come without the waiting time of a load.
    expect((await refused.load()).success).toBe(false);
  });

  test('goes on page by page', async () => {
    const { store, asked } = storeFrom({ paging: true, pageSize: 2, autoLoad: true });
    await vi.advanceTimersByTimeAsync(60);
    asked[0]!.answer({ rows: parts.slice(0, 2), count: 3 });
    await vi.advanceTimersByTimeAsync(0);
    expect(store.hasMore).toBe(true);
    void store.loadNextPage();
    await vi.advanceTimersByTimeAsync(60);
    // Pages count from 1 and rows from 0: page 2 of size 2 starts at (2 - 1) * 2 = 2.
    expect(asked[1]!.request).toMatchObject({ page: 2, start: 2, limit: 2 });
    asked[1]!.answer({ rows: parts.slice(2), count: 3 });
    await vi.advanceTimersByTimeAsync(0);
    expect([idsOf(store), store.hasMore]).toEqual([[1, 2, 3], false]);
  });

  test('loses and doubles no row of a list that changes between its pages', async () => {
    const all = Array.from({ length: 8 }, (_, id) => ({ id: id + 1, NAME: `part ${id + 1}`, QTY: 1 }));
    // Counts nine rows more than there are, so the number of records can't end the paging; an
    // empty page has to.
    const load = ({ start = 0, limit }: LoadRequest) =>
      Promise.resolve({ success: true, rows: all.slice(start, start + limit!), count: all.length + 9 });
    const filters = [{ property: 'QTY', value: 1 }];
    const store = new Store({ model: Part, source: { load }, paging: true, pageSize: 4, filters });
    const next = async () => {
      // Starts with the first page while the list is empty, and goes on from there afterwards.
      void (store.count ? store.loadNextPage() : store.load());
      await vi.advanceTimersByTimeAsync(60);
      return idsOf(store);
    };
    expect(await next()).toEqual([1, 2, 3, 4]);
    // The record stays in the store, but the store's own filter on `QTY` hides it. Row 4 is taken
    // out altogether, and the server then loses both.
    store.rows[1]!.QTY = 0;
    store.remove(store.getById(4)!);
    all.splice(1, 1);
    all.splice(2, 1);
    // The server now lists 1, 3, 5, 6, 7, 8. Asking from row 4 would give 7 and 8 and pass over 5
    // and 6, so the store has to ask further up and leave out the rows it knows.
    expect(await next()).toEqual([1, 3, 5, 6]);
    all.unshift(...[21, 22, 23, 24].map((id) => ({ id, NAME: 'nut', QTY: 1 })));
    // Four new rows at the top push 1, 3, 5 and 6 into rows 4 to 7. A page that brings nothing new
    // must not end the list, as 7 and 8 are still to come.
    expect([await next(), store.hasMore]).toEqual([[1, 3, 5, 6], true]);
    expect([await next(), store.hasMore]).toEqual([[1, 3, 5, 6, 7, 8], true]);
    expect([await next(), store.hasMore]).toEqual([[1, 3, 5, 6, 7, 8], false]);
  });

  test.each([
    ['a row', [1]],
    ['more than a page', [0, 1, 2, 3, 4]],
  ])('loses no row while others take away %s', async (_what, gone) => {
    let all = Array.from({ length: 16 }, (_, id) => ({ id, NAME: 'part', QTY: 1 }));
    const load = ({ start = 0, limit }: LoadRequest) =>
      Promise.resolve({ success: true, rows: all.slice(start, start + limit!), count: all.length });
    const store = new Store({ model: Part, source: { load }, paging: true, pageSize: 4 });
    void store.load();
    await vi.advanceTimersByTimeAsync(60);
    // With row 1 gone, row 4 moves up to place 3, and a second page from place 4 would begin with
    // 5. The count falls from 16 to 15, which shows that something has moved.
    all = all.filter(({ id }) => !gone.includes(id));
    while (store.hasMore) {
      void store.loadNextPage();
      // Twice the usual wait, which leaves room for a second request within one step.
      await vi.advanceTimersByTimeAsync(120);
    }
    // Compared with the server's present list, so rows that others took away must have left the
    // store as well.
    expect(idsOf(store)).toEqual(all.map(({ id }) => id));
  });

  test('loses no row of a list that was read for a while, though as many joined it as left it', async () => {
    let all = [0, 1, 2, 3, 4].map((id) => ({ id }));
    const load = ({ start = 0, limit }: LoadRequest) =>
      Promise.resolve({ success: true, rows: all.slice(start, start + limit!), count: all.length });
    const store = new Store({ model: Part, source: { load }, paging: true, pageSize: 3 });
    void store.load();
    await vi.advanceTimersByTimeAsync(60_000);
    // One row leaves and one joins, so the count stays 5 and gives no hint. Row 3 has moved to
    // place 2, and a page from place 3 would bring just 4 and 20.
    all = [...all.slice(1), { id: 20 }];
    while (store.hasMore) {
      void store.loadNextPage();
      await vi.advanceTimersByTimeAsync(60);
    }
    // Row 0 is gone from the server but stays in the list, unlike in the case before, where the
    // count had changed.
    expect(idsOf(store)).toEqual([0, 1, 2, 3, 4, 20]);
  });

  test('ends with an empty page that counts nothing, also when fewer records came than were counted', async () => {
    let asked = 0;
    const load = ({ start = 0 }: LoadRequest) => {
      asked++;
      return Promise.resolve({ success: true, rows: start ? [] : parts, count: start ? 0 : 9 });
    };
    const store = new Store({ model: Part, source: { load }, paging: true, pageSize: parts.length });
    void store.load();
    await vi.advanceTimersByTimeAsync(60);
    // The limit on `seen` ends the loop even if the store goes on claiming that there is more.
    for (let seen = 0; store.hasMore && seen < 5; seen++) {
      void store.loadNextPage();
      await vi.advanceTimersByTimeAsync(120);
    }
    // Two requests and no third: the empty page ends the list, and the total drops from the
    // announced 9 to the 3 records that came.
    expect([asked, store.count, store.totalCount]).toEqual([2, parts.length, parts.length]);
  });

  test('loses no row where those that the server leaves out by now stay in the list', async () => {
    const all = Array.from({ length: 8 }, (_, id) => ({ id: id + 1, NAME: 'part', QTY: 1 }));
    const load = ({ start = 0, limit }: LoadRequest) => {
      const listed = all.filter(({ QTY }) => QTY);
      return Promise.resolve({
        success: true,
        rows: listed.slice(start, start + limit!),
        count: listed.length,
      });
    };
    // Tells the store which of its records the server would still list. With `remoteFilter` the
    // store hides nothing itself, so the edited ones stay visible.
    const isListed = ({ QTY }: Part) => QTY > 0;
    const paged = { source: { load }, paging: true, pageSize: 4, remoteFilter: true };
    const store = new Store({ model: Part, ...paged, isListed });
    void store.load();
    await vi.advanceTimersByTimeAsync(60);
    // Changes the server's row and the store's record alike. The server then lists 3 to 8, and a
    // page from row 4 would start with 7 and lose 5 and 6.
    for (const at of [0, 1]) all[at]!.QTY = store.rows[at]!.QTY = 0;
    while (store.hasMore) {
      void store.loadNextPage();
      await vi.advanceTimersByTimeAsync(60);
    }
    expect(idsOf(store)).toEqual([1, 2, 3, 4, 5, 6, 7, 8]);
  });

  test('never puts the next page of one choice below the first one of another', async () => {
    const { store, load, asked } = answered({ paging: true, pageSize: 2, remoteSort: true });
    await load(() => store.load(), { rows: parts.slice(0, 2), count: 3 });
    // With `remoteSort` this sorts nothing here; it changes what the next request asks for.
    store.sort('QTY');
    await load(() => store.reload(), { success: false });
    expect([idsOf(store), store.hasFailed, store.hasMore]).toEqual([[1, 2], true, true]);
    await load(() => store.loadNextPage(), { rows: parts.slice(1), count: 2 });
    // The records on show still belong to the old order, so "next" means page 1 of the new one,
    // and its rows replace them instead of joining them.
    expect([idsOf(store), store.hasFailed, asked.at(-1)!.request.page]).toEqual([[2, 3], false, 1]);
  });

  // `OTW_currLoc` ends in the word `LOC` and `customerNo` in `NO`, which `namesOwner` knows.
  // `PARTNER` ends in no such word and counts through `ownerParams`.
  test.each([
    ['a location', (store: Store) => store.setParams('OTW_currLoc', 'B2')],
    [
      'an account that a filter names',
      (store: Store) => store.filter({ property: 'customerNo', value: '7' }),
    ],
    ['whatever else the store says', (store: Store) => store.setParams('PARTNER', 'B')],
  ])('leaves nothing of another owner under the new name: %s', async (_owner, change) => {
    const { store, load, asked } = answered({
      autoLoad: true,
      params: { OTW_currLoc: 'A1', PERIOD: 'May', PARTNER: 'A' },
      ownerParams: ['PARTNER'],
      remoteFilter: true,
      filtersAsParams: true,
    });
    await load(() => {}, { rows: parts, reply: { total: 12 } });
    store.setParams('PERIOD', 'June');
    await vi.advanceTimersByTimeAsync(60);
    // Another period is no other owner: the three records stay while the second request is under
    // way.
    expect([store.count, asked.length]).toEqual([3, 2]);
    change(store);
    expect([store.count, store.reply, store.isAwaited]).toEqual([0, null, true]);
    // The answer for the one before comes when the next request is about to leave.
    asked[1]!.answer({ rows: parts });
    // The next load is still waiting, so the loader takes this answer for the current one. It is
    // the store that has to turn it down, by the owner it was asked for.
    await vi.advanceTimersByTimeAsync(0);
    expect([store.count, store.isAwaited]).toEqual([0, true]);
    // Nothing to start: the change above has already set the load going.
    await load(() => {}, { rows: [parts[1]!] });
    expect([idsOf(store), store.isAwaited]).toEqual([[2], false]);
    store.end();
  });

  test.each<[string, (store: Store) => unknown, unknown[]]>([
    ['a refresh keeps its records', (store) => store.reload(), [1, 2]],
    ['a further page keeps those before it', (store) => store.loadNextPage(), [1, 2]],
    ['another period leaves none', (store) => (store.setParams('PERIOD', 'June'), store.reload()), []],
    [
      'a choice that is taken back keeps them',
      async (store) => {
        store.setParams('PERIOD', 'June');
        await store.reload();
        // Runs once the reload has failed. The rows for the former parameters come back without
        // another answer, so a failure under other parameters must not throw them away.
        store.setParams('PERIOD', null);
      },
      [1, 2],
    ],
  ])('that failed: %s', async (_what, start, left) => {
    const { store, load } = answered({ paging: true, pageSize: 2 });
    await load(() => store.load(), { rows: parts.slice(0, 2), count: 3 });
    await load(() => start(store), { success: false });
    expect([idsOf(store), store.hasFailed]).toEqual([left, true]);
  });
});

test('the same choice once more asks again after a failure, and only then', async () => {
  const { store, asked, load } = answered({ autoLoad: true, remoteSort: true, sortModel: Choices });
  await load(() => {}, { rows: parts });
  const choices = store.sortModel!;
  await load(() => choices.setAny('ORDER', 'QTY'), { success: false });
  await load(() => choices.fire('data_confirmed'), { rows: [parts[1]!] });
  choices.fire('data_confirmed');
  await vi.advanceTimersByTimeAsync(60);
  // Three requests: the first load, the one that failed and its repetition. The last confirmation
  // follows a success and asks nothing.
  expect([idsOf(store), asked.length]).toEqual([[2], 3]);
});

test('parameters add up, and lose what is empty', () => {
  const store = new Store({ params: { A: 1 } });
  const changes = vi.fn<() => void>();
  store.on('params_changed', changes);
  store.setParams({ B: 2, C: '', D: { E: [] } });
  store.setParams({ B: 2 });
  // `D` holds nothing but an empty list and goes, while the empty text in `C` stays.
  expect(store.params).toEqual({ A: 1, B: 2, C: '' });
  store.setParams('A', null);
  expect(store.fetchParam('A')).toBeUndefined();
  store.setParams(null);
  expect(store.params).toEqual({});
  // Four calls, three announcements: setting `B` to 2 once more changes nothing.
  expect(changes).toHaveBeenCalledTimes(3);
});

describe('filters', () => {
  // Without further settings a text matches from its start, whatever its capitals: "bolt" finds 2
  // and 3, "long" finds nothing. An empty value switches the filter off. Months count from 0 in
  // `Date`, so the bound is the first of February and keeps row 3, which is due that day. With
  // `caseSensitive`, "Bolt" comes before "a", as capitals have lower codes.
  test.each([
    [{ property: 'NAME', value: 'bolt' }, [2, 3]],
    [{ property: 'NAME', value: 'long' }, []],
    [{ property: 'NAME', value: 'long', anyMatch: true }, [3]],
    [{ property: 'NAME', value: 'lóng', operator: 'like' }, [3]],
    [{ property: 'NAME', value: 'long 6”', operator: 'like' }, [3]],
    [{ property: 'NAME', value: 'bolt', exactMatch: true }, [2]],
    [{ property: 'NAME', value: 'bolt', caseSensitive: true }, [3]],
    [{ property: 'QTY', value: 7 }, [2, 3]],
    [{ property: 'QTY', value: '' }, [1, 2, 3]],
    [{ property: 'QTY', value: 7, operator: '!=' }, [1]],
    [{ property: 'id', value: [1, 3] }, [1, 3]],
    [{ property: 'DUE', value: new Date(2024, 1, 1), operator: '>=' }, [1, 3]],
    [{ property: 'NAME', value: 'BOLT', operator: '<=' }, [2]],
    [{ property: 'NAME', value: 'c', operator: '>' }, [1]],
    [{ property: 'NAME', value: 'a', operator: '<', caseSensitive: true }, [2]],
  ])('%o', (filter, expected) => {
    expect(idsOf(new Store({ model: Part, data: parts, filters: [filter] }))).toEqual(expected);
  });

  test('follow the filter record, beside those of the screen', () => {
    const store = new Store({ model: Part, data: parts, filterModel: Choices });
    store.filter({ property: 'QTY', value: 7 });
    // Plain values go into the record that is there and don't replace it. `NAME` filters with
    // `like`, so "long" is found inside the text, and the filter on `QTY` holds beside it.
    store.setFilterModel({ NAME: 'long' });
    expect(idsOf(store)).toEqual([3]);
    store.filterModel!.setAny('NAME', '');
    expect(idsOf(store)).toEqual([2, 3]);
    store.setFilterModel(null);
    expect(idsOf(store)).toEqual([2, 3]);
  });

  test('narrowed to a place leave people their own choices to clear', () => {
    const store = new Store({ model: Part, data: parts, filterModel: Choices });
    const choices = store.filterModel!;
    choices.setAny({ NAME: 'bolt', SALES: 'here' });
    store.narrowTo({ SALES: 'there' });
    // Still dirty because of `NAME` alone; the narrowed `SALES` no longer counts as a choice.
    expect([choices.isDirty, choices.get('NAME')]).toEqual([true, 'bolt']);
    // What they have chosen already is no choice of theirs any more.
    choices.setAny({ SALES: 'elsewhere' });
    store.narrowTo({ SALES: 'elsewhere' });
    // Takes back what is still a choice: `NAME` becomes empty, and `SALES` keeps the value it was
    // narrowed to.
    choices.reject();
    expect([choices.isDirty, choices.get('NAME'), choices.get('SALES')]).toEqual([false, '', 'elsewhere']);
  });

  test('of the screen hold until something is chosen in their place', () => {
    const filters = [{ property: 'NAME', value: 'nut' }];
    const store = new Store({ model: Part, data: parts, filterModel: Choices, filters });
    expect(idsOf(store)).toEqual([1]);
    // Both filters name the same property, so the store's own one steps back. Were both applied,
    // no row could be "nut" and "bolt" at once. An empty choice is not on and lets it return.
    store.filterModel!.setAny('NAME', 'bolt');
    expect(idsOf(store)).toEqual([2, 3]);
    store.filterModel!.setAny('NAME', '');
    expect(idsOf(store)).toEqual([1]);
  });

  test('travel as parameters in the form in which they are sent', async () => {
    const { store, asked } = storeFrom({
      autoLoad: true,
      remoteFilter: true,
      filtersAsParams: true,
      filterModel: new Choices({ IS_OPEN: true, SALES: { from: 0, start: 100, to: 0 } }),
    });
    await vi.advanceTimersByTimeAsync(60);
    store.filterModel!.setAny('IS_OPEN', false);
    await vi.advanceTimersByTimeAsync(60);
    // `start` gives the lower bound here, not `from`, and an upper bound of 0 is sent like other
    // numbers. An unticked `IS_OPEN` drops `OPEN` altogether instead of sending a "no".
    expect(asked.map(({ request }) => request.params)).toEqual([
      { OPEN: 'Y', MIN: 100, MAX: 0 },
      { MIN: 100, MAX: 0 },
    ]);
    store.end();
  });
});

test('texts sort whatever their capitals and accents', () => {
  const data = ['Zinc', 'élan', 'Ñandú', 'Eland', 'noria'].map((NAME, id) => ({ id, NAME }));
  const store = new Store({ model: Part, data, sorters: [{ property: 'NAME' }] });
  // By character codes the order would be Eland, Zinc, noria, Ñandú, élan. Without accents "elan"
  // is the beginning of "eland" and so comes first.
  expect(store.rows.map(({ NAME }) => NAME)).toEqual(['élan', 'Eland', 'Ñandú', 'noria', 'Zinc']);
});

test('the sort record comes before the sorters of the screen', () => {
  const store = new Store({ model: Part, data: parts, sortModel: new Choices({ ORDER: 'QTY' }) });
  store.sort('NAME', 'DESC');
  // `ORDER` sorts by quantity downwards, which leaves 2 and 3 level at 7; the name, downwards too,
  // puts the longer "bolt long" first.
  expect(idsOf(store)).toEqual([3, 2, 1]);
  store.setSortModel({ ORDER: { property: 'DUE', direction: 'ASC' } });
  expect(idsOf(store)).toEqual([2, 3, 1]);
  store.setSortModel({ ORDER: null });
  store.removeSort('NAME');
  // Without sorters the records stand as they were loaded, since sorting leaves the full list
  // untouched.
  expect(idsOf(store)).toEqual([1, 2, 3]);
});

test('conditions find records, also those that a filter hides', () => {
  const store = new Store({ model: Part, data: parts, filters: [{ property: 'id', value: [1, 2] }] });
  expect(store.getWhere('QTY', 7).map(({ id }) => id)).toEqual([2]);
  expect(store.getWhereSource({ QTY: [7, 8], NAME: 'bolt long 6"' }).map(({ id }) => id)).toEqual([3]);
  // Rows 2 and 3 meet one of the conditions and are out, though they don't meet both.
  expect(store.getWhereNotSource({ QTY: 7, NAME: 'none' }).map(({ id }) => id)).toEqual([1]);
});

test('edits keep the list in order and are announced once', () => {
  const store = new Store({ model: Part, data: parts, sorters: [{ property: 'QTY' }] });
  const announced = vi.fn<() => void>();
  store.on('data_changed', announced);
  const seen: unknown[] = [];
  const binding = watch(
    () => [store.count, idsOf(store)[0]],
    (value) => seen.push(value),
  );
  // Inside `change` the rows are not arranged anew until the outermost step is over, so the three
  // edits cost one sort and one event.
  store.change(() => {
    store.getById(1)!.QTY = 9;
    store.remove(store.getById(2)!);
    store.add({ id: 4, QTY: 1 });
  });
  settle();
  binding.end();
  expect(announced).toHaveBeenCalledTimes(1);
  // The first entry is the state before the edits. Afterwards the quantities are 1, 7 and 9 for 4,
  // 3 and 1: the count is 3 again, but another record leads.
  expect(seen).toEqual([
    [3, 1],
    [3, 4],
  ]);
});

describe('saving', () => {
  test('sends what is new, changed and removed, and nothing when there is nothing', async () => {
    const save = vi.fn<NonNullable<Source['save']>>(async () => ({ success: true }));
    const { store } = storeFrom({ source: { ...testSource(), save } });
    store.loadRawData(parts);
    // Rows read by `loadRawData` don't count as new, so there is nothing to send, and that is a
    // success.
    expect(await store.sync()).toBe(true);
    expect(save).not.toHaveBeenCalled();
    store.getById(1)!.QTY = 6;
    store.remove(store.getById(2)!);
    const added = store.add({ id: 4 });
    const changes = {
      created: added,
      updated: [store.getById(1)],
      removed: [expect.objectContaining({ id: 2 })],
    };
    expect(await store.sync()).toBe(true);
    expect(save).toHaveBeenCalledExactlyOnceWith(changes);
    expect(store.changes).toEqual({ created: [], updated: [], removed: [] });
  });

  test('a list without a source accepts its changes', async () => {
    const store = new Store({ model: Part, data: parts });
    store.loadRawData(parts);
    store.remove(store.getById(1)!);
    const [added] = store.add({ id: 4 });
    expect(await store.sync()).toBe(true);
    // With no source to ask, `sync` takes the changes as saved itself, and the added record is no
    // longer new.
    expect([added!.crudState, store.changes]).toEqual(['R', { created: [], updated: [], removed: [] }]);
  });

  test('that failed leaves all as it was', async () => {
    const { store } = storeFrom({ source: { ...testSource(), save: async () => ({ success: false }) } });
    store.loadRawData(parts);
    store.getById(1)!.QTY = 6;
    expect(await store.sync()).toBe(false);
    // The edit still counts as unsaved, so the next `sync` can send it again.
    expect(store.changes.updated).toHaveLength(1);
  });
});

test('a store that a binding makes is made anew for another value only, and ends when nobody shows it', () => {
  const ended: string[] = [];
  class Own extends Store<Part> {
    override end() {
      // Notes by its parameter which store ends, and in what order.
      ended.push(this.params.NAME as string);
      super.end();
    }
  }
  const part = new Part({ NAME: 'bolt' });
  const made: Own[] = [];
  const binding = watch(
    () => new Own({ model: Part, data: parts, filterModel: Choices, params: { NAME: part.NAME } }),
    (store) => made.push(store),
  );
  // A listener counts as somebody who still uses the first store, and holds it after the binding
  // has moved on to the second.
  const leave = made[0]!.on('data_changed', () => {});
  made[0]!.filterModel!.setAny('NAME', 'bolt');
  made[0]!.sort('QTY');
  made[0]!.add({ id: 4 });
  settle();
  // Filter, sorters and records of the store itself have changed, but the binding depends on
  // `part.NAME` alone and makes no second store.
  expect([made.length, ended]).toEqual([1, []]);
  part.NAME = 'nut';
  settle();
  expect([made.length, ended]).toEqual([2, []]);
  leave();
  binding.end();
  settle();
  // The first ends after its listener has left, the second after the binding that made it is gone.
  expect(ended).toEqual(['bolt', 'nut']);
});

test('a chained store shows another one’s records its own way', () => {
  const store = new Store({ model: Part, data: parts, filterModel: Choices });
  const chained = new ChainedStore({ of: store, sorters: [{ property: 'id', direction: 'DESC' }] });
  // The very same record, so a choice made in one list filters both.
  expect(chained.filterModel).toBe(store.filterModel);
  chained.filter({ property: 'QTY', value: 7 });
  expect(idsOf(chained)).toEqual([3, 2]);
  store.add({ id: 4, QTY: 7 });
  chained.remove(store.getById(3)!);
  // Adding and removing go through to the records of the store beneath, whichever list is used;
  // the filter on `QTY` and the order stay with the chained one.
  expect([idsOf(chained), idsOf(store)]).toEqual([
    [4, 2],
    [1, 2, 4],
  ]);
  chained.end();
  // Ending the chained store must leave the shared filter record at work for the other.
  store.filterModel!.setAny('NAME', 'nut');
  expect(idsOf(store)).toEqual([1]);
});

test('a tree is a list of what is expanded, or leads to a match', () => {
  class Node extends record('node', { id: text(), below: any<object[]>({ default: [] }) }) {
    /**
     * Set up after the fields are filled, so `below` can be read here. The empty default ends the
     * descent at the leaves.
     */
    children = this.below.map((each) => new Node(each));
  }
  const store = new TreeStore({
    model: Node,
    data: [{ id: 'a', below: [{ id: 'a1' }, { id: 'a2', below: [{ id: 'a21' }] }] }, { id: 'b' }],
  });
  expect(idsOf(store)).toEqual(['a', 'b']);
  store.setExpanded(store.rows[0]!, true);
  // Opening `a` shows its direct children one level deeper; `a2` is still closed, so `a21` stays
  // out.
  expect(store.rows.map((node) => [node.id, store.depthOf(node)])).toEqual([
    ['a', 0],
    ['a1', 1],
    ['a2', 1],
    ['b', 0],
  ]);
  store.filter({ property: 'id', value: 'a21' });
  // `a` and `a2` don't match themselves but lead to the match, and `a2` opens for it without
  // having been expanded.
  expect(idsOf(store)).toEqual(['a', 'a2', 'a21']);
});
