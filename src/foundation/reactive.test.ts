/*
 * Checks that a change passes through two bindings, where the outer one reads what the inner one
 * delivers.
 */
import { expect, test } from 'vitest';
import { Reads, watch } from './reactive';

/** A value whose binding is delivered when somebody reads it, as settings do. */
function setting(get: () => string) {
  const reads = new Reads();
  let value = '';
  const binding = watch(get, (next) => {
    value = next;
    reads.changed('value');
  });
  return {
    binding,
    read() {
      reads.read('value');
      if (binding.isDue) binding.settle();
      return value;
    },
  };
}

test('a binding that is read while another is worked out brings its new value', async () => {
  const source = new Reads();
  let title = 'List';
  // title is a plain variable, so only source.read makes the binding follow it.
  const inner = setting(() => (source.read('title'), title));
  const outer = setting(() => inner.read());
  title = 'Detail';
  source.changed('title');
  // The pending settle was queued first: its first round delivers inner, which makes outer due for
  // the second.
  await Promise.resolve();
  expect([inner.read(), outer.read()]).toEqual(['Detail', 'Detail']);
  inner.binding.end();
  outer.binding.end();
});
