/*
 * Mounts both sort components in a browser and compares their value with what people see, after
 * clicks as well as after calls from code. Where code has changed a value, settle comes before the
 * look at the page.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { record } from '../../data/record';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { SimpleSort, SortList } from '.';
import { sortField } from './sort-field';

const optionItems = [
  { text: 'Due Date', value: 'DUE_DATE' },
  { text: 'Status', value: 'STATUS_CD' },
];

test('a sort begins with its default and loses a field that is no longer offered', async () => {
  const sort = mount(SimpleSort, {
    optionItems,
    defaultOption: null,
    defaultValue: { property: 'STATUS_CD', direction: 'DESC' },
  });
  await expect.element(page.getByRole('combobox', { name: 'Field' })).toHaveValue('Status');
  // The toggle bears the direction that holds now, so a click on "Descending" turns it to
  // ascending.
  await userEvent.click(page.getByRole('button', { name: 'Descending' }));
  expect(sort.getValue()).toEqual({ property: 'STATUS_CD', direction: 'ASC' });
  sort.resetToDefault();
  settle();
  expect(sort.getDirToggle()!.getText()).toBe('Descending');
  // Just "Due Date" is left, so the chosen status goes while the direction stays.
  sort.setOptionItems(optionItems.slice(0, 1));
  expect(sort.getValue()).toEqual({ property: '', direction: 'DESC' });
});

test('whoever sorts a list by name reads it from A to Z', async () => {
  class Sort extends record('sort', { by: sortField({ NAME: 'Name' }) }) {}
  // The record is made without data, so the sort starts from the default of its field.
  const sort = mount(SimpleSort, { optionItems: [{ text: 'Name', value: 'NAME' }], value: new Sort().by });
  await userEvent.click(page.getByRole('combobox', { name: 'Field' }));
  await userEvent.click(page.getByRole('option', { name: 'Name' }));
  expect(sort.getValue()).toEqual({ property: 'NAME', direction: 'ASC' });
});

test('a required sort may not stay on "None"', () => {
  const sort = mount(SimpleSort, { optionItems, required: true, errorName: 'Sort' });
  settle();
  // "None" stands in the field as a text, yet it counts as missing under the errorName.
  expect([sort.getFieldInput()!.control.value, sort.validate().required]).toEqual(['None', ['Sort']]);
});

test('a list of fields keeps the direction when another field is tapped', async () => {
  const sort = mount(SortList, { fields: ['A', { text: 'Bin', value: 'B' }] });
  await userEvent.click(page.getByText('Descending'));
  await userEvent.click(page.getByText('Bin'));
  expect(sort.getValue()).toEqual({ property: 'B', direction: 'DESC' });
  // The cast gets a wrong direction past the type check; applySortDirection makes it "ASC".
  sort.setSortDirection('down' as never);
  expect(sort.getValue()).toEqual({ property: 'B', direction: 'ASC' });
  sort.setValue('A' as never);
  settle();
  // Without exact, "A" would also match longer names that contain this letter.
  await expect.element(page.getByRole('radio', { name: 'A', exact: true })).toBeChecked();
  sort.setValue(null as never);
  settle();
  await expect.element(page.getByRole('radio', { name: 'A', exact: true })).not.toBeChecked();
});
