/*
 * Drives a mounted FilteredSelect in a real browser against two customers. The first test takes a
 * local store through opening, choosing and clearing; the second lets a loader answer for a preset
 * value. Both check the field's state and what the page shows.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { record, text } from '../../data/record';
import type { LoadRequest } from '../../data/store';
import { mount } from '../../foundation/testing/mount';
import { FilteredSelect } from './filtered-select';

class Customer extends record('customer', { NO: text(), NAME: text() }) {}

/**
 * The first number begins the second, so a prefix search for 120 finds both rows.
 */
const customers = [
  { NO: '120', NAME: 'Larkfield Paper' },
  { NO: '1201', NAME: 'Ridgeport Mill' },
];

const box = page.getByRole('combobox');

test('focus opens the list; what was chosen takes the place of the field until it is cleared', async () => {
  const field = mount(FilteredSelect, {
    store: { model: Customer, data: customers },
    filterField: 'NAME',
    displayField: 'NAME',
    valueField: 'NO',
    deferTime: 10,
  });
  await userEvent.keyboard('{Tab}');
  expect(field.getExpanded()).toBe(true);
  await userEvent.keyboard('{Tab}');
  expect([field.getExpanded(), document.activeElement === field.control]).toEqual([false, false]);
  await userEvent.click(box);
  // Case is ignored and any part of the name may match, so MILL leaves only Ridgeport Mill.
  await userEvent.keyboard('MILL');
  await expect.element(page.getByRole('option')).toHaveTextContent('Ridgeport Mill');
  await userEvent.click(page.getByRole('option'));
  expect([field.getValue(), field.getExpanded()]).toEqual(['1201', false]);
  // The input is hidden, not removed; a role query skips hidden elements.
  await expect.element(box).not.toBeInTheDocument();
  expect(field.el.innerText).toContain('Ridgeport Mill');
  await userEvent.click(page.getByRole('button', { name: 'Clear' }));
  await expect.element(box).toHaveValue('');
  expect(field.getValue()).toBe(null);

  await userEvent.fill(box, 'lark');
  await userEvent.keyboard('{Enter}');
  // Choosing hides the focused input, so the keyboard moves to the Clear button, and clearing
  // gives it back.
  await expect.element(page.getByRole('button', { name: 'Clear' })).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.element(box).toHaveFocus();
});

test('a key that is not in the list is searched for at the server and shown', async () => {
  // Reversed, the answer to 120 begins with 1201, so taking simply the first row would fail the
  // test.
  const load = ({ params }: LoadRequest) =>
    Promise.resolve({
      success: true,
      rows: customers.toReversed().filter(({ NO }) => NO.startsWith(String(params.query))),
    });
  const field = mount(FilteredSelect, {
    store: { model: Customer, source: { load } },
    remote: true,
    minLength: 3,
    deferTime: 10,
    autoSelect: true,
    filterField: 'query',
    displayField: 'NAME',
    valueField: 'NO',
    value: '120',
  });
  await expect.element(page.getByText('Larkfield Paper')).toBeVisible();
  expect(field.getSelection()!.get('NO')).toBe('120');
});
