import type { Done, NewOrder, OrderFacade, Quietly } from '../components/order';
import { USER } from '../data/constants';
import { notice } from '../data/request/notice';
import { facade } from '../data/session/facade';
import type { User, UserChange } from '../data/session/user';
import { exact } from '../foundation/number';
import type { Product } from '../products/records/product';
import type { CartItems } from './cart-items';
import type { CartItem } from './customer/cart-item';
import { CustomerCart } from './customer/customer-cart';
import { CheckoutOrder } from './customer/checkout/checkout-order';
import { HeldOrder } from './held-order';
import type { OrderLine } from './staff/order/order-line';
import type { StaffCart } from './staff/order/staff-cart';
import { StaffEngine, type SourcingChoices } from './staff/order/staff-engine';
import type { StaffOrder } from './staff/order/staff-order';

/** What the person reads when something is done. */
const texts = {
  addToCart: 'Item added to the cart successfully',
  addAllToCart: 'Items added to the cart successfully',
  removeFromCart: 'Item removed from the cart successfully',
  updateCartItem: 'The item was successfully updated',
  deleteOrder: 'The order was successfully deleted',
  setOrderCustomer: 'The customer was successfully set for the order',
  setOrderDueDate: 'The due date was successfully set for the order',
  updateOrderHeader: 'The order header was successfully updated',
  updateItemSourcing: 'The line item sourcing was successfully updated',
  autoSource: 'The line item was was successfully auto sourced',
  clearSourcing: 'The line item sourcing was successfully cleared',
  updateMultipleItemFields: 'The line item was successfully updated',
} as const;

type Operation = keyof typeof texts;

const nothing: Done = { success: true };
const listed = <T>(given: T | readonly T[]) => [given].flat() as T[];

/** Whose order the browser keeps: all guests of a device are one. */
const ownerOf = ({ isLoggedIn, userId }: User) => (isLoggedIn && userId) || 'GUEST';

const sumOf = (values: readonly (number | null)[]) =>
  exact(values.reduce<number>((sum, value) => sum + (value ?? 0), 0));

/**
 * The one order that somebody is building. That of staff lies at the server, which hears of every change; that of a
 * guest or customer is a cart in the browser until they check out.
 */
export class Order
  extends facade({
    /** Staff are at work. */
    isInternal: false,
  })
  implements OrderFacade
{
  readonly forStaff: HeldOrder<StaffOrder, StaffCart>;
  readonly forCustomers: HeldOrder<CheckoutOrder, CustomerCart>;
  readonly #engine: StaffEngine;

  constructor(private readonly user: User) {
    super();
    const owner = () => ownerOf(user);
    this.forStaff = new HeldOrder({
      owner,
      buildCart: () => this.#engine.buildCart(),
      buildOrderData: (data) => this.#engine.buildOrderData(data),
    });
    this.#engine = new StaffEngine(this.forStaff);
    this.forCustomers = new HeldOrder({
      owner,
      buildCart: () => new CustomerCart(),
      buildOrderData: (data) => new CheckoutOrder(data),
    });
    for (const each of [this.forStaff, this.forCustomers]) each.beginAnew();
    if (user.loaded) this.#begin();
    user.on('user_changed', (_user, change) => this.#userChanged(change));
    globalThis.addEventListener?.('storage', ({ key, oldValue, newValue }) => {
      // The lines of staff come anew with each answer of the server, as long as it has the order.
      if (this.isInternal) {
        if (key === 'orderData' && !newValue) this.#ended(oldValue);
      } else if (key === 'cartItems' || key === 'orderData-userId') this.forCustomers.followOthers();
    });
  }

  /** Another tab has closed, placed or deleted an order of staff. */
  #ended(kept: string | null) {
    const { orderCtlNo } = this.forStaff.orderData;
    if (orderCtlNo && kept?.includes(`"orderCtlNo":"${orderCtlNo}"`)) this.forStaff.leave();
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

  get customer() {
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
  }

  /** A guest who signs in takes the cart along; otherwise nobody sees what somebody else had in it. */
  #userChanged({ idChanged, typeChanged, previousType }: UserChange) {
    if (!idChanged && !typeChanged) return;
    const { user } = this;
    const isSigningIn = previousType === USER.GUEST && user.isTqComUser;
    if (isSigningIn && this.itemCount) return this.forCustomers.clearOrder(this.forCustomers.orderData.left);
    this.#held.locAfterOrder = null;
    if (previousType) this.#held.beginAnew();
    this.#begin();
  }

  // What can be done.

  /** Does a step, and tells the person how it ended. */
  async #tell(name: Operation, { silent }: Quietly, step: () => Promise<Done>): Promise<Done> {
    await this.loaded;
    const outcome = await step();
    if (silent) return outcome;
    // Of a failed request the person has been told already.
    const message = outcome.success ? texts[name] : outcome.errorMsg;
    if (message) void notice.alert({ title: outcome.success ? 'Success' : 'Error', message });
    return outcome;
  }

  /** What only an order at the server knows. */
  #tellStaff(name: Operation, options: Quietly, step: () => Promise<Done>) {
    return this.isInternal ? this.#tell(name, options, step) : Promise.resolve(nothing);
  }

  addToCart(given: Product | readonly Product[], options: Quietly = {}): Promise<Done> {
    const products = listed(given);
    return this.#tell(products.length > 1 ? 'addAllToCart' : 'addToCart', options, async () => {
      if (this.isInternal) return this.#engine.addToCart(products);
      this.forCustomers.cartItems.addProducts(products);
      return nothing;
    });
  }

  removeFromCart(line: OrderLine | CartItem, options: Quietly = {}) {
    return this.#tell('removeFromCart', options, async () => {
      if (this.isInternal) return this.#engine.removeFromCart(line as OrderLine);
      this.forCustomers.cartItems.removeProduct(line);
      return nothing;
    });
  }

  /** Sends what was changed in lines; a customer's cart keeps it by itself. */
  updateCartItem(lines: OrderLine | readonly OrderLine[], options: Quietly = {}) {
    return this.#tellStaff('updateCartItem', options, () => this.#engine.updateCartItem(listed(lines)));
  }

  /** The same for costs and prices, without a word unless it is asked for. */
  updateMultipleItemFields(line: OrderLine, options: Quietly = { silent: true }) {
    return this.#tellStaff('updateMultipleItemFields', options, () =>
      this.#engine.updateMultipleItemFields(line),
    );
  }

  updateItemSourcing(line: OrderLine, options: Quietly = {}) {
    return this.#tellStaff('updateItemSourcing', options, () => this.#engine.updateItemSourcing(line));
  }

  clearSourcing(line: OrderLine, options: Quietly = {}) {
    return this.#tellStaff('clearSourcing', options, () => this.#engine.clearSourcing(line));
  }

  /** Lets the server choose where goods come from. */
  async autoSource(choices: SourcingChoices, { silent }: Quietly = {}): Promise<Done> {
    const source = () => this.#engine.autoSource(choices);
    const outcome = await this.#tellStaff('autoSource', { silent: true }, source);
    if (silent) return outcome;
    if (outcome.success && outcome.data?.autoSourcingWarning) {
      const message = 'Unable to auto source the item with the selected options';
      void notice.alert({ title: 'Auto Sourcing Failed', message });
      return outcome;
    }
    return this.#tell('autoSource', {}, async () => outcome);
  }

  setOrderCustomer(tqLoc: string, customerNo: string, options: Quietly = {}) {
    return this.#tellStaff('setOrderCustomer', options, () =>
      this.#engine.setOrderCustomer(tqLoc, customerNo),
    );
  }

  setOrderDueDate(date: Date, options: Quietly = {}) {
    return this.#tellStaff('setOrderDueDate', options, () => this.#engine.setOrderDueDate(date));
  }

  /** Sends what was typed into the header. Quietly, also what the server objects to is no failure. */
  updateOrderHeader({ silent = false }: Quietly = {}) {
    return this.#tellStaff('updateOrderHeader', { silent }, () => this.#engine.updateOrderHeader(silent));
  }

  // Beginning and ending.

  /** In place of the open one, after asking; the server begins it when its customer has been chosen. */
  createEmptyOrder() {
    return this.isInternal ? this.#engine.createEmptyOrder() : Promise.resolve(nothing);
  }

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

  async openOrder(tqLoc: string, orderCtlNo: string, options?: { readonly route?: boolean }): Promise<Done> {
    if (!this.isInternal) return nothing;
    await this.forStaff.loaded;
    return this.#engine.openOrder(tqLoc, orderCtlNo, options);
  }

  /** Makes an order or a quote of what staff have built; they read its number, or why it failed. */
  submitOrder(isQuote = false): Promise<Done> {
    return this.isInternal ? this.#engine.submitOrder(isQuote) : Promise.resolve(nothing);
  }

  /** Also at the server, where a staff order lies. */
  deleteOrder(options: Quietly = {}) {
    return this.#tell('deleteOrder', options, async () => {
      if (this.isInternal) return this.#engine.deleteOrder();
      await this.closeOrder();
      return nothing;
    });
  }

  /** Leaves the order of staff as it lies at the server; a customer's cart is gone. */
  async closeOrder() {
    if (this.isInternal) return this.#engine.closeOrder();
    this.user.clearSensitiveData();
    this.forCustomers.beginAnew();
  }

  /** Reads the order of staff again, where something that belongs to it was changed. */
  refreshOrder(): Promise<Done> {
    return this.isInternal ? this.#engine.refreshOrder() : Promise.resolve(nothing);
  }

  /** Shows what others have done with the order of staff meanwhile. */
  async followOthers() {
    if (this.isInternal) await this.#engine.followOthers();
  }

  /** Takes the order of staff as another operation of the server has answered it. */
  async syncOrderData(reply: Readonly<Record<string, unknown>>) {
    if (this.isInternal) await this.#engine.syncOrderData(reply);
  }
}
