/*
 * Pins the steps that `scaleOf` picks and the short form of the numbers beside them.
 */
import { expect, test } from 'vitest';
import { scaleOf, shortNumber } from './scale';

// 5 fits into five steps of 1; 5.1 would need six, so it moves on to steps of 2.
test.each([
  [0, [0, 1]],
  [0.3, [0, 0.1, 0.2, 0.3]],
  [5, [0, 1, 2, 3, 4, 5]],
  [5.1, [0, 2, 4, 6]],
  [241_000, [0, 50_000, 100_000, 150_000, 200_000, 250_000]],
  [1_284_500, [0, 500_000, 1_000_000, 1_500_000]],
])('the lines of a chart reach past %s in few even steps', (highest, lines) => {
  expect(scaleOf(highest)).toEqual(lines);
});

test.each([
  [0, '0'],
  [0.5, '0.5'],
  [999, '999'],
  [1000, '1K'],
  [1550, '1.6K'],
  [12_345, '12.3K'],
  [2_500_000, '2.5M'],
])('%s is written shortly beside a line', (value, text) => {
  expect(shortNumber(value)).toBe(text);
});
