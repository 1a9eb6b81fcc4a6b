import { expect, test } from 'vitest';
import { tabs } from './tabs';

test('a tab that is closed while it changes the session holds up no other', async () => {
  const isChanging = () => localStorage.getItem('sessionChange') !== null;
  let answer = () => {};
  const changed = tabs.change(() => new Promise<void>((resolve) => (answer = resolve)));
  expect(isChanging()).toBe(true);
  dispatchEvent(new Event('pagehide'));
  expect(isChanging()).toBe(false);
  answer();
  await changed;
});
