/*
 * Checks filtering, sorting and paging by running `page` on three fixed rows and comparing the ids
 * it returns.
 */
import { expect, test } from 'vitest';
import { parsed } from './http.ts';
import type { Call } from './operation.ts';
import { page } from './page.ts';

/**
 * One amount is missing and one is text, to exercise the mixed comparisons.
 */
const rows = [
  { id: 1, name: 'Bearing', amount: 20 },
  { id: 2, name: 'Ball bearing', amount: null },
  { id: 3, name: 'belt', amount: '100' },
];

function ids(params: Record<string, string>): number[] {
  const json = (name: string) => parsed(params[name]);
  return page({ params, json } as unknown as Call, rows).rows.map(({ id }) => id);
}

test.each([
  [{ value: 'b' }, [1, 2, 3]],
  [{ value: 'be' }, [1, 3]],
  [{ value: 'be', operator: '=' }, []],
  [{ value: 'BEARING', operator: 'like' }, [1, 2]],
  [{ value: ['belt', 'Bearing'] }, [1, 3]],
  [{ value: ['belt', 'Bearing'], operator: 'notin' }, [2]],
  [{ property: 'amount', value: 30, operator: '<' }, [1]],
  [{ property: 'amount', value: 20 }, [1]],
])('the filter %j finds %j', (filter, expected) => {
  // The filter is spread over the default property, so cases that name `amount` replace `name`.
  expect(ids({ filter: JSON.stringify([{ property: 'name', ...filter }]) })).toEqual(expected);
});

test('numbers are sorted by size, also as text, and missing ones come first', () => {
  const sort = JSON.stringify([{ property: 'amount', direction: 'ASC' }]);
  expect(ids({ sort })).toEqual([2, 1, 3]);
  // Descending gives 3, 1, 2; page 2 with a limit of 2 starts at index 2.
  expect(ids({ sort: 'amount', dir: 'DESC', page: '2', limit: '2' })).toEqual([2]);
});
