/*
 * Runs the e-mail list in a browser and compares what people see in its boxes with the value of
 * the widget. Buttons are found by name and place, the first one unless `at` says otherwise.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { EmailWidget } from '.';

const boxes = page.getByRole('textbox');
const tap = (name: string, at = 0) => userEvent.click(page.getByRole('button', { name }).nth(at));

test('recipients come from a text, and are added, changed and removed', async () => {
  const widget = mount(EmailWidget, { value: 'ida@mill.example; jon@mill.example' as never });
  await expect.element(boxes.nth(1)).toHaveValue('jon@mill.example');
  await tap('Remove');
  await expect.poll(() => widget.getValue()).toEqual([{ EMAIL: 'jon@mill.example' }]);
  await tap('Add Email Address');
  // Typed without a click, as the added input has the focus.
  await userEvent.keyboard('eva@mill.example');
  await expect.poll(() => widget.getValue()).toHaveLength(2);
  await tap('Remove');
  await tap('Remove');
  // With both rows gone, `inputWhenEmpty` puts an empty box back, which the value leaves out as
  // blank.
  await expect.element(boxes).toHaveValue('');
  expect(widget.getValue()).toEqual([]);
});

test('says how many are wrong, or that there is none', () => {
  const widget = mount(EmailWidget, { required: true });
  settle();
  expect(widget.validate()).toEqual({
    valid: false,
    required: ['At least one email is required.'],
    errors: [],
  });
  // `ida` has no @ and `jon@` nothing behind it, so two of the three are counted.
  widget.setValue(['ida', 'jon@', 'eva@mill.example']);
  expect(widget.validate().errors).toEqual(['2 emails are invalid.']);
});

test('a list that is only read takes no change', async () => {
  const widget = mount(EmailWidget, { value: ['ida@mill.example'] as never, readOnly: true });
  settle();
  await expect.element(boxes).toHaveAttribute('readonly');
  expect(page.getByRole('button').elements()).toHaveLength(0);
  widget.setReadOnly(false);
  await tap('Remove');
  await expect.poll(() => widget.getValue()).toEqual([]);
});
