import type { Address } from '../../../data/common/address';
import { BookAddress } from '../../../data/common/address-book';
import { user } from '../../../data/session/current';
import { ends } from '../../../data/session/default-address';

/** An entry of the address book knows nobody to call there. */
const notInBook = new Set(['FAX', 'PHONE', 'PHONE_EXT']);

/** The server has a new usual address: the customer's next order goes there without another sign-in. */
export function takeUsualAddress(kind: 'billing' | 'shipping', address: Address) {
  const known = Object.entries(ends).filter(
    ([name]) => !(address instanceof BookAddress && notInBook.has(name)),
  );
  const taken = known.map(([name, end]) => [kind + end, address.get(name)]);
  user.set({ customerFullInfo: { ...user.customerInfo, ...Object.fromEntries(taken) } });
}
