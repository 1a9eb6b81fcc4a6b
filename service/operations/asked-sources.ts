/*
 * Turns the sources entered for an order line into checked entries, first against the stock of
 * each place and then in sum against the quantity of the line.
 */
import type { Document, Line } from '../company/book/documents.ts';
import { availableFor, type PlaceType, sourcedQuantity, type Taken } from '../company/book/sources.ts';
import type { Company } from '../company/company.ts';
import { GENERAL_ERROR, Refusal } from '../operation.ts';

/** What staff ask of each place, if it has that much and no more is asked than was ordered. */
export function askedSources(
  company: Company,
  order: Document,
  line: Line,
  asked: readonly Readonly<Record<string, any>>[],
): readonly Taken[] {
  // A quantity that is missing or no number becomes 0, and places left without any quantity are
  // dropped.
  const sources = asked
    .map((each) => ({
      ...each,
      requestTo: String(each.requestTo),
      locType: each.locType as PlaceType,
      transferQty: Number(each.transferQty) || 0,
      purchaseQty: Number(each.purchaseQty) || 0,
    }))
    .filter(({ transferQty, purchaseQty }) => transferQty > 0 || purchaseQty > 0);
  // Transfer and purchase draw on the same stock: 4 and 3 are refused where 6 are available.
  for (const { requestTo, transferQty, purchaseQty } of sources) {
    const available = availableFor(company, order, line, requestTo);
    if (transferQty + purchaseQty > available)
      throw new Refusal(GENERAL_ERROR, `${requestTo} has only ${available} pieces left.`);
  }
  if (sourcedQuantity({ ...line, sources }) > line.quantity)
    throw new Refusal(GENERAL_ERROR, 'More is sourced than was ordered.');
  return sources;
}
