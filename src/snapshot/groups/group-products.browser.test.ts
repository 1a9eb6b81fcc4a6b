/*
 * Checks in a browser that the step from a product group into the catalogue carries the customer's
 * number and location along.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Account } from '../../data/common/account';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { noteOpened } from '../../foundation/testing/opened';
import { goToProducts } from '../../products/links';
import { GroupProducts } from './group-products';

test('whoever goes on from a customer’s product group into the catalogue sees their prices there', async () => {
  fakeSession();
  // One answer serves all requests: no products, and a single node of the taxonomy to click.
  fakeServer(() => ({
    rows: [],
    taxonomyList: [{ nodeNames: { en: 'Ball Bearings' }, nodePaths: { en: 'Ball Bearings' } }],
  }));
  const opened = noteOpened(goToProducts);
  mount(GroupProducts, { height: 600, account: Account.local('TX13', '500'), taxonomyId: '7' });
  await page.getByRole('tab', { name: 'All' }).click();
  await page.getByRole('button', { name: 'Ball Bearings' }).click();
  const theirs = { taxonomyPath: 'Ball Bearings', customerNo: '500', tqLoc: 'TX13' };
  // Polled, as the opening may follow the click late; exactly one is expected, whatever further
  // fields it has.
  await expect.poll(() => opened).toEqual([expect.objectContaining(theirs)]);
});
