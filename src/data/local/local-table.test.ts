/*
 * Runs the SQL that writes, reads and rebuilds a table of the local database on a simulated
 * device. A shared helper stores three rows, from which each selection must pick the expected
 * keys. A restart swaps the device but keeps the disk: comparisons of tables are remembered per
 * device, so the next read compares again and may rebuild.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { useDevice } from '../../device/device';
import { memoryDisk, type Disk } from '../../device/simulated/disk';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import type { Column } from './column';
import { LocalTable, type Selection } from './local-table';
import { sqlite } from './sqlite';

let disk: Disk;

function restart() {
  useDevice(simulatedDevice({}, disk));
}

beforeEach(() => {
  disk = memoryDisk();
  restart();
});

const id: Column = { name: 'id', type: 'integer', fieldOption: 'PRIMARY KEY AUTOINCREMENT' };
const columns: Column[] = [
  id,
  { name: 'NAME', type: 'string' },
  { name: 'QTY', type: 'number' },
  { name: 'OPEN', type: 'flag' },
  { name: 'DUE', type: 'date' },
];
const due = new Date(2024, 2, 5);

async function filled() {
  const table = new LocalTable('T', columns);
  const rows = [
    [1, 'Bolt', 5, true, due.getTime()],
    [2, "Nut's", 7, false, null],
    [3, 'bolt 100%', 9, true, null],
  ];
  await table.write(table.buildInsertStatements(rows));
  return table;
}

// An empty parameter doesn't narrow: QTY 7 with NAME '' still finds row 2. Capitals don't matter
// even for a whole text, so 'BOLT' with exactMatch finds 'Bolt', but not 'bolt 100%'. Filters and
// sorters that name no column are passed over, and a value with quotation marks is only compared,
// so it finds nothing.
test.each<[string, Selection, number[]]>([
  ['a value', { params: { QTY: 7, NAME: '' } }, [2]],
  ['a list', { params: { id: [3, 1] } }, [1, 3]],
  ['yes as the server writes it', { params: { OPEN: 'Y' } }, [1, 3]],
  ['no', { params: { OPEN: 'N' } }, [2]],
  ['a date', { params: { DUE: due } }, [1]],
  ['a text anywhere', { filters: [{ property: 'NAME', value: 'BOLT' }] }, [1, 3]],
  ['a whole text', { filters: [{ property: 'NAME', value: 'BOLT', exactMatch: true }] }, [1]],
  ['other texts', { filters: [{ property: 'NAME', value: 'Bolt', operator: '!=' }] }, [2, 3]],
  ['a range', { filters: [{ property: 'QTY', value: 7, operator: '>=' }] }, [2, 3]],
  ['none of a list', { filters: [{ property: 'NAME', value: ['Bolt'], operator: 'notin' }] }, [2, 3]],
  ['an unknown property', { filters: [{ property: 'NONE', value: 1 }] }, [1, 2, 3]],
  [
    'an order',
    { sorters: [{ property: 'QTY', direction: 'DESC' }, { property: 'NAME; DROP TABLE T' }] },
    [3, 2, 1],
  ],
  ['a quotation mark', { params: { NAME: "x' OR '1'='1" } }, []],
])('%s selects', async (_what, selection, ids) => {
  const table = await filled();
  expect((await table.read(selection)).map((row) => row.id)).toEqual(ids);
});

// Parameters are stricter than filters: the same unknown name in a filter is passed over, as the
// cases above show.
test('a parameter without a column and an unknown operator fail', async () => {
  const table = await filled();
  await expect(table.read({ params: { NONE: 1 } })).rejects.toThrow(
    "Attempting to filter T on field NONE that doesn't exist",
  );
  const filters = [{ property: 'QTY', value: 1, operator: '= 1 OR 1' }];
  await expect(table.read({ filters })).rejects.toThrow('Unknown operator');
});

// The update sets the key to 9 while its WHERE still asks for 2. With row 1 deleted, rows 3 and 9
// remain.
test('a changed key finds the row by the old one', async () => {
  const table = await filled();
  await table.write([
    table.buildUpdateStatement([9, 'Nut', 1, true, null], 2),
    table.buildDeleteStatement(1),
  ]);
  expect(await table.read()).toMatchObject([
    { id: 3, QTY: 9 },
    { id: 9, QTY: 1, NAME: 'Nut' },
  ]);
});

test('many rows come in pages, in order', async () => {
  const table = new LocalTable('T', [id]);
  await table.write(table.buildInsertStatements(Array.from({ length: 1234 }, (_, index) => [index])));
  // Watched only after the write, which has already compared the table. What is left is the count
  // and ceil(1234 / 500) = 3 pages, the last with 1234 - 1000 = 234 rows.
  const query = vi.spyOn(sqlite, 'query');
  const rows = await table.read();
  expect(query.mock.calls.map(([sql]) => sql.replace(/.* (?=FROM|LIMIT)/, ''))).toEqual([
    'FROM T',
    'LIMIT 0, 500',
    'LIMIT 500, 500',
    'LIMIT 1000, 234',
  ]);
  query.mockRestore();
  expect(rows.map((row) => row.id)).toEqual(Array.from({ length: 1234 }, (_, index) => index));
});

test('a table is compared once per start and rebuilt only for a difference', async () => {
  await filled();
  restart();
  const batch = vi.spyOn(sqlite, 'queryBatch');
  // Counts statements, not calls: a comparison that finds no difference still calls queryBatch,
  // with an empty list.
  const statements = () => batch.mock.calls.flatMap(([each]) => each).length;
  await new LocalTable('T', columns).read();
  // Columns that no field asks for are no reason to rebuild.
  await new LocalTable('T', columns.slice(0, 2)).read();
  expect(statements()).toBe(0);
  const more = new LocalTable('T', [...columns, { name: 'NEW', type: 'string' }]);
  await more.read();
  // The same columns on the same device are not compared again, so this read adds no statement.
  await more.read();
  expect(statements()).toBe(4);
});

test('a rebuilt table keeps the later one of two rows that an old table without a key calls the same', async () => {
  await sqlite.query('CREATE TABLE T (id INTEGER, NAME TEXT)');
  await sqlite.query("INSERT INTO T VALUES (1, 'old'), (2, 'Nut'), (1, 'new')");
  const table = new LocalTable('T', [id, { name: 'NAME', type: 'string' }]);
  expect(
    (await table.read({ sorters: [{ property: 'id', direction: 'ASC' }] })).map(({ NAME }) => NAME),
  ).toEqual(['new', 'Nut']);
});

// NAME and QTY disappear because the renamed columns take over their values, with upper(NAME)
// making 'BOLT' of 'Bolt'. OPEN and DUE are no longer asked for, yet stay with their data.
test('a rebuilt table keeps its rows and columns, but for those that were renamed', async () => {
  await filled();
  restart();
  const table = new LocalTable('T', [
    id,
    { name: 'TITLE', type: 'string', legacyName: 'NAME', legacySelect: 'upper(NAME)' },
    { name: 'AMOUNT', type: 'number', legacyName: 'QTY' },
    { name: 'NEW', type: 'string' },
  ]);
  const [row] = await table.read();
  expect(row).toEqual({ id: 1, TITLE: 'BOLT', AMOUNT: 5, NEW: null, OPEN: 'true', DUE: due.getTime() });
});
