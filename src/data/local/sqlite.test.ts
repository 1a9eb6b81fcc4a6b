/*
 * Runs the shared `sqlite` object and the offline sign-in built on it against simulated devices,
 * and once against a browser device without a database. Each test installs its device through
 * `given` before the first statement, because `sqlite` looks up the current device whenever it
 * runs one. What a test sees of covering comes from the recorded notices or from a hand-made
 * component.
 */
import { expect, test, vi } from 'vitest';
import { browserDevice } from '../../device/browser-device';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { recordedNotices } from '../request/testing';
import { getOfflineStatus, saveUserCredentials, validateOfflineLogin } from './offline-account';
import { sqlite } from './sqlite';

/**
 * The default is evaluated on each call, so a test gets a new device, and with it a database of
 * its own: open databases are kept per device.
 */
function given(device = simulatedDevice()) {
  useDevice(device);
  return device;
}

const account = { userName: 'ann', password: 'secret', userType: 'RaVovevoUser' };
const more = { rolluptree: [{ ID: 1 }], contactInfo: { NAME: 'Ann' }, accessControl: null };

test('a statement covers the view, one component, or nothing', async () => {
  const notices = recordedNotices();
  given();
  const covers: string[] = [];
  const component = { mask: () => covers.push('mask'), unmask: () => covers.push('unmask') };
  // Not awaited on purpose: the view is covered synchronously, before the first await inside
  // `query`, and uncovered once the statement has settled.
  const first = sqlite.query('SELECT 1 AS ONE');
  expect(notices.isMasked).toBe(true);
  expect((await first).rows).toEqual([{ ONE: 1 }]);
  expect(notices.isMasked).toBe(false);
  const second = sqlite.query('SELECT 1', [], component);
  expect([notices.isMasked, covers]).toEqual([false, ['mask']]);
  await second;
  expect(covers).toEqual(['mask', 'unmask']);
});

test('a refused statement is logged, uncovers the view and fails', async () => {
  const notices = recordedNotices();
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  given();
  await expect(sqlite.query('SELECT * FROM NOWHERE')).rejects.toThrow('NOWHERE');
  // One log entry, since an error that isn't damage is passed on by the inner handler and logged
  // by the outer one alone.
  expect([log.mock.calls.length, notices.isMasked]).toEqual([1, false]);
  // Empty SQL and unfit names are refused before anything is covered or sent to the database.
  await expect(sqlite.query('')).rejects.toThrow('Invalid SQL query');
  await expect(sqlite.checkTable('T; DROP TABLE USER')).rejects.toThrow('Invalid table name');
});

test('a browser has no database, which is no failure', async () => {
  // The cast is for the compiler: the parameter takes its type from the simulated default.
  given(browserDevice() as ReturnType<typeof simulatedDevice>);
  expect((await sqlite.query('SELECT 1')).rows).toEqual([]);
  await sqlite.queryBatch(['DROP TABLE USER']);
  expect([await sqlite.checkTable('USER'), await getOfflineStatus()]).toEqual([false, false]);
});

test('only the last staff member signs in without a connection', async () => {
  given();
  await saveUserCredentials({ ...account, ...more });
  // The name matches in any case; the password, tried below with a capital, does not.
  const row = await validateOfflineLogin('ANN', 'secret');
  expect(row).toMatchObject({ id: 1, ROLLUP: '[{"ID":1}]', ACCESS_CONTROL: 'null' });
  expect(row!.PASSWORD).not.toContain('secret');
  expect(await validateOfflineLogin('ann', 'Secret')).toBe(null);
  // Now neither gets in: ann is no longer the last one saved, and bob has another user type.
  await saveUserCredentials({ ...account, ...more, userName: 'bob', userType: 'other' });
  expect(await validateOfflineLogin('ann', 'secret')).toBe(null);
  expect(await validateOfflineLogin('bob', 'secret')).toBe(null);
});

test('offline work needs staff and something to do', async () => {
  given();
  await saveUserCredentials({ ...account, ...more });
  expect(await getOfflineStatus()).toBe(false);
  await sqlite.queryBatch(['CREATE TABLE QEL_SITES (id)', 'INSERT INTO QEL_SITES VALUES (1)']);
  expect(await getOfflineStatus()).toBe(true);
  // The row in QEL_SITES stays, so the status falls back to false for want of a staff member
  // alone.
  await sqlite.query('DELETE FROM USER');
  expect(await getOfflineStatus()).toBe(false);
});
