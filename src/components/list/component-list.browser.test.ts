/*
 * Runs the list in a real browser with a form of one required field, and drives it by mouse and
 * keyboard as people would. What they did is then read from three sides: the fields on the page,
 * the rows of the store, and the element that has the focus. Drawing follows the store with a
 * delay, so checks of the page after a change are polled, while those of the store's rows are
 * mostly made at once.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { define, element } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { record, text } from '../../data/record';
import { Store, type Source } from '../../data/store';
import { inputsOf, Text } from '../fields';
import { ComponentList, ListItem } from './component-list';

const Contact = record('test_contact', { name: text() });
const contact = inputsOf(Contact);

class ContactForm extends define(contact.Form, {
  type: 'test_contact_form',
  eConfig: { txtName: contact(Text, 'name', { label: 'Name', required: true }) },
}) {}
class ContactItem extends define(ListItem, {
  type: 'test_contact_item',
  eConfig: { form: element(ContactForm) },
}) {}

test('each record is edited in a form of its own; removed ones are erased with the next save', async () => {
  const erased: string[] = [];
  const source: Source = {
    load: async () => ({ success: true, rows: ['Ann', 'Bo', 'Cy'].map((name) => ({ name })) }),
    // Keeps the names of the records that a save is told to erase, to be compared at the end.
    save: async ({ removed }) => {
      erased.push(...removed.map((each) => each.get('name')));
      return { success: true };
    },
  };
  const store = new Store({ model: Contact, source });
  const list = mount(ComponentList, { store, item: element(ContactItem) });
  await store.load();
  const names = page.getByRole('textbox', { name: 'Name' });
  await expect
    .poll(() => names.all().map((each) => (each.element() as HTMLInputElement).value))
    .toEqual(['Ann', 'Bo', 'Cy']);
  // The field of Cy, held as an element to see later whether it outlives the removal of Bo.
  const last = names.nth(2).element();
  await userEvent.click(page.getByRole('button', { name: 'Remove' }).nth(1));
  await expect.poll(() => list.listItems.map((each) => each.getIndex())).toEqual([0, 1]);
  // Cy has moved from place 2 to 1 with the very same element: its form was kept, not made anew.
  expect(names.nth(1).element()).toBe(last);
  await userEvent.click(page.getByRole('button', { name: 'Add' }));
  await expect.poll(() => names.all().length).toBe(3);
  // The new record has no name yet, and the name is required.
  expect(list.validate().valid).toBe(false);
  // Whoever goes on typing means the new one.
  await userEvent.keyboard('Di');
  await userEvent.tab();
  expect(list.validate().valid).toBe(true);
  expect(store.rows.map(({ name }) => name)).toEqual(['Ann', 'Cy', 'Di']);
  await store.sync();
  expect(erased).toEqual(['Bo']);

  list.setReadOnly(true);
  // Neither "Add" nor any "Remove" is left once the list is read-only.
  await expect.poll(() => page.getByRole('button').all().length).toBe(0);
  await expect.element(names.first()).toHaveAttribute('readonly');
});

test('the keyboard leads from one record to the next, and back over the button that removes it', async () => {
  const store = new Store({ model: Contact, data: [{ name: 'Ann' }, { name: 'Bo' }] });
  mount(ComponentList, { store, item: element(ContactItem) });
  const names = page.getByRole('textbox', { name: 'Name' });
  await userEvent.click(names.first());
  await userEvent.tab();
  // Forward, Tab passes over the "Remove" button of Ann; only the way back stops there.
  expect(document.activeElement).toBe(names.nth(1).element());
  await userEvent.tab({ shift: true });
  expect(document.activeElement?.ariaLabel).toBe('Remove');
  // Whoever types there has come back to correct the record.
  await userEvent.keyboard('Ann Lee{Tab}{Shift>}{Tab}{/Shift}');
  expect(store.rows.map(({ name }) => name)).toEqual(['Ann Lee', 'Bo']);
  // A space isn't taken as text on the button but presses it, so the record of Ann Lee goes.
  await userEvent.keyboard(' ');
  await expect.poll(() => store.rows.map(({ name }) => name)).toEqual(['Bo']);
});

test('a double tap adds one record, to which belongs what is typed', async () => {
  const store = new Store({ model: Contact });
  mount(ComponentList, { store, item: element(ContactItem), btnAdd: { docked: 'top' } });
  await userEvent.dblClick(page.getByRole('button', { name: 'Add' }));
  await userEvent.keyboard('Di');
  // A second record would stand here as another entry, and the typed name might be in the wrong
  // one.
  expect(store.rows.map(({ name }) => name)).toEqual(['Di']);
});
