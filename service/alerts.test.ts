import { expect, test } from 'vitest';
import { visitor } from './testing.ts';

test('an alert is read once its page has read it, for whoever did so only', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const unread = { TQ_LOC: 'TX13', STATUS: 'U' };
  const { rows, total_count } = await ask('AlertsManagement.Alerts', unread);
  const [{ ID, PARTNER_ID: PARTNER }] = rows;
  const waiting = async () => [
    (await ask('AlertsManagement.AlertSummary', { TQ_LOC: 'TX13' })).COUNTS.UNREAD,
    (await ask('AlertsManagement.AlertCounts', { ...unread, PARTNER })).UNREAD,
  ];
  const [all, ofPartner] = await waiting();
  expect(all).toBe(total_count);
  expect(await ask('AlertsManagement.Alert', { ID })).toMatchObject({ ID, IS_READ: true });
  expect(await waiting()).toEqual([all - 1, ofPartner - 1]);
  await signIn('MANAGER');
  expect(await waiting()).toEqual([all, ofPartner]);
});
