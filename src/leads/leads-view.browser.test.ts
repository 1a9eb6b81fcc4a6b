/*
 * Mounts the lists of leads in a browser with a fake server and checks what they ask for and what
 * they show. It covers an empty location, which must not be sent at all, and a map that has to be
 * up to date when it is shown again.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../data/request/testing';
import { mount } from '../foundation/testing/mount';
import { LeadsView } from './leads-view';
import { MyLeads } from './list/my-leads';
import { SalesPerformanceList } from './sales/sales-list';

test.each([
  ['LeadsList', LeadsView],
  ['LeadsSalesPerformanceList', SalesPerformanceList],
])('whoever has chosen no location asks for the %s without one', async (name, kind) => {
  fakeSession();
  const { sent } = fakeServer(() => ({ rows: [] }));
  mount<any>(kind, { tqLoc: '', height: 500 });
  const asked = () => sent.find((each) => each.name === `LeadsManagement.${name}`)?.fields;
  // There are no fields to look at until the request has gone out. Waiting for STATUS_CD makes
  // sure of that before the absence of TQ_LOC is checked.
  await expect.poll(asked).toHaveProperty('STATUS_CD');
  expect(asked()).not.toHaveProperty('TQ_LOC');
});

test('whoever comes back to the map finds there what colleagues have done to the leads', async () => {
  fakeSession();
  let COMPANY_NAME = 'Mill';
  // The name is read anew for each request and serves as the id too, so "Port" comes as another
  // lead, not as a renamed "Mill".
  fakeServer(() => ({ rows: [{ LEAD_ID: COMPANY_NAME, COMPANY_NAME, LATITUDE: 32, LONGITUDE: -97 }] }));
  const leads = mount(MyLeads, { tqLoc: 'TX13', height: 500 });
  await userEvent.click(page.getByRole('tab', { name: 'Map View' }));
  await expect.element(page.getByRole('button', { name: 'Mill' })).toBeVisible();
  leads.setHidden(true);
  COMPANY_NAME = 'Port';
  // Long enough to be noticed.
  await new Promise((resolve) => setTimeout(resolve, 100));
  leads.setHidden(false);
  await expect.element(page.getByRole('button', { name: 'Port' })).toBeVisible();
});
