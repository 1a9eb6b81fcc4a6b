import { expect, test } from 'vitest';
import { labelled } from './labelled';

test('a label stands only where its value is known', () => {
  expect(['Ann', '', null].map((name) => labelled('By', name))).toEqual(['By: Ann', '', '']);
});
