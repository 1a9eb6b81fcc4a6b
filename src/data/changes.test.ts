import { expect, test } from 'vitest';
import type { Operation } from './request/operation';

const modules = import.meta.glob('../**/operations.ts', { eager: true });

/** Those that a module exports by themselves, in tables or as methods of a service. */
function operationsIn(value: unknown): readonly Operation[] {
  if (!value || !['object', 'function'].includes(typeof value)) return [];
  if ('operation' in (value as object)) return operationsIn((value as { operation: unknown }).operation);
  if ('shows' in (value as object) || 'changes' in (value as object)) return [value as Operation];
  return typeof value === 'object' ? Object.values(value).flatMap(operationsIn) : [];
}

test('whatever people change is shown somewhere, and what is shown as changing is changed by something', () => {
  const operations = operationsIn(modules);
  const subjects = (which: 'shows' | 'changes') => new Set(operations.flatMap((each) => each[which] ?? []));
  // These are told by who changes them, once this device knows the answer.
  const changed = new Set([...subjects('changes'), 'counts', 'plants']);
  expect([...changed].toSorted()).toEqual([...subjects('shows')].toSorted());
});
