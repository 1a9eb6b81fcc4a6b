/*
 * Presses Tab in a field with help and looks whether the focus lands on that help.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { Text } from '../components/fields';
import { hearing } from '../foundation/testing/hearing';
import { mount } from '../foundation/testing/mount';

// Importing the module is what adds its keydown listener, so it has to come before the first Tab.
await hearing(() => import('./past-help'));

test('Tab leads past the help of what is filled in, unless it says what is wrong', async () => {
  const field = mount(Text, { help: () => {}, validators: [(value) => value === 'Abcdef12' || 'Too weak'] });
  const isHelped = async () => {
    await userEvent.keyboard('{Tab}');
    return document.activeElement!.matches('.help');
  };
  field.focus();
  expect(await isHelped()).toBe(true);
  await userEvent.fill(field.control, 'abc');
  // 'abc' breaks the rule, so the help stays within reach of Tab although the field is filled in.
  field.validate();
  expect(await isHelped()).toBe(true);
  await userEvent.fill(field.control, 'Abcdef12');
  expect(await isHelped()).toBe(false);
  // As for a number that names no product: its quantity comes next.
  field.focus();
  field.mark(true);
  expect(await isHelped()).toBe(false);
});
