/*
 * Checks which status is sent for a chosen filter: a reason alone turns the default of all open
 * statuses into CL, while a chosen status such as OP stays.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { temporary } from '../../device/temporary';
import { Leads } from './leads';

test.each([
  ['closed ones by their reason, without naming their status', { REASON_CD: 'DUP' }, 'CL'],
  ['others by the status that was chosen', { REASON_CD: 'DUP', STATUS_CD: 'OP' }, 'OP'],
  ['all that are open where nothing was chosen', { SOURCE_CD: 'WEB' }, '["OP","OU","OR","PR"]'],
])('leads are found: %s', async (_which, chosen, STATUS_CD) => {
  fakeSession();
  const { sent } = fakeServer(() => ({ rows: [] }));
  // Without loading by itself, the store sends nothing before the filter is set.
  const leads = new Leads({ params: { TQ_LOC: 'TX13' }, autoLoad: false });
  temporary(() => leads.end());
  leads.filterModel!.setAny(chosen);
  await leads.load();
  expect(sent.at(-1)!.fields).toMatchObject({ ...chosen, STATUS_CD });
});
