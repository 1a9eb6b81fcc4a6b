import { expect, test } from 'vitest';
import { toProperCase } from './text';

test.each([
  ['SMITH AND SONS LLC', 'Smith and Sons LLC'],
  ['A BOLT OF ab12', 'A Bolt of AB12'],
  ["O'BRIEN'S TOOLS ", "O'brien's Tools"],
  ['', ''],
])('%s in proper case', (given, expected) => {
  expect(toProperCase(given)).toBe(expected);
});
