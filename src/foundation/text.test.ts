/*
 * Pins how texts are rewritten: proper case, joining, names in code, phone numbers, mail addresses
 * and percent encoding.
 */
import { expect, test } from 'vitest';
import { formatPhoneNumber } from './phone-number';
import {
  camelToDash,
  camelToSpace,
  capitalize,
  dashed,
  dashToCamel,
  encodeUri,
  encodeUriComponent,
  isMailAddress,
  snakeToCamel,
  snakeToSpace,
  toProperCase,
  toUpper,
} from './text';

// A location has two letters and two digits, perhaps with six or eight more, and stays in
// capitals; GA001 has three digits and becomes Ga001. "A" is a small word, but the first letter of
// the whole text is raised at the end.
test.each([
  ['SMITH AND SONS LLC', 'Smith and Sons LLC'],
  [' A BOLT OF ab12', 'A Bolt of AB12'],
  ['GA00123456 GA0012345678 GA001', 'GA00123456 GA0012345678 Ga001'],
  ["O'BRIEN'S TOOLS ", "O'brien's Tools"],
  ['JOE’S TOOLS', 'Joe’s Tools'],
  ['JOSÉ NÚÑEZ', 'José Núñez'],
  ['', ''],
])('%s in proper case', (given, expected) => {
  expect(toProperCase(given)).toBe(expected);
});

// A blank counts as true, so it is trimmed before the filter drops it.
test.each([
  [['4004', 'Bearings'], '4004 - Bearings'],
  [['', 'TX1310320000'], 'TX1310320000'],
  [[4004, null, undefined, false, ' '], '4004'],
  [[], ''],
])('%j stand in one text without what is missing', (given, expected) => {
  expect(dashed(...(given as string[]))).toBe(expected);
});

// Only a to z are raised behind a sign, so the dash before 4 stays; null passes through unchanged.
test('names change their writing', () => {
  expect([
    dashToCamel('cart-item-4-x'),
    snakeToCamel('om_page_cart'),
    camelToDash('cartItemList'),
    camelToSpace('cartItemList'),
    snakeToSpace('om_page'),
    capitalize("o'Neill"),
    toUpper(null),
  ]).toEqual(['cartItem-4X', 'omPageCart', 'cart-item-list', 'cart item list', 'om page', "O'Neill", null]);
});

// Digits beyond the seven marks are cut, and the 1 of +1 is not counted.
test('a phone number fills the marks of its pattern', () => {
  const numbers = ['5550140031', '1-2-3', '', null, '(555) 014-0031 99', '+1 555 014 0031'];
  expect(numbers.map((each) => formatPhoneNumber(each, '### ####'))).toEqual([
    '555 0140',
    '123 ',
    '',
    '',
    '555 0140',
    '555 0140',
  ]);
});

test('a mail address comes without what stands around it in a list', () => {
  const texts = [
    "o'neill+tq@söhne.example",
    'ida@mill.example,',
    '<ida@mill.example>',
    'a@b.example;c@d.example',
  ];
  expect(texts.map(isMailAddress)).toEqual([true, false, false, false]);
});

// The built-in encoders leave parentheses alone; "(" has the code 40, which is 28 in hexadecimal.
test('addresses have no parentheses', () => {
  expect(encodeUri('a/b (1).pdf')).toBe('a/b%20%281%29.pdf');
  expect(encodeUriComponent('GP% (1).a/b')).toBe('GP%25%20%281%29%2Ea%2Fb');
});
