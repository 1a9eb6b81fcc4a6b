/*
 * Checks how Organisation looks up ids in a small tree with a duplicate and a blank one.
 */
import { expect, test } from 'vitest';
import { Organisation } from './organisation';

test('a location is found however its id is written, the first of several', () => {
  const organisation = new Organisation([
    { id: 'EXEC', items: [{ id: 'GA03', SHORT_NAME: 'FIRST' }, { id: '' }] },
    { id: 'GA03', SHORT_NAME: 'SECOND' },
  ]);
  expect(organisation.find(' ga03 ')?.name).toBe('First');
  // The tree does hold a node with a blank id, yet a blank never finds it.
  expect([organisation.find(''), organisation.find(' '), organisation.find(null)]).toEqual([
    null,
    null,
    null,
  ]);
  expect(organisation.find('GA04')).toBeNull();
});
