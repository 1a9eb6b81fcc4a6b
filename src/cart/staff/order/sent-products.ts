import { UNCATALOGUED } from '../../../data/constants';
import { sumOf } from '../../../foundation/number';
import { searchable } from '../../../foundation/searchable';
import type { Product } from '../../../products/records/product';
import type { OrderLine } from './order-line';

/** What tells products apart, and how many are added. */
type Added = Pick<Product, 'itemNo' | 'tqno' | 'manufacturerPartNo' | 'qty'>;

/** Products that were sent to an order, and how many of each it had before: so it says whether they have arrived. */
export interface SentProducts {
  readonly added: readonly Added[];
  readonly had: readonly number[];
}

/** All that stand in no catalogue have the same item number. */
const keyOf = (itemNo: string, tqno: string, partNo: string) =>
  itemNo === UNCATALOGUED ? `${tqno} ${searchable(partNo.trim())}` : itemNo;

const keysOf = (products: readonly Added[]) =>
  products.map(({ itemNo, tqno, manufacturerPartNo }) => keyOf(itemNo, tqno, manufacturerPartNo));

/** Those that are among the others, too. */
export function commonOf<Some extends Added>(products: readonly Some[], others: readonly Added[]) {
  const [keys, known] = [keysOf(products), keysOf(others)];
  return products.filter((_, at) => known.includes(keys[at]!));
}

export const haveCommon = (some: readonly Added[], others: readonly Added[]) =>
  commonOf(some, others).length > 0;

function countsOf(lines: readonly OrderLine[], products: readonly Added[]) {
  const counts = lines.map(
    ({ itemNo, tqno, mfgPartNo, opQtyOrdered }) => [keyOf(itemNo, tqno, mfgPartNo), opQtyOrdered] as const,
  );
  return keysOf(products).map((key) => sumOf(counts.map(([each, count]) => (each === key ? count : 0))));
}

/** To be called before they are sent. Lines that are raised by their quantity show it already. */
export function sentTo(
  lines: readonly OrderLine[],
  products: readonly Added[],
  isRaised = false,
): SentProducts {
  const had = countsOf(lines, products).map((count, at) =>
    isRaised ? count - (products[at]!.qty ?? 0) : count,
  );
  const added = products.map(({ itemNo, tqno, manufacturerPartNo, qty }) => ({
    itemNo,
    tqno,
    manufacturerPartNo,
    qty,
  }));
  return { added, had };
}

export const haveArrived = (lines: readonly OrderLine[], { added, had }: SentProducts) =>
  countsOf(lines, added).every((count, at) => count > had[at]!);
