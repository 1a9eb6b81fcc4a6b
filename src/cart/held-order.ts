import type { DataRecord } from '../data/record';
import { facade } from '../data/session/facade';
import { device } from '../device/device';
import type { CartItems } from './cart-items';
import { keptOrder } from './kept-order';

interface Pair<Order, Cart> {
  readonly orderData: Order;
  readonly cartItems: Cart;
}

type Data = Record<string, unknown>;

interface Building<Order, Cart> {
  /** From what the browser kept, or empty. */
  buildOrderData(data?: Data): Order;
  buildCart(): Cart;
  /** Whose order it is. */
  owner(): string;
  /** What each page goes on with as it was chosen there, whatever another one chooses. */
  ownOfPage?(order: Order): readonly string[];
  /** Where the order lies at the server: brings lines that the browser hasn't kept. */
  fetchLines?(): Promise<unknown>;
}

/** Every page counts the lines, whether or not somebody sees the one with the cart. */
const unseen = { unseen: true };

/** As the browser keeps it. */
const dataOf = (order: DataRecord): Data =>
  JSON.parse(JSON.stringify(order.getData({ persist: true, serialize: true })));

/** Customers have one order; before the server has begun it, that of staff is another in each tab of the browser. */
const isSame = (a: Data, b: Data) => a.orderCtlNo === b.orderCtlNo && a.orderCtlNo !== '';

/** The names under which two states of an order differ. */
const differences = (a: Data, b: Data) =>
  Object.keys(a).filter((name) => JSON.stringify(a[name]) !== JSON.stringify(b[name]));

const pick = (data: Data, names: readonly string[]) =>
  Object.fromEntries(names.filter((name) => name in data).map((name) => [name, data[name]]));

/** An order and its cart. The browser keeps them for their owner; whatever shows them follows when others come. */
export class HeldOrder<Order extends DataRecord, Cart extends CartItems<any>> extends facade({
  pair: null as Pair<any, any> | null,
  /** The location for which staff act again when the order is closed. */
  locAfterOrder: null as string | null,
}) {
  /** The cart's lines are there. */
  loaded: Promise<unknown> = Promise.resolve();
  /** Lies at the server, and may be open in another tab of the browser: it was begun there, or on an earlier visit. */
  isTakenOver = false;
  /** The one before was placed or deleted by a colleague or in another tab, while people may have been at work here. */
  hasEndedElsewhere = false;
  #owner = '';
  /** The order as this page last wrote or read it. */
  #known: Data = {};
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

  get #belonging() {
    return { owner: this.#owner, orderNo: (this.orderData.get('orderCtlNo') as string | undefined) ?? '' };
  }

  #put(kept: Data | null, cartItems = this.building.buildCart()) {
    const before = this.pair;
    this.isTakenOver = this.hasEndedElsewhere = false;
    const orderData = this.building.buildOrderData(kept ?? {});
    const isOwn = this.#owner === this.building.owner();
    this.#owner = this.building.owner();
    this.pair = { orderData, cartItems };
    this.#known = dataOf(orderData);
    const keepSoon = () => this.#keepSoon(orderData);
    orderData.join({ afterEdit: keepSoon, afterCommit: keepSoon, afterReject: keepSoon });
    // What somebody else has open in this tab waits for them.
    if (before && isOwn) this.#keepForTab();
    if (cartItems === before?.cartItems) return;
    if (before) before.cartItems.belonging = null;
    before?.cartItems.end();
    cartItems.belonging = () => this.#belonging;
    if (kept) this.loaded = this.#loadLines();
  }

  async #loadLines() {
    if (keptOrder.readLines(this.#belonging)) await this.cartItems.load(unseen);
    else await this.building.fetchLines?.();
  }

  /** Goes on with what the browser keeps for the owner, or begins empty and leaves what belongs to others. */
  restore() {
    const owner = (this.#owner = this.building.owner());
    const kept = keptOrder.read(owner);
    const ofTab = this.#isOfTab ? keptOrder.readOfTab(owner) : null;
    const isOther = ofTab && !(kept && isSame(ofTab.order, kept));
    this.locAfterOrder = isOther ? ofTab.home : keptOrder.home(owner);
    this.#put(isOther ? ofTab.order : kept);
    // The device's shell has one page only.
    this.isTakenOver = !device.isNative && (!ofTab || keptOrder.isCopy) && !!this.#belonging.orderNo;
  }

  /** Staff serve one customer in each tab; the server has the lines. */
  get #isOfTab() {
    return !!this.building.fetchLines;
  }

  #keepForTab() {
    if (!this.#isOfTab) return;
    keptOrder.writeOfTab({ owner: this.#owner, order: this.#known, home: this.locAfterOrder });
  }

  /** Another tab of the browser has changed the order or its lines, or placed it. */
  followOthers(hasLines: boolean) {
    if (keptOrder.isGone) return this.#put(null);
    const kept = keptOrder.read(this.#owner);
    if (!kept) return;
    // This tab may have slept while the order was placed and the next cart begun.
    const isPlaced = !Object.keys(kept).length && !!this.orderData.get('OCN');
    if (isPlaced) return this.#put(kept);
    this.#takeOver();
    if (hasLines) this.loaded = this.cartItems.load(unseen);
  }

  /** The order is no more, or waits for whoever is away; what the browser keeps by now isn't this one. */
  leave(isElsewhere = false) {
    this.locAfterOrder = null;
    this.#put(null);
    this.hasEndedElsewhere = isElsewhere;
  }

  /** Keeps the lines for whoever is there now, and of the order only what is left to them. */
  clearOrder(left: Data | null = null) {
    keptOrder.drop(this.#owner);
    this.#put(left, this.cartItems);
    this.keep();
    void this.cartItems.keep();
  }

  get #isKept() {
    const kept = keptOrder.read(this.#owner);
    return !!kept && (kept.orderCtlNo ?? '') === this.#belonging.orderNo;
  }

  /** Puts an empty order and cart in place of these, which are gone. What another tab has begun stays. */
  beginAnew(isElsewhere = false) {
    if (this.#isKept) keptOrder.drop(this.#owner);
    this.#put(null);
    this.hasEndedElsewhere = isElsewhere;
  }

  /** The same for an order that lies at the server: another tab in which it is open goes on with it. */
  close() {
    if (this.#isKept) keptOrder.write(this.#owner, { order: '{}', home: null, lines: null, orderNo: '' });
    this.#put(null);
  }

  /** Whoever it belongs to has signed out. */
  forget() {
    keptOrder.forget(this.#owner);
    this.leave();
  }

  /** All changes of a step together. */
  #keepSoon(changed: Order) {
    if (!this.#changed) queueMicrotask(() => this.#keepChanged());
    this.#changed = changed;
  }

  #keepChanged() {
    if (this.#changed === this.orderData && differences(dataOf(this.orderData), this.#known).length)
      this.keep();
    this.#changed = null;
  }

  /** Writes down the order as it is now; the cart writes its lines itself. */
  keep() {
    const chosenThere = this.#takeOver();
    this.#known = dataOf(this.orderData);
    const order = JSON.stringify({ ...this.#known, ...chosenThere });
    keptOrder.write(this.#owner, { order, home: this.locAfterOrder });
    this.#keepForTab();
  }

  /**
   * What another tab has made of the same order since then holds, but for what was changed here. Answers what it has
   * chosen for itself: whoever loads it anew finds that.
   */
  #takeOver(): Data {
    const theirs = keptOrder.read(this.#owner);
    const mine = dataOf(this.orderData);
    if (!theirs || !isSame(theirs, mine)) return {};
    const known = this.#known;
    const changed = new Set(differences(mine, known));
    const ownOfPage = this.building.ownOfPage?.(this.orderData) ?? [];
    // A tab in which it was opened since has what the server held before that was typed here.
    const before = (mine.unsent as Data | null) ?? {};
    const changedThere = differences(before, theirs);
    const typed = Object.keys(before).filter((name) => !changedThere.includes(name));
    const left = new Set([...changed, ...ownOfPage, ...typed, 'unsent']);
    const names = differences(theirs, known).filter((name) => !left.has(name));
    const values = pick(theirs, names);
    // What was typed there and not sent stands over what the server holds.
    const saved = pick((theirs.unsent as Data | null) ?? {}, names);
    this.orderData.setAny({ ...values, ...saved }, { dirty: false });
    this.orderData.setAny(pick(values, Object.keys(saved)));
    // A cart that nobody has checked out yet has nothing of it.
    this.#known = { ...this.#known, ...theirs, ...pick(dataOf(this.orderData), [...names, ...ownOfPage]) };
    if (!ownOfPage.length) return {};
    // What is only offered first, and not in force, is no choice.
    const asRead = (data: Data) => dataOf(this.building.buildOrderData(data));
    const mayBeChosen = ownOfPage.some((name) => changed.has(name));
    const chosenHere = mayBeChosen ? differences(asRead(mine), asRead(known)) : [];
    return pick(
      theirs,
      ownOfPage.filter((name) => !chosenHere.includes(name)),
    );
  }
}
