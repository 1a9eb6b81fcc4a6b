import { catalogue, contents, isAttribute, type Product } from './catalogue.ts';
import { isInStock } from './stock.ts';

export interface Narrowing {
  /** Chosen values by the names of their facets. */
  chosen: Record<string, readonly string[]>;
  inStockOnly: boolean;
}

export interface Facet {
  name: string;
  displayName: string;
  values: { value: string; itemCount: number; appliedToSearch: boolean }[];
}

/** An attribute that fewer of the products have than this share isn't offered. */
const LEAST_SHARE = 0.2;

/** Facets that show categories; names that end in a language are for its speakers. */
const CATEGORY_FACETS: Record<string, string> = {
  TAXONOMY: 'Taxonomy',
  CATEGORY_en: 'Category',
  CATEGORY_es: 'Categoría',
  CATEGORY_fr: 'Catégorie',
};

/** What can be narrowed by, with its values in their order and the options that have them. */
interface Column {
  name: string;
  values: { value: string; options: number[] }[];
}

function columns(): Column[] {
  const all = new Map<string, Map<string, number[]>>();
  catalogue.get(contents).options.forEach(({ values }, option) => {
    for (const [name, text] of Object.entries(values)) {
      if (!text || !(isAttribute(name) || name === 'path')) continue;
      const known = all.get(name) ?? new Map<string, number[]>();
      all.set(name, known);
      const value = facetValue(name, text);
      known.set(value, [...(known.get(value) ?? []), option]);
    }
  });
  return [...all].map(([name, values]) => ({
    name,
    values: [...values]
      .map(([value, options]) => ({ value, options }))
      .sort((a, b) => order(a.value, b.value)),
  }));
}

function facetName(column: string): string {
  return column.toUpperCase().replace(/[^A-Z0-9]+/g, '_');
}

/** People read what follows the last "|", or a "/" if there is none. */
function facetValue(column: string, text: string): string {
  if (column === 'path') return text.replaceAll('>', '|');
  return column === 'Brand' ? text : `${column}|${text}`;
}

/** Sizes by size, "1-1/2 in" after "1 in", the rest by the alphabet. */
function order(a: string, b: string): number {
  return size(a) - size(b) || a.localeCompare(b, 'en', { numeric: true });
}

function size(value: string): number {
  const [, whole, top, bottom] =
    /(?:^|\|)(?:(\d+(?:\.\d+)?)(?:-|(?![\d/])))?(?:(\d+)\/(\d+))?/.exec(value) ?? [];
  return Number(whole ?? 0) + Number(top ?? 0) / Number(bottom ?? 1);
}

interface Filter {
  column: Column;
  chosen: readonly string[];
  allowed: Set<number>;
  /** By option, the products that nothing but this filter keeps out. */
  keptOut: Int32Array;
}

function filters(chosen: Narrowing['chosen']): Filter[] {
  return Object.entries(chosen).flatMap(([name, values]) => {
    const column = catalogue
      .get(columns)
      .find((each) => (name in CATEGORY_FACETS ? each.name === 'path' : facetName(each.name) === name));
    if (!column || !values.length) return [];
    const options = column.values.flatMap((each) => (values.includes(each.value) ? each.options : []));
    return [{ column, chosen: values, allowed: new Set(options), keptOut: counts() }];
  });
}

function counts(): Int32Array {
  return new Int32Array(catalogue.get(contents).options.length);
}

/**
 * Keeps the products that have a chosen value of every facet. A value's count tells how many there would be with it
 * and the choices in all other facets.
 */
export function narrow(
  found: readonly Product[],
  { chosen, inStockOnly }: Narrowing,
): { products: Product[]; facets: Facet[] } {
  const active = filters(chosen);
  const kept = counts();
  const products: Product[] = [];
  for (const product of found) {
    if (inStockOnly && !isInStock(product)) continue;
    const against = active.filter(({ allowed }) => !product.options.some((option) => allowed.has(option)));
    if (against.length > 1) continue;
    if (!against.length) products.push(product);
    const counted = against[0]?.keptOut ?? kept;
    for (const option of product.options) counted[option]! += 1;
  }
  const facets = catalogue.get(columns).flatMap((column) => {
    const filter = active.find((each) => each.column === column);
    return facetsOf(column, kept, products.length, filter);
  });
  return { products, facets };
}

function facetsOf({ name, values }: Column, kept: Int32Array, total: number, filter?: Filter): Facet[] {
  const offered = values
    .map(({ value, options }) => ({
      value,
      itemCount: options.reduce((sum, each) => sum + kept[each]! + (filter?.keptOut[each] ?? 0), 0),
      appliedToSearch: filter?.chosen.includes(value) ?? false,
    }))
    .filter(({ itemCount, appliedToSearch }) => itemCount || appliedToSearch);
  const covered = offered.reduce((sum, { itemCount }) => sum + itemCount, 0);
  if (!filter && (offered.length < 2 || covered < LEAST_SHARE * total)) return [];
  const names = name === 'path' ? CATEGORY_FACETS : { [facetName(name)]: name };
  return Object.entries(names).map(([each, displayName]) => ({ name: each, displayName, values: offered }));
}
