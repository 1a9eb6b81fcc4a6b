import type { Done, NewOrder, OrderFacade, Quietly } from '../components/order';
import { USER } from '../data/constants';
import { notice } from '../data/request/notice';
import { type Facade, facade } from '../data/session/facade';
import type { User, UserChange } from '../data/session/user';
import { pageShown } from '../foundation/controls';
import { sumOf } from '../foundation/number';
import type { Product } from '../products/records/product';
import type { CartItems } from './cart-items';
import { CartItem } from './customer/cart-item';
import { CustomerCart } from './customer/customer-cart';
import { CheckoutOrder, leftOf } from './customer/checkout/checkout-order';
import { HeldOrder } from './held-order';
import { keptOrder } from './kept-order';
import type { OrderLine } from './staff/order/order-line';
import {
  staffOperations,
  type StaffOperation,
  type StaffOperations,
  type Telling,
} from './staff/order/operations';
import type { StaffCart } from './staff/order/staff-cart';
import { StaffEngine } from './staff/order/staff-engine';
import { toFindAgain, type StaffOrder } from './staff/order/staff-order';
import { tellUnread } from './submitted';

const nothing: Done = { success: true };

/** When people were asked: what others have made of the order of staff since, they haven't seen. */
interface Asked extends Quietly {
  readonly askedAt?: number;
}

/** Whose order the browser keeps: all guests of a device are one. */
const guests = 'GUEST';
const ownerOf = ({ isLoggedIn, userId }: User) => (isLoggedIn && userId) || guests;

const base = facade({
  /** Staff are at work. */
  isInternal: false,
}) as new () => Facade & { isInternal: boolean } & StaffOperations;

/**
 * The one order that somebody is building. That of staff lies at the server, which hears of every change; that of a
 * guest or customer is a cart in the browser until they check out.
 */
export class Order extends base implements OrderFacade {
  readonly forStaff: HeldOrder<StaffOrder, StaffCart>;
  readonly forCustomers: HeldOrder<CheckoutOrder, CustomerCart>;
  readonly #engine: StaffEngine;

  /** Somebody may have signed in on this page before the order came. */
  constructor(
    private readonly user: User,
    hasSignedIn = false,
  ) {
    super();
    const owner = () => ownerOf(user);
    this.forStaff = new HeldOrder({
      owner,
      buildCart: () => this.#engine.buildCart(),
      buildOrderData: (data) => this.#engine.buildOrderData(data),
      fetchLines: () => this.#engine.followOthers(),
    });
    this.#engine = new StaffEngine(this.forStaff);
    this.forCustomers = new HeldOrder({
      owner,
      buildCart: () => new CustomerCart(),
      buildOrderData: (data) => new CheckoutOrder(data),
      // An account for the freight would stand beside another delivery, and no card where one is to be paid with.
      ownOfPage: ({ ADDRESSES: areKnown }) => [
        'FREIGHT_INFO',
        'SHIP_COMPLETE',
        // Only while somebody checks out here: a page that never has knows no way to pay.
        ...(areKnown ? ['USE_TORVEK_ACCOUNT'] : []),
      ],
    });
    for (const each of [this.forStaff, this.forCustomers]) each.beginAnew();
    if (user.loaded) this.#begin();
    if (hasSignedIn && user.isTqComUser) void this.#takeOverFromGuest();
    user.on('user_changed', (_user, change) => this.#userChanged(change));
    globalThis.addEventListener?.('storage', ({ key, oldValue, newValue }) => {
      // The lines of staff come anew with each answer of the server, as long as it has the order.
      if (this.isInternal) {
        if (key === 'orderData' && !newValue) this.#ended(oldValue);
      } else if (key === 'orderData') this.forCustomers.followOthers(false);
      else if (key === 'cartItems' || key === 'orderData-userId') this.forCustomers.followOthers(true);
    });
    // Safari doesn't tell it to a page that people come back to from another address.
    globalThis.addEventListener?.('pageshow', ({ persisted }) => {
      const { forCustomers } = this;
      if (persisted && !this.isInternal && forCustomers.cartItems.isKept) forCustomers.followOthers(true);
    });
  }

  /** Another tab has placed or deleted an order of staff, unless it only waits while a colleague has one there. */
  #ended(kept: string | null) {
    const { orderCtlNo } = this.forStaff.orderData;
    if (!orderCtlNo || keptOrder.isAside(ownerOf(this.user), orderCtlNo)) return;
    if (kept?.includes(`"orderCtlNo":"${orderCtlNo}"`)) this.forStaff.leave(true);
  }

  // What there is.

  get #held() {
    return this.isInternal ? this.forStaff : this.forCustomers;
  }

  get loaded() {
    return this.#held.loaded;
  }

  /** The lines of whoever is there; their pages read those of `forStaff` or `forCustomers`. */
  get cartItems(): CartItems<OrderLine | CartItem> {
    return this.#held.cartItems as CartItems<any>;
  }

  get itemCount() {
    return this.cartItems.allRows.length;
  }

  get orderedFor() {
    return this.isInternal ? this.forStaff.orderData.customer : null;
  }

  get cartTotal() {
    const lines = this.cartItems.allRows;
    const { TAX: tax, FREIGHT: freight } = this.forCustomers.orderData;
    const subtotal = sumOf(lines.map((line) => line.subtotal));
    return {
      itemCount: lines.length,
      qty: sumOf(lines.map((line) => line.qty)),
      subtotal,
      tax,
      freight,
      total: sumOf([subtotal, tax, freight]),
    };
  }

  /** What people leave when they sign out: orders of staff, in other tabs of the browser too, or a customer's cart. */
  get leftFor(): string {
    if (!this.isInternal) return this.itemCount ? 'The cart will be emptied.' : '';
    const { leftFor } = this.forStaff.orderData;
    const all = keptOrder.begun(ownerOf(this.user)).map(toFindAgain);
    return [...new Set([leftFor, ...all])].join('\n\n').trim();
  }

  /** Staff have chosen a customer, or the server has begun the order; a customer has begun to check out. */
  hasOpenOrder() {
    return this.isInternal ? this.#engine.hasOpenOrder() : !!this.forCustomers.orderData.OCN;
  }

  /** A customer has been chosen, and the server hasn't begun the order yet. */
  isPhantomOrder() {
    return this.isInternal && this.#engine.isPhantomOrder();
  }

  // Who is there.

  #begin() {
    this.isInternal = this.user.isUldaUser;
    this.#held.restore();
    tellUnread();
    if (this.isInternal) void this.forStaff.loaded.then(() => this.#engine.takeOver());
  }

  /** A guest who signs in takes the cart along; otherwise nobody sees what somebody else had in it. */
  #userChanged({ idChanged, typeChanged, previousType }: UserChange) {
    if (!idChanged && !typeChanged) return;
    const { user } = this;
    const isSigningIn = previousType === USER.GUEST && user.isTqComUser;
    if (isSigningIn && this.itemCount && !this.#isTakenAlong) return this.#takeAlong();
    const isReplaced = previousType && previousType !== USER.GUEST && user.isLoggedIn;
    // Whoever hasn't signed out themselves goes on with it when they sign in again, also where another tab has kept its own.
    if (pageShown() || isReplaced) {
      if (this.isInternal && this.hasOpenOrder()) this.forStaff.keep();
      this.#held.leave();
    } else if (previousType) this.#held.forget();
    this.#begin();
  }

  /** Another tab of the browser has done it. */
  get #isTakenAlong() {
    return this.forCustomers.cartItems.isKept && !keptOrder.read(guests);
  }

  /** What a guest has in the cart joins what they left there when they were last signed in. */
  #takeAlong(other = ownerOf(this.user)) {
    const { forCustomers } = this;
    const earlier = new CheckoutOrder(keptOrder.read(other) ?? {});
    const lines = keptOrder.readLines({ owner: other, orderNo: '' }) ?? [];
    forCustomers.cartItems.addProducts(lines.map((line) => CartItem.read(line)));
    forCustomers.clearOrder(leftOf([earlier, forCustomers.orderData]));
  }

  /** The same, where the order has come too late for that. */
  async #takeOverFromGuest() {
    await this.forCustomers.loaded;
    if (keptOrder.readLines({ owner: guests, orderNo: '' })?.length) this.#takeAlong(guests);
    keptOrder.drop(guests);
  }

  // What can be done.

  static {
    for (const [name, telling] of staffOperations)
      Object.defineProperty(Order.prototype, name, {
        value(this: Order, ...given: any[]) {
          return this.#operate(name, telling, given);
        },
      });
  }

  async #operate(name: StaffOperation, { done, silent }: Telling, given: any[]) {
    if (!this.isInternal) return nothing;
    const options: Quietly = given.at(-1) ?? {};
    return this.#tell(done, { silent: options.silent ?? silent, tell: options.tell }, async () =>
      (this.#engine[name] as any)(...given),
    );
  }

  /** Does a step, and tells the person how it ended. */
  async #tell(
    done: string | undefined,
    { silent, tell = (message) => void notice.alert(message) }: Quietly,
    step: () => Promise<Done | void>,
  ): Promise<Done> {
    await this.loaded;
    const outcome = (await step()) ?? nothing;
    if (silent || !done) return outcome;
    const { success, warning, errorMsg } = outcome;
    // Of a failed request the person has been told already.
    const message = success ? done : errorMsg;
    if (warning) tell(warning);
    else if (message) tell({ title: success ? 'Success' : 'Error', message });
    return outcome;
  }

  addToCart(given: Product | readonly Product[], options: Quietly = {}): Promise<Done> {
    const products = [given].flat() as Product[];
    const { placedFor } = this.forStaff.orderData;
    const added = `Item${products.length > 1 ? 's' : ''} added to the cart successfully`;
    const done = placedFor ? `${added}\n\n${placedFor}` : added;
    return this.#tell(done, options, async () => {
      if (this.isInternal) return this.#engine.addToCart(products);
      const { cartItems, orderData } = this.forCustomers;
      // Whoever has emptied the cart wants another order, also where the last one had no answer.
      if (!this.itemCount) orderData.SENT_ITEMS = '';
      cartItems.addProducts(products);
    });
  }

  removeFromCart(line: OrderLine | CartItem, { askedAt, ...options }: Asked = {}) {
    return this.#tell('Item removed from the cart successfully', options, async () => {
      if (this.isInternal) return this.#engine.removeFromCart(line as OrderLine, askedAt);
      this.forCustomers.cartItems.removeProduct(line);
    });
  }

  // Beginning and ending.

  createNewOrderWith(order: NewOrder): Promise<Done> {
    return this.#begun(order, () => this.#engine.createNewOrderWith(order));
  }

  orderFor(order: NewOrder): Promise<Done> {
    return this.#begun(order, () => this.#engine.orderFor(order));
  }

  async #begun({ products = [] }: NewOrder, begin: () => Promise<Done>): Promise<Done> {
    if (!this.isInternal) return nothing;
    await this.forStaff.loaded;
    const begun = await begin();
    return begun.success && products.length ? this.addToCart(products) : begun;
  }

  /** Also at the server, where a staff order lies. */
  deleteOrder({ askedAt, ...options }: Asked = {}) {
    return this.#tell('The order was successfully deleted', options, async () => {
      if (this.isInternal) return this.#engine.deleteOrder(askedAt);
      await this.closeOrder();
    });
  }

  /** Leaves the order of staff as it lies at the server; a customer's cart is gone. */
  async closeOrder() {
    if (this.isInternal) return this.#engine.closeOrder();
    this.user.clearSensitiveData();
    this.forCustomers.beginAnew();
  }
}
