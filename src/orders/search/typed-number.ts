import { ORDER_TYPE } from '../kinds';
import type { TransactionQuery } from '../links';
import { orderNumberIn } from '../records/order-number';

/** What a transaction is looked for by. */
export type SearchedBy = 'OCN' | 'SHIPPER' | 'TORVEK_PO';

/** Purchase orders found by their number alone are of any day. */
const anyDay = String(Date.UTC(1900, 0, 1));

const asked: Readonly<Record<SearchedBy, (number: string) => TransactionQuery>> = {
  // An order or a quote.
  OCN: (orderCtlNo) => ({ orderCtlNo, orderTypeCd: 'AO' }),
  SHIPPER: (shipperCtlNo) => ({ shipperCtlNo, orderTypeCd: ORDER_TYPE.SHIPPER }),
  TORVEK_PO: (purchCtlNo) => ({
    purchCtlNo,
    orderTypeCd: ORDER_TYPE.VENDOR_PO,
    date: anyDay,
    orderSearchType: 'TORVEK_PO',
  }),
};

const missingLocation = 'Search must contain the TQ Location and Control Number.';
const locationLength = 4;
const numberLength = 6;

/** What is wrong with the length of a text. */
function complaint(by: SearchedBy, { length }: string, branch: string | null): string | null {
  if (by === 'TORVEK_PO') return branch || length > locationLength ? null : missingLocation;
  if (length === locationLength + numberLength) return null;
  if (!branch) return missingLocation;
  return length === numberLength ? null : 'Search must contain the 6-character Control Number.';
}

/**
 * The transaction that a typed text names, or why it names none. Numbers are those of a location, which stands before
 * them unless the person works for a branch and means that one.
 */
export function queryFor(by: SearchedBy, typed: string, home: string | null): TransactionQuery | string {
  const copied = orderNumberIn(typed);
  // "TX13 679886", as pages write it.
  const text = copied.replace(/^([a-z]{2}\d{2})\W+(?=\w)/i, '$1');
  const branch = text === copied ? home : null;
  const wrong = complaint(by, text, branch);
  if (wrong) return wrong;
  const isOwn = branch && (by === 'TORVEK_PO' || text.length === numberLength);
  const [tqLoc, number] = isOwn
    ? [branch, text]
    : [text.slice(0, locationLength).toUpperCase(), text.slice(locationLength)];
  return { tqLoc, ...asked[by](number) };
}
