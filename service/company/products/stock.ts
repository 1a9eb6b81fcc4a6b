import { type Company } from '../company.ts';
import { type Branch, organisation, upTo } from '../organisation.ts';
import { catalogue, type Product, products } from './catalogue.ts';

/** A distribution center for each division, with the division's digits in its name. */
export const centers = [
  { id: 'DC01', name: 'Northeast Distribution Center' },
  { id: 'DC02', name: 'South Distribution Center' },
  { id: 'DC03', name: 'Central Distribution Center' },
  { id: 'DC04', name: 'Plains Distribution Center' },
  { id: 'DC05', name: 'Southwest Distribution Center' },
  { id: 'DC06', name: 'Pacific Distribution Center' },
  { id: 'DC07', name: 'Canada Distribution Center' },
  { id: 'DC08', name: 'Centro de Distribución México' },
];

/** The center that serves a branch. */
export function centerOf(company: Company, branch: string): string | undefined {
  const location = company.get(organisation).locations.get(branch);
  return location && upTo('DIV', location)?.id.replace('DV', 'DC');
}

/** What a branch or a center can sell of a product. */
export function stockAt(product: Product, place: string): number {
  const isCenter = place.startsWith('DC');
  const demand = draw(product, 'demand');
  if (demand < 0.2 || draw(product, place) > (isCenter ? 0.7 : 0.25) * demand) return 0;
  const most = Math.min(250_000, (isCenter ? 40_000 : 2_500) / (product.price ?? 100)) + 2;
  return Math.ceil(most * draw(product, `${place} quantity`) ** 3);
}

/** More than the place needs, so that others may have it. */
export function isExcess(product: Product, place: string): boolean {
  return stockAt(product, place) > 3 && draw(product, `${place} excess`) < 0.15;
}

export function stockInCenters(product: Product): number {
  return centers.reduce((sum, { id }) => sum + stockAt(product, id), 0);
}

export function stockInBranches(product: Product, branches: readonly Branch[]): number {
  return branches.reduce((sum, { id }) => sum + stockAt(product, id), 0);
}

function available(): boolean[] {
  return products().map((product) => stockInCenters(product) > 0);
}

export function isInStock(product: Product): boolean {
  return catalogue.get(available)[product.at]!;
}

/** A number from 0 to 1 that always is the same for a product and a word. */
export function draw(product: Product, word: string): number {
  let mixed = Math.imul(product.at + 1, 0x9e3779b1);
  for (let index = 0; index < word.length; index++) {
    mixed = Math.imul(mixed ^ word.charCodeAt(index), 0x01000193);
    mixed ^= mixed >>> 15;
  }
  mixed = Math.imul(mixed ^ (mixed >>> 16), 0x85ebca6b);
  mixed = Math.imul(mixed ^ (mixed >>> 13), 0xc2b2ae35);
  return ((mixed ^ (mixed >>> 16)) >>> 0) / 2 ** 32;
}
