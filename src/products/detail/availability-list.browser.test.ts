/*
 * Checks what staff read in the list of locations: exact quantities, a hint while no branch is
 * chosen, and fresh numbers after a return. The lists start without a branch, so the tests that
 * need one set it in the location field.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { ProductLocation } from '../records/product-location';
import { AvailabilityList } from './availability-list';

test('of goods that are sold by length a location has no more than it has', async () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const list = mount(AvailabilityList, { height: 500 });
  // Put straight into the store, as no branch is chosen here. The half in 1012.5 must survive
  // formatting.
  list.getStore()!.loadData([new ProductLocation({ TQ_LOC: 'TX13', CALC_AVAIL_TO_SELL: 1012.5 })]);
  await expect.element(page.getByText('1,012.5')).toBeVisible();
});

test('whoever has no branch reads that they must choose one, not that nobody has the product', async () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const list = mount(AvailabilityList, { asked: { itemNo: '7' }, height: 500 });
  await expect.element(page.getByText('Select a location to see who has it.')).toBeVisible();
  // With a branch, the same empty list means that no location has the product, so the text
  // changes.
  list.getFfLocation()!.setValue('TX13');
  await expect.element(page.getByText('No data available')).toBeVisible();
});

test('whoever comes back to the locations reads what each has by now', async () => {
  fakeSession();
  let CALC_AVAIL_TO_SELL = 14;
  fakeServer(() => ({ rows: [{ TQ_LOC: 'AZ01', CALC_AVAIL_TO_SELL }] }));
  const list = mount(AvailabilityList, {
    asked: { itemNo: '7', mfrCtlNo: '1', groupSerial: 'A' },
    height: 500,
  });
  list.getFfLocation()!.setValue('TX13');
  await expect.element(page.getByText('14', { exact: true })).toBeVisible();
  const comeBack = await leave(list);
  // Changed while the list is out of sight; the fake server reads the variable at each request, so
  // only a new one can bring the 2.
  CALC_AVAIL_TO_SELL = 2;
  comeBack();
  await expect.element(page.getByText('2', { exact: true })).toBeVisible();
});
