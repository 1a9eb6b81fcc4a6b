import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from './data/request/testing';
import { mount } from './foundation/testing/mount';
import { SalesInsightDetail } from './sales/detail/insight-detail';
import { CustomerSearchResults } from './customers/search/search-list';

const params = { DATA_TYPE: 'OB', REQUEST_TYPE: 'MTD', BUS_PERIOD: '12/24/2025', TQ_LOC: 'OSV13' };

test.each([
  [
    'customers that were found',
    'SALES_YTD',
    () => mount(CustomerSearchResults, { query: 'mill', height: 500 }),
  ],
  [
    'customers of a figure',
    'AMT',
    () => mount(SalesInsightDetail, { params: { ...params, VIEW_AS_ROLE: 'TEAM' }, height: 500 }),
  ],
])('the largest of the %s comes first, wherever the server lists it', async (_what, property, open) => {
  fakeSession();
  const rows = Array.from({ length: 60 }, (_, at) => ({
    TQ_LOC: 'TX13',
    CUSTOMER_NO: String(100 + at),
    [property]: at,
  }));
  fakeServer(({ fields: { start, limit } }) => {
    const from = Number(start);
    return { rows: rows.slice(from, from + Number(limit)), rows_count: rows.length };
  });
  const store = open().getStore()!;
  await expect.poll(() => store.count).toBeGreaterThan(0);
  const sort = { property, direction: 'DESC' } as const;
  if (store.sortModel) store.setSortModel({ sort });
  else store.setSorters([sort]);
  await expect.poll(() => store.rows[0]!.get('CUSTOMER_NO')).toBe('159');
});
