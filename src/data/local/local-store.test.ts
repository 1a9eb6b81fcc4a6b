/*
 * Runs stores and single records against a table of the local database, on a simulated device
 * whose disk can outlive it. Several tests save through one store and then restart, so that a
 * second store sees only what reached the disk. Others put rows in with plain SQL first, or let
 * one database call fail.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { useDevice } from '../../device/device';
import { memoryDisk, type Disk } from '../../device/simulated/disk';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { temporary } from '../../device/temporary';
import { onBindingError } from '../../foundation/reactive';
import { any, date, flag, number, record, storeOf, text } from '../record';
import { Store } from '../store';
import { LocalRecord } from './local-record';
import { LocalTableSource } from './local-table-source';
import { sqlite } from './sqlite';

class Count extends record('count', { QTY: number(), SINCE: date('m/d/Y') }) {}
class Group extends record(
  'count group',
  {
    NAME: text({ mapping: 'GROUP_NAME' }),
    OPEN: flag(),
    DUE: date('m/d/Y'),
    ITEMS: storeOf(() => ({ model: Count })),
    PLAN: any<{ a: number[] } | string | null>(),
    SELECTED: flag({ persist: false }),
  },
  { base: LocalRecord },
) {}

let disk: Disk;
beforeEach(() => (disk = memoryDisk()));

/**
 * The new device remembers no table as compared and has nothing but the disk, so what the returned
 * store loads was really written.
 */
function restarted() {
  useDevice(simulatedDevice({}, disk));
  const store = new Store({
    model: Group,
    source: new LocalTableSource(Group, 'COUNT_GROUPS'),
    loadDefer: 0,
  });
  temporary(() => store.end());
  return store;
}

// Early in March, midnight in Chicago is 23:00 of the day before in Phoenix: kept as a moment, the
// 5th would come back as the 4th.
test('a day stays the same in another zone, and is found among those of earlier versions', async () => {
  const { TZ } = process.env;
  temporary(() => void (process.env.TZ = TZ));
  process.env.TZ = 'America/Chicago';
  const first = restarted();
  first.add([5, 7].map((day) => ({ NAME: `new ${day}`, DUE: new Date(2024, 2, day) })));
  expect(await first.sync()).toBe(true);
  process.env.TZ = 'America/Phoenix';
  const store = restarted();
  // Plain milliseconds, inserted past the source, are the older form of a day. The filter from the
  // 5th drops 'old 4', and the order has to mix both forms: 7, 6, 5.
  const old = [4, 6].map((day) => [`old ${day}`, new Date(2024, 2, day).getTime()]);
  await sqlite.queryBatch(
    old.map((row) => ['INSERT INTO COUNT_GROUPS (NAME, DUE) VALUES (?, ?)', row] as const),
    false,
  );
  const table = new LocalTableSource(Group, 'COUNT_GROUPS');
  const asked = { sorters: [{ property: 'DUE', direction: 'DESC' as const }], params: {} };
  const since = { property: 'DUE', operator: '>=', value: new Date(2024, 2, 5) };
  const { rows } = await table.load({ ...asked, filters: [since] });
  const days = (rows as Group[]).map(({ NAME, DUE }) => [NAME, DUE!.getDate(), DUE!.getHours()]);
  expect(days).toEqual([
    ['new 7', 7, 0],
    ['old 6', 6, 0],
    ['new 5', 5, 0],
  ]);
  await store.load();
  expect(store.count).toBe(4);
});

test('records come back as they were', async () => {
  const store = restarted();
  const due = new Date(2024, 2, 5);
  const items = [{ QTY: 1.5, SINCE: due }];
  store.add({ NAME: "Bolt's", OPEN: true, DUE: due, ITEMS: items, PLAN: { a: [1] }, SELECTED: true });
  expect(await store.sync()).toBe(true);
  expect(store.rows[0]!.crudState).toBe('R');
  const again = restarted();
  await again.load();
  const [found] = again.rows;
  expect(found).toMatchObject({ NAME: "Bolt's", OPEN: true, DUE: due, PLAN: { a: [1] }, SELECTED: false });
  expect(found!.ITEMS.rows[0]).toMatchObject({ QTY: 1.5, SINCE: due });
  // A loaded record must not count as new, or the next save would insert its row again.
  expect(found!.crudState).toBe('R');
});

test('changes are saved as one; a refused save leaves them to be saved', async () => {
  const store = restarted();
  const [first, second] = store.add([{ NAME: 'A' }, { NAME: 'B' }]);
  await store.sync();
  first!.NAME = 'C';
  store.remove(second!);
  // The twin has the key of a stored row, so its INSERT fails. That runs after the DELETE and the
  // UPDATE, which must both be undone with it.
  const [twin] = store.add({ id: first!.id, NAME: 'twin' });
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await store.sync()).toBe(false);
  log.mockRestore();
  expect([first!.crudState, twin!.crudState]).toEqual(['U', 'C']);
  store.remove(twin!);
  expect(await store.sync()).toBe(true);
  const again = restarted();
  await again.load();
  expect(again.rows.map(({ NAME }) => NAME)).toEqual(['C']);
});

test('new records are numbered above those that are stored, also those made before the first look', async () => {
  const store = restarted();
  await sqlite.queryBatch([
    'CREATE TABLE COUNT_GROUPS (id INTEGER PRIMARY KEY AUTOINCREMENT, NAME TEXT)',
    "INSERT INTO COUNT_GROUPS VALUES (5000, 'stored')",
  ]);
  // Made before the table was looked at, it still gets 5001: the save first reads the highest key,
  // 5000, and only then takes the values of new records.
  const [early] = store.add({ NAME: 'early' });
  expect(await store.sync()).toBe(true);
  const [late] = store.add({ NAME: 'late' });
  expect([early!.id, late!.id]).toEqual([5001, 5002]);
});

test('a record is read again from its table, a new one only by what it is asked for', async () => {
  const source = new LocalTableSource(Group, 'COUNT_GROUPS');
  class Own extends record('own count group', {}, { base: Group, source }) {}
  const store = restarted();
  store.add([{ NAME: 'A' }, { NAME: 'B' }]);
  await store.sync();
  // The second record has no key to ask with. Its first load finds nothing, since any row would
  // do; the next one takes over the row named A, key included.
  const [own, fresh] = [new Own({ id: store.rows[1]!.id }), new Own()];
  expect([await own.load(), own.NAME, own.getData()]).toEqual([true, 'B', store.rows[1]!.getData()]);
  expect([await fresh.load(), await fresh.load({ NAME: 'A' }), fresh.id]).toEqual([
    false,
    true,
    store.rows[0]!.id,
  ]);
  const errors: unknown[] = [];
  onBindingError((error) => errors.push(String(error)));
  store.setParams('COLOUR', 'red');
  expect([(await store.load()).success, errors]).toEqual([
    false,
    ["Error: Attempting to filter COUNT_GROUPS on field COLOUR that doesn't exist"],
  ]);
});

test('a device without room for a table has nothing in it; what it can’t read otherwise may be there', async () => {
  const full = new Error('database or disk is full');
  const making = vi.spyOn(sqlite, 'createTable').mockRejectedValue(full);
  const store = restarted();
  // No table exists after the refused creation, so the load succeeds with nothing. The failed
  // preparation isn't kept, which lets the save below try again.
  expect(await store.load()).toMatchObject({ success: true, records: [] });
  making.mockRestore();
  store.add({ NAME: 'Aisle' });
  expect(await store.sync()).toBe(true);

  // Now the table exists and only its columns can't be read: an empty answer would hide the stored
  // aisle, so the load must fail.
  vi.spyOn(sqlite, 'getColumnInfo').mockRejectedValue(full);
  onBindingError(() => {});
  expect((await restarted().load()).success).toBe(false);
});
