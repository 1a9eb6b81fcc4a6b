/*
 * Adds up the company's figures from the documents of the book. A measure decides line by line
 * what counts in a period, totals sums the lines under the names its caller gives them, and
 * totalOf puts them all under one name. Measures compare days only, so a past period can be seen
 * as it stood at its end.
 */
import type { Day } from './days.ts';
import { amountOf, type Document, type Line } from './documents.ts';

export interface Period {
  /** Both included. */
  from: Day;
  to: Day;
}

/** In cents; the quantity counts documents, of purchases their lines. */
export interface Total {
  amount: number;
  cost: number;
  quantity: number;
}

const isIn = (day: Day | undefined, { from, to }: Period) => day !== undefined && day >= from && day <= to;
/**
 * Has no lower bound: what happened before the period counts too.
 */
const isBy = (day: Day | undefined, { to }: Period) => day !== undefined && day <= to;

/** Which lines count for a figure, as it was known at the end of the period. */
const measures = {
  /** Invoiced, which happens the day after a shipment. */
  sales: ({ ordered }, { shipped }, period) =>
    isBy(ordered, period) && shipped !== undefined && isIn(shipped + 1, period),
  // Left on the last day itself, so the invoice falls just outside: shipped on day 20, a line is
  // unbilled in a period to 20 and a sale from 21.
  unbilled: ({ ordered }, { shipped }, { to }) => ordered !== undefined && shipped === to,
  ordersCreated: ({ ordered }, _line, period) => isIn(ordered, period),
  // A line without a shipping day counts as open.
  ordersOpen: ({ ordered }, { shipped }, period) => isIn(ordered, period) && !isBy(shipped, period),
  quotesCreated: ({ quoted }, _line, period) => isIn(quoted, period),
  // A quote answered or closed after the period still counts as open in it.
  quotesOpen: ({ quoted, ordered, closed }, _line, period) =>
    isIn(quoted, period) && !isBy(ordered, period) && !isBy(closed, period),
  // Counts by the day of the order, however old the quote is.
  quotesConverted: ({ quoted, ordered }, _line, period) => quoted !== undefined && isIn(ordered, period),
  purchasesOpen: (_document, { purchased, sent }, period) => isIn(purchased, period) && !isBy(sent, period),
  purchasesSent: (_document, { sent }, period) => isIn(sent, period),
} satisfies Record<string, (document: Document, line: Line, period: Period) => boolean>;

export type Measure = keyof typeof measures;

/** Sums a figure by whatever names a group; lines without a name are left out. */
export function totals(
  documents: readonly Document[],
  measure: Measure,
  period: Period,
  nameOf: (document: Document, line: Line) => string | undefined,
): Map<string, Total> {
  const counts: (document: Document, line: Line, period: Period) => boolean = measures[measure];
  // Goes by the name, so a new measure that is to count lines must begin with "purchases".
  const countsLines = measure.startsWith('purchases');
  const found = new Map<string, Total>();
  for (const document of documents) {
    // Starts afresh for each document: three lines under one name and one under another add 1 to
    // the quantity of both.
    const seen = new Set<string>();
    for (const line of document.lines) {
      if (!counts(document, line, period)) continue;
      const name = nameOf(document, line);
      if (name === undefined) continue;
      const total = found.get(name) ?? { amount: 0, cost: 0, quantity: 0 };
      total.amount += amountOf(line);
      total.cost += line.cost * line.quantity;
      if (countsLines || !seen.has(name)) total.quantity++;
      seen.add(name);
      found.set(name, total);
    }
  }
  return found;
}

/**
 * Shared by all calls that find nothing, so nobody may change it.
 */
const nothing: Total = { amount: 0, cost: 0, quantity: 0 };

export const totalOf = (documents: readonly Document[], measure: Measure, period: Period): Total =>
  totals(documents, measure, period, () => '').get('') ?? nothing;
