/*
 * Overwrites parts of a filled database file, starts a simulated device on it and looks at what
 * the next queries find and which notice people get. The tables differ in how repair treats them:
 * counts and plant assets are kept in part and reported, while an incomplete list of the server is
 * emptied without a word. The last test also lets the disk refuse writes during the repair.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { useDevice } from '../../device/device';
import { type Disk, memoryDisk } from '../../device/simulated/disk';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { recordedNotices } from '../request/testing';
import { DB_NAME } from './repair';
import { sqlite } from './sqlite';

// The spy is a function, and vitest would call a function that this hook returns as its clean-up;
// void prevents that.
beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));

const start = (disk: Disk) => useDevice(simulatedDevice({}, disk));
const rowsOf = async (table: string) =>
  (await sqlite.query(`SELECT id, TEXT FROM ${table} ORDER BY id`)).rows.map(
    ({ id, TEXT }) => `${id} ${TEXT}`,
  );

/** Three tables on a disk, and its file. */
async function filled(disk = memoryDisk()) {
  start(disk);
  // With 900 rows of some 60 bytes each table covers many pages, so one lost page still leaves
  // more than 800 rows.
  const tables = ['COUNT_ITEMS', 'QEL_SITES', 'VALID_CODES_UNITS'];
  await sqlite.queryBatch(
    tables.flatMap((name) => [
      `CREATE TABLE ${name} (id INTEGER PRIMARY KEY AUTOINCREMENT, TEXT TEXT)`,
      ...Array.from({ length: 900 }, (_, at) => {
        const text = `${name} ${at + 1} ${'.'.repeat(40)}`;
        return [`INSERT INTO ${name} (TEXT) VALUES (?)`, [text]] as const;
      }),
    ]),
  );
  return { disk, file: (await disk.read<Uint8Array>(DB_NAME))! };
}

const pageSize = 4096;

/** Writes nonsense over the page in which a text stands. */
function damage(file: Uint8Array, text: string) {
  const at = Buffer.from(file).indexOf(text);
  expect(at).toBeGreaterThan(0);
  // Fills the whole page, in a copy: a text at 10000 lies 1808 bytes into its page, so 8192 up to
  // 12288 is overwritten.
  return file.slice().fill(0xff, at - (at % pageSize), at - (at % pageSize) + pageSize);
}

test('what can be read of a damaged database moves into a new one, and people hear what is gone', async () => {
  const { disk, file } = await filled();
  const sites = await rowsOf('QEL_SITES');
  const items = await rowsOf('COUNT_ITEMS');
  await disk.write(DB_NAME, damage(damage(file, 'COUNT_ITEMS 450 '), 'VALID_CODES_UNITS 450 '));
  start(disk);
  const notices = recordedNotices();
  const left = await rowsOf('COUNT_ITEMS');
  // The table is read from both ends, so its first and last rows survive a gap in the middle.
  expect([left[0], left.at(-1)]).toEqual([items[0], items.at(-1)]);
  expect(items).toEqual(expect.arrayContaining(left));
  expect(left.length).toBeGreaterThan(800);
  expect(await rowsOf('QEL_SITES')).toEqual(sites);
  // A part of a list would pass for the whole; without any row it is loaded again.
  expect(await rowsOf('VALID_CODES_UNITS')).toEqual([]);
  expect(notices.shown).toEqual([expect.stringMatching(/in part: counts\./)]);

  start(disk);
  expect(await rowsOf('COUNT_ITEMS')).toEqual(left);
  expect(notices.shown).toHaveLength(1);
});

test('of a file that is no database any more, people hear that all is gone, and go on', async () => {
  const { disk, file } = await filled();
  await disk.write(DB_NAME, file.slice().fill(0xff));
  start(disk);
  const notices = recordedNotices();
  // USER was not in the old file: it comes with the first tables of the new database.
  expect(await sqlite.checkTable('USER')).toBe(true);
  expect(notices.shown).toEqual([expect.stringMatching(/counts, plant assets, /)]);
});

test('whenever the application ends or the disk is full, nothing more is lost', async () => {
  const { file } = await filled();
  const damaged = damage(file, 'COUNT_ITEMS 450 ');
  const sites = await rowsOf('QEL_SITES');
  let isDone = false;
  // Each round allows one write more before the disk refuses. The next start has the same disk
  // without that limit and must find the rows, wherever the repair stopped.
  for (let writes = 0; !isDone; writes++) {
    const disk = memoryDisk();
    await disk.write(DB_NAME, damaged);
    let left = writes;
    const failing: Disk = {
      read: (name) => disk.read(name),
      write: async (name, value) => {
        if (left-- <= 0) throw new Error('database or disk is full');
        await disk.write(name, value);
      },
    };
    start(failing);
    isDone = await rowsOf('COUNT_ITEMS').then(
      () => true,
      () => false,
    );
    start(disk);
    recordedNotices();
    expect((await rowsOf('COUNT_ITEMS')).length, `after ${writes} writes`).toBeGreaterThan(800);
    expect(await rowsOf('QEL_SITES')).toEqual(sites);
    // Ends the loop if the repair never gets through.
    expect(writes).toBeLessThan(20);
  }
});
