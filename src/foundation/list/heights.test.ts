/*
 * Compares the sums that Heights keeps with heights added up one by one, for lists from empty to a
 * thousand rows.
 */
import { expect, test } from 'vitest';
import { Heights } from './heights';

test('tops and places agree with a plain sum, after any measuring', () => {
  const heights = new Heights(50);
  for (const count of [0, 1, 7, 64, 1000]) {
    heights.reset(count);
    // A reset may change the guess to an average of earlier heights, so the starting values are
    // asked for.
    const plain = Array.from({ length: count }, (_, index) => heights.get(index));
    for (let round = 0; round < count; round += 3) {
      // Jumps about, so that rows are measured out of order.
      const index = (round * 7919) % count;
      plain[index] = 40 + ((index * 31) % 120);
      heights.measure(index, plain[index]!);
    }
    let top = 0;
    for (let index = 0; index < count; index++) {
      expect(heights.top(index)).toBe(top);
      expect(heights.at(top)).toBe(index);
      expect(heights.at(top + plain[index]! - 1)).toBe(index);
      top += plain[index]!;
    }
    expect(heights.total).toBe(top);
    // Far below the end stands the last row; an empty list answers -1.
    expect(heights.at(top + 1000)).toBe(count - 1);
  }
});
