import { bindings, type Component, Container, define, element } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { accountKey, MasterNavContainer } from '../../components/navigation';
import { whenBack } from '../../components/when-back';
import { user } from '../../data/session/current';
import { holdMask } from '../../data/request/view-mask';
import { silentLoads } from '../../data/store';
import { checkValidation } from '../../components/validation';
import { Assistance } from './assistance';
import { FoundOrders } from './found-orders';
import { GuestSearch } from './guest-search';
import { HistoryList } from './history-list';
import { type Codes, OrderSearch } from './order-search';
import { SearchForm } from './search-form';

/** A customer's own orders, and the form to look for others; guests have a form of their own. */
class OrderSearchContainer extends define(Container, {
  type: 'order_search_container',
  settings: {
    layout: 'card' as const,
    /** Stays the same when its person has to sign in again: so do the orders that they have looked for. */
    account: null as string | null,
    codes: {} as Codes,
    shown: null as Component | null,
    openFirst: false,
  },
  eConfig: {
    resultsList: element(HistoryList),
    form: element(SearchForm),
    guestForm: element(GuestSearch),
  },
}) {
  static bindings = bindings<OrderSearchContainer>({
    account: accountKey,
    title: () => (screen.isWide || !user.isLoggedIn ? 'Order Status' : 'Order History'),
    resultsList: {
      when: () => user.isLoggedIn,
      store: (me) => me.#history,
      shown: (me) => me.getShown(),
      openFirst: (me) => me.getOpenFirst() && me.activeItem === me.getResultsList(),
      clear: (me) => () => void me.activate(me.getForm(), 'right'),
    },
    form: { when: () => user.isLoggedIn, search: (me) => () => me.search() },
    guestForm: () => !user.isLoggedIn,
  });

  /** The list itself would begin with these again, five at a time, however far people have scrolled. */
  readonly #latest = this.keep(new FoundOrders(silentLoads));

  protected override ready() {
    super.ready();
    whenBack(this, () => this.#lookForNew());
    // The form was about the orders of the account before.
    this.followChange(accountKey, () => {
      const list = this.getResultsList();
      if (list) void this.activate(list);
    });
    this.#latest.on('load', (_latest, records, success) => {
      const store = this.getResultsList()?.getStore();
      const isSame = !!records.length && records.every((each, index) => each.isSameAs(store?.rows[index]));
      if (success && !isSame) void store?.renew();
    });
  }

  /** A colleague may have ordered, or they themselves on another device. An empty list would say so once more. */
  #lookForNew() {
    const list = this.getResultsList();
    const store = list?.getStore();
    if (this.activeItem !== list || !store?.count || store.isLoading) return;
    this.#latest.setParams(store.params);
    void this.#latest.load({ byItself: true });
  }

  /** It begins anew for each account. */
  get #history() {
    return this.getAccount() === null
      ? null
      : new FoundOrders({ params: this.#newSearch.params, autoLoad: true });
  }

  get #newSearch() {
    return new OrderSearch(this.getCodes());
  }

  async search() {
    const fields = this.getForm()!.getFields()!;
    const list = this.getResultsList()!;
    const store = list.getStore();
    if (!store || !checkValidation(fields.validate())) return;
    // The list isn't seen meanwhile.
    list.setBackgroundLoad(true);
    const uncover = holdMask(undefined, () => store.endLoading());
    store.suspendAutoLoad();
    store.setParams(fields.getValue().params);
    store.resumeAutoLoad(true);
    const { success, records } = await store.reload().finally(uncover);
    if (!success || !records.length) return;
    const isAlone = records.length === 1 && screen.isWide;
    if (!isAlone) await this.activate(list, 'left');
    if (screen.isWide) list.select(records[0]!);
  }
}

/** Where customers and guests see what has become of their orders. */
export class OrderStatus extends define(MasterNavContainer, {
  type: 'orders',
  settings: { codes: {} as Codes },
  eConfig: {
    titlebar: null,
    master: element(OrderSearchContainer),
    unchosen: element(Assistance, { hasPicture: true }),
  },
}) {
  static bindings = bindings<OrderStatus>({
    master: {
      codes: (me) => me.getCodes(),
      shown: (me) => me.shown,
      openFirst: (me) => me.isFree,
    },
  });
}
