import { catchUp } from '../../../components/catch-up';
import { findListed } from '../../../components/find-created';
import type { Address } from '../../../data/common/address';
import { BookAddress } from '../../../data/common/address-book';
import { user } from '../../../data/session/current';
import { ends } from '../../../data/session/default-address';
import { addresses } from '../../../data/operations';
import { tabs } from '../../../data/session/tabs';
import { TqCom } from '../../../data/session/tq-com';

/** An entry of the address book knows nobody to call there. */
const notInBook = new Set(['FAX', 'PHONE', 'PHONE_EXT']);

/** What is known of the customer, also where another tab has learnt it since. */
export function latestInfo() {
  const { user: shared } = tabs;
  const isTheirs = shared instanceof TqCom && !!user.userData && tabs.knows(user.userData);
  return (isTheirs && shared.customerFullInfo) || user.customerInfo;
}

/** The server has a new usual address: the customer's next order goes there without another sign-in. */
export function takeUsualAddress(kind: 'billing' | 'shipping', address: Address) {
  const known = Object.entries(ends).filter(
    ([name]) => !(address instanceof BookAddress && notInBook.has(name)),
  );
  const taken = known.map(([name, end]) => [kind + end, address.get(name)]);
  user.set({ customerFullInfo: { ...latestInfo(), ...Object.fromEntries(taken) } });
  tabs.renew(user.userData!);
}

const book = () => ({ mroUserID: user.userId, tqLoc: user.branchNo, custNo: user.customerNo });

/** An entry goes to the book as a whole: what was changed in it on another device stays. */
export function catchUpEntry(entry: BookAddress) {
  const rowOf = (reply: { readonly addresses?: readonly object[] }) =>
    reply.addresses?.find((row) => BookAddress.read(row).ADDRESS_ID === entry.ADDRESS_ID);
  return catchUp(entry, { operation: addresses, params: book(), rowOf });
}

const placeOf = ({ LINE_1, LINE_2, NAME, CITY, POSTAL_CODE }: BookAddress) =>
  [LINE_1, LINE_2, NAME, CITY, POSTAL_CODE] as const;

/** Without an answer the book says whether a new entry is there by now. */
export const findEntry = (entry: BookAddress) =>
  findListed<{ addressID: string }>(addresses, book(), placeOf(entry), (row) =>
    placeOf(BookAddress.read(row)),
  );
