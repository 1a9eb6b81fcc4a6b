/*
 * Runs `followDistance` on a real leads store against a faked server and judges it by the requests
 * that arrive. A change of the filter first looks up the middle, and the list is asked for only
 * after that, so the tests poll what was sent.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ModelInput } from '../../components/panels/model-input';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { device, useDevice, type Device } from '../../device/device';
import { temporary } from '../../device/temporary';
import { mount } from '../../foundation/testing/mount';
import { followDistance } from './follow-distance';
import { Leads } from './leads';

test('whoever names a postal code that nobody knows hears so, in place of finding no leads around it', async () => {
  fakeSession();
  const notices = recordedNotices();
  const server = fakeServer(({ name }) =>
    name.endsWith('GeocodeZip') ? { success: true, LATITUDE: null, LONGITUDE: null } : { rows: [] },
  );
  // Without its own first load, the store sends just the list request that `followDistance`
  // starts, so the names can be compared exactly.
  const leads = new Leads({ params: { TQ_LOC: 'TX13' }, autoLoad: false });
  temporary(() => leads.end());
  temporary(followDistance(leads));
  leads.filterModel!.setAny({ COMPANY_ZIP: '99999', RADIUS: 25 });
  await expect
    .poll(() => server.names())
    .toEqual(['LeadsManagement.GeocodeZip', 'LeadsManagement.LeadsList']);
  expect(notices.shown).toEqual([expect.stringContaining('Error: ')]);
  // `Number(null)` is 0, so coordinates taken as they come would have made a box around latitude
  // 0.
  expect(server.sent[1]!.fields).not.toHaveProperty('LAT_MIN');
});

test('whoever has driven on and applies “Use My Location” again finds the leads around them', async () => {
  const place = { latitude: 41.9, longitude: -87.6 };
  onTestFinished(useDevice({ ...device, position: { get: async () => ({ ...place }) } } as Device));
  fakeSession();
  const server = fakeServer(() => ({ rows: [] }));
  const leads = new Leads({ params: { TQ_LOC: 'TX13' } });
  temporary(() => leads.end());
  temporary(followDistance(leads));
  const model = leads.filterModel!;
  const panel = mount(ModelInput, { model });
  // Half the box is about 0.36 degrees: 41.9 gives 41.54 and so 41. Before any request it is NaN,
  // and the poll goes on.
  const south = () => Math.floor(Number(server.sent.at(-1)?.fields.LAT_MIN));
  model.setAny({ USE_CURRENT_LOCATION: true, RADIUS: 25 });
  await expect.poll(south).toBe(41);
  place.latitude = 32.8;
  panel.show();
  await userEvent.click(page.getByRole('button', { name: 'Apply' }));
  await expect.poll(south).toBe(32);
});
