import { type Product, products } from './catalogue.ts';
import { draw } from './stock.ts';

/** Products of the same family and size, best from other brands; some products have none by their nature. */
export function substitutes(product: Product): Product[] {
  if (product.groupSerial.startsWith('X')) return [];
  // Behind brand and family, the first choice is the size.
  const size = product.options[2]!;
  const same = products().filter((each) => each !== product && each.options[2] === size);
  return same.sort((a, b) => Number(a.brand === product.brand) - Number(b.brand === product.brand));
}

export function hasRelated(product: Product): boolean {
  return draw(product, 'related') < 0.65;
}

/** What is needed together with a product: from its category's other families. */
export function related(product: Product): Product[] {
  if (!hasRelated(product)) return [];
  const [category] = product.line.path;
  const others = products().filter(({ line }) => line !== product.line && line.path[0] === category);
  return choose(product, others, 'related', 8);
}

export function hasCompanions(product: Product): boolean {
  return draw(product, 'bought') < 0.5;
}

/** What others bought with it: anything. */
export function companions(product: Product): Product[] {
  return hasCompanions(product) ? choose(product, products(), 'bought', 12) : [];
}

function choose(product: Product, from: readonly Product[], word: string, most: number): Product[] {
  const count = 1 + Math.floor(draw(product, `${word} count`) * most);
  const places = Array.from({ length: count }, (_, index) =>
    Math.floor(draw(product, word + index) * from.length),
  );
  return [...new Set(places)].map((place) => from[place]!);
}
