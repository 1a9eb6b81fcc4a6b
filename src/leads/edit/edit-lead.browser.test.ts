/*
 * Runs the edit form of a lead in a browser against a fake server whose answers get lost. One test
 * saves twice, to see that the second save undoes what the first one left on the server; the other
 * sees that names stored with the lead stand in for code lists that can't be loaded.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Lead } from '../records/lead';
import { EditLead } from './edit-lead';

test('an interest that is taken out again after a lost answer stays out', async () => {
  fakeSession();
  const notices = recordedNotices();
  let MANUFACTURERS: object[] = [];
  let isLost = true;
  fakeServer(({ name, fields }) => {
    if (name === 'LeadsManagement.LeadDetail') return { LEAD_ID: '7', MANUFACTURERS };
    if (name !== 'LeadsManagement.UpdateLead') return { success: true, rows: [] };
    // The change is kept before the answer is lost, so server and form disagree after the first
    // save.
    MANUFACTURERS = JSON.parse(fields.MANUFACTURERS!);
    return isLost ? new Error('lost') : { success: true };
  });
  const edit = mount(EditLead, { lead: Lead.read({ LEAD_ID: '7', MANUFACTURERS }), height: 900 });
  const save = async (interests: object[], told: string) => {
    edit.getForm()!.getValue().set({ MANUFACTURERS: interests });
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => notices.shown.at(-1)).toContain(told);
  };
  await save([{ key: '10013', name: 'Halvorn' }], 'No Answer');
  expect(MANUFACTURERS).toHaveLength(1);
  isLost = false;
  // The form began with no interests, so an empty list equals what it was opened with. It must be
  // sent all the same, or the server would keep the one from the first save.
  await save([], 'successfully updated');
  expect(MANUFACTURERS).toEqual([]);
});

test('a lead keeps the names of its industry and expenses in view while their lists are missing', async () => {
  fakeSession();
  fakeServer(() => new Error('lost'));
  const codes = { INDUSTRY_CD: 'FB', PROJECT_EXPENSE_CD: 'M' };
  const names = { INDUSTRY_DESC: 'Food & Beverage', PROJECT_EXPENSE_DESC: 'Maintenance' };
  mount(EditLead, { lead: Lead.read({ LEAD_ID: '7', ...codes, ...names }), height: 900 });
  const field = (name: string) => page.getByRole('combobox', { name });
  await expect.element(field('Industry')).toHaveValue('Food & Beverage');
  await expect.element(field('Expense Type')).toHaveValue('Maintenance');
});
