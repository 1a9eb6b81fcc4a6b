/*
 * Checks two rules of an order search: a half-filled span of days is invalid only where days
 * count, and typographic dashes, quotes and invisible characters are gone from the params.
 */
import { expect, test } from 'vitest';
import { OrderSearch } from './order-search';

test.each([
  [{ searchType: 'date-range' }, false],
  [{ searchType: 'manufacturer-number', isByDate: true }, false],
  [{ searchType: 'manufacturer-number' }, true],
])('only dates that are looked for have to be complete: %j', (search, isValid) => {
  // Only the start is missing, which makes a span incomplete.
  const days = { start: null, end: new Date() };
  expect(new OrderSearch({ ...search, days }).isValid).toBe(isValid);
});

test('what was copied from a mail or typed on a tablet is looked for as it is kept', () => {
  const { params } = new OrderSearch({
    ORDER_SEARCH_PO: 'LS\u20115567\u200B',
    ORDER_SEARCH_PART: 'HOSE 1/2”',
  });
  expect(params).toMatchObject({ ORDER_SEARCH_PO: 'LS-5567', ORDER_SEARCH_PART: 'HOSE 1/2"' });
});
