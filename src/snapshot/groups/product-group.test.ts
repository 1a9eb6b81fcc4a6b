/*
 * Pins down `changeOf` for a year before that was zero, positive or negative.
 */
import { expect, test } from 'vitest';
import { changeOf } from './product-group';

test.each([
  [500, 0, 100],
  [-20, 0, -100],
  [0, 0, 0],
  [150, 200, -25],
  [50, -100, -150],
])('%d after %d is a change of %d %%', (now, before, change) => {
  expect(changeOf(now, before)).toBe(change);
});
