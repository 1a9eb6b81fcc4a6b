import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { AlertList } from './alert-list';

test('alerts that were chosen before the list is filtered stay unread', async () => {
  const rows = ['Late', 'Large'].map((NAME, ID) => ({ ID, NAME }));
  const { sent } = fakeServer(({ fields: { NAME } }) => ({
    rows: rows.filter((row) => !NAME || row.NAME === NAME),
  }));
  fakeSession();
  const list = mount(AlertList, { height: 600, tqLoc: 'TX1' });
  await expect.element(page.getByText('Late')).toBeVisible();
  list.setEditMode(true);
  await userEvent.click(page.getByRole('button', { name: 'Select All' }));
  list.getStore()!.setFilterModel({ NAME: 'Large' });
  await expect.poll(() => list.getStore()!.rows.map(({ NAME }) => NAME)).toEqual(['Large']);
  await userEvent.click(page.getByRole('checkbox', { name: 'Large' }));
  await userEvent.click(page.getByRole('button', { name: 'Mark as Read' }));
  await expect.poll(() => sent.find(({ fields }) => fields.NEW_STATUS)?.fields).toMatchObject({ IDS: '1' });
});
