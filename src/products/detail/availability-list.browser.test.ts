import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { ProductLocation } from '../records/product-location';
import { AvailabilityList } from './availability-list';

test('of goods that are sold by length a location has no more than it has', async () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const list = mount(AvailabilityList, { height: 500 });
  list.getStore()!.loadData([new ProductLocation({ TQ_LOC: 'TX13', CALC_AVAIL_TO_SELL: 1012.5 })]);
  await expect.element(page.getByText('1,012.5')).toBeVisible();
});
