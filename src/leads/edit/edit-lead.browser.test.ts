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
  await save([], 'successfully updated');
  expect(MANUFACTURERS).toEqual([]);
});
