/*
 * Checks what `MeetingKeys` keeps, hides and drops across restarts and changes of person. A
 * restart is a second `MeetingKeys` over the same simulated device, so what it returns was read
 * back from the vault. Changing a key only queues a write and returns, which is why the tests poll
 * the vault before they restart.
 */
import { beforeEach, expect, test } from 'vitest';
import { withWebStorage } from '../data/testing/web-storage';
import { device, useDevice } from '../device/device';
import { simulatedDevice } from '../device/simulated/simulated-device';
import { MeetingKeys } from './keys';

beforeEach(() => {
  withWebStorage();
  useDevice(simulatedDevice());
});

/** As after a new start of the application. */
async function restarted() {
  const keys = new MeetingKeys();
  await keys.ready;
  return keys;
}
const kept = async () => JSON.parse((await device.vault!.read('MEETING_KEY_CACHE')) ?? 'null');
const first = { email: 'a@b.example', meetingKey: 'K1' };

test('the device remembers each key until the person signs out of that meeting', async () => {
  const keys = await restarted();
  keys.cacheDataFor('1', first.email, first.meetingKey);
  keys.cacheDataFor('2', 'c@d.example', 'K2');
  keys.clearCacheFor('2');
  // Signing out of a meeting leaves its id with null instead of removing the entry.
  await expect.poll(kept).toEqual({ 1: first, 2: null });
  const later = await restarted();
  // Every object inherits a `toString`, so this id shows that only a meeting's own entry counts as
  // a key.
  expect([later.getDataFor('1'), later.getDataFor('2'), later.getDataFor('toString')]).toEqual([
    first,
    null,
    null,
  ]);
});

test('keys that stood where everybody could read them move once', async () => {
  localStorage.setItem('MEETING_KEY_CACHE', JSON.stringify({ 1: first }));
  const keys = await restarted();
  expect(keys.getDataFor('1')).toEqual(first);
  // No polling here: `ready` waits for the vault to be written before the readable copy is
  // removed.
  expect([await kept(), localStorage.getItem('MEETING_KEY_CACHE')]).toEqual([{ 1: first }, null]);
});

test('nobody uses the keys of a person who has been idle, until they come back', async () => {
  const keys = await restarted();
  await keys.belongTo('IDA');
  keys.cacheDataFor('1', first.email, first.meetingKey);
  // The owner stays IDA while the person becomes '', so lookups and changes go to the guests' keys
  // and hers remain untouched underneath.
  await keys.belongTo('');
  expect(keys.getDataFor('1')).toBeNull();
  keys.cacheDataFor('1', 'c@d.example', 'K2');
  await expect.poll(() => device.vault!.read('MEETING_KEY_GUESTS')).toContain('K2');
  const later = await restarted();
  expect(later.paramsFor('1')).toEqual({ email: 'c@d.example', meetingKey: 'K2' });
  // The owner is back: her own keys count again and the guest's are emptied.
  await later.belongTo('IDA');
  expect(later.getDataFor('1')).toEqual(first);
  await later.belongTo('');
  expect(later.getDataFor('1')).toBeNull();
});

test('who signs in next keeps only keys of their own', async () => {
  const keys = await restarted();
  // A guest's.
  keys.cacheDataFor('1', 'c@d.example', 'K2');
  // These keys have no owner yet, which differs from an unknown one: they are forgotten before IDA
  // becomes the owner, not handed to her.
  await keys.belongTo('IDA');
  expect(keys.getDataFor('1')).toBeNull();
  keys.cacheDataFor('1', first.email, first.meetingKey);
  await expect.poll(() => device.vault!.read('MEETING_KEY_OWNER')).toBe('IDA');
  const later = await restarted();
  await later.belongTo('IDA');
  expect(later.getDataFor('1')).toEqual(first);
  // Another person than the owner makes both sets of keys go, in memory and in the vault.
  await later.belongTo('JON');
  expect(later.getDataFor('1')).toBeNull();
  await expect.poll(kept).toEqual({});
});
