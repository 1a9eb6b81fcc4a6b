/*
 * Mounts a product page against a fake server and checks which figures are new when somebody
 * leaves the page and comes back. The server builds its answer from a variable at each request, so
 * stock, price and unit can change between visits. Whether a return asks again depends on the
 * clock, which is mocked halfway through.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { SolrResponse } from '../records/solr-response';
import { ProductPage } from './product-page';

test('whoever comes back to a product reads what is in stock and what it costs by now, and how many they want stays', async () => {
  user.setUserData(recordOf({ type: 'GUEST' }));
  fakeSession();
  let now = { allDcInv: 3, unitPrice: 3, uomDescription: 'each' };
  const found = () => ({
    type: 'ITEM_LIST',
    itemCount: 1,
    itemList: [{ itemNo: '1', isActive: true, ...now }],
  });
  fakeServer(found);
  const shown = mount(ProductPage, { height: 600, solrResponse: SolrResponse.answerTo({}, found()) });
  await expect.element(page.getByText('In Stock')).toBeVisible();
  shown.product!.qty = 7;
  now = { ...now, allDcInv: 0, unitPrice: 4.5 };
  const comeBack = async () => (await leave(shown))();
  // Back within a minute, the page asks nothing: it still says In Stock although the server has 0
  // by now.
  await comeBack();
  await expect.element(page.getByText('In Stock')).toBeVisible();
  // An hour passes, more than the minute the page waits. The mock reads this variable at each
  // call, so raising it later moves the clock again.
  let later = Date.now() + 3_600_000;
  vi.spyOn(Date, 'now').mockImplementation(() => later);
  await comeBack();
  await expect.element(page.getByText('Available to Order')).toBeVisible();
  await expect.element(page.getByText('$4.50')).toBeVisible();
  expect(shown.product!.qty).toBe(7);
  // They have said how many of the former unit they want: the cart tells them of the other one.
  now = { allDcInv: 3, unitPrice: 90, uomDescription: 'box' };
  later += 3_600_000;
  await comeBack();
  await expect.element(page.getByText('In Stock')).toBeVisible();
  await expect.element(page.getByText('$4.50')).toBeVisible();
});
