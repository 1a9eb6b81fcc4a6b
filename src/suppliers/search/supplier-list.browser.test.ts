import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { SupplierList } from './supplier-list';

test('a search lists all suppliers that it finds, though the server doesn’t say how many there are', async () => {
  fakeSession();
  const results = Array.from({ length: 30 }, (_, at) => ({ SUP_LOC_NO: String(at) }));
  const { sent } = fakeServer(({ fields: { start, limit } }) => ({
    results: results.slice(Number(start), Number(start) + Number(limit)),
  }));
  const list = mount(SupplierList, { query: 'paper', height: 5000 });
  await expect.poll(() => list.getStore()!.count).toBe(30);
  // It is asked for all of them, as by teams: an empty location would be one that has none.
  expect(sent[0]!.fields).not.toHaveProperty('tqLoc');
});
