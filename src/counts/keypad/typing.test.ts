/*
 * Types the keys of each row one after another with press, beginning from the text given or from
 * nothing, and compares both the text that results and the number that valueOf reads from it.
 */
import { expect, test } from 'vitest';
import { beltLimits } from '../records/item-checks';
import { press, valueOf } from './typing';

const width = { most: beltLimits.ACTUAL_ITEM_WIDTH, decimals: 2 };
const length = { most: beltLimits.ACTUAL_ITEM_LENGTH, decimals: 2 };

test.each<[keys: string, text: string, value: number | null, from?: string, limits?: object]>([
  ['1 2 + 6', '12+6', 18],
  ['1 2 + 1 2 + 6 =', '30', 30],
  ['+', '+', null],
  ['+ 5', '+5', 5],
  ['7 + +', '7+', 7],
  ['1 2 + . 5', '12+.5', 12.5],
  ['7 + delete', '7', 7],
  // Of a keyboard: neither 425 nor 126.
  ['4 * 2 5', '4*25', null],
  ["1 2 '", "12'", 12],
  ["1 2 ' 6", "12'6", null],
  ['delete', '', null],
  ['5', '2.55', 2.55, '2.5'],
  ['4', '4', 4, '0'],
  ['1 4 5', '144', 144, '', width],
  ['. 5', '144', 144, '144', width],
  ['1 . 2 5 9', '1.25', 1.25, '', width],
  ['1 . 2 5 + 3 . 5', '1.25+3.5', 4.75, '', width],
  ['2 0 0 0 1', '2000', 2000, '', length],
  ['1 . 2 .', '1.2.', null, '', length],
  ['9 9 9 9 9 9 9 9 9 9 9 9 9 9 9 9 9 9 9 9 9 9 =', '10000000000000000000000', 1e22],
])('%s is %s', (keys, text, value, from = '', limits = {}) => {
  // Splitting at spaces keeps "delete" one key. Under the width limits "1 4 5" goes from "1" to
  // "14"; then 145 would be more than 144, so the text becomes "144".
  const typed = keys.split(' ').reduce((before, key) => press(before, key, limits), from);
  expect([typed, valueOf(typed)]).toEqual([text, value]);
});
