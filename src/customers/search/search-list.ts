import { user } from '../../data/session/current';
import { placeOfPage } from '../../data/session/place-of-page';
import type { Params } from '../../data/store';
import { Search } from '../../components/fields';
import { bindings, define, element } from '../../foundation/component';
import { Deferred } from '../../foundation/deferred';
import { found } from '../records/customer-result';
import { CustomerList, openSnapshot } from './customer-list';

/** The accounts that a text finds. */
abstract class FoundList extends define(CustomerList, {
  type: 'customer_list_found',
  settings: {
    query: '',
    /** Shorter texts ask for nothing, and the rows stay. */
    minSearchLength: 2,
    /** Searches as this location, also once the person acts for another. */
    tqLoc: null as string | null,
  },
}) {
  static bindings = bindings<FoundList>({
    store: (me) => found[me.getCustomerType()],
    params: (me) => ({ ...me.#text, tqLoc: me.getTqLoc() }),
    emptyText: (me) =>
      me.isLongEnough ? 'No data available' : `Enter at least ${me.getMinSearchLength()} characters`,
  });

  protected get isLongEnough() {
    const { length } = this.getQuery().trim();
    return length > 0 && length >= this.getMinSearchLength();
  }

  get #text(): Params {
    const query = this.getQuery().trim();
    if (!this.isLongEnough) return {};
    return this.getCustomerType() === 'LOCAL' ? { query } : { STARTS_WITH: query };
  }
}

/** Searches while somebody types. */
export class CustomerSearchList extends define(FoundList, {
  type: 'customer_list_search',
  eConfig: {
    txtSearch: element(Search, { docked: 'top', cls: 'searchbox', placeholder: 'Search Customers' }),
  },
}) {
  static bindings = bindings<CustomerSearchList>({ txtSearch: { value: (me) => me.getQuery() } });

  protected override ready() {
    super.ready();
    const soon = this.keep(new Deferred());
    this.getTxtSearch()!.on('value_changed', (_field, text) =>
      soon.run(() => this.setQuery(text ?? ''), 500),
    );
    // The server searches where the person is, unasked.
    this.followChange(
      () => user.currentRollup?.id,
      () => {
        const store = this.getStore()!;
        store.loadData([]);
        if (this.isLongEnough) void store.reload();
      },
    );
  }
}

/** What a search that has been submitted found. */
export class CustomerSearchResults extends define(FoundList, {
  type: 'customer_list_search_results',
  settings: { open: openSnapshot },
}) {
  static bindings = bindings<CustomerSearchResults>({
    title: (me) => (me.getCustomerType() === 'LOCAL' ? 'Customer Search Results' : 'Corp Search Results'),
    subTitle: (me) => me.getQuery(),
    tqLoc: (me) => me.#here()?.id ?? null,
  });

  /** Back from an order at its customer's branch, people look for the next customer. */
  readonly #here = placeOfPage(user);
}
