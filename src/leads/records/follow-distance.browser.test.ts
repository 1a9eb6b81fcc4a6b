import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { temporary } from '../../device/temporary';
import { followDistance } from './follow-distance';
import { Leads } from './leads';

test('whoever names a postal code that nobody knows hears so, in place of finding no leads around it', async () => {
  fakeSession();
  const notices = recordedNotices();
  const server = fakeServer(({ name }) =>
    name.endsWith('GeocodeZip') ? { success: true, LATITUDE: null, LONGITUDE: null } : { rows: [] },
  );
  const leads = new Leads({ params: { TQ_LOC: 'TX13' }, autoLoad: false });
  temporary(() => leads.end());
  temporary(followDistance(leads));
  leads.filterModel!.setAny({ COMPANY_ZIP: '99999', RADIUS: 25 });
  await expect
    .poll(() => server.names())
    .toEqual(['LeadsManagement.GeocodeZip', 'LeadsManagement.LeadsList']);
  expect(notices.shown).toEqual([expect.stringContaining('Error: ')]);
  expect(server.sent[1]!.fields).not.toHaveProperty('LAT_MIN');
});
