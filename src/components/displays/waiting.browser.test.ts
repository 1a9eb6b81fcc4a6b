/*
 * Checks when `Waiting` calls `load` and which of its answers it heeds. The tests hold or script
 * those answers by hand, so that their order is certain.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { mount } from '../../foundation/testing/mount';
import { Waiting } from './waiting';

test('what didn’t come is asked for again, and of two answers the one that is wanted counts', async () => {
  const answers: ((hasCome: boolean) => void)[] = [];
  const load = () => new Promise<boolean>((answer) => answers.push(answer));
  const waiting = mount(Waiting, { what: 'The report', load });
  await expect.element(page.getByText('Loading...')).toBeVisible();
  answers[0]!(false);
  await expect.element(page.getByText('The report couldn’t be loaded.')).toBeVisible();
  await userEvent.click(page.getByRole('button', { name: 'Retry' }));
  await expect.element(page.getByText('Loading...')).toBeVisible();

  // A new function counts as a new wish and asks a third time. `answers[1]` then belongs to a
  // `load` that is no longer set, so its false must change nothing.
  waiting.setLoad(() => load());
  answers[2]!(true);
  answers[1]!(false);
  await new Promise((done) => setTimeout(done));
  expect(waiting.getHasFailed()).toBe(false);
});

test('what didn’t come without a connection is asked for again once there is one', async () => {
  const device = simulatedDevice({ network: 'offline' });
  useDevice(device);
  const asked: boolean[] = [];
  // `push` returns the new length, so the first two calls answer false and the third true.
  const load = async (isWanted: boolean) => asked.push(isWanted) > 2;
  const waiting = mount(Waiting, { what: 'The report', load });
  await userEvent.click(page.getByRole('button', { name: 'Retry' }));
  await expect.element(page.getByText('The report couldn’t be loaded.')).toBeVisible();
  device.hand.answer({ network: 'online' });
  // In turn: asked on mounting, by the tap on Retry, and by itself once online.
  await expect.poll(() => asked).toEqual([false, true, false]);
  await expect.poll(() => waiting.getHasFailed()).toBe(false);
});
