/*
 * Sends lead requests as a signed-in visitor and checks the replies. The first test turns one lead
 * into a customer and looks for it in the customer search and the sales list; the second tries to
 * close an open lead as two different users. The steps build on each other, because each relies on
 * who is signed in and on what was changed before.
 */
import { expect, test } from 'vitest';
import { visitor } from './testing.ts';

const sent = (LEAD_ID: string) => ({
  LEAD_ID,
  CUSTOMER_LOC: 'TX13',
  COMPANY_NAME: 'Lakeshore Cold Storage',
  CONTACT_NAME: 'Ida Marlowe',
  ADDRESS: { COUNTRY: 'United States', ADDR: '1 Pier', CITY: 'Chicago', STATE: 'IL', ZIP: '60601' },
});

test('a lead becomes one customer, whom searches find and whose sales are counted', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const { rows } = await ask('LeadsManagement.LeadsList', { TQ_LOC: 'TX13', STATUS_CD: ['OP', 'OU'] });
  const lead = rows.find((row: any) => row.COMPANY_NAME === 'Lakeshore Cold Storage');
  expect(lead).toMatchObject({ STATUS_CD: 'OU', CUSTOMER_NO: '' });
  expect(await ask('LeadsManagement.ConvertLead', sent(lead.LEAD_ID))).toMatchObject({ success: true });
  // The same form again: the second conversion must be refused, and the search below must still
  // find exactly one customer.
  expect(await ask('LeadsManagement.ConvertLead', sent(lead.LEAD_ID))).toMatchObject({
    errors: { reason: 'The lead has been converted already.' },
  });
  const found = await ask('TorvekMobileCustomer.Search', { query: 'Lakeshore Cold', tqLoc: 'TX13' });
  expect(found.rows).toHaveLength(1);
  const won = await ask('LeadsManagement.LeadsSalesPerformanceList', { TQ_LOC: 'TX13', GROUP_BY: 'C' });
  const names = won.rows.map((row: any) => row.DISPLAY_NAME);
  expect(names).toContain('Lakeshore Cold Storage');
  const { TOTAL_REVENUE } = await ask('LeadsManagement.Summary', { TQ_LOC: 'TX13' });
  const total = won.rows.reduce((sum: number, row: any) => sum + row.SALES_TOTAL, 0);
  expect(TOTAL_REVENUE).toBeCloseTo(total, 2);
  // Without this, two empty results would agree at 0 and the comparison above would prove nothing.
  expect(total).toBeGreaterThan(0);
});

test('who only looks changes nothing, and nobody gets a lead without a way to see it', async () => {
  const { ask, signIn } = visitor();
  await signIn('LOOK');
  const { rows } = await ask('LeadsManagement.LeadsList', { TQ_LOC: 'TX13' });
  const { LEAD_ID } = rows.find((row: any) => row.STATUS_CD === 'OP');
  // A function, so that the same request can be sent under both sessions.
  const close = () => ask('LeadsManagement.CloseLead', { LEAD_ID, REASON_CODE: 'DUP' });
  expect(await close()).toMatchObject({ errors: { reason_code: 90002 } });
  await signIn('SALES');
  expect(await ask('LeadsManagement.AssignLead', { LEAD_IDS: LEAD_ID, ASSIGN_TO: '0' })).toMatchObject({
    failureList: [LEAD_ID],
  });
  expect(await close()).toMatchObject({ success: true });
});
