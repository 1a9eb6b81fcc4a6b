import { Memory } from '../../memory.ts';
import { type Random, random } from '../random.ts';
import { type Brand, brands } from './brands.ts';
import { families } from './families/index.ts';
import { each, type Family, type Unit } from './family.ts';

/** Products never change, so that all companies share them; made, like what is derived from them, at first use. */
export const catalogue = new Memory();

/** One value of a choice, of a brand or of a family: what products can be found and narrowed by. */
export interface Option {
  /** By column, see `Family`. */
  values: Record<string, string>;
}

export interface Product {
  /** Its place in the catalogue. */
  at: number;
  itemNo: string;
  upc: string;
  brand: Brand;
  line: Line;
  partNo: string;
  /** Letter, product group and serial number; "X" has no substitutes, "Z" is made to order. */
  groupSerial: string;
  /** The list price. */
  price?: number;
  /** Places in the list of options: the brand's, the family's and, choice by choice, what was chosen. */
  options: readonly number[];
}

/** A family with what all its products share. */
export interface Line {
  family: Family;
  /** The product group: two digits. */
  group: string;
  path: readonly string[];
  unit: Unit;
  /** Places in the list of options: its own, and those of its choices. */
  own: number;
  choices: readonly (readonly number[])[];
}

interface Catalogue {
  products: readonly Product[];
  lines: readonly Line[];
  options: readonly Option[];
}

const PRODUCTS = 50_000;

export function contents(): Catalogue {
  const options: Option[] = [];
  const add = (values: Record<string, string>) => options.push({ values }) - 1;

  const familyOptions = families.map(({ path }) => add({ path }));
  const brandOptions = new Map(
    brands.map((brand) => [brand.name, { brand, at: add({ Brand: brand.name }) }]),
  );
  const lines = families.map((family, index): Line => ({
    family,
    group: String(index + 1).padStart(2, '0'),
    path: family.path.split('>'),
    unit: family.unit ?? each,
    own: familyOptions[index]!,
    choices: Object.entries(family.choices).map(([columns, rows]) =>
      rows.map((row) => add(record(columns, row))),
    ),
  }));

  const source = random('products');
  const products: Product[] = [];
  const sizes = share(PRODUCTS, lines.map(variants));
  lines.forEach((line, index) => {
    const { family } = line;
    const number = numbering(line);
    const partNo = template(family.partNo, family);
    const last = variants(line) - 1;
    for (const variant of spread(source, sizes[index]!, last + 1)) {
      const { brand, at } = brandOptions.get(family.brands[variant % family.brands.length]!)!;
      const chosen = choose(line, Math.floor(variant / family.brands.length));
      products.push({
        at: products.length,
        itemNo: String(100_003 + products.length * 17).padStart(8, '0'),
        upc: upc(brand, products.length),
        brand,
        line,
        partNo: partNo(chosen.map((each) => options[each]!.values)),
        groupSerial: number(source, brand),
        price: price(source, family, variant / last),
        options: [at, line.own, ...chosen],
      });
    }
  });
  return { products, lines, options };
}

function record(columns: string, row: string): Record<string, string> {
  const values = row.split('|');
  return Object.fromEntries(columns.split('|').map((column, index) => [column, values[index] ?? '']));
}

function variants({ family, choices }: Line): number {
  return choices.reduce((product, options) => product * options.length, family.brands.length);
}

/** Shares a number out evenly; who can't take that much leaves the rest to the others. */
function share(total: number, capacities: readonly number[]): number[] {
  const shares: number[] = [];
  const smallestFirst = capacities.map((_, index) => index).sort((a, b) => capacities[a]! - capacities[b]!);
  smallestFirst.forEach((index, done) => {
    shares[index] = Math.min(capacities[index]!, Math.floor(total / (capacities.length - done)));
    total -= shares[index];
  });
  return shares;
}

/** So many different numbers below a limit, ascending and evenly spread, the first and the last included. */
function* spread(source: Random, count: number, limit: number): Generator<number> {
  let last = -1;
  for (let index = 0; index < count; index++) {
    const isEnd = index === 0 || index === count - 1;
    const wanted = isEnd ? (index ? limit - 1 : 0) : ((index + source.next()) * limit) / count;
    last = Math.max(last + 1, Math.floor(wanted));
    yield last;
  }
}

/** The options that a variant's number stands for, the first choice changing slowest. */
function choose({ choices }: Line, variant: number): number[] {
  const chosen: number[] = [];
  for (let index = choices.length - 1; index >= 0; index--) {
    const options = choices[index]!;
    chosen.unshift(options[variant % options.length]!);
    variant = Math.floor(variant / options.length);
  }
  return chosen;
}

/** Puts the values of a family's choices, in the order of these, into a text. */
function template(text: string, { choices }: Family): (chosen: readonly Record<string, string>[]) => string {
  const columns = Object.keys(choices).map((names) => names.split('|'));
  // What stands between braces comes out at the odd places.
  const parts = text.split(/[{}]/).map((part, index) => {
    const choice = columns.findIndex((names) => names.includes(part));
    if (index % 2 && choice < 0) throw new Error(`No choice has the column ${part}`);
    return { part, choice: index % 2 ? choice : -1 };
  });
  return (chosen) => {
    let filled = '';
    for (const { part, choice } of parts) filled += choice < 0 ? part : chosen[choice]![part]!;
    return filled.trim();
  };
}

/** Serial numbers count up by brand, a thousand for each letter. */
function numbering({ group }: Line) {
  const used = new Map<string, number>();
  return (source: Random, brand: Brand): string => {
    const kind = source.chance(0.06) ? 'X' : source.chance(0.01) ? 'Z' : 'A';
    const serial = used.get(kind + brand.number) ?? 0;
    used.set(kind + brand.number, serial + 1);
    const letter = kind === 'A' ? 'ABCDEFGH'[Math.floor(serial / 1000)]! : kind;
    return letter + group + String(serial % 1000).padStart(3, '0');
  };
}

/** Twelve digits, of which the last one checks the others. */
function upc(brand: Brand, at: number): string {
  const digits = `0${brand.number}${String(at).padStart(5, '0')}`;
  let sum = 0;
  for (let index = 0; index < digits.length; index++) sum += Number(digits[index]) * (index % 2 ? 1 : 3);
  return digits + ((10 - (sum % 10)) % 10);
}

/** Rises with the size from exactly the lowest price to exactly the highest; some products have none. */
function price(source: Random, { price: [low, high] }: Family, position: number): number | undefined {
  const shifted = position + (source.next() - 0.5) * position * (1 - position);
  const amount = Math.round(100 * low * (high / low) ** shifted) / 100;
  const isEnd = position === 0 || position === 1;
  return source.chance(0.04) && !isEnd ? undefined : amount;
}

export function products(): readonly Product[] {
  return catalogue.get(contents).products;
}

function byItemNo(): Map<string, Product> {
  return new Map(products().map((product) => [product.itemNo, product]));
}

export function findProduct(itemNo?: string): Product | undefined {
  return catalogue.get(byItemNo).get(itemNo?.trim() ?? '');
}

/** The chosen options, without the brand's and the family's. */
function chosenValues(product: Product): Record<string, string>[] {
  const { options } = catalogue.get(contents);
  return product.options.slice(2).map((each) => options[each]!.values);
}

export function description(product: Product): string {
  const { family } = product.line;
  const text = template(family.text, family)(chosenValues(product).map(asWords));
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** Values begin with a capital, which only stays inside a sentence where it belongs to the word: "PTFE", "M8". */
function asWords(values: Record<string, string>): Record<string, string> {
  const inSentence = (value: string) => value.replace(/^[A-Z](?=[a-z])/, (letter) => letter.toLowerCase());
  return Object.fromEntries(Object.entries(values).map(([column, value]) => [column, inSentence(value)]));
}

/** What people see of the choices, by name. */
export function attributes(product: Product): [name: string, value: string][] {
  return chosenValues(product).flatMap((values) =>
    Object.entries(values).filter(([name, value]) => isAttribute(name) && value),
  );
}

export function isAttribute(column: string): boolean {
  return /^[A-Z]/.test(column);
}
