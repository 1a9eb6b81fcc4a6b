import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { any, record } from '../../../data/record';
import { bound } from '../../../foundation/component';
import { mount } from '../../../foundation/testing/mount';
import { ONE_OF } from '../criterion';
import type { Criterion } from '../rule';
import { valueInput } from './value-list';

class Held extends record('held criterion', { VALUE: any<Criterion['VALUE']>() }) {}

test('numbers of a list are typed to their end', async () => {
  const held = new Held({});
  const value = bound(
    () => held.VALUE,
    (changed: Criterion['VALUE']) => (held.VALUE = changed),
  );
  const { kind, given } = valueInput({ ID: 2, NAME: 'Amount', TYPE: 'NUMBER', OPERATOR: ONE_OF }, value)!;
  mount(kind as never, given);
  for (const number of ['125', '48']) {
    await userEvent.click(page.getByRole('button', { name: 'Add Amount' }));
    await userEvent.keyboard(number);
  }
  await expect.poll(() => held.VALUE).toBe('125,48');
});
