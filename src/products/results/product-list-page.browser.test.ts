/*
 * Checks in a real browser what becomes of found products when the customer, the filter or the
 * number of hits changes. Each test puts a fake server and session in place first, then mounts a
 * page or panel, or asks productsPage where a search leads. The fake answers are computed when a
 * request comes, so changing a local variable such as customerNo changes what the next request
 * brings.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { temporary } from '../../device/temporary';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { catalogue } from '../contributions';
import { FacetsPanel } from '../facets/facets-panel';
import { Narrowing } from '../facets/narrowing';
import { SolrResponse } from '../records/solr-response';
import { productsPage } from '../open-page';
import { ProductListPage } from './product-list-page';

test('the stock numbers of one customer go with them, also where only those are seen', async () => {
  let customerNo = '1';
  // Customer 3 has no stock numbers at all, while 1 and 2 have one whose text names them. The two
  // products stay the same throughout, so a difference on the page can come only from csnList.
  const found = () => ({
    itemCount: 2,
    itemList: [{ itemNo: '1' }, { itemNo: '2' }],
    csnList: customerNo === '3' ? [] : [{ itemNo: '3', customerStockNo: `Part of ${customerNo}` }],
  });
  fakeServer(found);
  fakeSession();
  // The catalogue is shared by the tests, so the contribution is taken out again when this one
  // ends.
  onTestFinished(catalogue.searchParams.add(() => ({ customerNo })));
  const solrResponse = SolrResponse.answerTo({ searchTerm: 'part' }, found());
  const shown = mount(ProductListPage, { height: 600, solrResponse });
  await page.getByRole('tab', { name: 'CSN' }).click();
  await expect.element(page.getByText('Part of 1')).toBeVisible();
  // The customer changes while the page is left, so that coming back is what has to notice it.
  const comeBackFor = async (customer: string) => {
    const comeBack = await leave(shown);
    customerNo = customer;
    comeBack();
  };
  await comeBackFor('2');
  await expect.element(page.getByText('Part of 2')).toBeVisible();
  await comeBackFor('3');
  // With an empty csnList the tab that was open has to go, and the products take its place.
  await expect.poll(() => page.getByRole('tab', { name: 'CSN' }).elements()).toEqual([]);
  await expect.element(page.getByRole('tabpanel', { name: 'Products' })).toBeVisible();
});

test('whoever comes back for another customer finds the products as far as they had read, and that one’s numbers', async () => {
  let customerNo = '1';
  const all = Array.from({ length: 90 }, (_, at) => ({ itemNo: String(at + 1) }));
  // The stock numbers come only with an answer that starts at 0; later pages bring products alone.
  const found = (start = 0, limit = 25) => ({
    itemCount: all.length,
    itemList: all.slice(start, start + limit),
    csnList: start ? [] : [{ itemNo: '1', customerStockNo: `Part of ${customerNo}` }],
  });
  fakeServer(({ fields }) => found(Number(fields.start), Number(fields.limit)));
  fakeSession();
  onTestFinished(catalogue.searchParams.add(() => ({ customerNo })));
  const solrResponse = SolrResponse.answerTo({ searchTerm: 'part' }, found());
  const shown = mount(ProductListPage, { height: 600, solrResponse });
  const products = solrResponse.itemList!;
  // One page after the other: 25 products came with the first answer, and pages 2 and 3 make it 75
  // of 90.
  for (const page of [2, 3]) await products.loadNextPage({ page });
  const comeBack = await leave(shown);
  customerNo = '2';
  comeBack();
  await expect.poll(() => solrResponse.csnList?.rows[0]?.customerStockNo).toBe('Part of 2');
  // A plain reload would have fallen back to the first 25.
  expect(products.count).toBe(75);
});

test('the facets count the one product that is left in stock, as the list does', async () => {
  const both = [{ itemNo: '1' }, { itemNo: '2' }];
  const found = (itemList = both) => ({ itemCount: itemList.length, itemList });
  // With the filter on, only item 2 is left, and itemCount follows the list: 2 becomes 1.
  fakeServer(({ fields }) => found(fields.isFilterByInStock ? both.slice(1) : both));
  fakeSession();
  const response = SolrResponse.answerTo({ searchTerm: 'part' }, found());
  const narrowing = new Narrowing(response, () => {});
  onTestFinished(() => narrowing.end());
  const panel = mount(FacetsPanel, { narrowing });
  await expect.poll(() => panel.getTitle()).toContain('2 Results');
  await narrowing.setInStockOnly(true);
  // The blank before the 1 and the end after "Result" keep "11 Result" and "1 Results" from
  // passing.
  await expect.poll(() => panel.getTitle()).toMatch(/ 1 Result$/);
});

test('the only product that is found for a customer opens with the prices of that customer', async () => {
  user.setUserData(recordOf({ type: 'ULDA', userID: 'SAM' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  fakeServer(() => ({ type: 'ITEM_LIST', itemCount: 1, itemList: [{ itemNo: '1' }] }));
  // A single hit leads to the product itself and not to a list, and the customer and location of
  // the search have to go along in the address.
  expect(await productsPage({ searchTerm: 'seal', customerNo: '500', tqLoc: 'TX13' })).toMatch(
    /itemNo=1&customerNo=500&tqLoc=TX13$/,
  );
});

test('a search to which the catalogue says nothing hasn’t loaded, and can be tried again', async () => {
  fakeSession();
  fakeServer(() => new Response(''));
  // Null would open nothing without a word.
  expect(await productsPage({ searchTerm: 'seal' })).toBeUndefined();
});
