/*
 * Answers the catalogue operations: browsing and searching, the details of one product, and
 * feedback on a product. For browsing, findPage resolves the category and brand that are named and
 * then chooses between a list of products, a category page, a brand page and the top page. Lists
 * run through findProducts for the match, narrow for facets and stock, and page for sorting and
 * cutting, and only then become rows. Each search answer also carries back the criteria it was
 * made from.
 */
import { customerPrice } from '../company/products/price.ts';
import { type Brand, brands, findBrand } from '../company/products/brands.ts';
import {
  catalogue,
  findProduct,
  type Product,
  products as allProducts,
} from '../company/products/catalogue.ts';
import { customerParts } from '../company/products/customer-parts.ts';
import { narrow } from '../company/products/facets.ts';
import { substitutes } from '../company/products/related.ts';
import { search } from '../company/products/search.ts';
import {
  type Category,
  findCategory,
  findCategoryById,
  inLanguages,
  isWithin,
  nameOf,
  pathIn,
  taxonomy,
} from '../company/products/taxonomy.ts';
import type { Company } from '../company/company.ts';
import { type Call, GENERAL_ERROR, type Operations, page, Refusal } from '../operation.ts';
import { type Reader, productRow, readerOf } from './product-rows.ts';

/** The catalogue, open to everybody: categories, brands, products. */
export const products: Operations = {
  'TorvekMobileSOLRSearch.Products': {
    answer: (call) => ({ ...findPage(call), searchParams: criteria(call) }),
  },
  'TorvekMobileSOLRSearch.ProductDetail': {
    required: ['itemNo'],
    answer(call) {
      const product = findProduct(call.params.itemNo);
      // An unknown number is no error: the answer is an empty list with a count of 0.
      const itemList = product ? [productRow(product, readerOf(call))] : [];
      return { type: 'ITEM_LIST', itemCount: itemList.length, itemList, searchParams: criteria(call) };
    },
  },
  'Feedback.SubmitProduct': {
    required: ['parameters'],
    answer(call) {
      const sent = call.json<ProductFeedback>('parameters');
      // The address and the origin may be missing; the item and the comment may not.
      if (!sent?.itemId || !sent.userComments)
        throw new Refusal(GENERAL_ERROR, 'The feedback is incomplete.');
      call.company.get(productFeedback).push(sent);
      return { success: true };
    },
  },
};

interface ProductFeedback {
  originUrl: string;
  itemId: string;
  userComments: string;
  userEmailAddress: string;
}

/**
 * Serves as the key for company.get and makes the empty list that feedback is pushed to.
 */
export function productFeedback(_company: Company): ProductFeedback[] {
  return [];
}

/**
 * These are dropped from the criteria sent back, so the token is not repeated in an answer.
 */
const PAGING = ['page', 'start', 'limit', 'id', 'CSRF_AUTH_TOKEN'];

/** What the call asks for, without the part of the list that it wants. */
function criteria({ params }: Call): Record<string, string> {
  // Parameters with an empty value are dropped as well.
  return Object.fromEntries(
    Object.entries(params).filter(([name, value]) => value && !PAGING.includes(name)),
  );
}

/** Where something is named to look for, products; else the categories and brands on the way to them. */
function findPage(call: Call) {
  const { taxonomyPath, taxonomyId, mfrCtlNo, mfrName, searchTerm, itemNo, groupSerialNo, facetList } =
    call.params;
  const top = catalogue.get(taxonomy);
  // A path takes precedence over an id. If the path is not found, the id is not tried. With
  // neither, the search covers the whole taxonomy.
  const category = taxonomyPath
    ? findCategory(taxonomyPath)
    : taxonomyId
      ? findCategoryById(taxonomyId)
      : top;
  const brand = findBrand(mfrCtlNo, mfrName);
  // A brand that was named but not found must end here. Further on, a missing brand means no
  // restriction, and the list would show the products of other brands.
  const isUnknown = !category || ((mfrCtlNo || mfrName) && !brand);
  if (isUnknown) return itemPage(call, []);

  const isSearch = searchTerm || itemNo || groupSerialNo || facetList || call.params.isFilterByInStock;
  // A category without children has nothing to browse, so it lists its products at once.
  if (isSearch || !category.children.length) return itemPage(call, findProducts(call, category, brand));
  if (category !== top) return categoryPage(category, brand);
  // The type has to come after the spread, as it replaces the one that categoryPage sets.
  return brand ? brandPage(brand) : { ...categoryPage(top), type: 'PRIMARY_TAXONOMY_LIST' };
}

function findProducts({ params }: Call, category: Category, brand?: Brand): readonly Product[] {
  const { searchTerm, itemNo, groupSerialNo } = params;
  let found = searchTerm ? search(searchTerm) : allProducts();
  if (itemNo) {
    const product = findProduct(itemNo);
    // With a group number as well, the item stands for its substitutes instead of itself. An
    // unknown item gives undefined, from which Set makes an empty set, so nothing is found.
    const wanted = new Set(product && (groupSerialNo ? substitutes(product) : [product]));
    // Filtering the search result keeps the order of the search; without a term the order is that
    // of the substitutes.
    found = searchTerm ? found.filter((each) => wanted.has(each)) : [...wanted];
  } else if (groupSerialNo) {
    found = found.filter(({ groupSerial }) => groupSerial === groupSerialNo);
  }
  // Brand and category apply to named items too, so an item outside the chosen category is not
  // listed. Brands are compared as objects, which works as long as both come from the same list.
  return found.filter((product) => (!brand || product.brand === brand) && isWithin(product, category));
}

const PAGE_SIZE = '25';

function itemPage(call: Call, found: readonly Product[]) {
  const reader = readerOf(call);
  const { products, facets } = narrow(found, {
    chosen: call.json<Record<string, string[]>>('facetList') ?? {},
    inStockOnly: call.params.isFilterByInStock === 'true',
  });
  // The call is copied to give it a default limit, also where the limit is empty, so the original
  // parameters stay as they were. Products are paged in their sortable form, and full rows are
  // built just for those that page returns.
  const { rows, rows_count } = page(
    { ...call, params: { ...call.params, limit: call.params.limit || PAGE_SIZE } },
    products.map((product) => sortable(product, reader)),
  );
  // csnList is looked up apart from the list: category, brand, facets and paging have no effect on
  // it.
  return {
    type: 'ITEM_LIST',
    itemCount: rows_count,
    itemList: rows.map(({ product }) => productRow(product, reader)),
    csnList: findByStockNumber(call.params.searchTerm, reader).map((product) => productRow(product, reader)),
    facets,
  };
}

/** What a product list can be sorted by. */
function sortable(product: Product, { customer }: Reader) {
  return {
    product,
    itemNo: product.itemNo,
    manufacturerName: product.brand.name,
    manufacturerPartNo: product.partNo,
    displayName: `${product.brand.name} ${product.partNo}`,
    price: customerPrice(product, customer) ?? product.price,
  };
}

function findByStockNumber(term = '', { company, customer }: Reader): Product[] {
  const wanted = withoutSigns(term);
  // Without this check an empty term would match each stock number, since every text starts with
  // the empty one.
  if (!wanted || !customer) return [];
  // Case and signs are ignored and the beginning is enough: "ab-12" finds "AB 1207".
  return [...customerParts(company, customer.number).values()]
    .filter(({ stockNo }) => withoutSigns(stockNo).startsWith(wanted))
    .map(({ product }) => product);
}

function withoutSigns(text: string): string {
  return text.toUpperCase().replace(/[^A-Z0-9]/g, '');
}

function categoryPage(category: Category, brand?: Brand) {
  // The top has an empty path and is given no root. Once a brand is chosen, the list of
  // manufacturers is left out.
  return {
    type: 'TAXONOMY_PAGE',
    taxonomyRoot: category.path.length ? categoryRow(category) : undefined,
    taxonomyList: childrenWith(category, brand),
    manufacturerList: brand ? undefined : brands.filter((each) => sells(each, category)).map(brandRow),
  };
}

function brandPage(brand: Brand) {
  const levelOne = catalogue.get(taxonomy).children.filter((category) => sells(brand, category));
  // The lists are keyed by the category's name, so names on the first level have to differ.
  const lists = levelOne.map((category) => [nameOf(category), childrenWith(category, brand)] as const);
  return {
    type: 'BRAND_LANDING_PAGE',
    manufacturerDoc: brandRow(brand),
    taxonomyListsByLevelOne: Object.fromEntries(lists),
  };
}

function childrenWith({ children }: Category, brand?: Brand) {
  return children.filter((child) => !brand || sells(brand, child)).map(categoryRow);
}

/**
 * Families refer to brands by name, not by number, so the spelling has to be the same in both.
 */
function sells({ name }: Brand, { lines }: Category): boolean {
  return lines.some(({ family }) => family.brands.includes(name));
}

const IMAGES = '/torvek3/fsdb/images';

/**
 * Called through map, which passes the index as the place: the first child gets display order 1.
 */
function categoryRow(category: Category, place = 0) {
  // Expects at least one line in the category; an empty one would throw here.
  const { family } = category.lines[0]!;
  // Counts lines. A category is marked hazardous only if it consists of a single line whose family
  // is.
  const families = category.lines.length;
  const kinds = category.children.map((child) => nameOf(child).toLowerCase()).join(', ');
  const picture = `${IMAGES}/category/${family.drawing}-${category.id}.svg`;
  return {
    id: category.id,
    nodeNames: inLanguages((language) => pathIn(language, category).split('>').at(-1)!),
    nodePaths: inLanguages((language) => pathIn(language, category)),
    nodeDescriptions: inLanguages(() => (kinds ? `${nameOf(category)}: ${kinds}` : '')),
    nodeLevel: category.path.length,
    displayOrder: place + 1,
    imagePath: picture,
    bannerImagePath: picture,
    isBrowsable: true,
    isIndustrial: true,
    isHazardous: families === 1 && family.isHazardous === true,
    leafNode: !category.children.length,
  };
}

function brandRow({ number, name, story }: Brand) {
  // The story decides whether a brand has a landing page; without one the image path is undefined
  // too.
  return {
    mfrCtlNo: number,
    manufacturerName: name,
    isBrandLandingPage: story !== undefined,
    brandLandingCopy: story ?? '',
    brandLandingImagePath: story && `${IMAGES}/brand/${number}.svg`,
  };
}
