import { NavContainer } from '../../../components/navigation';
import { Tray } from '../../../components/panels/tray';
import { BookAddress } from '../../../data/common/address-book';
import { holdMask } from '../../../data/request/view-mask';
import { user } from '../../../data/session/current';
import { bindings, create, define, element } from '../../../foundation/component';
import { AddressList } from './address-list';
import type { CheckoutOrder } from './checkout-order';
import { findCountry } from './find-country';
import { UserAddress } from './user-address';

/** Chooses where the goods go among the customer's addresses, which can be changed here. */
export class AddressManager extends define(Tray, {
  type: 'om_panel_address_manager',
  settings: {
    title: 'Address Manager',
    layout: 'fit' as const,
    destroyOnHide: true,
    order: null as CheckoutOrder | null,
  },
  eConfig: { stack: element(NavContainer), list: element(AddressList) },
  eLayout: ['...', { name: 'stack', children: ['list'] }],
}) {
  static bindings = bindings<AddressManager>({
    footer: { hidden: (me) => !!me.getStack()?.canGoBack },
    list: {
      store: (me) => me.getOrder()!.ADDRESSES,
      edit: (me) => (entry: BookAddress) => me.#open('Edit Address', entry),
      add: (me) => () =>
        me.#open('Create Address', new BookAddress({ TQ_LOC: user.branchNo, CUSTOMER_NO: user.customerNo })),
      becameDefault: (me) => (address: BookAddress) => me.getOrder()!.shipTo(address),
      deleted: (me) => (address: BookAddress) => me.#leave(address),
    },
  });

  protected override ready() {
    super.ready();
    this.#chooseShippedTo();
    // What is mended there holds for this order too, however the tray is closed, and also where no answer came to it.
    this.follow(
      () => this.#mended,
      (entry) => entry && this.getOrder()!.shipTo(entry),
    );
  }

  /** The entry to which the goods go, where it is another address by now. */
  get #mended() {
    const { ADDRESSES, SHIPPING_ADDRESS } = this.getOrder()!;
    const entry = ADDRESSES?.allRows.find(({ ADDRESS_ID }) => ADDRESS_ID === SHIPPING_ADDRESS.ADDRESS_ID);
    return entry && !this.getOrder()!.isShippedTo(entry) ? entry : null;
  }

  /** Whoever taps beside the tray may take the marked address for the one to which the goods go. */
  get isChanged(): true | undefined {
    return this.getList()!.getChosen() !== this.getOrder()!.SHIPPING_ADDRESS.ADDRESS_ID || undefined;
  }

  /** Not bound to it: what somebody chooses stays chosen while they mend or delete other entries. */
  #chooseShippedTo() {
    this.getList()!.setChosen(this.getOrder()!.SHIPPING_ADDRESS.ADDRESS_ID);
  }

  async #open(title: string, entry: BookAddress) {
    await findCountry(entry).finally(holdMask());
    if (this.isEnded) return;
    const isNew = !entry.ADDRESS_ID;
    // Whoever adds one wants the goods there.
    const saved = () => {
      if (!isNew) return;
      this.getOrder()!.shipTo(entry);
      this.#chooseShippedTo();
    };
    await this.getStack()!.addItem(create(UserAddress, { title, saved, entry }), { animation: 'left' });
  }

  /** Nothing goes to a place that is no longer in the book. */
  #leave({ ADDRESS_ID }: BookAddress) {
    const order = this.getOrder()!;
    if (ADDRESS_ID === order.SHIPPING_ADDRESS.ADDRESS_ID) {
      const others = order.ADDRESSES!.allRows.filter((each) => each.ADDRESS_ID !== ADDRESS_ID);
      order.shipTo(others.find(({ IS_DEFAULT }) => IS_DEFAULT) ?? new BookAddress());
    }
    if (ADDRESS_ID === this.getList()!.getChosen()) this.#chooseShippedTo();
  }

  /** Back from a form to the list. */
  protected override stepBack() {
    const stack = this.getStack()!;
    if (stack.canGoBack) void stack.goBack({ destroy: true });
    else super.stepBack();
  }

  protected override save() {
    const chosen = this.getList()!.getChosen();
    const address = this.getOrder()!.ADDRESSES?.allRows.find(({ ADDRESS_ID }) => ADDRESS_ID === chosen);
    if (address) this.getOrder()!.shipTo(address);
  }
}
