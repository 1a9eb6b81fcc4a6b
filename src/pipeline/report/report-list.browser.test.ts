/*
 * Mounts the report list and the list of opportunities in a browser against a fake server, and
 * checks how the filter works together with the location and account that a page was opened with.
 * The tests change the filter model of the list's store, then read either the subtitle or the
 * fields of the last request sent. Requests follow a change with some delay, so they are polled
 * for.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import type { Action } from '../../components/actions';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { noteOpened } from '../../foundation/testing/opened';
import { goToCreateOpportunity } from '../links';
import { Corporate } from '../../data/common/customer-summary';
import { OpportunityList } from '../opportunity/opportunity-list';
import { ReportList } from './report-list';

test('the report says which location its filter asks for', () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const list = mount(ReportList, { asked: { rollup: 'DIV', tqLoc: 'RG13' } });
  const filter = list.getStore()!.filterModel!;
  // Settling between the change and the reading lets the binding of the subtitle catch up; without
  // it the old location could be read.
  const after = (change: () => unknown) => {
    change();
    settle();
    return list.getSubTitle();
  };
  expect(after(() => {})).toBe('RG13');
  expect(after(() => filter.setAny({ TQ_LOC: 'RG12' }))).toBe('RG12');
  // Rejecting goes back to the base that the page set when it got ready, which is its own location
  // and not an empty one.
  expect(after(() => filter.reject())).toBe('RG13');
});

test('an account that is chosen in the filter takes the place of the one whose opportunities are listed', async () => {
  fakeSession();
  const server = fakeServer(() => ({ rows: [] }));
  const asked = { rollup: 'PROJ', tqLoc: 'TX13', custNo: 'TX1310000100' };
  const list = mount(ReportList, { asked });
  const accounts = () => {
    // Before the first request nothing has been sent, so the empty object stands in and both
    // accounts read as undefined.
    const { CUSTOMER_ACCOUNT, CORPORATE_ACCOUNT } = server.sent.at(-1)?.fields ?? {};
    return [CUSTOMER_ACCOUNT, CORPORATE_ACCOUNT];
  };
  await expect.poll(accounts).toEqual(['TX1310000100', undefined]);
  const filter = list.getStore()!.filterModel!;
  filter.setAny({ CUSTOMER_RECORD: new Corporate({ TQ_LOC: 'US00', NATL_ACCT_NO: '000758' }) });
  // The number is the location followed by the account, 'US00' and '000758'. The page's own
  // customer number must be gone, or the request would name two accounts.
  await expect.poll(accounts).toEqual([undefined, 'US00000758']);
  filter.reject();
  await expect.poll(accounts).toEqual(['TX1310000100', undefined]);
});

test.each([
  ['the report', () => mount(ReportList, { asked: { rollup: 'DIV', tqLoc: 'RG13' } })],
  ['the list of opportunities', () => mount(OpportunityList, { tqLoc: 'RG13' })],
])('whoever empties the location in the filter of %s sees that of the page', async (_what, make) => {
  fakeSession();
  const server = fakeServer(() => ({ rows: [] }));
  const filter = make().getStore()!.filterModel!;
  const asked = () => server.sent.at(-1)?.fields.TQ_LOC;
  filter.setAny({ TQ_LOC: 'RG12' });
  await expect.poll(asked).toBe('RG12');
  // An empty string is set, not a rejection, so this is a different way back to the page's
  // location than the one above.
  filter.setAny({ TQ_LOC: '' });
  await expect.poll(asked).toBe('RG13');
});

test.each([
  ['the list of opportunities', () => mount(OpportunityList, { tqLoc: 'TX13' })],
  ['the report of them', () => mount(ReportList, { asked: { rollup: 'PROJ', tqLoc: 'TX13' } })],
])('whoever makes an opportunity while %s is filtered sees it there afterwards', async (_what, make) => {
  fakeSession();
  noteOpened(goToCreateOpportunity);
  const { sent } = fakeServer(() => ({ rows: [] }));
  const list = make();
  const asked = () => sent.at(-1)?.fields.INDUSTRY;
  list.getStore()!.filterModel!.setAny({ INDUSTRY: 'PP' });
  await expect.poll(asked).toBe('PP');
  const actions = list.getActions() as readonly Action<void>[];
  // The handler is called directly and not awaited; the poll below waits for the request without
  // INDUSTRY that shows the filter has been dropped.
  void actions.find(({ text }) => text === 'Create Opportunity')!.handler();
  await expect.poll(asked).toBeUndefined();
});
