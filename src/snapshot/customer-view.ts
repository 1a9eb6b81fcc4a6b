import { Account } from '../data/common/account';
import { MasterNavContainer } from '../components/navigation';
import { goToCustomerSearch } from '../customers/links';
import type { CustomerResult } from '../customers/records/customer-result';
import { CustomerSearchResults } from '../customers/search/search-list';
import { Base64 } from '../foundation/base64';
import { bindings, define, element } from '../foundation/component';
import type { CustomerDetail } from './detail/customer-detail';
import type { SearchAddress, SnapshotAddress } from './links';
import { nameOf, type Snapshot } from './snapshot';

/** Finds an account that nobody has searched for; those of the whole nation are found by their names only. */
function searchFor(snapshot: Snapshot): SearchAddress {
  const { isNational, key } = snapshot.account;
  const name = isNational && nameOf(snapshot);
  return name ? { type: 'corp', value: Base64.encode(name) } : { type: 'local', value: Base64.encode(key) };
}

/** The accounts that a search has found, beside the snapshot of one of them. */
export class CustomerView extends define(MasterNavContainer, {
  type: 'customer_view',
  settings: {
    masterControlsActions: true,
    search: { type: 'local', value: '' } as SearchAddress,
    /** Nobody has asked for an account yet: the first one that is found opens. */
    opensFirst: false,
  },
  eConfig: { titlebar: null, master: element(CustomerSearchResults) },
}) {
  static bindings = bindings<CustomerView>({
    route: (me) => goToCustomerSearch.hash(me.getSearch()),
    master: {
      customerType: (me) => (me.getSearch().type.toLowerCase() === 'corp' ? 'NATIONAL' : 'LOCAL'),
      query: (me) => Base64.decode(me.getSearch().value),
      marked: (me) => me.#isShown,
      openFirst: (me) => me.getOpensFirst() && me.isFree,
    },
  });

  /** Whether a row is the account beside the list: a link there may have led from one to another. */
  get #isShown() {
    const pages = this.shown ? this.pages : [];
    const shown = pages.filter((each) => each.isOfType('customer_detail')).at(-1) as
      | CustomerDetail
      | undefined;
    return (customer: CustomerResult) => !!shown?.account.is(Account.of(customer));
  }
}

/** Where a snapshot stands when there is room: beside the search of its address, or one that finds it. */
export function beside(snapshot: Snapshot, { type, value }: SnapshotAddress) {
  const search = type && value ? { type, value } : searchFor(snapshot);
  return element(CustomerView, { search });
}
