/*
 * Checks the product catalogue, partly by calling its functions directly and partly through the
 * calls a visitor makes. The visitors made here share one world, and each user's visitor is kept,
 * so later calls go on in the same session. The fixed counts, prices and part numbers rest on the
 * catalogue coming out the same at every run. Where a result is hard to state in advance, as with
 * facets and stock, it is worked out a second way and compared.
 */
import { describe, expect, test } from 'vitest';
import { attributes, products } from './company/products/catalogue.ts';
import { narrow } from './company/products/facets.ts';
import { families } from './company/products/families/index.ts';
import { search } from './company/products/search.ts';
import { stockInCenters } from './company/products/stock.ts';
import { picture } from './pictures.ts';
import { visitor } from './testing.ts';
import { World } from './world.ts';

const world = new World();

const visitors = new Map<string, ReturnType<typeof visitor>>();

/** Calls as a guest or as one of the sample users. */
async function ask(name: string, params: Record<string, string> = {}, user = ''): Promise<any> {
  // A guest needs no sign-in and is stored before anything is awaited, so parallel guest calls
  // share one visitor. Parallel first calls of a named user would each sign in.
  const known = visitors.get(user) ?? visitor(world);
  if (user && !visitors.has(user)) await known.signIn(user);
  visitors.set(user, known);
  return known.ask(name, params);
}
const find = (params: Record<string, string>, user?: string) =>
  ask('TorvekMobileSOLRSearch.Products', { page: '1', start: '0', limit: '25', ...params }, user);

test('the catalogue holds what it promises', () => {
  const all = products();
  const prices = all.map(({ price }) => price);
  expect(all).toHaveLength(50_000);
  // Item numbers and barcodes go into one set: 50,000 of each make 100,000 only if no code stands
  // for two things.
  expect(new Set(all.flatMap(({ itemNo, upc }) => [itemNo, upc])).size).toBe(100_000);
  expect(new Set(all.map(({ brand, groupSerial }) => brand.number + groupSerial)).size).toBe(50_000);
  // A product without a price counts as 1, which lies between the two limits and so changes
  // neither. Left undefined, it would turn both results into NaN.
  expect([
    Math.min(...prices.map((price) => price ?? 1)),
    Math.max(...prices.map((price) => price ?? 1)),
  ]).toEqual([0.03, 1_250_000]);
  expect(prices).toContain(undefined);
  // The number 1 is made up, since a picture is found by the drawing's name alone. Collecting the
  // failures makes the message show which families lack one.
  expect(families.filter(({ drawing }) => !picture(`item/${drawing}-1.svg`))).toEqual([]);
});

describe('searching', () => {
  test.each(['6205-2RS C3', '62052RSC3', '6205 2rs c3', 'halvorn 6205-2rsc3', 'c3 HALV 62052RS'])(
    'finds a part number written %s',
    (term) => {
      const found = search(term).map(({ brand, partNo }) => `${brand.name} ${partNo}`);
      expect(found[0]).toBe('Halvorn 6205-2RS C3');
      // Other brands may make the same part and may follow, but nothing with another part number
      // may.
      expect(found.every((name) => name.endsWith('6205-2RS C3'))).toBe(true);
    },
  );

  test('finds one product by item number, barcode and TQNO, with too many zeros or too few', async () => {
    const [product] = search('6205-2RS C3');
    const { itemNo, upc, brand, groupSerial } = product!;
    // In turn: the item number in full and without its leading zeros, the barcode as it is and
    // with a zero too many, and the brand number with the group serial in small letters.
    for (const code of [
      itemNo,
      itemNo.replace(/^0+/, ''),
      upc,
      `0${upc}`,
      brand.number + groupSerial.toLowerCase(),
    ]) {
      expect(search(code)).toEqual([product]);
    }
    // A dash inside the digits makes it something other than an item number: 00106735 would be
    // written 10-6735 and must not lead to the product.
    expect(search(`${itemNo.slice(2, 4)}-${itemNo.slice(4)}`)).not.toContain(product);
  });

  test('takes words from anywhere, their beginnings and every kind of apostrophe', () => {
    const greases = search("miller's grease");
    expect(greases.length).toBeGreaterThan(100);
    expect(greases[0]).toMatchObject({
      brand: { name: "Miller's" },
      line: { path: ['Lubrication', 'Grease'] },
    });
    // Equality covers the order too, so neither the order of the words nor a shortened one may
    // change the ranking.
    expect(search('greas MILLER’S')).toEqual(greases);
    expect(search('millers grease')).toEqual(greases);
    expect(search('gronnvik').length).toBeGreaterThan(0);
    expect(attributes(search('25 mm bore')[0]!)).toContainEqual(['Bore Diameter', '25 mm']);
    // Every word has to match, so one unknown word empties the result. A term without letters or
    // digits finds nothing rather than the whole catalogue.
    expect([search('grease bicycle'), search(' - '), search('')]).toEqual([[], [], []]);
  });
});

test('facets count what a plain recount counts, together with "In Stock Only" and each other', () => {
  // Two facets with two values each, and one with an empty list, which must narrow nothing.
  const chosen: Record<string, string[]> = {
    BRAND: ['Halvorn', 'Nydrel'],
    BORE_DIAMETER: ['Bore Diameter|25 mm', 'Bore Diameter|30 mm'],
    SEAL_TYPE: [],
  };
  const found = search('ball bearing').slice(0, 1500);
  // The form of a value depends on its facet: a bare name for a brand, the path joined by bars for
  // a category, and column and text, as in "Bore Diameter|25 mm", for the rest.
  const has = (product: (typeof found)[number], name: string, value: string) => {
    if (name === 'BRAND') return product.brand.name === value;
    if (/^(CATEGORY|TAXONOMY)/.test(name)) return product.line.path.join('|') === value;
    return attributes(product).some(([column, text]) => `${column}|${text}` === value);
  };
  // Values of one facet are alternatives, while different facets must all agree. The facet named
  // in "except" is passed over, as its own counts need.
  const fits = (product: (typeof found)[number], except = '') =>
    stockInCenters(product) > 0 &&
    Object.entries(chosen).every(
      ([name, values]) =>
        name === except || !values.length || values.some((value) => has(product, name, value)),
    );

  const { products: narrowed, facets } = narrow(found, { chosen, inStockOnly: true });
  const numbersOf = (products: typeof found) => products.map(({ itemNo }) => itemNo);
  expect(numbersOf(narrowed)).toEqual(numbersOf(found.filter((product) => fits(product))));
  // Keeps the comparison above from passing on an empty or tiny result.
  expect(narrowed.length).toBeGreaterThan(10);
  expect(facets.map(({ name }) => name)).toEqual(
    expect.arrayContaining(['BRAND', 'BORE_DIAMETER', 'CATEGORY_en']),
  );
  for (const { name, values } of facets) {
    for (const { value, itemCount, appliedToSearch } of values) {
      // A facet's own choice doesn't limit its counts. With Halvorn and Nydrel chosen, a third
      // brand still shows how many products it would add, though the chosen bores and the stock do
      // limit it.
      const recount = found.filter((product) => fits(product, name) && has(product, name, value)).length;
      // Name and value stand on both sides so that a failure tells which count is wrong.
      expect([name, value, itemCount]).toEqual([name, value, recount]);
      expect(appliedToSearch).toBe(chosen[name]?.includes(value) ?? false);
    }
  }
});

test('product lists come page by page, in the order asked for', async () => {
  const sort = JSON.stringify([{ property: 'price', direction: 'DESC' }]);
  // The page number stays at 1 in these requests, so it is "start" that moves the window.
  const pages = await Promise.all(
    ['0', '25', '50'].map((start) => find({ taxonomyPath: 'Gears & Drives>Mill Drives', start, sort })),
  );
  const rows = pages.flatMap(({ itemList }) => itemList);
  const prices = rows.map(({ defaultSalesUnitPrice }) => defaultSalesUnitPrice);
  expect(pages[0]).toMatchObject({ type: 'ITEM_LIST', itemCount: 256 });
  // Three pages of 25 without a repeated item: the pages don't overlap.
  expect(new Set(rows.map(({ itemNo }) => itemNo)).size).toBe(75);
  expect(prices[0]).toBe(1_250_000);
  expect(prices).toEqual(prices.toSorted((a, b) => b - a));
  // Asked without page, start or limit, which "find" would fill in, to show that 25 is also the
  // default.
  expect((await ask('TorvekMobileSOLRSearch.Products', { searchTerm: 'seal' })).itemList).toHaveLength(25);
});

// Each case gives the parameters, the type of reply they lead to and the field that holds its
// list. In these cases a search term or a path of three levels leads to items, and a shorter path
// to a page of groups. The first level may also be given in Spanish.
test.each([
  [{}, 'PRIMARY_TAXONOMY_LIST', 'taxonomyList'],
  [{ taxonomyPath: 'Bearings' }, 'TAXONOMY_PAGE', 'taxonomyList'],
  [{ taxonomyPath: 'Rodamientos>Ball Bearings' }, 'TAXONOMY_PAGE', 'taxonomyList'],
  [{ taxonomyPath: 'Bearings', mfrName: 'halvorn' }, 'TAXONOMY_PAGE', 'taxonomyList'],
  [{ mfrCtlNo: '10013' }, 'BRAND_LANDING_PAGE', 'taxonomyListsByLevelOne'],
  [{ mfrCtlNo: '10013', taxonomyPath: 'Bearings>Mounted Bearings>Pillow Blocks' }, 'ITEM_LIST', 'itemList'],
  [{ taxonomyPath: 'Bearings', searchTerm: 'brass' }, 'ITEM_LIST', 'itemList'],
])('%j leads to %s', async (params, type, list) => {
  const reply = await find(params as Record<string, string>);
  expect(reply).toMatchObject({ type, searchParams: params });
  // Object.values takes an array as well as an object with keys, so one check serves the different
  // lists.
  expect(Object.values(reply[list]).length).toBeGreaterThan(0);
});

test('substitutes are of the same size, and some products have none', async () => {
  const { itemList } = await find({ searchTerm: 'halvorn 62052rs' });
  const [{ itemNo, groupSerial }] = itemList;
  // An item number together with its group serial asks for substitutes, which must not include the
  // item itself.
  const others = await find({ itemNo, groupSerialNo: groupSerial });
  expect(others.itemCount).toBeGreaterThan(5);
  expect(others.itemList.map((row: { itemNo: string }) => row.itemNo)).not.toContain(itemNo);
  // A product whose serial starts with X has no substitutes, and the reply is then an empty list
  // and no error.
  const fixed = products().find((each) => each.groupSerial.startsWith('X'))!;
  expect(await find({ itemNo: fixed.itemNo, groupSerialNo: fixed.groupSerial })).toMatchObject({
    itemCount: 0,
  });
});

test('customers find their own stock numbers and prices, and nobody else does', async () => {
  const [buyer, viewer] = ['buyer@lonestar.example', 'viewer@lonestar.example'];
  const own = await ask(
    'TorvekMobileCustomer.CustomerFrequentlyPurchasedItems',
    { TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' },
    buyer,
  );
  const [{ ITEM_NO: itemNo, customerStockNo }] = own.rows;
  const search = { searchTerm: customerStockNo.toLowerCase() };
  // A customer's user needs to name no account, while staff name the one they act for. Naming the
  // account gains neither another customer nor a guest anything.
  const csn = async (params: Record<string, string>, user?: string) =>
    (await find({ ...search, ...params }, user)).csnList.map((row: { itemNo: string }) => row.itemNo);
  expect(await csn({}, buyer)).toContain(itemNo);
  expect(await csn({ customerNo: '10000100' }, 'SALES')).toContain(itemNo);
  expect(await csn({ customerNo: '10000100' }, 'quotes@bluewater.example')).not.toContain(itemNo);
  expect(await csn({ customerNo: '10000100' })).toEqual([]);

  const detail = async (user?: string) =>
    (await ask('TorvekMobileSOLRSearch.ProductDetail', { itemNo }, user)).itemList[0];
  // The buyer's own price may equal the guest's list price but not exceed it. The viewer gets no
  // list price at all, and the buyer isn't told where the cost comes from.
  expect((await detail(buyer)).unitPrice).toBeLessThanOrEqual((await detail()).defaultSalesUnitPrice);
  expect(await detail(viewer)).not.toHaveProperty('defaultSalesUnitPrice');
  expect(await detail(buyer)).not.toHaveProperty('costSource');
});

test('stock by location agrees with the counts on the product page', async () => {
  const product = products().find((each) => stockInCenters(each) > 100)!;
  const { itemNo, groupSerial, brand } = product;
  const params = { tqLoc: 'TX13', itemNo, groupSerial, mfrCtlNo: brand.number, showAllBranches: 'Y' };
  const { rows } = await ask('Sourcing.AllLocations', params, 'SALES');
  const { itemList } = await ask('TorvekMobileSOLRSearch.ProductDetail', { itemNo, tqLoc: 'TX13' }, 'SALES');
  // Without a type, the sum runs over all locations.
  const total = (type?: string) =>
    rows
      .filter((row: { LOCATION_TYPE: string }) => !type || row.LOCATION_TYPE === type)
      .reduce((sum: number, row: { CALC_AVAIL_TO_SELL: number }) => sum + row.CALC_AVAIL_TO_SELL, 0);
  const own = rows.find((row: { TQ_LOC: string }) => row.TQ_LOC === 'TX13');
  // The product page's three counts are the branch itself, the locations of type W and everything
  // together.
  expect(itemList[0]).toMatchObject({
    locInv: own.CALC_AVAIL_TO_SELL,
    allDcInv: total('W'),
    corpInv: total(),
  });
  expect(await ask('Sourcing.AllLocations', params)).toMatchObject({ success: false });
});
