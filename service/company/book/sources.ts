import type { Company } from '../company.ts';
import type { Product } from '../products/catalogue.ts';
import { draw, stockAt } from '../products/stock.ts';
import { suppliersOf } from '../suppliers.ts';
import type { Document, Line } from './documents.ts';

/** A branch ("S"), a distribution center ("W") or a supplier ("V"). */
export type PlaceType = 'S' | 'W' | 'V';

/** What a line takes from one place: goods that lie there, and goods that are bought. */
export interface Taken {
  readonly requestTo: string;
  readonly locType: PlaceType;
  readonly transferQty: number;
  readonly purchaseQty: number;
  /** What else staff say of it, by the server's names. */
  readonly [name: string]: unknown;
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, each) => total + each, 0);
const quantityOf = ({ transferQty, purchaseQty }: Taken) => transferQty + purchaseQty;

/** So much is bought from suppliers. */
export const boughtQuantity = ({ sources = [] }: Line): number =>
  sum(sources.map(({ locType, purchaseQty }) => (locType === 'V' ? purchaseQty : 0)));

/** What has a day on which it leaves is found already, also where nobody says any more in which place. */
export const sourcedQuantity = ({ sources, shipped, quantity }: Line): number =>
  sources ? sum(sources.map(quantityOf)) : shipped === undefined ? 0 : quantity;

/** What suppliers have; they make whatever isn't in the catalogue. */
const supplyOf = (product: Product | undefined, supplier: string) =>
  product ? Math.ceil(4_000 * draw(product, supplier) ** 2) : 500;

/** What a place has for a line: other lines of the order may have taken some of it. */
export function availableFor(company: Company, order: Document, line: Line, place: string): number {
  const { product, written } = line;
  const isSupplier = suppliersOf(company, product?.brand.number ?? written?.mfrCtlNo).some(
    ({ SupplierNo }) => SupplierNo === place,
  );
  const all = isSupplier ? supplyOf(product, place) : product ? stockAt(product, place) : 0;
  const others = order.lines.filter((each) => each !== line && product && each.product === product);
  const taken = others.flatMap(({ sources = [] }) => sources.filter(({ requestTo }) => requestTo === place));
  return Math.max(0, all - sum(taken.map(quantityOf)));
}

/** Takes what the places have, one after the other, until there is enough. */
export function takeFrom(
  company: Company,
  order: Document,
  line: Line,
  places: readonly { id: string; type: PlaceType }[],
): readonly Taken[] {
  // What comes back is taken from nowhere.
  let left = Math.max(0, line.quantity);
  return places.flatMap(({ id, type }) => {
    const transferQty = Math.min(left, availableFor(company, order, line, id));
    left -= transferQty;
    return transferQty ? { requestTo: id, locType: type, transferQty, purchaseQty: 0, requestType: 'T' } : [];
  });
}

/** What is left of the sources when fewer pieces are wanted. */
export function upTo(quantity: number, sources: readonly Taken[]): readonly Taken[] {
  let left = Math.max(0, quantity);
  return sources.flatMap((source) => {
    const transferQty = Math.min(left, source.transferQty);
    const purchaseQty = Math.min(left - transferQty, source.purchaseQty);
    left -= transferQty + purchaseQty;
    return transferQty + purchaseQty ? { ...source, transferQty, purchaseQty } : [];
  });
}
