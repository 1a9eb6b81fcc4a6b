import type { DataRecord } from '../data/record';
import { facade } from '../data/session/facade';
import type { CartItems } from './cart-items';
import { keptOrder } from './kept-order';

interface Pair<Order, Cart> {
  readonly orderData: Order;
  readonly cartItems: Cart;
}

interface Building<Order, Cart> {
  /** From what the browser kept, or empty. */
  buildOrderData(data?: Record<string, unknown>): Order;
  buildCart(): Cart;
  /** Whose order it is. */
  owner(): string;
}

/** An order and its cart. The browser keeps them for their owner; whatever shows them follows when others come. */
export class HeldOrder<Order extends DataRecord, Cart extends CartItems<any>> extends facade({
  pair: null as Pair<any, any> | null,
  /** The location for which staff act again when the order is closed. */
  locAfterOrder: null as string | null,
}) {
  /** The cart's lines are there. */
  loaded: Promise<unknown> = Promise.resolve();
  #owner = '';
  /** Has changed, and is about to be kept. */
  #changed: Order | null = null;

  constructor(private readonly building: Building<Order, Cart>) {
    super();
  }

  get orderData(): Order {
    return this.pair!.orderData;
  }

  get cartItems(): Cart {
    return this.pair!.cartItems;
  }

  #put(kept: Record<string, unknown> | null, cartItems = this.building.buildCart()) {
    const before = this.pair;
    const orderData = this.building.buildOrderData(kept ?? {});
    this.#owner = this.building.owner();
    this.pair = { orderData, cartItems };
    const keepSoon = () => this.#keepSoon(orderData);
    orderData.join({ afterEdit: keepSoon, afterReject: keepSoon });
    if (cartItems === before?.cartItems) return;
    before?.cartItems.end();
    cartItems.on('data_changed', () => this.#keepSoon(this.orderData));
    if (kept) this.loaded = cartItems.load();
  }

  /** Goes on with what the browser keeps for the owner, or begins empty and leaves what belongs to others. */
  restore() {
    const kept = keptOrder.read(this.building.owner());
    this.locAfterOrder = kept && keptOrder.home;
    this.#put(kept);
  }

  /** Another tab of the browser has changed the lines, or ordered them. */
  followOthers() {
    if (keptOrder.isGone) this.#put(null);
    else if (keptOrder.read(this.#owner)) this.loaded = this.cartItems.load();
  }

  /** The order is no more, and what the browser keeps by now isn't this one. */
  leave() {
    this.locAfterOrder = null;
    this.#put(null);
  }

  /** Keeps the lines for whoever is there now, and of the order only what is left to them. */
  clearOrder(left: Record<string, unknown> | null = null) {
    this.#put(left, this.cartItems);
    this.keep();
  }

  /** Puts an empty order and cart in place of these, which are gone. */
  beginAnew() {
    this.pair?.cartItems.removeAll();
    keptOrder.drop(this.#owner);
    this.#put(null);
  }

  /** All changes of a step together. */
  #keepSoon(changed: Order) {
    if (!this.#changed) queueMicrotask(() => this.#keepChanged());
    this.#changed = changed;
  }

  #keepChanged() {
    if (this.#changed === this.orderData) this.keep();
    this.#changed = null;
  }

  /** Writes down the order as it is now; the cart writes its lines itself. */
  keep() {
    const data = this.orderData.getData({ persist: true, serialize: true });
    keptOrder.write(this.#owner, data, this.locAfterOrder);
  }
}
