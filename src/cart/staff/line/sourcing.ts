import { sumOf } from '../../../foundation/number';
import type { OrderLine } from '../order/order-line';
import { Source } from '../order/source';
import type { SourceLocation } from './records/source-location';

/** How much of a line comes from somewhere already, one of its sources left out. */
export const sourcedQuantity = ({ itemSourcing }: OrderLine, except?: Source) =>
  sumOf(
    itemSourcing.allRows
      .filter((source) => source !== except)
      .map(({ qtyRequested, purchaseQty }) => qtyRequested + purchaseQty),
  );

/** What a source learns of its location; it stays in the storeroom that it came with. */
const learned = (location: SourceLocation, source?: Source) => ({
  unitCost: location.unitCost,
  requestForQuote: location.requestForQuote,
  locStoreroomNo: source?.locStoreroomNo || location.locationStoreroomNo,
  locType: location.locationType,
});

const isSameRoom = (location: SourceLocation, source: Source) =>
  location.location === source.requestTo && location.locationStoreroomNo === source.locStoreroomNo;

/**
 * The source that stands for each location; it learns what else is known of that. What comes from a storeroom that is no
 * longer listed stays there: another one that gives nothing, or has a source of its own, doesn't take its place.
 */
export function linkSources(
  locations: readonly SourceLocation[],
  sources: readonly Source[],
): ReadonlyMap<SourceLocation, Source> {
  const links = new Map<SourceLocation, Source>();
  for (const source of sources) {
    const isFree = (each: SourceLocation) =>
      !source.locStoreroomNo ||
      (each.savedTransferQty + each.savedPurchaseQty > 0 &&
        !sources.some((other) => isSameRoom(each, other)));
    const location =
      locations.find((each) => isSameRoom(each, source)) ??
      locations.find((each) => each.location === source.requestTo && isFree(each));
    if (!location) continue;
    links.set(location, source);
    source.set(learned(location, source), { dirty: false });
  }
  return links;
}

/** What the location's row says of the request, with the quantities that it now asks for. */
const asked = ({ requestType, transferQty, purchaseQty }: SourceLocation) => ({
  requestType,
  transferQty,
  purchaseQty,
  qtyRequested: Math.max(transferQty, purchaseQty),
});

/** The quantities that the server knows, so that it hears what has changed. */
const known = (location: SourceLocation) => ({
  transferQty: location.savedTransferQty,
  purchaseQty: location.savedPurchaseQty,
});

/** Notes in the line what its location is asked for now; answers how to take back a source that is new. */
export function ask(line: OrderLine, location: SourceLocation, linked?: Source): () => void {
  const { itemSourcing } = line;
  const { location: requestTo, requestType } = location;
  const source = linked ?? new Source({ requestTo, requestType, ...learned(location), ...known(location) });
  if (linked) source.set(known(location), { dirty: false });
  else itemSourcing.add(source);
  source.set(asked(location));
  return () => {
    if (!linked) itemSourcing.remove(source);
  };
}

/** Before all of them are set to nothing: the server hears what each location gave. */
export function noteAsked(links: ReadonlyMap<SourceLocation, Source>) {
  for (const [location, source] of links) source.set(asked(location), { commit: true });
}
