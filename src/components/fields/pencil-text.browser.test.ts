/*
 * Checks in a real browser when a PencilText can be written in and when it reports a change. The
 * first test ends editing by the pencil and by Enter, the second interrupts it by a modal dialog
 * and by a change of window.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { mount } from '../../foundation/testing/mount';
import { PencilText } from '.';

test('a text is read until its pencil is tapped, and told once when it has changed', async () => {
  const edited: string[] = [];
  const field = mount(PencilText, { placeholder: 'Comment', value: 'Gate 4' });
  field.on('edited', (_field, text) => edited.push(text));
  const [box, pencil] = [page.getByRole('textbox'), page.getByRole('button', { name: 'Edit' })];
  const isRead = () => field.control.readOnly;

  await userEvent.click(pencil);
  expect([isRead(), document.activeElement]).toEqual([false, field.control]);
  await userEvent.click(pencil);
  // The text is still the one that editing began with, so nothing is fired.
  expect([isRead(), edited]).toEqual([true, []]);

  await userEvent.click(pencil);
  await userEvent.fill(box, 'Gate 5');
  await userEvent.keyboard('{Enter}');
  expect([isRead(), edited]).toEqual([true, ['Gate 5']]);
});

test('whoever is interrupted writes on', async () => {
  const field = mount(PencilText, { placeholder: 'Comment', value: 'Gate' });
  const message = document.body.appendChild(document.createElement('dialog'));
  await userEvent.click(page.getByRole('button', { name: 'Edit' }));
  await userEvent.keyboard(' 5');
  // The dialog takes the focus while it is modal, which the field counts as an interruption;
  // closing it gives the focus back, and editing resumes.
  message.showModal();
  expect(field.control.readOnly).toBe(true);
  message.close();
  message.remove();
  await userEvent.keyboard('1');
  // Another window: the field stays the page's active one.
  for (const each of ['blur', 'focus']) field.control.dispatchEvent(new FocusEvent(each));
  await userEvent.keyboard('2');
  expect(field.getValue()).toBe('Gate 512');
  // With no dialog open and the focus really gone, this ends the editing for good.
  field.blur();
  field.focus();
  expect(field.control.readOnly).toBe(true);
});
