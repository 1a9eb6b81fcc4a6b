/*
 * Folds a mounted container in a real browser and checks its measured height at rest, half-way and
 * after a turn, and when the end event comes.
 */
import { expect, test } from 'vitest';
import { mount } from '../testing/mount';
import { withMotion } from '../testing/with-motion';
import { CollapsibleContainer } from './index';

test('folds to its size and back, also when it is turned round on the way', async () => {
  withMotion();
  const tray = mount(CollapsibleContainer, { collapsed: true, collapsedSize: 10 });
  const ends: boolean[] = [];
  tray.on('collapse_transition_end', (_tray, isCollapsed) => ends.push(isCollapsed));
  tray.el.innerHTML = '<p style="height: 200px"></p>';
  const height = () => tray.el.getBoundingClientRect().height;
  expect(height()).toBe(10);
  tray.expand();
  // A busy machine could be late for it.
  tray.el.getAnimations()[0]!.currentTime = 100;
  const half = height();
  expect(half > 10 && half < 200).toBe(true);
  tray.collapse();
  expect(Math.abs(height() - half)).toBeLessThan(20);
  // The cancelled expansion tells no end, so only the collapse is reported.
  await expect.poll(() => ends).toEqual([true]);
  expect(height()).toBe(10);
  tray.setHidden(true);
  tray.expand();
  // Hidden, it has no movement to wait for: the event comes within expand() itself.
  expect(ends).toEqual([true, false]);
  tray.setHidden(false);
  expect(height()).toBe(200);
});
