/*
 * Runs values through formatNumber row by row, then checks money and sums on their own. Rounding
 * goes by the decimal digits of a number and not by its binary value, so 1.005 gives 1.01.
 */
import { expect, test } from 'vitest';
import { formatMoney, formatNumber, type NumberFormat, sumOf } from './number';

const grouped: NumberFormat = { separators: true, decimals: 2 };

// 1960000 splits into 1 and 960000; at one decimal, 1.9 is raised to 2.0, and shorten drops a
// fraction of zeros, which leaves 2M. -0.04 loses its minus because only zeros remain.
test.each<[unknown, NumberFormat, string]>([
  [1234.5, {}, '1234.5'],
  [1234.5, { separators: true }, '1,234.5'],
  [1234567.5, grouped, '1,234,567.50'],
  [-1234.567, grouped, '-1,234.57'],
  [-1234.567, { ...grouped, useParenthesis: true }, '(1,234.57)'],
  [-2.5, { decimals: 0 }, '-3'],
  [-0.04, { decimals: 1 }, '0.0'],
  // 1.005 and 8.345 lie below the half in binary.
  [1.005, { decimals: 2 }, '1.01'],
  [8.345, { decimals: 2 }, '8.35'],
  [0.996, { decimals: 2 }, '1.00'],
  [0.996, { decimals: 2, round: false }, '0.99'],
  // 7.049999999999999 in binary.
  [(12.5 - 10.15) * 3, { decimals: 2, round: false }, '7.05'],
  [999.996, grouped, '1,000.00'],
  ['$1,234.50', {}, '1234.5'],
  ['$ (1,234.50)', {}, '-1234.5'],
  ['10 20', {}, '0'],
  ['none', {}, '0'],
  [null, { decimals: 2 }, '0.00'],
  [1e21, { separators: true }, '1,000,000,000,000,000,000,000'],
  [0.00000012, { decimals: 8 }, '0.00000012'],
  [999, { shorten: true }, '999'],
  [12345, { shorten: true }, '12K'],
  [1234567, { shorten: true, decimals: 1 }, '1.2M'],
  [1250000, { shorten: true, decimals: 1 }, '1.3M'],
  [1960000, { shorten: true, decimals: 1 }, '2M'],
  // There is no letter for it.
  [2e15, { shorten: true, separators: true }, '2,000,000,000,000,000'],
  [1234.5, { separators: true, separatorChar: '.', decimalChar: ',' }, '1.234,5'],
])('%s with %j reads %s', (value, format, text) => {
  expect(formatNumber(value, format)).toBe(text);
});

test('money has its cents cut', () => {
  // The $ is put before the finished text, so a minus comes after it.
  expect([1234.5, 1.999, -5, undefined, 0.03].map((each) => formatMoney(each))).toEqual([
    '$1,234.50',
    '$1.99',
    '$-5.00',
    '$0.00',
    '$0.03',
  ]);
});

test('many cents add up to whole ones', () => {
  // Since cents are cut, a sum that is a hair under 6 would read $5.99 if its binary remainder
  // stayed; null adds nothing.
  expect(formatMoney(sumOf([...Array(60).fill(0.1), null]))).toBe('$6.00');
  // Goods and a credit.
  expect(formatMoney(sumOf([945.51, -919.44]))).toBe('$26.07');
});
