/*
 * Checks what searches send to the server and what they make of its answers: how long the first
 * categories are kept, whose customer number goes with a request, and when something is asked
 * again. Every test starts with a new fake server, session and web storage, and the server answers
 * with whatever the shared variable reply holds at that moment. Most checks then count or compare
 * the requests that were sent.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { withWebStorage } from '../data/testing/web-storage';
import { catalogue } from './contributions';
import { RootTaxonomy } from './root-taxonomy';
import { getProductDetail, getProducts } from './search';

const hour = 3_600_000;
const categories = { type: 'PRIMARY_TAXONOMY_LIST', taxonomyList: [{ id: 1 }] };
let reply: object;
let server: ReturnType<typeof fakeServer>;
/**
 * The fields of each request so far, in the order they were sent.
 */
const asked = () => server.sent.map(({ fields }) => fields);

beforeEach(() => {
  reply = categories;
  server = fakeServer(() => reply);
  fakeSession();
  recordedNotices();
  withWebStorage();
  // Only the date is faked: waiting and the storing at an idle moment still need real timers.
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => void vi.useRealTimers());

test('the first categories are asked for once a day, also after a restart', async () => {
  const first = new RootTaxonomy();
  // Two calls at once share the request that is running, so the server hears of one.
  expect(await Promise.all([first.load(), first.load()])).toEqual([categories, categories]);
  expect(asked()).toEqual([{}]);
  // The time is written after the categories, so once it is there both are stored and a new
  // instance can find them.
  await vi.waitUntil(() => localStorage.getItem('taxonomy-cache-last-update'));
  // A minute short of a day: 23 whole hours have passed, which is below 24, so the stored answer
  // still counts.
  vi.setSystemTime(Date.now() + 24 * hour - 60_000);
  expect(await new RootTaxonomy().load()).toEqual(categories);
  expect(server.sent).toHaveLength(1);
  const time = Date.now() + 60_000;
  vi.setSystemTime(time);
  await new RootTaxonomy().load();
  expect(server.sent).toHaveLength(2);
  await vi.waitUntil(() => localStorage.getItem('taxonomy-cache-last-update') === String(time));
  // The clock is put right.
  vi.setSystemTime(time - 300 * 24 * hour);
  // The stored time now lies 300 days ahead. A plain difference would be negative and so below 24
  // hours, yet such an answer has to count as too old.
  await new RootTaxonomy().load();
  expect(server.sent).toHaveLength(3);
});

test('neither a failure nor an answer without categories keeps the next one from asking', async () => {
  const root = new RootTaxonomy();
  reply = { success: false };
  expect(await root.load()).toBeNull();
  const empty = { type: 'PRIMARY_TAXONOMY_LIST', taxonomyList: [] };
  // The loop assigns the shared reply itself, so each round changes what the server answers.
  for (reply of [empty, new Response('')]) expect(await root.load()).toBeNull();
  reply = categories;
  expect(await root.load()).toEqual(categories);
  // JSON that was cut off, as stored text can be; it has to be treated like no text at all.
  localStorage.setItem('taxonomy-cache', '{"taxonomyList": [');
  await new RootTaxonomy().load();
  // Three answers that didn't count, one that did, and one request after the broken text.
  expect(server.sent).toHaveLength(5);
});

test('nor does an answer without categories to staff who order for a customer', async () => {
  onTestFinished(catalogue.searchParams.add(() => ({ customerNo: '100001' })));
  reply = { type: 'PRIMARY_TAXONOMY_LIST', taxonomyList: [] };
  // The contributed customer number makes the parameters non-empty, so this goes to the server and
  // past the kept categories.
  expect(await getProducts()).toBeNull();
  // A search may find none.
  expect(await getProducts({ searchTerm: 'seal' })).not.toBeNull();
});

test('other packages add to what is searched for, and the search has the last word', async () => {
  catalogue.searchParams.add(() => ({ customerNo: '100001', tqLoc: 'TX13' }));
  await getProducts();
  // Its own TX14 replaces the contributed TX13, while the customer number, which it doesn't name,
  // is still added.
  await getProducts({ searchTerm: 'seal', tqLoc: 'TX14' });
  await getProductDetail({ itemNo: '7' });
  expect(asked()).toEqual([
    { customerNo: '100001', tqLoc: 'TX13' },
    { customerNo: '100001', tqLoc: 'TX14', searchTerm: 'seal' },
    { customerNo: '100001', tqLoc: 'TX13', itemNo: '7' },
  ]);
});

test.each([
  ['a list', () => getProducts({ searchTerm: 'seal' })],
  ['a product', () => getProductDetail({ itemNo: '7' })],
])('the prices of %s are asked for again when the account changes meanwhile', async (_, ask) => {
  let customerNo = '1';
  onTestFinished(catalogue.searchParams.add(() => ({ customerNo })));
  server = fakeServer(({ fields }) => {
    // The account changes while the first request is being answered. The price repeats the
    // customer number that was asked for, so 2 shows that the first answer, with 1, was dropped.
    // The second request finds nothing changed and ends the repetition.
    customerNo = '2';
    return { itemCount: 1, itemList: [{ itemNo: '7', unitPrice: fields.customerNo }] };
  });
  const [product] = (await ask())!.itemList!.rows;
  expect(product).toMatchObject({ price: 2, isPricedElsewhere: false });
});

test('a list and the products in it are asked for again for whoever the order is for by then', async () => {
  let customerNo = '1';
  onTestFinished(catalogue.searchParams.add(() => ({ customerNo })));
  reply = { itemCount: 2, itemList: [{ itemNo: '7' }, { itemNo: '8' }] };
  const found = (await getProducts({ searchTerm: 'seal' }))!;
  customerNo = '2';
  await found.itemList!.reload();
  // If searchParams held the contributed customer 1, it would win here over 2, as a search's own
  // parameters do.
  await getProducts({ ...found.searchParams, searchTerm: 'belt' });
  expect(asked()).toMatchObject([
    { customerNo: '1', searchTerm: 'seal' },
    { customerNo: '2', searchTerm: 'seal' },
    { customerNo: '2', searchTerm: 'belt' },
  ]);
});

test('the categories of a brand are loaded again with the brand, in one list', async () => {
  const taxonomyListsByLevelOne = { Bearings: [{ id: 1 }], Seals: [{ id: 1 }, { id: 2 }] };
  reply = { type: 'BRAND_LANDING_PAGE', manufacturerDoc: { mfrCtlNo: '10013' }, taxonomyListsByLevelOne };
  const categoriesOfBrand = (await getProducts({ mfrCtlNo: '10013' }))!.taxonomyListsByLevelOne!;
  await categoriesOfBrand.reload();
  // Category 1 stands under both Bearings and Seals but comes once in the joined list.
  expect(categoriesOfBrand.rows.map(({ id }) => id)).toEqual([1, 2]);
  expect(asked()[1]).toMatchObject({ mfrCtlNo: '10013' });
});

test('products tell for which customer they were found: that of a link, or of the open order', async () => {
  const rows = (...numbers: string[]) =>
    numbers.map((itemNo) => ({ itemNo, customerStockNo: `CSN ${itemNo}` }));
  // 30 are announced and one is delivered, so there is a next page to load.
  reply = { type: 'ITEM_LIST', itemCount: 30, itemList: rows('1'), csnList: rows('2') };
  const { itemList, csnList } = (await getProducts({ searchTerm: 'CSN', customerNo: '500', tqLoc: 'TX13' }))!;
  const accounts = () => [itemList!, csnList!].map((list) => list.allRows.map(({ account }) => account));
  const found = 'TX13 500';
  expect(accounts()).toEqual([[found], [found]]);
  reply = { itemCount: 30, itemList: rows('3') };
  await itemList!.loadNextPage();
  expect(accounts()[0]).toEqual([found, found]);
  await itemList!.reload();
  expect(accounts()[0]).toEqual([found]);
  let customerNo = '600';
  onTestFinished(catalogue.searchParams.add(() => ({ customerNo, tqLoc: 'TX13' })));
  // The list was asked for with customer 500 in its own parameters, so the open order for 600
  // doesn't change it.
  await itemList!.reload();
  expect(accounts()[0]).toEqual([found]);
  const { itemList: others } = (await getProducts({ searchTerm: 'CSN' }))!;
  customerNo = '700';
  others!.setParams({ isFilterByInStock: true });
  // Nothing is awaited after setParams, so this is still the row found for 600, and it has to say
  // so although 700 is contributed by now.
  expect(others!.rows[0]).toMatchObject({ orderedFor: 'TX13 600', buyer: {} });
});
