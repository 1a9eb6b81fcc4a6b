import { Corporate, Corporates, Local, Locals } from '../../data/common/customer-summary';
import { user } from '../../data/session/current';
import type { Params, StoreSettings } from '../../data/store';
import { bindings, Bound, define, element } from '../../foundation/component';
import { Select } from '../fields/select';
import { FastFind } from './fast-find';
import './customer.css';

/** Finds a customer of a branch, or a corporate account. */
export class Customer extends define(FastFind, {
  type: 'tq_fast_find_customer',
  settings: {
    minChars: 2,
    displayField: 'DISPLAY_NAME',
    valueField: 'ACCOUNT_NUMBER' as string | null,
    corpSearch: false,
    /** Where local customers are searched; where the person is unless given. */
    tqLoc: null as string | null,
    localPlaceholder: 'Customer Name',
    corporatePlaceholder: 'Corporate Name',
    /** A customer that is known already: the field can name it before any search. */
    initCustomer: null as object | null,
  },
  eConfig: {
    selType: element(Select, {
      name: 'ACCOUNT_TYPE',
      placeholder: 'Type',
      options: [
        { text: 'Local', value: 'local' },
        { text: 'Corp.', value: 'corp' },
      ],
    }),
  },
  // Behind the box.
  eLayout: [],
}) {
  static bindings = bindings<Customer>({
    queryParam: (me) => (me.getCorpSearch() ? 'STARTS_WITH' : 'query'),
    placeholder: (me) => (me.getCorpSearch() ? me.getCorporatePlaceholder() : me.getLocalPlaceholder()),
    selType: {
      value: new Bound<unknown, Customer>(
        (me) => (me.getCorpSearch() ? 'corp' : 'local'),
        (type, me) => me.setCorpSearch(type === 'corp'),
      ),
      hidden: (me) => me.getReadOnly(),
    },
  });

  protected override ready() {
    super.ready();
    // It comes and goes with the person's rights, as another tab chooses another location.
    this.follow(
      () => this.getSelType(),
      (type) => type && this.box.after(type.el),
    );
    this.follow(
      () => [this.getStore(), this.getInitCustomer()] as const,
      () => this.#showInitial(),
    );
  }

  protected override makeStore(given: StoreSettings<any>) {
    return this.getCorpSearch() ? new Corporates(given) : new Locals(given);
  }

  protected override get params(): Params {
    const place = user.currentRollup?.id ?? null;
    const role = user.currentRole;
    const chosen = this.getCorpSearch() ? null : user.fetchRollupNode(this.getTqLoc());
    // Who may not act there, as a branch's staff at their region, searches where they are.
    const there = chosen?.hasAccess ? chosen : null;
    const loc = there?.id ?? place;
    // Group managers may have no place of their own.
    const own = { CLIENT_LOC: place ?? loc, CLIENT_ROLE: role };
    // A branch is searched as a branch, also by those above it.
    const as = there?.userRole ?? role;
    return { ...own, tqLoc: loc, EMULATION_LOC: loc, SEARCH_ROLE: as, pcvdRole: as };
  }

  /** A customer that comes with its record tells in which search it was found. */
  applyValue(value: unknown) {
    const isOther = value instanceof (this.getCorpSearch() ? Local : Corporate);
    if (isOther) this.setCorpSearch(!this.getCorpSearch());
    return value;
  }

  updateCorpSearch() {
    if (!this.isConfigured) return;
    this.empty();
    this.setStore({});
  }

  #showInitial() {
    const store = this.getStore();
    const given = this.getInitCustomer();
    // What is known is the name of the one before.
    if (!store || !given || store.count || store.isLoading || this.getSelection()) return;
    const customer = { ...given } as { [name: string]: unknown };
    if (this.getCorpSearch() && customer.NATL_ACCT_NO) store.loadData([new Corporate(customer)]);
    else if (customer.CUSTOMER_NO) store.loadData([new Local(customer)]);
  }
}
