import { random } from '../random.ts';
import type { Day } from './days.ts';
import { amountOf, type Document } from './documents.ts';

/** Days from an invoice to the day on which it should be paid. */
const TERMS = 30;

/** When its bill is paid, in days after the invoice: some always wait, and some bills are forgotten. */
function paidAfter({ number, customerNo }: Document): number {
  const habit = random(`paying habit of ${customerNo}`).pick([15, 22, 28, 31, 40, 65]);
  const bill = random(`payment of ${number}`);
  return bill.chance(0.02) ? 400 : habit + bill.int(0, 45);
}

/** What is owed, in cents: not due yet, then up to 30, 60, 90 and 120 days late, and later still. */
export function receivables(documents: readonly Document[], today: Day): number[] {
  const ages = [0, 0, 0, 0, 0, 0];
  for (const document of documents) {
    const patience = paidAfter(document);
    for (const line of document.lines) {
      const { shipped } = line;
      const age = shipped === undefined ? -1 : today - (shipped + 1);
      if (age < 0 || age >= patience) continue;
      const late = age - TERMS;
      ages[late <= 0 ? 0 : Math.min(5, Math.ceil(late / 30))]! += amountOf(line);
    }
  }
  return ages;
}
