import { catalogue, contents, isAttribute, type Option, type Product, products } from './catalogue.ts';

/** Lower case without accents, apostrophes and signs: "Miller's ½-in" becomes "millers 1 2 in". */
function plain(text: string): string {
  return text
    .normalize('NFKD')
    .toLowerCase()
    .replace(/ø/g, 'o')
    .replace(/['’`]|\p{Mark}/gu, '')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}

function joined(text: string): string {
  return plain(text).replaceAll(' ', '');
}

/** What every product with an option can be found by, each word after a blank. */
function optionWords(): string[] {
  const { options, lines } = catalogue.get(contents);
  const words = options.map(({ values }: Option) => {
    const shown = Object.entries(values).filter(([column]) => isAttribute(column));
    return ` ${plain(shown.flat().join(' '))}`;
  });
  for (const { own, family } of lines) {
    words[own] = ` ${plain(`${family.path} ${family.text.replace(/\{[^}]+\}/g, ' ')}`)}`;
  }
  return words;
}

/** The words of each part number, and all of them joined at the end. */
function partWords(): string[] {
  return products().map(({ partNo }) => ` ${plain(partNo)} ${joined(partNo)}`);
}

export function tqNumber({ brand, groupSerial }: Product): string {
  return brand.number + groupSerial;
}

/**
 * Finds what an item number, a barcode or a TQNO names; otherwise all products that have every word, or its beginning,
 * somewhere. What is left of the words may be a part number in any spelling. First come exact part numbers, then what
 * is called so, then what only has it among its attributes.
 */
export function search(term: string): readonly Product[] {
  const whole = joined(term);
  if (!whole) return [];
  // Short numbers with signs inside are customers' own ones: "10-4471" isn't item 104471.
  const isCode = whole.length > 8 || whole === term.trim().toLowerCase();
  const named = isCode ? identify(whole) : undefined;
  if (named) return [named];

  const parts = catalogue.get(partWords);
  const words = plain(term)
    .split(' ')
    .map((word) => ({ word, options: optionsWith(word) }));

  const exact: Product[] = [];
  const ofThatName: Product[] = [];
  const others: Product[] = [];
  for (const product of products()) {
    const part = parts[product.at]!;
    const [brand, family] = product.options as [number, number];
    let isEverywhere = true;
    let isName = true;
    let rest = '';
    for (const { word, options } of words) {
      isName &&= options[brand] === 1 || options[family] === 1;
      if (hasAny(product, options)) continue;
      isEverywhere &&= part.includes(` ${word}`);
      rest += word;
    }
    if (!isEverywhere && !part.includes(` ${rest}`) && !part.includes(` ${whole}`)) continue;
    (part.endsWith(` ${whole}`) ? exact : isName ? ofThatName : others).push(product);
  }
  return [...exact, ...ofThatName, ...others];
}

/** Marks the options in which a word begins like this. */
function optionsWith(beginning: string): Uint8Array {
  return Uint8Array.from(catalogue.get(optionWords), (words) => Number(words.includes(` ${beginning}`)));
}

function hasAny({ options }: Product, marked: Uint8Array): boolean {
  for (const option of options) if (marked[option]) return true;
  return false;
}

/** Leading zeros may be missing, or one too many, as scanners send them. */
function identify(code: string): Product | undefined {
  const number = code.replace(/^0+/, '');
  if (!/^\d{5}/.test(number)) return undefined;
  return products().find(
    (product) =>
      Number(product.itemNo) === Number(number) ||
      Number(product.upc) === Number(number) ||
      tqNumber(product).toLowerCase() === number,
  );
}
