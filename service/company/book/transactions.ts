import type { Day } from './days.ts';
import { type Document, type Line, numberOf, sumOf } from './documents.ts';
import { boughtQuantity } from './sources.ts';

export type Kind = 'Q' | 'O' | 'SH' | 'PO';

/** A document as staff look it up: a quote or order, and each shipment and purchase made for it. */
export interface Transaction {
  kind: Kind;
  status: 'OP' | 'CL' | 'PS' | 'PL';
  /** Its own control number. */
  number: string;
  document: Document;
  lines: readonly Line[];
  day: Day;
}

const firstShipper = 200_000;
const firstOrder = 100_000;
/** No order leaves in more shipments. */
const mostShipments = 6;

const isBy = (day: Day | undefined, asOf: Day): day is Day => day !== undefined && day <= asOf;

/** What there was of a document at the end of a day. */
export function transactionsOf(document: Document, asOf: Day): Transaction[] {
  const { number, quoted, ordered, closed, lines } = document;
  if (!isBy(ordered, asOf)) {
    if (!isBy(quoted, asOf)) return [];
    const status = isBy(closed, asOf) ? 'CL' : 'OP';
    return [{ kind: 'Q', status, number, document, lines, day: quoted }];
  }
  const left = lines.filter(({ shipped }) => isBy(shipped, asOf));
  const status = left.length === lines.length ? 'CL' : left.length ? 'PS' : 'OP';
  const found: Transaction[] = [{ kind: 'O', status, number, document, lines, day: ordered }];
  const days = [...new Set(left.map(({ shipped }) => shipped!))].toSorted((a, b) => a - b);
  days.forEach((day, index) =>
    found.push({
      kind: 'SH',
      status: 'CL',
      number: String(firstShipper + (Number(number) - firstOrder) * mostShipments + index),
      document,
      lines: left.filter(({ shipped }) => shipped === day),
      day,
    }),
  );
  lines.forEach((line) => {
    if (!isBy(line.purchased, asOf)) return;
    const purchase = isBy(line.shipped, asOf) ? 'CL' : isBy(line.sent, asOf) ? 'OP' : 'PL';
    found.push({
      kind: 'PO',
      status: purchase,
      number: purchaseNumber(document, line),
      document,
      lines: [
        {
          ...line,
          lineNo: numberOf(document, line),
          // The rest may lie in stock.
          quantity: boughtQuantity(line) || line.quantity,
          cost: line.purchaseCost ?? line.cost,
        },
      ],
      day: line.purchased,
    });
  });
  return found;
}

/** The number of the order for which a shipment was made. */
export const orderOfShipper = (shipper: string) =>
  String(firstOrder + Math.floor((Number(shipper) - firstShipper) / mostShipments));
/** Of the purchase order for a line, which keeps it when others go. */
export const purchaseNumber = (document: Document, line: Line) =>
  document.number + Number(numberOf(document, line));
/** The number of the order for which something was bought. */
export const orderOfPurchase = (purchase: string) => purchase.slice(0, 6);

/** In cents: what customers pay for the goods, or what they cost the company. */
export const priceOf = ({ kind, lines }: Transaction): number =>
  sumOf(kind === 'PO' ? lines.map((line) => ({ ...line, price: line.cost })) : lines);
