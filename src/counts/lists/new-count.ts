/*
 * Puts the customers of a location in the master pane, with the stock profiles of the chosen one
 * beside them, and marks the customer whose profiles are shown.
 */
import { bindings, define, element } from '../../foundation/component';
import { MasterNavContainer } from '../../components/navigation';
import type { QuarnCustomer } from '../records/quarn';
import { QuarnCustomerList } from './quarn-customer-list';
import { QuarnProfileList } from './quarn-profile-list';

/** Where staff choose what to count: a customer, and beside them the parts of their stock. */
export class NewCount extends define(MasterNavContainer, {
  type: 'count_new_count',
  settings: { tqLoc: null as string | null },
  eConfig: { master: element(QuarnCustomerList) },
}) {
  static bindings = bindings<NewCount>({
    master: {
      tqLoc: (me) => me.getTqLoc(),
      marked: ({ shown }) => {
        // Location and number together identify an account. While something other than profiles is
        // shown this is null, which equals no row's text, so none is marked.
        const account = shown instanceof QuarnProfileList ? shown.getTqLoc() + shown.getCustomerNo() : null;
        return ({ TQ_LOC, CUSTOMER_NO }: QuarnCustomer) => TQ_LOC + CUSTOMER_NO === account;
      },
    },
  });

  override get place() {
    return this.getTqLoc();
  }
}
