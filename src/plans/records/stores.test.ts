/*
 * Runs the stores of customers and rollups against a fake server. The tests turn autoLoad off, so
 * that rows come only when they call load, and then look at the rows that are kept or the fields
 * that were sent.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { CallPlanCustomers, CallPlanRollups, SalesPlanRollups } from './stores';

test('a customer whose contacts stand on two pages of call plans is there once', async () => {
  fakeSession();
  const row = (CUSTOMER_NO: string, CONTACT_NAME: string) => ({ TQ_LOC: 'TX13', CUSTOMER_NO, CONTACT_NAME });
  // Three of the four rows are customer 10000100 with different contacts. CalledCustomer has only
  // TQ_LOC and CUSTOMER_NO as its key, so they become one; the key of Plan also has CONTACT_NAME
  // and would keep them apart.
  const pages: Record<string, object[]> = {
    1: [row('10000100', 'Ida'), row('10000100', 'Ned')],
    2: [row('10000100', 'Olga'), row('10000200', 'Ned')],
  };
  fakeServer(({ fields }) => ({ rows: pages[fields.page!], rows_count: 4 }));
  const customers = new CallPlanCustomers({ autoLoad: false, pageSize: 2 });
  await customers.load();
  await customers.loadNextPage();
  expect(customers.rows.map(({ CUSTOMER_NO }) => CUSTOMER_NO)).toEqual(['10000100', '10000200']);
});

test.each([
  [{ low: 0, high: 100_000_000 }, {}],
  [{ low: 5000, high: 100_000_000 }, { SALES_MIN: '5000' }],
  [{ low: 0, high: 9000 }, { SALES_MAX: '9000' }],
])('a thumb at its end leaves out nobody who sells more than it reaches: %j', async (TOTAL_SALES, sent) => {
  fakeSession();
  const server = fakeServer(() => ({ rows: [] }));
  const params = { TQ_LOC: 'EXEC', ROLLUP_TYPE: 'GRP' };
  const rollups = new CallPlanRollups({ autoLoad: false, params });
  // The range is set under the field's name but sent as SALES_MIN and SALES_MAX.
  rollups.filterModel!.set({ TOTAL_SALES } as object);
  await rollups.load();
  const { page: _page, start: _start, limit: _limit, ...asked } = server.sent[0]!.fields;
  expect(asked).toEqual({ ...params, ...sent });
});

test.each([CallPlanRollups, SalesPlanRollups])(
  'no row of one level waits under the name of another',
  async (Rollups) => {
    fakeSession();
    fakeServer(() => ({ rows: [{ REP_ID: '35' }] }));
    const rollups = new Rollups({ autoLoad: false, params: { TQ_LOC: 'RG12', ROLLUP_TYPE: 'REP' } });
    await rollups.load();
    expect(rollups.count).toBe(1);
    // ROLLUP_TYPE is among the ownerParams, so the old rows go at once, before anything new is
    // loaded.
    rollups.setParams('ROLLUP_TYPE', 'BRCH');
    expect(rollups.count).toBe(0);
  },
);
