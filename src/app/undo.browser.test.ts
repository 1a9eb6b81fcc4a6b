/*
 * Plays typing, a click on a button and Ctrl+Z against the listeners of `undo`, which share one
 * flag: a click on a button sets it, and input clears it.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { Text } from '../components/fields';
import { Button } from '../foundation/controls';
import { hearing } from '../foundation/testing/hearing';
import { mount } from '../foundation/testing/mount';

await hearing(() => import('./undo'));

test('what a button did isn’t undone by taking back what was typed before', async () => {
  const [field, button] = [mount(Text), mount(Button, { text: 'REMOVE ITEM' })];
  const undo = () => userEvent.keyboard('{Control>}z{/Control}');
  const type = async (text: string) => {
    await userEvent.click(field.control);
    // Selecting all first makes the new text replace the old one: '36', not '1236'.
    await userEvent.keyboard(`{Control>}a{/Control}${text}{Enter}`);
  };
  await type('12');
  await type('36');
  await userEvent.click(button.el);
  await undo();
  expect(field.getValue()).toBe('36');
  // Who has only typed may have left the field.
  await type('48');
  // Typing '48' has cleared the flag, so the browser's own undo goes ahead.
  await undo();
  expect(field.getValue()).not.toBe('48');
});
