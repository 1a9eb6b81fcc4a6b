/*
 * Times writing twenty thousand rows through LocalTableSource against sql.js used directly. Both
 * start from the same plain values, and in each of seven rounds both tables are emptied and filled
 * in turn, with only the filling timed. The figure that has a limit is the ratio of the two
 * medians, so it depends less on the speed of the machine.
 */
import initSqlJs from 'sql.js';
import engineAddress from 'sql.js/dist/sql-wasm-browser.wasm?url';
import { LocalTableSource } from '../src/data/local/local-table-source';
import { sqlite } from '../src/data/local/sqlite';
import { boolean, date, integer, number, record, text } from '../src/data/record';
import { useDevice } from '../src/device/device';
import { simulatedDevice } from '../src/device/simulated/simulated-device';
import { median, type Figure } from './bench';

const count = 20_000;
const rounds = 7;
const names = ['id', 'NAME', 'QTY', 'PRICE', 'OPEN', 'DUE'] as const;

const rowAt = (index: number) => ({
  id: index + 1,
  NAME: `Hexagon bolt ${index}`,
  QTY: index % 90,
  PRICE: index / 100,
  OPEN: index % 2 === 0,
  DUE: new Date(1_700_000_000_000 + index * 60_000),
});

async function time(step: () => unknown) {
  const start = performance.now();
  await step();
  return performance.now() - start;
}

const definitions =
  'id INTEGER PRIMARY KEY, NAME TEXT, QTY NUMERIC, PRICE NUMERIC, OPEN BOOLEAN, DUE DATETIME';

/** The engine alone, used as well as it can be: one prepared statement in one transaction. */
async function engineAlone() {
  const { Database } = await initSqlJs({ locateFile: () => engineAddress });
  const engine = new Database();
  engine.exec(`CREATE TABLE T (${definitions})`);
  // Converted ahead of the clock, unlike the records of the other side, which are made within its
  // write. Dates become milliseconds and booleans words: index 1 gives 2, 'Hexagon bolt 1', 1,
  // 0.01, 'false', 1700000060000, in the order of the table's columns.
  const rows = Array.from({ length: count }, (_, index) => {
    const row = rowAt(index);
    return names.map((name) => {
      const value = row[name];
      if (value instanceof Date) return value.getTime();
      return typeof value === 'boolean' ? String(value) : value;
    });
  });
  return {
    clear: () => engine.exec('DELETE FROM T'),
    write() {
      engine.exec('BEGIN');
      const statement = engine.prepare('INSERT INTO T VALUES (?, ?, ?, ?, ?, ?)');
      for (const row of rows) statement.run(row);
      // A prepared statement holds memory inside the engine that JavaScript's garbage collector
      // does not reclaim.
      statement.free();
      engine.exec('COMMIT');
    },
  };
}

class Row extends record('bench row', {
  id: integer({ fieldOption: 'PRIMARY KEY' }),
  NAME: text(),
  QTY: number(),
  PRICE: number(),
  OPEN: boolean(),
  DUE: date(),
}) {}

/** From plain values through records and their source to the database. */
async function ours() {
  const source = new LocalTableSource(Row, 'T');
  // The answer is not used: loading once here keeps the source's first access out of the timed
  // writes.
  await source.load({ params: {}, filters: [], sorters: [] });
  const rows = Array.from({ length: count }, (_, index) => rowAt(index));
  return {
    clear: () => sqlite.query('DELETE FROM T'),
    write: () => source.save({ created: rows.map((row) => new Row(row)), updated: [], removed: [] }),
  };
}

export async function run(): Promise<Figure[]> {
  // The simulated device is in place before the source is made and stays until the last round is
  // over.
  const end = useDevice(simulatedDevice());
  const both = { engine: await engineAlone(), ours: await ours() };
  const times = { engine: [] as number[], ours: [] as number[] };
  for (let round = 0; round < rounds; round++) {
    for (const name of ['engine', 'ours'] as const) {
      // Each round inserts the ids 1 to 20,000 again, and the engine's plain INSERT would fail on
      // a primary key that is still there.
      await both[name].clear();
      times[name].push(await time(both[name].write));
    }
  }
  end();
  // Of seven times the median is the fourth, so a single slow round does not move it.
  const [engine, whole] = [median(times.engine), median(times.ours)];
  return [
    { name: `${count} rows, times the engine alone`, value: whole / engine, limit: 5 },
    { name: 'the engine alone', value: engine, unit: ' ms' },
  ];
}
