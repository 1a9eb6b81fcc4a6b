import { beforeEach, expect, test } from 'vitest';
import { tabs } from './tabs';

const isChanging = () => localStorage.getItem('sessionChange') !== null;

beforeEach(() => void dispatchEvent(new Event('pageshow')));

test('the other tabs wait until they can read what has become of the session', async () => {
  await tabs.change(async () => {});
  expect(isChanging()).toBe(true);
  await expect.poll(isChanging).toBe(false);
});

test('a tab that is closed while it changes the session holds up no other', async () => {
  let answer = () => {};
  const changed = tabs.change(() => new Promise<void>((resolve) => (answer = resolve)));
  // The last picture has come.
  dispatchEvent(new Event('pageshow'));
  expect(isChanging()).toBe(true);
  dispatchEvent(new Event('pagehide'));
  expect(isChanging()).toBe(false);
  answer();
  await changed;
  // Its requests fail as it closes, and what follows them is no change that anybody ends.
  void tabs.change(async () => {});
  expect(isChanging()).toBe(false);
});
