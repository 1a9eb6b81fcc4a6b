/*
 * Checks how the getter change merges a committed and a staged action into one.
 */
import { expect, test } from 'vitest';
import { ModifiedRecord } from './change';

test.each([
  ['update', 'delete', 'delete'],
  ['create', 'update', 'create'],
  ['create', 'delete', 'delete'],
  ['delete', 'update', 'delete'],
  ['update', '', 'update'],
  ['', 'create', 'create'],
])('what an older application left, "%s" and then "%s", waits as "%s"', (committed, staged, action) => {
  // Create then update stays create, because the server has yet to hear of the record.
  const line = new ModifiedRecord({ COMMITTED_ACTION: committed, STAGED_ACTION: staged });
  expect(line.change.action).toBe(action);
});
