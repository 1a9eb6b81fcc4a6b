/*
 * Checks Narrowing against a fake server that filters three products by brand and stock. Each test
 * starts with a new Narrowing on a search not yet narrowed, and opened collects the products it
 * opens by itself. Small helpers read what the tests compare: the rows shown, the number of marked
 * values and the fields last sent. The cases run from choosing and clearing to a single product
 * left, an empty result, a failing server and a load given up.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { giveUpWaiting } from '../../data/request/view-mask';
import type { Product } from '../records/product';
import { SolrResponse } from '../records/solr-response';
import { canNarrow, Narrowing } from './narrowing';

const brands = ['Halvorn', 'Nydrel', 'Miller'];
const products = brands.map((manufacturerName, at) => ({ itemNo: String(at + 1), manufacturerName }));

/** A catalogue of three products, one of each brand. */
function find({ facetList, isFilterByInStock }: Record<string, string>) {
  // The choice arrives as JSON text. Without a facetList, or with an empty BRAND, chosen is empty
  // and lets all brands through.
  const chosen: string[] = JSON.parse(facetList ?? '{}').BRAND ?? [];
  // Only Miller, item 3, counts as in stock, so the stock filter always leaves a single product.
  const found = products.filter(
    ({ manufacturerName: brand }) =>
      (!chosen.length || chosen.includes(brand)) && (!isFilterByInStock || brand === 'Miller'),
  );
  // All the brands come back even when their products are filtered out, with the chosen ones
  // marked.
  const values = brands.map((value) => ({ value, appliedToSearch: chosen.includes(value) }));
  return { itemCount: found.length, itemList: found, facets: [{ name: 'BRAND', values }] };
}

let server: ReturnType<typeof fakeServer>;
let isDown: boolean;
let opened: string[];
let narrowing: Narrowing;

beforeEach(() => {
  isDown = false;
  // The flag is read at each request, so a test can let the server fail and recover midway.
  server = fakeServer(({ fields }) => (isDown ? { success: false } : find(fields)));
  opened = [];
  const response = SolrResponse.answerTo({ searchTerm: 'bearing' }, find({}));
  narrowing = new Narrowing(response, ({ itemNo }: Product) => opened.push(itemNo));
  fakeSession();
  recordedNotices();
});
afterEach(() => narrowing.end());

const shown = () => narrowing.products.rows.map(({ itemNo }) => itemNo).join();
const marked = () => narrowing.response.facets!.rows[0]!.selectedCount;
const lastAsked = () => server.sent.at(-1)!.fields;

test('facets and stock narrow the same search, and each is taken back', async () => {
  await narrowing.choose('BRAND', ['Halvorn', 'Nydrel']);
  expect([shown(), marked(), narrowing.response.itemCount]).toEqual(['1,2', 2, 2]);
  expect(lastAsked()).toMatchObject({ searchTerm: 'bearing', facetList: '{"BRAND":["Halvorn","Nydrel"]}' });
  await narrowing.clear('BRAND');
  // Clearing one category sends it with an empty array, while clearAll sends no facetList at all.
  expect([shown(), marked(), lastAsked().facetList]).toEqual(['1,2,3', 0, '{"BRAND":[]}']);
  await narrowing.choose('BRAND', ['Halvorn', 'Nydrel']);
  await narrowing.clearAll();
  expect([shown(), marked(), lastAsked().facetList]).toEqual(['1,2,3', 0, undefined]);
  // With no value marked the filter becomes null, so the field is left out, unlike after clear.
  await narrowing.choose('BRAND', []);
  expect(lastAsked()).not.toHaveProperty('facetList');
});

test('a single product that facets leave opens, and the list is as it was before', async () => {
  await narrowing.choose('BRAND', ['Halvorn', 'Nydrel']);
  // Nydrel leaves only item 2, which opens. The undo kept from the marking then brings back the
  // two products and two marks from before.
  await narrowing.choose('BRAND', ['Nydrel']);
  expect(opened).toEqual(['2']);
  expect([shown(), marked(), narrowing.products.totalCount]).toEqual(['1,2', 2, 2]);
  // Another load shows that the former filter was put back as well, not just the rows.
  await narrowing.products.reload();
  expect(lastAsked().facetList).toBe('{"BRAND":["Halvorn","Nydrel"]}');
});

test('a single product in stock opens and stays alone in the list', async () => {
  // The stock filter marks no facet, so there is no undo to run when the single product opens, and
  // the list keeps it.
  await narrowing.setInStockOnly(true);
  expect([opened.join(), shown(), lastAsked().isFilterByInStock]).toEqual(['3', '3', 'true']);
  await narrowing.setInStockOnly(false);
  expect([shown(), lastAsked()]).toEqual([
    '1,2,3',
    expect.not.objectContaining({ isFilterByInStock: 'true' }),
  ]);
});

test('a product that was the only one all along is open already', async () => {
  narrowing.end();
  const response = SolrResponse.answerTo({ isFilterByInStock: true }, find({ isFilterByInStock: 'true' }));
  narrowing = new Narrowing(response, ({ itemNo }: Product) => opened.push(itemNo));
  // The response counted one product from the start, so finding one again opens nothing.
  await narrowing.products.reload();
  expect([shown(), opened]).toEqual(['3', []]);
});

test('what leaves neither products nor facets can be taken back', async () => {
  const state = () => [canNarrow(narrowing.response), narrowing.hasChosen];
  const nothing = { itemCount: 0, itemList: [], facets: [] };
  // As soon as anything is narrowed, this server finds nothing and names no facets, so hasChosen
  // has to go by the filters of the products.
  server = fakeServer(({ fields }) => (fields.facetList || fields.isFilterByInStock ? nothing : find({})));
  await narrowing.choose('BRAND', ['Halvorn', 'Nydrel']);
  expect([shown(), ...state()]).toEqual(['', true, true]);
  await narrowing.clearAll();
  expect([shown(), ...state()]).toEqual(['1,2,3', true, false]);
  // Stock is a parameter and not a filter: it gives canNarrow something to take back, but
  // hasChosen stays false.
  await narrowing.setInStockOnly(true);
  expect([shown(), ...state()]).toEqual(['', true, false]);
});

test('what fails to load is taken back', async () => {
  isDown = true;
  await narrowing.choose('BRAND', ['Halvorn', 'Nydrel']);
  expect([shown(), marked()]).toEqual(['1,2,3', 0]);
  await narrowing.setInStockOnly(true);
  expect(narrowing.isInStockOnly).toBe(false);
  isDown = false;
  await narrowing.choose('BRAND', ['Halvorn', 'Nydrel']);
  isDown = true;
  // When clearAll fails, both products and both marks stay, and the reload below shows that the
  // former filter is sent again.
  await narrowing.clearAll();
  expect([shown(), marked()]).toEqual(['1,2', 2]);
  isDown = false;
  await narrowing.products.reload();
  expect(lastAsked().facetList).toBe('{"BRAND":["Halvorn","Nydrel"]}');
});

test('whoever goes back before the products have come finds what was there, and nothing chosen', async () => {
  // Not awaited yet, so that the load can be given up under way. The brand is marked at once,
  // before any answer.
  const choosing = narrowing.choose('BRAND', ['Halvorn']);
  expect([marked(), giveUpWaiting()]).toEqual([1, true]);
  await choosing;
  // Nothing was sent, and the mark set in advance is gone again.
  expect([shown(), marked(), server.sent]).toEqual(['1,2,3', 0, []]);
});
