/*
 * Checks the simulated device through the abilities that application code would call, while its
 * `hand` plays the person and changes answers between steps. Where storage matters, a test makes
 * the disk itself: it can then start a second device on it, or remove an entry as the outside
 * world might. The SQL runs in a real SQLite engine, so constraints, rollbacks and page limits are
 * not imitated.
 */
import { expect, test } from 'vitest';
import type { Database } from '../database';
import { memoryDisk } from './disk';
import { simulatedDevice } from './simulated-device';

/**
 * The default device is made anew at each call, so tests that pass none can all create a table T
 * in "a.db" without meeting.
 */
const open = (device = simulatedDevice()): Promise<Database> => device.database!.open('a.db', 'default');

test('a database keeps values, booleans as texts', async () => {
  const database = await open();
  await database.query('CREATE TABLE T (id INTEGER PRIMARY KEY, NAME TEXT, OPEN BOOLEAN, DUE DATETIME)');
  await database.query('INSERT INTO T VALUES (?, ?, ?, ?)', [1, "O'Neil", true, 1709631000000]);
  // The argument is turned into the text 'true' just as the inserted value was, which is why the
  // comparison finds the row.
  const { rows } = await database.query('SELECT * FROM T WHERE OPEN = ?', [true]);
  expect(rows).toEqual([{ id: 1, NAME: "O'Neil", OPEN: 'true', DUE: 1709631000000 }]);
  expect(database.isOpen).toBe(true);
});

test('a batch that fails changes nothing', async () => {
  const database = await open();
  await database.batch(['CREATE TABLE T (A INTEGER UNIQUE)', ['INSERT INTO T VALUES (?)', [1]]]);
  // Inserting 2 succeeds and 1 then breaks the UNIQUE rule; the rollback has to take the 2 away
  // again.
  const failing = database.batch([
    ['INSERT INTO T VALUES (?)', [2]],
    ['INSERT INTO T VALUES (?)', [1]],
  ]);
  await expect(failing).rejects.toThrow('UNIQUE');
  const { rows } = await database.query('SELECT A FROM T');
  expect(rows).toEqual([{ A: 1 }]);
});

test('a device that becomes full in the middle of a batch keeps all as it was', async () => {
  const database = await open();
  const rows = Array.from({ length: 300 }, (_, id) => id);
  const insertion = (text: string) => (id: number) =>
    ['INSERT INTO T VALUES (?, ?)', [id, text.repeat(500)]] as const;
  await database.batch(['CREATE TABLE T (ID INTEGER PRIMARY KEY, A)', ...rows.map(insertion('old'))]);
  await database.query('PRAGMA max_page_count = 130');
  // Each new text has 2500 characters ("newer" 500 times) against 1500 before. The pages freed by
  // the DELETE therefore can't hold all 300 rows, and the failure comes after rows have already
  // been replaced.
  const renewed = ['DELETE FROM T', ...rows.map(insertion('newer'))];
  await expect(database.batch(renewed)).rejects.toThrow('full');
  // A comparison yields 1 or 0 in SQLite, so the sum counts the rows that still have their old
  // text of 3 × 500 characters.
  const found = await database.query('SELECT COUNT(*) AS ALL_ROWS, SUM(LENGTH(A) = 1500) AS OLD FROM T');
  expect(found.rows).toEqual([{ ALL_ROWS: 300, OLD: 300 }]);
});

test('what was written is there after a restart', async () => {
  const disk = memoryDisk();
  const before = await open(simulatedDevice({}, disk));
  // Started without waiting for one another, so that writings to the disk may be shared. Each
  // promise still settles only after a writing that contains its own table.
  await Promise.all([1, 2, 3].map((n) => before.query(`CREATE TABLE T${n} (A)`)));
  // Shares nothing with the first device but the disk, so it sees only what was really written.
  const after = await open(simulatedDevice({}, disk));
  const { rows } = await after.query("SELECT name FROM sqlite_master WHERE type = 'table' ORDER BY name");
  expect(rows.map(({ name }) => name)).toEqual(['T1', 'T2', 'T3']);
});

test('a finger opens the secrets of several people, nothing else does', async () => {
  const disk = memoryDisk();
  const device = simulatedDevice({}, disk);
  const finger = device.fingerprint!;
  const token = await finger.protect('pass word');
  device.hand.answer({ fingerprint: 'cancel' });
  // Only the first asks for the finger.
  const other = await finger.protect('other');
  expect(token).not.toContain('pass word');
  await expect(finger.reveal(token)).rejects.toMatchObject({ reason: 'cancelled' });
  device.hand.answer({ fingerprint: 'accept' });
  expect([await finger.reveal(token), await finger.reveal(other)]).toEqual(['pass word', 'other']);
  // As new fingers do.
  await disk.write('secret behind the finger', undefined);
  await expect(finger.reveal(token)).rejects.toThrow('NO_SECRET');
  await expect(finger.reveal(token)).rejects.toThrow('gone');
  // Only a finger keeps a secret, too.
  device.hand.answer({ fingerprint: 'cancel' });
  await expect(finger.protect('renewed')).rejects.toMatchObject({ reason: 'cancelled' });
  device.hand.answer({ fingerprint: 'accept' });
  const renewed = await finger.protect('renewed');
  expect(await finger.reveal(renewed)).toBe('renewed');
  // A new device gets what the old one has stored, but not its key.
  await disk.write('key of finger', undefined);
  // The secret is still stored, but the key it was closed with is gone; a key made afterwards
  // can't open it. Protecting something anew works again, as the next line shows.
  await expect(finger.reveal(renewed)).rejects.toThrow('-100');
  expect(await finger.reveal(await finger.protect('moved'))).toBe('moved');
  device.hand.answer({ fingerprint: 'not enrolled' });
  expect(await finger.isAvailable()).toBe(false);
});

test('refusals say why', async () => {
  const device = simulatedDevice({
    scanner: 'refuse',
    camera: 'cancel',
    position: 'refuse',
    database: 'refuse',
  });
  await expect(device.scanner!.scan()).rejects.toMatchObject({ reason: 'refused' });
  await expect(device.camera!.getPicture('camera', { page: '', person: null })).rejects.toMatchObject({
    reason: 'cancelled',
  });
  await expect(device.position!.get()).rejects.toMatchObject({ reason: 'refused' });
  // The refusal comes before the engine is loaded, so this needs no SQL at all.
  await expect(open(device)).rejects.toThrow('out of reach');
});

test('the world reaches the page', () => {
  const device = simulatedDevice();
  const told: unknown[] = [];
  // Comes before anybody watches; the link has to be kept until the first watcher arrives, and so
  // is told first.
  device.hand.openLink('torvek://cart');
  const stops = [
    device.links!.watch((link) => told.push(link)),
    device.network.watch(() => told.push(device.network.isOnline)),
    device.shake!.watch(40, () => told.push('shaken')),
    device.keyboard!.watch((height) => told.push(height)),
  ];
  const act = () => {
    // Switches to the other state each time, because the hand announces the network only when its
    // answer really changes.
    device.hand.answer({ network: device.network.isOnline ? 'offline' : 'online' });
    device.hand.shake();
    device.hand.showKeyboard(300);
  };
  act();
  expect(told).toEqual(['torvek://cart', false, 'shaken', 300]);
  stops.forEach((stop) => stop());
  // Does the same once more after the watchers have stopped; the list must stay at its four
  // entries.
  act();
  expect(told).toHaveLength(4);
});
