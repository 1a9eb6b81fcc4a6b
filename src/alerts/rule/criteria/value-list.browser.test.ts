/*
 * Types several values into the input that valueInput gives for ONE_OF and checks the one text
 * that the rule holds afterwards.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { any, record } from '../../../data/record';
import { bound } from '../../../foundation/component';
import { mount } from '../../../foundation/testing/mount';
import { ONE_OF } from '../criterion';
import type { Criterion } from '../rule';
import { valueInput } from './value-list';

/**
 * Stands in for the rule, so each typed character goes through a record and back into the list.
 */
class Held extends record('held criterion', { VALUE: any<Criterion['VALUE']>() }) {}

test.each([
  ['NUMBER', ['125', '48']],
  // Whoever types several at once has two in the rule, too.
  // Phones write a blank behind a word that they suggest.
  ['TEXT', ['P1,P2', 'Plant 3 ']],
])('values of the type %s in a list are typed to their end', async (TYPE, typed) => {
  const held = new Held({});
  const value = bound(
    () => held.VALUE,
    (changed: Criterion['VALUE']) => (held.VALUE = changed),
  );
  const { kind, given } = valueInput({ ID: 2, NAME: 'Amount', TYPE, OPERATOR: ONE_OF }, value)!;
  mount(kind as never, given);
  for (const text of typed) {
    await userEvent.click(page.getByRole('button', { name: 'Add Amount' }));
    // Nothing clicks into the new input, so it must have taken the focus itself.
    await userEvent.keyboard(text);
  }
  // For the texts this is "P1,P2,Plant 3", without the last blank.
  await expect.poll(() => held.VALUE).toBe(typed.join(',').trim());
});
