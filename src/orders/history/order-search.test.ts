import { expect, test } from 'vitest';
import { OrderSearch } from './order-search';

test.each([
  [{ searchType: 'date-range' }, false],
  [{ searchType: 'manufacturer-number', isByDate: true }, false],
  [{ searchType: 'manufacturer-number' }, true],
])('only dates that are looked for have to be complete: %j', (search, isValid) => {
  const days = { start: null, end: new Date() };
  expect(new OrderSearch({ ...search, days }).isValid).toBe(isValid);
});
