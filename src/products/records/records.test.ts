/*
 * Checks how rows and replies of the catalogue become records: the short text of facets, the
 * choice of price, the conversions of a product, and the lists and parameters of a search. Rows go
 * in as plain objects through `Product.read` or `SolrResponse.answerTo`, and the getters and
 * stores are then compared. The tests share one `user`, whose language and account decide several
 * results, so whatever changes it has to put it back.
 */
import { afterEach, describe, expect, test } from 'vitest';
import { user } from '../../data/session/current';
import { TqCom } from '../../data/session/tq-com';
import { Guest } from '../../data/session/user-records';
import { priceText } from '../detail/price';
import { generateFacetFilter } from '../facets/facet-filter';
import { Facet } from './facet';
import { Product } from './product';
import { SolrResponse } from './solr-response';

afterEach(() => {
  user.language = 'en';
});

// The text after the last "|" counts, and "/" only where there is no "|": that keeps '1/2 in'
// whole. A count after ":" is cut off.
test.each([
  ['Color|Red:12', 'Red'],
  ['Size|1/2 in', '1/2 in'],
  ['a/b/c', 'c'],
  ['Steel:4', 'Steel'],
])('the facet %s reads %s', (value, display) => {
  expect(new Facet({ value }).display).toBe(display);
});

describe('a product', () => {
  // A price of 0 gives way to the default sales price, here 12.5, but stays 0 where there is none;
  // null needs both to be missing.
  test.each([
    [{}, null],
    [{ unitPrice: 0, defaultSalesUnitPrice: 12.5 }, 12.5],
    [{ unitPrice: 9, defaultSalesUnitPrice: 12.5 }, 9],
    [{ unitPrice: 0 }, 0],
  ])('with the prices %j costs %s', (prices, price) => {
    expect(Product.read(prices).price).toBe(price);
  });

  test('has its price for one account, not for the next one that is chosen', () => {
    const customer = (customerNum: string) => TqCom.read({ userID: 'A', branchNum: 'TX13', customerNum });
    user.setUserData(customer('10000100'));
    // `place` is fixed when the record is made, so it has to be read while the first customer is
    // set.
    const product = Product.read({ unitPrice: 9 });
    expect([product.isPricedElsewhere, priceText(product)]).toEqual([false, '$9.00']);
    user.renewUserData(customer('10000200'));
    expect([product.isPricedElsewhere, priceText(product)]).toEqual([true, '']);
    // The next tests find a guest again, not this customer.
    user.setUserData(new Guest());
  });

  test('has no features where the server writes nothing in their place', () => {
    expect(Product.read({ featuresAndBenefits: null }).featuresAndBenefits).toEqual([]);
  });

  test('is read as the server writes it', () => {
    const product = Product.read({
      manufacturerName: 'HALVORN',
      manufacturerPartNo: ' 6205 ',
      groupSerial: 'x12',
      costSource: 'RB',
      shortDescriptions: { en: ' Bearing ', fr: 'Roulement' },
      defaultSalesUomDescription: 'EACH',
      thumbNailImagePath: '/fsdb/1.svg',
      fullSizeImagePath: '',
      lastOrderedDate: 'Mar 5, 2025 02:07:00 PM',
      attributes: [{ displayName: 'Bore', value: '25 mm' }],
    });
    // The part number loses its spaces, and 'x12' counts as "X", which rules out substitutes.
    // Months count from 0 in `Date`, so 2 is March.
    expect(product).toMatchObject({
      displayName: 'Halvorn 6205',
      productSubstitution: false,
      isZCode: false,
      hasCostSourceSSS: true,
      shortDescription: 'Bearing',
      uom: 'each',
      thumbNailImagePath: '/fsdb/1.svg',
      fullSizeImagePath: '',
      lastOrderedDate: new Date(2025, 2, 5, 14, 7),
      qty: 1,
    });
    expect(product.attributes.rows[0]).toMatchObject({ displayName: 'Bore', value: '25 mm' });
    // The translation is chosen at each access, so the same record answers in the new language.
    user.language = 'fr';
    expect(product.shortDescription).toBe('Roulement');
  });
});

describe('a reply', () => {
  test('has no list where the server found nothing, and joins those of a brand', () => {
    // Joined, the ids are 1, 2, 2, 3; the second 2 goes because an earlier row has the same id.
    const reply = SolrResponse.answerTo(
      {},
      {
        itemList: [],
        taxonomyListsByLevelOne: { Bearings: [{ id: 1 }, { id: 2 }], Seals: [{ id: 2 }, { id: 3 }] },
      },
    );
    expect([reply.itemList, reply.csnList, reply.facets]).toEqual([null, null, null]);
    expect(reply.taxonomyListsByLevelOne!.rows.map(({ id }) => id)).toEqual([1, 2, 3]);
  });

  test('knows further pages, and what they and a further search have to ask for', () => {
    // One row of 60 has come, so there is more. `page`, `start` and `limit` are dropped, or a
    // further search would repeat the place of this one.
    const { itemList, searchParams } = SolrResponse.answerTo(
      { searchTerm: 'seal', page: 1, start: 0, limit: 25 },
      { itemCount: 60, itemList: [{ itemNo: '1' }] },
    );
    expect(searchParams).toEqual({ searchTerm: 'seal' });
    expect(itemList).toMatchObject({ totalCount: 60, hasMore: true, params: { searchTerm: 'seal' } });
  });

  test('offers the facets for the language of the person, and names what is chosen', () => {
    user.language = 'es';
    // A name without a language suffix counts as being in the person's language, so 'STRENGTH' and
    // 'BRAND' stay; 'TAXONOMY' is left out by name.
    const names = ['TAXONOMY', 'CATEGORY_en', 'CATEGORY_es', 'STRENGTH', 'BRAND'];
    const values = [
      { value: 'A', appliedToSearch: true },
      { value: 'B', appliedToSearch: false },
      { value: 'C', appliedToSearch: true },
    ];
    const facets = names.map((name) => ({ name, values: name === 'BRAND' ? values : [] }));
    const reply = SolrResponse.answerTo({}, { facets });
    expect(reply.facets!.rows.map(({ name }) => name)).toEqual(['CATEGORY_es', 'STRENGTH', 'BRAND']);
    expect(generateFacetFilter(reply.facets!)).toEqual({ BRAND: ['A', 'C'] });
    // Row 2 is 'BRAND', counted after the filter. With nothing chosen the result is null, not an
    // empty object.
    reply.facets!.rows[2]!.values.rows.forEach((facet) => facet.set('appliedToSearch', false));
    expect(generateFacetFilter(reply.facets!)).toBeNull();
  });
});
