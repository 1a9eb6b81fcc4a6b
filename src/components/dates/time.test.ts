/*
 * Checks the rounding of steps and that a time survives being split into slots and joined again,
 * on both clocks.
 */
import { expect, test } from 'vitest';
import { slotsOf, stepOf, timeOf } from './time';

test('steps are those of the sheet', () => {
  expect([0, -5, NaN, 7, 25, 45, 90].map(stepOf)).toEqual([1, 1, 1, 5, 20, 30, 60]);
});

test.each([
  ['00:30', 12, 30, 'AM'],
  ['12:10', 12, 10, 'PM'],
  ['13:05', 1, 5, 'PM'],
  ['11:59', 11, 59, 'AM'],
] as const)('%s shows as %i, %i, %s and comes back', (text, hours, minutes, ampm) => {
  const time = new Date(`2026-05-01T${text}`);
  const slots = slotsOf(time, 1, true);
  expect(slots).toEqual({ hours, minutes, ampm });
  // The time also serves as "now", so that the day matches too.
  expect(timeOf(slots, time)).toEqual(time);
  expect(timeOf(slotsOf(time, 1, false), time)).toEqual(time);
});
