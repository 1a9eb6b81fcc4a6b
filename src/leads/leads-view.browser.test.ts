import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../data/request/testing';
import { mount } from '../foundation/testing/mount';
import { LeadsView } from './leads-view';
import { SalesPerformanceList } from './sales/sales-list';

test.each([
  ['LeadsList', LeadsView],
  ['LeadsSalesPerformanceList', SalesPerformanceList],
])('whoever has chosen no location asks for the %s without one', async (name, kind) => {
  fakeSession();
  const { sent } = fakeServer(() => ({ rows: [] }));
  mount<any>(kind, { tqLoc: '', height: 500 });
  const asked = () => sent.find((each) => each.name === `LeadsManagement.${name}`)?.fields;
  await expect.poll(asked).toHaveProperty('STATUS_CD');
  expect(asked()).not.toHaveProperty('TQ_LOC');
});
