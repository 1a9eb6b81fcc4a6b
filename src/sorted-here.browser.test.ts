/*
 * Checks in a browser that two customer lists end up in the right order although the faked server
 * hands out its pages unsorted. Each test sets up the server first, then mounts a list and watches
 * its store, and two of the three also set a sort. The fake reads nothing but start and limit from
 * a request, so the expected order can only come about in the client.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from './data/request/testing';
import { mount } from './foundation/testing/mount';
import { SalesInsightDetail } from './sales/detail/insight-detail';
import { CustomerSearchResults } from './customers/search/search-list';

const figure = {
  DATA_TYPE: 'OB',
  REQUEST_TYPE: 'MTD',
  BUS_PERIOD: '12/24/2025',
  TQ_LOC: 'OSV13',
  VIEW_AS_ROLE: 'TEAM',
};

/** Hands out 60 customers, page by page. */
function serve(property: string, valueOf: (at: number) => unknown) {
  fakeSession();
  const rows = Array.from({ length: 60 }, (_, at) => ({
    TQ_LOC: 'TX13',
    CUSTOMER_NO: String(100 + at),
    [property]: valueOf(at),
  }));
  // rows_count is 60 on each page, while rows ends where the data ends: start 50 with limit 25
  // gives the last 10.
  fakeServer(({ fields: { start, limit } }) => {
    const from = Number(start);
    return { rows: rows.slice(from, from + Number(limit)), rows_count: rows.length };
  });
}

test.each([
  [
    'customers that were found',
    'SALES_YTD',
    () => mount(CustomerSearchResults, { query: 'mill', height: 500 }),
  ],
  ['customers of a figure', 'AMT', () => mount(SalesInsightDetail, { params: figure, height: 500 })],
])('the largest of the %s comes first, wherever the server lists it', async (_what, property, open) => {
  // Values rise with the index, so the largest, 59, belongs to customer 100 + 59 = 159, the very
  // last that the server lists.
  serve(property, (at) => at);
  const store = open().getStore()!;
  await expect.poll(() => store.count).toBeGreaterThan(0);
  const sort = { property, direction: 'DESC' } as const;
  if (store.sortModel) store.setSortModel({ sort });
  else store.setSorters([sort]);
  await expect.poll(() => store.rows[0]!.get('CUSTOMER_NO')).toBe('159');
});

test('the customers of a figure come together, and none moves away under a finger', async () => {
  // Names fall from Mill 90 to Mill 31, so the first in ascending order is the last one served.
  serve('NAME', (at) => `Mill ${90 - at}`);
  const seen = new Set<unknown>();
  const store = mount(SalesInsightDetail, { params: figure, height: 500 }).getStore()!;
  // Notes who stands first after each change. Had the pages been shown one by one, other names
  // would have been collected before Mill 31.
  store.on('data_changed', () => seen.add(store.rows[0]?.get('NAME')));
  await expect.poll(() => store.count).toBe(60);
  expect([...seen]).toEqual(['Mill 31']);
});

test('once customers that were found are sorted, the others come together', async () => {
  serve('CUSTOMER_NAME', (at) => `Mill ${90 - at}`);
  const seen = new Set<unknown>();
  const store = mount(CustomerSearchResults, { query: 'mill', height: 500 }).getStore()!;
  await expect.poll(() => store.count).toBeGreaterThan(0);
  store.on('data_changed', () => seen.add(store.rows[0]?.get('CUSTOMER_NAME')));
  store.setSortModel({ sort: { property: 'CUSTOMER_NAME', direction: 'ASC' } });
  await expect.poll(() => store.count).toBe(60);
  // Mill 66 is 90 - 24, the smallest among the first 25 rows, which are sorted at once. Mill 31
  // follows when all 60 are there; a name between the two would mean that a part of the rest had
  // been shown.
  expect([...seen]).toEqual(['Mill 66', 'Mill 31']);
});
