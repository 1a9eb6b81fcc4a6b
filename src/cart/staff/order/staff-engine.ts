import type { Done, NewOrder, Quietly } from '../../../components/order';
import { pages } from '../../../components/pages';
import { signIn, user } from '../../../data/session/current';
import { quiet, unnoticed } from '../../../data/session/silent';
import { notice } from '../../../data/request/notice';
import type { Outcome } from '../../../data/request/outcome';
import { sameWords, withoutMarkup } from '../../../data/request/failure-message';
import type { ServiceOptions } from '../../../data/request/service';
import { changes } from '../../../data/changes';
import type { DataRecord } from '../../../data/record';
import type { Params } from '../../../data/store';
import { cover } from '../../../data/request/request';
import { trackEvent } from '../../../foundation/analytics';
import { Deferred } from '../../../foundation/deferred';
import { writeDate } from '../../../foundation/date-pattern';
import { formatMoney, sumOf } from '../../../foundation/number';
import { since } from '../../../foundation/since';
import { areEqual } from '../../../foundation/values';
import { fullNumber, keptOrder } from '../../kept-order';
import { goToCart } from '../../links';
import type { Product } from '../../../products/records/product';
import { customer as customerService } from '../../../customers/operations';
import { Customer } from '../../../customers/records/customer';
import { order as orderService, torvekMobileShoppingCart as shoppingCart } from '../../operations';
import { tellSubmitted } from '../../submitted';
import { editsOf, noEdits, type Edits } from './edits';
import type { Amounts, OrderLine } from './order-line';
import { namedPage, otherPages } from './open-pages';
import { mayBeNumbered, reword } from './reword';
import { commonOf, haveArrived, haveCommon, sentTo, type SentProducts } from './sent-products';
import { StaffCart } from './staff-cart';
import { StaffOrder } from './staff-order';
import { arrived, begun, findBegun, quickly, read, submitted, unheard } from './unanswered';

/** Whose current order and cart these are. */
export interface OrderHost {
  readonly orderData: StaffOrder;
  readonly cartItems: StaffCart;
  /** The location to return to when the order is closed. */
  locAfterOrder: string | null;
  /** Puts an empty order and cart in place of the current ones, which may have ended elsewhere. */
  beginAnew(isElsewhere?: boolean): void;
  /** The same, while the order stays open at the server and in other tabs. */
  close(): void;
}

const nothing: Done = { success: true, data: {} };
const declined: Done = { success: false };

/** Where goods may come from when the server chooses; each "Y" or "N". */
const sourcingChoices = {
  autoSourceBranch: 'N',
  autoSourceExcess: 'N',
  autoSourceServicing: 'N',
  autoSourceAllowBackorders: 'N',
  autoSourceOther: 'N',
  autoSourceMisc: 'N',
  autoSourceRfq: 'N',
  autoSourceTqLoc: '',
  autoSourcePo: 'N',
  autoSourceSupLocNo: '',
  autoSourceShop: '',
  autoSourceFillPartial: 'N',
  autoSourceDistBranch: 'N',
};

export type SourcingChoices = Partial<typeof sourcingChoices>;

const notSourced = {
  title: 'Auto Sourcing Failed',
  message: 'Unable to auto source the item with the selected options',
};

/** So long after the server's last answer an order is what it holds: colleagues on the phone change one in turns. */
const fresh = 1_000;
/** So long after it was opened it isn't read again because it is shown. */
const justOpened = 10_000;

const amountsOf = ({ unitSellPrice, unitCost }: OrderLine): Amounts => ({
  unitSellPrice,
  unitCost,
  updatePOCost: false,
});

const changedSince: Done = {
  success: false,
  errorMsg: 'Somebody else has changed this item meanwhile, and that stays.',
};

/** An order as whoever is there has left it: neither placed since nor given to another customer. */
const leftAs = ({ orderCtlNo, orderTypeCd, shipToCustNo }: StaffOrder) =>
  [user.userId, orderCtlNo, orderTypeCd, shipToCustNo].join(' ');

const removed = ({ displayName }: OrderLine): Done => ({
  success: false,
  errorMsg: `${displayName} has been removed from the order meanwhile.`,
});

const wouldEnd = ({ displayName }: OrderLine): Done => ({
  success: false,
  warning: {
    title: 'Order Changed',
    message: `${displayName} is the only line by now, and the order would end with it. Remove it again if you mean that.`,
  },
});

/** Beside a field there is room for few words. */
const mayBeThere = {
  title: 'No Answer',
  message: 'The server has not answered. It may have your change.',
};

/** For a change whose outcome stands beside its field. */
const optionsFor = ({ tell }: Quietly): ServiceOptions => (tell ? { tell, mask: false } : {});

const standard = (order: StaffOrder, isTyped = false) => ({
  customerInfo: order.fetchCustomerInfoData(),
  orderInfo: order.fetchOrderInfoData({ isTyped }),
});

const track = (event: string, items: readonly DataRecord[]) =>
  trackEvent(`ULDA/Cart/${event}`, [items.map((item) => item.get('itemNo')).join(',')]);

const replacing = {
  title: 'Open Order',
  message: 'There is already an open order. Opening a new order will close this one. Proceed?',
};
const beginning = {
  title: 'Open Order',
  message: 'There is already an open order. Creating a new order will close this one. Proceed?',
};

/** Some errors of order entry say what is wrong in their last line. */
function tellOrderEntryError({ data }: Done) {
  const reason: unknown = data?.errors?.reason;
  if (typeof reason !== 'string' || !reason.startsWith('OE0409 ERROR: 903')) return;
  void notice.alert({ title: 'Error', message: reason.split('<br>').at(-1)! });
}

const customerNotSet = 'There was a problem setting the customer for the order';
const mayBeOverridden = sameWords(
  'The order may still have the former customer’s "Ship To Override". Clear it before you place the order.',
);
const mayBeCharged = sameWords(
  'The order may still have the former customer’s "Carrier Account". Please look at the order header.',
);
const customerMissing: Done = {
  success: false,
  errorMsg: "The order's customer could not be loaded. Choose the customer again, or close the order.",
};

/** Nobody may take that for a failure of what was saved just before. */
const unread = 'The order could not be loaded again. Please look at it before you go on.';
const notRenewed = sameWords(unread);

/** Nobody waits for it. */
const checking = { ...quickly, ...unnoticed };
/** A change waits for it, also when the person has to sign in again first. */
const catchingUp = { ...quickly, ...quiet, mask: false };
/** A quote or an order by now, where it was something else. */
const isPlacedSince = ({ isPlaced, orderTypeCd }: StaffOrder, before: string) =>
  !!before && isPlaced && orderTypeCd !== before;
/** It has ended, or a colleague has it: only the server knows. */
const notOpened = ({ errors }: Outcome) =>
  errors?.reason
    ? `can't be opened.\n${withoutMarkup(errors.reason)}`
    : "can't be opened any more. It may have been deleted or completed elsewhere.";
const isSubmitted = 'has been submitted meanwhile, and what you change now changes it there too.';

/**
 * The order that staff are building lies at the server, which answers each change with the whole order. What was
 * changed here before is taken back when that fails. One request follows the other: so no answer is older than what it
 * is laid over, and two first items don't begin two orders.
 */
export class StaffEngine {
  #last: Promise<unknown> = Promise.resolve();
  /** Was placed, and no answer came. */
  #unanswered: StaffOrder | null = null;
  /** How orders that were left are to be confirmed: the server hears of it only when they are placed. */
  readonly #left = new Map<string, Params>();
  #isAsking = false;
  #openedAt = 0;
  #heardAt = 0;
  /** When something came that others had made of it. */
  #othersAt = 0;
  readonly #soon = new Deferred();

  constructor(private readonly host: OrderHost) {
    signIn.lastSteps.add(() => {
      // What was typed in a line is saved once its field has been left.
      (document.activeElement as HTMLElement | null)?.blur();
      return Promise.all([this.endTrials(), this.#keepTyped()]);
    });
    // Nobody comes back to a window that stands beside the one in which they change the order. One that was placed there
    // is closed here by then.
    changes.on('told', (_changes, subjects, isElsewhere) => {
      if (isElsewhere && subjects.has('orders')) this.#soon.run(() => this.#followNow(), fresh);
      // Whoever was added or corrected on the customer's page gets the confirmation.
      const { customerContacts } = this.host.orderData;
      if (subjects.has('contacts') && customerContacts?.hasLoaded) void customerContacts.renew();
    });
  }

  buildCart() {
    return new StaffCart();
  }

  /** From what was kept on the device, or empty. */
  buildOrderData(data: Params = {}) {
    const order = StaffOrder.restore(data);
    order.join({ afterEdit: () => this.#showCurrency(order) });
    if (signIn.isOnline && order.customer) void this.#renewCustomer(order, order.customer);
    return order;
  }

  /** An order may lie for weeks: by then its customer may want other numbers on it. */
  async #renewCustomer(order: StaffOrder, customer: Customer) {
    void customer.loadContacts();
    const { tqLoc, customerNo } = customer;
    const { success, data } = await customerService.getCustomer(
      { customerInfo: { tqLoc, customerNo } },
      checking,
    );
    const { profile, orderEdits } = Customer.read((success && data) || {});
    if (profile?.CUSTOMER_NO !== customerNo) return;
    customer.set({ profile, orderEdits }, { dirty: false });
    // Nobody is asked about it any more.
    if (!order.customerEDI && !order.showEDIOrderAck) order.set({ ediAck: false }, { dirty: false });
  }

  /** The lines show their amounts in the currency of the order. */
  #showCurrency(order: StaffOrder) {
    const { displayCurrencyType, commercialCurrencyCd, functionalCurrencyCd } = order;
    const shown = { displayCurrencyType, commercialCurrencyCd, functionalCurrencyCd };
    const { orderData, cartItems } = this.host;
    if (order === orderData)
      cartItems.change(() => cartItems.allRows.forEach((line) => line.set(shown, { dirty: false })));
  }

  hasOpenOrder() {
    return !!this.host.orderData.orderCtlNo || this.isPhantomOrder();
  }

  /** A customer has been chosen, and the server hasn't begun the order yet. */
  isPhantomOrder() {
    const { orderCtlNo, shipToCustNo } = this.host.orderData;
    return !!shipToCustNo && !orderCtlNo;
  }

  /** Covered from the beginning: the change before may still wait for its answer. */
  #inTurn<T>(step: () => Promise<T>, { tell }: Quietly = {}): Promise<T | Done> {
    const uncover = cover(!tell);
    const { person } = signIn;
    const done = this.#last
      // What somebody still wanted when they had gone isn't done to the order of whoever comes next.
      .then<T | Done>(async () => {
        if (signIn.person !== person) return declined;
        const outcome = await step();
        await this.#leaveFormer();
        return outcome;
      })
      .finally(uncover);
    this.#last = done.catch(() => {});
    signIn.stayFor(done);
    return done;
  }

  async #knowsCustomer(order: StaffOrder, options?: ServiceOptions) {
    return !order.lacksCustomer || this.#loadCustomer(order, order.tqLoc, order.namedCustNo, options);
  }

  /** Sends a change, and takes the order that comes back. */
  async #change(
    send: (order: StaffOrder) => Promise<Outcome>,
    { saved, undo }: Edits = noEdits,
    removeMissing = true,
  ): Promise<Done> {
    const order = this.host.orderData;
    if (!(await this.#knowsCustomer(order))) {
      undo();
      return customerMissing;
    }
    const outcome = await send(order);
    if (!outcome.success) {
      undo(outcome.fate === 'unknown');
      this.#lookAfter(outcome);
    }
    // Meanwhile the order may have been closed.
    else if (order === this.host.orderData) {
      await saved();
      await this.syncOrderData(outcome.data, removeMissing);
      await this.#knowsCustomer(order);
    }
    return outcome;
  }

  /** Takes what the server answers; null for an order that is no more. Where the answer lacks it, it stays as it was. */
  async syncOrderData(reply: Params | null | undefined, removeMissing = true): Promise<void> {
    if (reply === null) return this.#finish(true);
    if (!reply) return;
    const { items, dirty: _, ...header } = reply;
    const { orderData, cartItems } = this.host;
    const { orderTypeCd: before } = orderData;
    this.#heardAt = Date.now();
    orderData.takeReply(header);
    cartItems.syncOrderItems((items as Params[] | undefined) ?? [], removeMissing);
    this.#showCurrency(orderData);
    if (isPlacedSince(orderData, before)) void this.#offerToClose(orderData, isSubmitted);
  }

  /** Reads the order again: services are saved apart from it, and change what it costs. */
  refreshOrder(): Promise<Done> {
    return this.#inTurn(() => this.#readAgain(notRenewed));
  }

  #readAgain(options?: ServiceOptions) {
    return this.#change((order) => read(order, options));
  }

  // What others do with it.

  /**
   * To be called when the order is shown: takes what has been changed elsewhere. `showsLines` says whether people see the
   * lines once that has come: whoever has left the cart before, or looks at one line only, hasn't read what came late.
   */
  async followOthers(showsLines = () => false) {
    if (since(this.#openedAt) > justOpened) await this.#followNow();
    // Whoever adds again what they have seen there wants more of it.
    if (showsLines()) this.host.orderData.forgetSent((sent) => this.#haveCome(sent));
  }

  /** A change of one's own meanwhile makes it needless. */
  async #followNow() {
    const turn = this.#last;
    await turn;
    const { orderData } = this.host;
    const isStill = () => turn === this.#last && orderData === this.host.orderData;
    if (!orderData.orderCtlNo || !isStill()) return;
    const outcome = await read(orderData, checking);
    if (!isStill()) return;
    if (outcome.fate === 'refused') return this.#offerToClose(orderData, notOpened(outcome));
    if (!outcome.success) return;
    await this.#takeOthers(outcome.data);
    if ((await this.#knowsCustomer(orderData, checking)) && orderData.isGiven)
      void this.#inTurn(() => this.#leaveFormer());
  }

  async #takeOthers(reply: Params | null | undefined) {
    const before = this.#agreed;
    await this.syncOrderData(reply);
    if (this.#agreed !== before) this.#othersAt = Date.now();
  }

  get #mayBeOld() {
    return !!this.host.orderData.orderCtlNo && since(this.#heardAt) > fresh;
  }

  /**
   * To be called before lines or the header are sent: each change brings along what stands beside it, which a colleague
   * may have changed since, and the number of a line that they have removed may be that of another. Where the order
   * doesn't come, the change goes all the same. False when another one is open by now, or when a colleague has placed
   * it: people are asked whether to close it, and nothing of it changes unasked. `kind` is what they are about to make of
   * it, and may have made of it before.
   */
  async #catchUp(kind?: 'O' | 'Q'): Promise<boolean> {
    const { orderData } = this.host;
    const { orderTypeCd } = orderData;
    if (this.#mayBeOld) {
      const { success, data } = await read(orderData, catchingUp);
      if (orderData !== this.host.orderData) return false;
      // One's own, of which nothing was heard, is found when it is sent again.
      const hasBecome = !!kind && success && kind !== orderTypeCd && data?.orderTypeCd === kind;
      if (hasBecome && this.#unanswered === orderData) return true;
      if (success && data) await this.#takeOthers(data);
    }
    if (isPlacedSince(orderData, orderTypeCd)) return false;
    if (await this.#knowsCustomer(orderData, catchingUp)) await this.#leaveFormer();
    return orderData === this.host.orderData;
  }

  /**
   * To be called before a service of the order, or of one of its lines, is changed apart from it: it would be charged also
   * where a colleague has placed the order since, or removed the line.
   */
  mayChange(line: OrderLine | null): Promise<Done> {
    return this.#inTurn(async () => ({ success: (await this.#catchUp()) && (!line || this.#isThere(line)) }));
  }

  /**
   * To be called once the order is as the server has it. A price, PO number or account that was typed for one customer
   * isn't another one's unasked: whoever means it saves once more.
   */
  #isStillTheirs(): boolean {
    const { orderData } = this.host;
    if (!orderData.isGivenAway) return true;
    orderData.set({ writtenFor: orderData.account }, { dirty: false });
    const message = `OCN ${orderData.OCN} is for ${orderData.customerAccount} by now. Please look through what you have typed, and save it again.`;
    void notice.alert({ title: 'Order Changed', message });
    return false;
  }

  /** What people see of the order before they place or delete it. */
  get #agreed() {
    const { orderData, cartItems } = this.host;
    const { namedCustNo, shipToOverride, totalVas } = orderData;
    const lines = cartItems.allRows.map(({ orderLineNo, qty, price }) => [orderLineNo, qty, price]);
    return JSON.stringify([namedCustNo, shipToOverride, totalVas, orderData.fetchHeaderInfoData(), lines]);
  }

  /**
   * Nobody places or deletes what a colleague has made of the order since: they see it first. What was typed just before
   * is saved behind the question whether to do so, and brings that along.
   */
  async #isAsSeen({
    kind,
    askedAt = Infinity,
  }: { kind?: 'O' | 'Q'; askedAt?: number } = {}): Promise<boolean> {
    if (this.#othersAt > askedAt) return this.#tellChanged();
    const before = this.#agreed;
    if (!(await this.#catchUp(kind))) return false;
    return this.#agreed === before || this.#tellChanged();
  }

  #tellChanged(): false {
    const { orderData } = this.host;
    // They know by now, also where the clock was ahead when it came.
    this.#othersAt = 0;
    const total = formatMoney(orderData.currencyTotalOrderAmt);
    const message = `OCN ${orderData.orderCtlNo} has been changed meanwhile. Please look through it again. The total is now ${total}.`;
    void notice.alert({ title: 'Order Changed', message });
    return false;
  }

  /**
   * Whoever goes on with an order that has ended elsewhere would be refused each time. Without an answer the lines show
   * what the server has, once it answers.
   */
  #lookAfter({ fate }: Outcome) {
    if (fate === 'unknown') this.#heardAt = 0;
    if (fate === 'refused' || fate === 'unknown') void this.#followNow();
  }

  async #offerToClose(order: StaffOrder, why: string) {
    if (this.#isAsking) return;
    this.#isAsking = true;
    const message = `OCN ${order.orderCtlNo} ${why}\nDo you want to close it here?`;
    const isWanted = await notice.confirm({ title: 'Close OCN', message });
    this.#isAsking = false;
    if (isWanted && order === this.host.orderData) await this.#inTurn(() => this.#finish(true));
  }

  // Lines.

  #haveCome(sent: SentProducts) {
    return haveArrived(this.host.cartItems.allRows, sent);
  }

  /** Whether products of which nothing was heard are in the order by now; null when it can't be read. */
  async #isIn(order: StaffOrder, sent: SentProducts, options?: ServiceOptions): Promise<boolean | null> {
    if (order !== this.host.orderData) return false;
    if (!order.orderCtlNo) return this.#hasBegun(order, sent, options);
    if (!(await this.#readAgain(options)).success) return null;
    const isThere = this.#haveCome(sent);
    if (isThere) order.forgetSent((each) => areEqual(each, sent));
    return isThere;
  }

  /** The same for the first of an order, whose number nobody knows. */
  async #hasBegun(order: StaffOrder, sent: SentProducts, options?: ServiceOptions) {
    const begun = await findBegun(order, sent.added, options);
    if (!begun) return begun === null ? null : false;
    const message = `The server has not answered, but it has begun OCN ${begun.orderCtlNo} with what you added. Go on with that order?`;
    const isTheirs = await notice.confirm({ title: 'Open Order', message });
    order.forgetSent((each) => areEqual(each, sent));
    if (isTheirs) await this.syncOrderData(begun);
    return isTheirs;
  }

  /** The same before more is added, with a word about it. */
  async #hasComeSince(order: StaffOrder, sent: SentProducts) {
    const isKnown = !!order.orderCtlNo;
    const isThere = await this.#isIn(order, sent);
    if (isThere && isKnown) void notice.alert(arrived);
    if (isThere === null && !isKnown) void notice.alert(unheard);
    return isThere;
  }

  /** Whoever comes from the products of one customer, with their prices, hears that another one's order is open. */
  async addToCart(products: readonly Product[]): Promise<Done> {
    // They may get the prices of the other customer meanwhile.
    const found = products.map(({ account, orderedFor }) => ({ account, orderedFor }));
    const outcome = await this.#add(products);
    const { orderData } = this.host;
    if (!outcome.success || !found.some((each) => orderData.isOfAnother(each))) return outcome;
    const message = `Added to the open order, which is for ${orderData.customerAccount}.`;
    return { ...outcome, warning: { title: 'Success', message } };
  }

  #add(products: readonly Product[]): Promise<Done> {
    return this.#inTurn(async () => {
      const { orderData } = this.host;
      for (const sent of orderData.sentProducts) {
        const added = commonOf(products, sent.added);
        // What else is added is no second try; only an order that may have begun has to be known first.
        if (orderData.orderCtlNo && !added.length) continue;
        const isThere = await this.#hasComeSince(orderData, sent);
        if (isThere === null) return declined;
        if (isThere && added.length) return { ...declined, added };
      }
      const { cartItems } = this.host;
      const lineOf = ({ isZCode, itemNo, tqno }: Product) =>
        isZCode ? undefined : cartItems.fetchItem(`${itemNo}-${tqno}`);
      if (!(await this.#catchUp())) return declined;
      const added = products.filter((product) => !lineOf(product));
      const raised = new Map<Product, OrderLine>();
      for (const product of products) {
        const line = lineOf(product);
        if (!line) continue;
        line.opQtyOrdered = sumOf([line.opQtyOrdered, product.qty]);
        raised.set(product, line);
      }
      const outcome = added.length ? await this.#addItems(added, [...raised.values()]) : nothing;
      // What fails from here on is tried again without them.
      return outcome.success && raised.size ? { added, ...(await this.#raise(raised)) } : outcome;
    });
  }

  /** Sends products, and finds out whether they are in the order. Where nobody knows, people read so, unless it is closed. */
  async #sendNoted(sent: SentProducts, send: () => Promise<Done>): Promise<Done> {
    const { orderData: order } = this.host;
    const isSame = (each: SentProducts) => areEqual(each, sent);
    order.noteSent(sent);
    const outcome = await send();
    const { success, fate } = outcome;
    // Who turns a second try away says nothing of the first, which may be the same.
    if (!success && fate !== 'unknown') {
      order.forgetSent((each) => each === sent);
      return outcome;
    }
    order.forgetSent((each) => haveCommon(each.added, sent.added) && (success || !isSame(each)));
    if (success || (await this.#isIn(order, sent, quickly))) return { success: true };
    if (order === this.host.orderData && order.sentProducts.some(isSame)) void notice.alert(unheard);
    return outcome;
  }

  async #addItems(added: readonly Product[], raised: readonly OrderLine[]): Promise<Done> {
    const outcome = await this.#sendNoted(sentTo(this.host.cartItems.allRows, added), () =>
      this.#change((order) =>
        shoppingCart.addItems(
          { ...standard(order), itemList: added.map((item) => order.fetchAddItemData(item)) },
          { showTimeoutPopup: false },
        ),
      ),
    );
    if (outcome.success) track('Add Items', added);
    else raised.forEach((line) => line.reject());
    return outcome;
  }

  /** Sends the lines to which products were added that stood there before. */
  #raise(raised: ReadonlyMap<Product, OrderLine>): Promise<Done> {
    return this.#sendNoted(sentTo(this.host.cartItems.allRows, [...raised.keys()], true), () =>
      this.#updateItems([...new Set(raised.values())], {}, { showTimeoutPopup: false }),
    );
  }

  /** Sends what was changed in them, unless it is what it was by now. */
  updateCartItem(lines: OrderLine | readonly OrderLine[], options: Quietly = {}) {
    const isLeftAlone = signIn.timer.isInDoubt;
    return this.#inTurn(async () => {
      const changed = [lines].flat().filter((line) => line.dirty && this.#isThere(line));
      if (!changed.length) return nothing;
      if (!(await this.#catchUp())) {
        editsOf(changed).undo();
        return declined;
      }
      const present = changed.filter((line) => this.#isThere(line));
      if (!present.length) return removed(changed[0]!);
      if (!isLeftAlone) return this.#updateItems(present, options);
      // Whoever has saved something since knew better than the page of somebody who is away.
      present.forEach((line) => line.leaveOthers());
      const left = present.filter((line) => line.dirty);
      return left.length ? this.#updateItems(left, options) : changedSince;
    }, options);
  }

  /** A line whose order has ended meanwhile changes no other. */
  #isThere(line: OrderLine) {
    return this.host.cartItems.allRows.includes(line);
  }

  async #updateItems(
    lines: readonly OrderLine[],
    options: Quietly = {},
    more: ServiceOptions = optionsFor(options),
  ): Promise<Done> {
    const itemInfo = lines.map((line) => line.fetchServerData());
    const outcome = await this.#change(
      (order) => shoppingCart.updateItems({ ...standard(order), itemInfo }, more),
      editsOf(lines),
    );
    if (outcome.success) track('Update Items', lines);
    if (outcome.fate === 'unknown') options.tell?.(mayBeThere);
    return outcome;
  }

  /** While people were asked about it, another tab may have placed or deleted the order. */
  get #hasEnded() {
    return !this.host.orderData.orderCtlNo;
  }

  /** With the time at which people were asked about it. */
  removeFromCart(line: OrderLine, askedAt = Infinity): Promise<Done> {
    const isAlone = () => this.host.cartItems.allRows.length === 1;
    // The order ends with its last line: whoever removes that has read so, unless it has become the last one since.
    const isLast = isAlone() && this.#othersAt <= askedAt;
    return this.#inTurn(async () => {
      if (this.#hasEnded) return declined;
      if (!this.#isThere(line)) return nothing;
      if (!(await (isLast ? this.#isAsSeen() : this.#catchUp()))) return declined;
      if (!this.#isThere(line)) return nothing;
      if (!isLast && isAlone()) {
        this.#othersAt = 0;
        return wouldEnd(line);
      }
      return this.#change(async (order) => {
        const itemInfo = line.fetchRemoveData();
        const outcome = await shoppingCart.removeItem({ ...standard(order), itemInfo });
        // Of an order that goes on, a server in trouble may say nothing.
        return outcome.success && !outcome.data && !isAlone() ? read(order) : outcome;
      });
    });
  }

  /** Costs and prices, which are only tried out until somebody keeps them; worked out of the line as it is by now. */
  updateMultipleItemFields(line: OrderLine, work: () => Partial<Amounts & Pick<OrderLine, 'reprice'>>) {
    return this.#inTurn(async () => {
      if (!this.#isThere(line)) return nothing;
      if (!(await this.#catchUp()) || !this.#isThere(line)) return declined;
      if (!this.#isStillTheirs()) return declined;
      const changes = work();
      const { orderTypeCd } = this.host.orderData;
      const { before: former = amountsOf(line) } = line.trial ?? {};
      const outcome = await this.#updateFields(line, changes);
      const isPurchased = !!changes.updatePOCost || former.updatePOCost;
      // Without an answer the server may have them.
      if (outcome.success || outcome.fate === 'unknown')
        this.host.cartItems.setTrial(line, {
          page: namedPage(),
          before: { ...former, updatePOCost: isPurchased },
          tried: { ...amountsOf(line), ...(!outcome.success && changes) },
          isUnheard: !outcome.success && !!changes.reprice,
          orderTypeCd: line.trial?.orderTypeCd ?? orderTypeCd,
        });
      return outcome;
    });
  }

  /** The answer may hold only the line. */
  async #updateFields(line: OrderLine, amounts: Partial<Amounts>): Promise<Done> {
    line.set(amounts);
    const itemInfo = line.fetchServerDataAlt();
    const outcome = await this.#change(
      (order) => shoppingCart.updateMultipleItemFields({ ...standard(order), itemInfo }),
      editsOf([line]),
      false,
    );
    if (!outcome.success) return outcome;
    changes.tell('orders');
    track('Update Items', [line]);
    return outcome;
  }

  /**
   * To be called when the order comes from the browser: a reload has ended what was under way here. Another tab goes on
   * with what it tries out, and may keep it.
   */
  async takeOver() {
    if (this.host.orderData.given) void this.#followNow();
    if (!this.host.cartItems.tried.length) return;
    void this.#inTurn(() => this.#leaveToOthers());
    await this.endTrials();
  }

  async #leaveToOthers() {
    const others = await otherPages();
    for (const line of this.host.cartItems.tried)
      if (others.has(line.trial!.page)) line.set({ trial: null }, { dirty: false });
  }

  /**
   * To be called before the order or its page is left: nobody else may take what was tried out for its prices. With a
   * number, only where that is the order. Settles once the server has every change.
   */
  async endTrials(orderCtlNo = this.host.orderData.orderCtlNo) {
    const { cartItems, orderData } = this.host;
    if (orderCtlNo !== orderData.orderCtlNo) return;
    const endings = cartItems.tried.map((line) =>
      this.#inTurn(async () => {
        if (!line.trial || !this.#isThere(line)) return;
        await this.#catchUp();
        if (!line.trial || !this.#isThere(line)) return;
        // Whoever has placed the order since, on another device too, did so at these prices.
        if (isPlacedSince(this.host.orderData, line.trial.orderTypeCd ?? ''))
          return cartItems.setTrial(line, null);
        const former = line.amountsBefore;
        const { success, fate } = former ? await this.#updateFields(line, former) : nothing;
        // Without an answer they are taken back the next time.
        if (success || fate === 'refused') cartItems.setTrial(line, null);
      }),
    );
    await Promise.all([...endings, this.#last]);
  }

  // Where the goods come from.

  /** `prepare` notes what is asked of a place once it is its turn; false where that is too much. */
  updateItemSourcing(
    line: OrderLine,
    { prepare, ...options }: Quietly & { readonly prepare?: () => Promise<boolean> } = {},
  ) {
    return this.#inTurn(async () => {
      if (prepare && !(await prepare())) return declined;
      const outcome = await this.#sendSources(line, optionsFor(options));
      if (outcome.fate === 'unknown') options.tell?.(mayBeThere);
      return outcome;
    }, options);
  }

  async #sendSources(line: OrderLine, options: ServiceOptions): Promise<Done> {
    const { itemSourcing } = line;
    const undo = () => itemSourcing.allRows.forEach((source) => source.reject());
    if (!(await this.#catchUp()) || !this.#isThere(line)) {
      undo();
      return declined;
    }
    const blocks = {
      itemInfo: { ORDER_LINE_NO: line.orderLineNo },
      sourcingInfo: line.fetchSourcingData(),
    };
    const outcome = await this.#change(
      (order) => shoppingCart.updateItemSourcing({ ...standard(order), ...blocks }, options),
      { saved: itemSourcing.beginSave(), undo },
    );
    if (outcome.success) track('Update Sourcing Detail', [line]);
    return outcome;
  }

  /**
   * Also what a colleague has asked for, and what was asked without an answer. `prepare` notes what each place gives, once
   * the line is as the server has it.
   */
  clearSourcing(line: OrderLine, { prepare }: { readonly prepare?: () => void } = {}): Promise<Done> {
    return this.#inTurn(async () => {
      if (!(await this.#catchUp())) return declined;
      const sources = line.itemSourcing.allRows;
      if (!sources.length) return nothing;
      prepare?.();
      for (const source of sources)
        source.set({ transferQty: 0, purchaseQty: 0, qtyRequested: 0, requestType: '' });
      return this.#sendSources(line, {
        failureMessage: 'There was a problem clearing the line item sourcing',
      });
    });
  }

  /** Lets the server choose, among the ways that are "Y". */
  autoSource(choices: SourcingChoices = {}) {
    const given = Object.entries(choices).map(([name, value]) => [name, value ?? 'N']);
    const autoSourcingInfo = { ...sourcingChoices, ...Object.fromEntries(given) };
    return this.#inTurn(async () => {
      if (!(await this.#catchUp())) return declined;
      const outcome = await this.#change((order) =>
        shoppingCart.autoSourcing({ orderInfo: order.fetchMinOrderInfo(), autoSourcingInfo }),
      );
      return outcome.data?.autoSourcingWarning ? { ...outcome, warning: notSourced } : outcome;
    });
  }

  // The header.

  /** Sends what was typed into it. Quietly, also what the server objects to is no failure. */
  updateOrderHeader({ silent = false }: Quietly = {}): Promise<Done> {
    return this.#inTurn(async () => {
      const { orderData } = this.host;
      if (!orderData.dirty) return nothing;
      if (!(await this.#catchUp())) return declined;
      if (!this.#isStillTheirs()) return declined;
      const outcome = await this.#sendHeader(orderData);
      if (!outcome.success || !orderData.hasFatalHeaderErrors || silent) return outcome;
      return { ...outcome, success: false, errorMsg: [orderData.headerErrorList].flat().join('') };
    });
  }

  async #sendHeader(orderData: StaffOrder, options?: ServiceOptions): Promise<Done> {
    const outcome = await this.#change(
      (order) =>
        shoppingCart.updateMiniHeaderInfo(
          { ...standard(order, true), headerInfo: order.fetchHeaderInfoData() },
          options,
        ),
      {
        saved: orderData.beginHeaderSave(),
        undo: (isUnheard) => isUnheard && orderData.noteUnheard(),
      },
    );
    if (!outcome.success) tellOrderEntryError(outcome);
    return outcome;
  }

  setOrderDueDate(date: Date) {
    return this.#inTurn(async () => {
      const { orderData } = this.host;
      if (!(await this.#catchUp())) {
        orderData.takeBack('dueDate');
        return declined;
      }
      const { tqLoc, shipToCustNo: customerNo } = orderData;
      return this.#change(
        (order) =>
          shoppingCart.updateHeaderField(
            {
              customerInfo: { tqLoc, customerNo },
              orderInfo: order.fetchCustomerUpdateOrderData(tqLoc, writeDate(date, 'Y-m-d')),
              fieldName: 'dueDate',
            },
            { failureMessage: 'There was a problem setting the due date for the order' },
          ),
        {
          saved: () => orderData.resetFieldState('dueDate'),
          undo: () => orderData.takeBack('dueDate'),
        },
      );
    });
  }

  async #loadCustomer(
    order: StaffOrder,
    tqLoc: string,
    customerNo: string,
    options?: ServiceOptions,
  ): Promise<boolean> {
    const outcome = await customerService.getCustomer(
      { customerInfo: { tqLoc, customerNo } },
      { failureMessage: customerNotSet, ...options },
    );
    if (!outcome.success) {
      // Nobody may take the earlier customer for the one whom the server names.
      if (order.lacksCustomer) order.takeCustomer(null);
      return false;
    }
    this.#takeCustomer(order, outcome.data);
    return true;
  }

  #takeCustomer(order: StaffOrder, row: object) {
    order.takeCustomer(Customer.read(row));
    void order.customer?.loadContacts();
  }

  setOrderCustomer(tqLoc: string, customerNo: string): Promise<Done> {
    if (!tqLoc || !customerNo) return Promise.resolve(nothing);
    return this.#inTurn(async () => {
      const begun = Date.now();
      if (!(await this.#catchUp())) return declined;
      const { orderData: order } = this.host;
      const { orderCtlNo, given } = order;
      const account = `${tqLoc} ${customerNo}`;
      // To be given to them once more would take the prices that they were promised out of it.
      const isTheirs = order.account === account;
      // A colleague may have given it to another one since. A long order that has come takes its time to be shown.
      const isUnheard = !!orderCtlNo && begun - this.#heardAt > fresh;
      if (isTheirs && isUnheard) return { success: false, errorMsg: customerNotSet };
      if (!orderCtlNo || isTheirs) return { success: await this.#loadCustomer(order, tqLoc, customerNo) };
      order.noteGiven(
        account,
        this.host.cartItems.allRows.flatMap(({ custStockNo }) => custStockNo || []),
      );
      const answer = await shoppingCart.updateHeaderField(
        {
          customerInfo: { tqLoc, customerNo },
          orderInfo: order.fetchCustomerUpdateOrderData(tqLoc, customerNo),
          fieldName: 'shipToCustNo',
        },
        { failureMessage: customerNotSet },
      );
      this.#lookAfter(answer);
      // Without an answer the order itself says whose it is: nobody may go on with it as the former customer's.
      const outcome = answer.fate === 'unknown' ? await read({ tqLoc, orderCtlNo }, quickly) : answer;
      if (!answer.success && answer.fate !== 'unknown') order.set({ given }, { dirty: false });
      if (!outcome.success) return answer;
      if (StaffOrder.read(outcome.data ?? {}).account !== account)
        return answer.success ? { ...answer, success: false, errorMsg: customerNotSet } : answer;
      await this.syncOrderData(outcome.data);
      return { ...outcome, success: await this.#loadCustomer(order, tqLoc, customerNo) };
    });
  }

  /**
   * Nothing of the former customer stays in an order that was given to another one. To be called in turn, and before a
   * change is made up.
   */
  async #leaveFormer() {
    const { orderData: order } = this.host;
    // Nothing can be saved for a customer who isn't there: that waits for them.
    if (!order.isGiven || order.lacksCustomer) return;
    const { from, stockNos } = order.given!;
    const [tqLoc = '', customerNo = ''] = from.split(' ');
    const former = customerNo ? { tqLoc, customerNo } : null;
    if (former) await this.#forgetFormer(order, customerNo);
    if (order === this.host.orderData) {
      const customer = { tqLoc: order.tqLoc, customerNo: order.heldFor };
      const reworded = await reword(this.host.cartItems.allRows, { stockNos, former, customer });
      const present = reworded.filter((line) => this.#isThere(line));
      if (present.length) await this.#updateItems(present, {}, mayBeNumbered);
    }
    order.set({ given: null }, { dirty: false });
  }

  /** Another customer's goods don't go to the former one's address, nor on their account with the carrier. */
  async #forgetFormer(order: StaffOrder, customerNo: string) {
    const { tqLoc, orderCtlNo, shipToOverride } = order;
    if (shipToOverride) {
      const place = { tqLoc, orderCtlNo, shipperCtlNo: '', customerNo };
      const outcome = await orderService.deleteShipToOverride(place, mayBeOverridden);
      if (order !== this.host.orderData) return;
      if (outcome.success) await this.syncOrderData(outcome.data[0]);
    }
    // Also what was typed for them, and kept their carrier.
    order.takeBackCarrier();
    if (!order.carrierAccount) return;
    order.carrierAccount = '';
    await this.#sendHeader(order, mayBeCharged);
  }

  // Beginning and ending.

  /**
   * Whoever was interrupted while they built an order finds the numbers that they had typed into its header when they open
   * it again. One that is placed changes only when they say so, and what a colleague or another tab has saved since stays.
   */
  async #keepTyped() {
    const { orderData } = this.host;
    // Whoever opens it again knows nothing of the former customer.
    if (orderData.given) void this.#inTurn(() => this.#catchUp());
    if (!orderData.isNewOrder || !orderData.dirty) return;
    const { fate } = await this.#inTurn(async () => {
      const leaveOthers = orderData.noteTyped();
      this.#heardAt = 0;
      if (!(await this.#catchUp())) return declined;
      leaveOthers();
      if (orderData.isGivenAway) orderData.takeBackHeader();
      return orderData.dirty ? this.#sendHeader(orderData) : nothing;
    });
    // It would be refused each time that somebody signs out.
    if (fate === 'refused') orderData.takeBackHeader();
  }

  /** The pages about the order end with it, and with them a note that somebody was writing when they were interrupted. */
  async #mayLeave({ title, message }: typeof beginning) {
    const { orderData } = this.host;
    if (this.hasOpenOrder()) {
      // No list has it until somebody places it, and the cart with its number may be far from here.
      const toFind = orderData.isNewOrder
        ? `\n\nYou can open it again by its number, OCN ${fullNumber(orderData)}.`
        : '';
      if (!(await notice.confirm({ title, message: message + toFind }))) return false;
      await this.#keepTyped();
    }
    // Somebody may still write about one that has ended elsewhere.
    if (!(await pages.mayEndAll('om_panel_cart_tab'))) return false;
    void this.endTrials();
    return true;
  }

  /** Has the server begin the order of a customer who has only been chosen, before it has a line. */
  createEmptyOrder(): Promise<Done> {
    return this.#inTurn(async () => (this.isPhantomOrder() ? this.#change(begun) : nothing));
  }

  /**
   * Acts for another location until the order is closed; answers how to take that back, or null when it is refused.
   * Whoever had no location before stays.
   */
  async #goTo(tqLoc: string): Promise<(() => Promise<unknown>) | null> {
    const { host } = this;
    const from = user.currentRollup?.id;
    if (from === tqLoc) return async () => {};
    const needed = user.hasAccess('placeOrder') ? 'OP_ORDER_ENTRY_UPD' : undefined;
    const change = await signIn.location.changeRollup(tqLoc, needed);
    if (!change.success) {
      const message = `You may look at ${tqLoc}, but not order there.`;
      if (change.isLacking) void notice.alert({ title: 'Open Order', message });
      return null;
    }
    if (!from) return async () => {};
    const before = host.locAfterOrder;
    host.locAfterOrder ??= keptOrder.homeFrom(user.userId ?? '', from);
    return async () => {
      if ((await signIn.location.changeRollup(from)).success) host.locAfterOrder = before;
    };
  }

  /**
   * Goes on with the open order where it is this customer's or nobody's yet; otherwise it begins one, as below. Whoever has
   * only looked at one that was placed before doesn't mean that.
   */
  async orderFor(order: NewOrder): Promise<Done> {
    const { tqLoc, customerNo } = order;
    const { orderCtlNo, isPlaced, shipToCustNo, customer, lacksCustomer } = this.host.orderData;
    const isTheirs = !isPlaced && shipToCustNo === customerNo && customer?.tqLoc === tqLoc;
    const isNobodys = !!orderCtlNo && !shipToCustNo && !lacksCustomer;
    if (!isTheirs && !isNobodys) return this.createNewOrderWith(order);
    const goBack = await this.#inTurn(() => this.#goTo(tqLoc));
    if (typeof goBack !== 'function') return declined;
    const outcome = isTheirs ? nothing : await this.setOrderCustomer(tqLoc, customerNo);
    if (!outcome.success) await goBack();
    return outcome;
  }

  /** For a customer at their location, in place of the open one, after asking. */
  async createNewOrderWith({ tqLoc, customerNo }: NewOrder): Promise<Done> {
    if (!(await this.#mayLeave(beginning))) return declined;
    return this.#inTurn(async (): Promise<Done> => {
      const goBack = await this.#goTo(tqLoc);
      if (!goBack) return declined;
      const failureMessage = 'There was a problem creating the new order.';
      const outcome = await customerService.getCustomer(
        { customerInfo: { tqLoc, customerNo } },
        { failureMessage },
      );
      if (!outcome.success) {
        await goBack();
        return outcome;
      }
      this.#close();
      this.#takeCustomer(this.host.orderData, outcome.data);
      return nothing;
    });
  }

  async openOrder(
    tqLoc: string,
    orderCtlNo: string,
    { changeRollup = true, route = true, isQuote = false } = {},
  ): Promise<Done> {
    if (!(await this.#mayLeave(replacing))) return declined;
    return this.#inTurn(async () => {
      const goBack = changeRollup ? await this.#goTo(tqLoc) : async () => {};
      if (!goBack) return declined;
      const failureMessage = 'There was a problem opening the order.';
      // People would try again what can't be opened any more.
      const outcome = await read({ tqLoc, orderCtlNo }, { failureMessage, showServerError: true });
      if (!outcome.success) {
        await goBack();
        return outcome;
      }
      this.#close();
      await this.syncOrderData(outcome.data);
      const { orderData } = this.host;
      await this.#knowsCustomer(orderData);
      orderData.set(this.#left.get(leftAs(orderData)) ?? {}, { dirty: false });
      this.#left.delete(leftAs(orderData));
      this.#openedAt = Date.now();
      if (route) void goToCart({}, { force: true });
      // Whoever changes a quote doesn't mean what a colleague has ordered of it since.
      if (isQuote && isPlacedSince(orderData, 'Q')) void this.#offerToClose(orderData, isSubmitted);
      return outcome;
    });
  }

  /** With the time at which people were asked about it. */
  deleteOrder(askedAt?: number): Promise<Done> {
    return this.#inTurn(async () => {
      if (this.#hasEnded || !(await this.#isAsSeen({ askedAt }))) return declined;
      const outcome = await orderService.deleteOrder({
        orderInfo: this.host.orderData.fetchDeleteOrderData(),
      });
      this.#lookAfter(outcome);
      if (outcome.success) await this.#finish();
      return outcome;
    });
  }

  /** With the time since which people haven't looked at its lines. */
  submitOrder(isQuote: boolean, seenAt?: number): Promise<Done> {
    return this.#inTurn(async () => {
      const { orderData } = this.host;
      const { tqLoc, orderCtlNo } = orderData;
      if (!(await this.#knowsCustomer(orderData))) {
        void notice.alert({ title: 'Error', message: customerMissing.errorMsg! });
        return customerMissing;
      }
      if (
        !(await orderData.findFiles()) ||
        !(await this.#isAsSeen({ kind: isQuote ? 'Q' : 'O', askedAt: seenAt }))
      )
        return declined;
      const outcome = await submitted(orderData, isQuote);
      // Who turns a second try away says nothing of the first.
      if (outcome.fate !== 'unsent') this.#unanswered = outcome.fate === 'unknown' ? orderData : null;
      this.#lookAfter(outcome);
      if (outcome.success) await this.#complete(isQuote, tqLoc, orderCtlNo);
      return outcome;
    });
  }

  async #complete(isQuote: boolean, tqLoc: string, orderCtlNo: string) {
    trackEvent('ULDA/Cart/Complete', [tqLoc, orderCtlNo]);
    await tellSubmitted(isQuote, orderCtlNo);
    await this.#finish();
  }

  /** The order is no more, or no longer being built: whether the location changes back or not, it is gone from here. */
  async #finish(isElsewhere = false) {
    this.host.beginAnew(isElsewhere);
    await this.#goHome();
  }

  async #goHome() {
    const { locAfterOrder } = this.host;
    if (!locAfterOrder) return true;
    // Their rights may have changed since: nobody is held by an order that they can't return from.
    if (!user.fetchRollupNode(locAfterOrder)?.hasAccess) {
      this.host.locAfterOrder = null;
      return true;
    }
    const { success } = await signIn.location.changeRollup(locAfterOrder);
    if (success) this.host.locAfterOrder = null;
    return success;
  }

  /** Leaves the order as it lies at the server; it stays open here when the location can't change back. */
  closeOrder() {
    void this.#keepTyped();
    return this.#inTurn(async () => {
      if (await this.#goHome()) this.#close();
    });
  }

  #close() {
    const { orderData } = this.host;
    this.#left.set(leftAs(orderData), orderData.fetchConfirmation());
    this.host.close();
  }
}
