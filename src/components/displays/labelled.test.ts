import { expect, test } from 'vitest';
import { cityLine } from './contact';
import { labelled } from './labelled';

test('the server may write nothing in place of a city', () => {
  expect([cityLine(null, 'TX', '76701'), cityLine('Waco', null), cityLine(null)]).toEqual([
    ', TX 76701',
    'Waco,',
    '',
  ]);
});

test('a label stands only where its value is known', () => {
  expect(['Ann', '', null].map((name) => labelled('By', name))).toEqual(['By: Ann', '', '']);
});
