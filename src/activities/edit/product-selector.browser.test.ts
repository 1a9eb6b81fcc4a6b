/*
 * Checks that the product tray treats a failed load of its codes as something to retry, and that a
 * choice made after the retry reaches the activity's store on saving. The server fails until the
 * test lets it up.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { Store } from '../../data/store';
import { create } from '../../foundation/component';
import { ProductGroup } from '../records/activity';
import '../code-lists';
import { ProductSelector } from './product-selector';

test('product groups that didn’t come are asked for again, not said to be none', async () => {
  fakeSession();
  recordedNotices();
  let isUp = false;
  fakeServer(() =>
    isUp ? { rows: [{ EXT_PROD_TYPE: 'B', DESCRIPTION: 'Belts' }] } : new Response('', { status: 502 }),
  );
  const selectedProducts = new Store({ model: ProductGroup });
  const tray = create(ProductSelector, { selectedProducts });
  tray.show();
  const retry = page.getByRole('button', { name: 'Retry' });
  // The button must be there before the server comes up, which proves that the failure was shown
  // and not an empty list.
  await expect.element(retry).toBeVisible();
  isUp = true;
  await retry.click();
  await page.getByRole('checkbox', { name: 'Belts' }).first().click();
  await page.getByRole('button', { name: 'Save' }).click();
  expect(selectedProducts.rows.map(({ EXT_PROD_TYPE }) => EXT_PROD_TYPE)).toEqual(['B']);
  tray.end();
});
