import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { temporary } from '../../device/temporary';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { LeadDetail } from './lead-detail';

test('nobody begins to convert a lead that a colleague has closed', async () => {
  const notices = recordedNotices();
  fakeSession();
  const lead = { success: true, LEAD_ID: '7', COMPANY_NAME: 'MILL', STATUS_CD: 'OR' };
  fakeServer(() => lead);
  const accessControl = { USERID: 'ANN', LM_USER_UPD: 'Y' };
  session.setUserFacade({ sessionId: 'S', user: { accessControl } });
  temporary(() => session.setUserFacade(null));
  const detail = mount(LeadDetail, { leadId: '7' });
  await expect.element(page.getByText('Details')).toBeVisible();
  lead.STATUS_CD = 'CL';
  await detail.convert();
  expect(notices.shown).toEqual(['Convert: This lead is no longer open.']);
});
