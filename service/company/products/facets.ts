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

function columnOf(name: string, columns: Iterable<string>): string | undefined {
  return name in CATEGORY_FACETS ? 'path' : [...columns].find((column) => nameOf(column) === name);
}

function nameOf(column: string): string {
  return column.toUpperCase().replace(/[^A-Z0-9]+/g, '_');
}

/** People read what follows the last "|", or a "/" if there is none. */
function valueOf(column: string, value: string): string {
  if (column === 'path') return value.replaceAll('>', '|');
  return column === 'Brand' ? value : `${column}|${value}`;
}

/** What can be narrowed by: each column with its values and the options that have them. */
function columns(): Map<string, Map<string, number[]>> {
  const all = new Map<string, Map<string, number[]>>();
  catalogue.get(contents).options.forEach(({ values }, option) => {
    for (const [column, value] of Object.entries(values)) {
      if (!value || !(isAttribute(column) || column === 'path')) continue;
      const known = all.get(column) ?? new Map<string, number[]>();
      all.set(column, known);
      const name = valueOf(column, value);
      known.set(name, [...(known.get(name) ?? []), option]);
    }
  });
  return all;
}

/**
 * Keeps the products that have a chosen value of every facet. A value's count tells how many there would be with it
 * and the choices in all other facets.
 */
export function narrow(
  found: readonly Product[],
  { chosen, inStockOnly }: Narrowing,
): { products: Product[]; facets: Facet[] } {
  const all = catalogue.get(columns);
  const { length } = catalogue.get(contents).options;
  const filters = Object.entries(chosen).flatMap(([name, values]) => {
    const column = columnOf(name, all.keys());
    if (!column || !values.length) return [];
    const allowed = new Set(values.flatMap((value) => all.get(column)?.get(value) ?? []));
    return [{ column, values, allowed, counts: new Int32Array(length) }];
  });
  const counts = new Int32Array(length);
  const products: Product[] = [];

  for (const product of found) {
    if (inStockOnly && !isInStock(product)) continue;
    const failed = filters.filter(({ allowed }) => !product.options.some((option) => allowed.has(option)));
    if (!failed.length) products.push(product);
    const counted = failed.length
      ? failed.length === 1
        ? [failed[0]!.counts]
        : []
      : [counts, ...filters.map((each) => each.counts)];
    for (const each of counted) for (const option of product.options) each[option]! += 1;
  }

  const facets = [...all].flatMap(([column, values]) => {
    const filter = filters.find((each) => each.column === column);
    const own = filter?.counts ?? counts;
    const rows = [...values]
      .map(([value, options]) => ({
        value,
        itemCount: options.reduce((sum, option) => sum + own[option]!, 0),
        appliedToSearch: filter?.values.includes(value) ?? false,
      }))
      .filter(({ itemCount, appliedToSearch }) => itemCount || appliedToSearch)
      .sort((a, b) => order(a.value, b.value));
    const covered = rows.reduce((sum, { itemCount }) => sum + itemCount, 0);
    if (!filter && (rows.length < 2 || covered < LEAST_SHARE * products.length)) return [];
    const names = column === 'path' ? CATEGORY_FACETS : { [nameOf(column)]: column };
    return Object.entries(names).map(([name, displayName]) => ({ name, displayName, values: rows }));
  });
  return { products, facets };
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
