import type { Done, Quietly } from '../../../components/order';
import { signIn, user } from '../../../data/session/current';
import { quiet, unnoticed } from '../../../data/session/silent';
import { notice } from '../../../data/request/notice';
import type { Outcome } from '../../../data/request/outcome';
import { sameWords, withoutMarkup } from '../../../data/request/failure-message';
import type { ServiceOptions } from '../../../data/request/service';
import type { DataRecord } from '../../../data/record';
import type { Params } from '../../../data/store';
import { cover } from '../../../data/request/request';
import { trackEvent } from '../../../foundation/analytics';
import { formatMoney } from '../../../foundation/number';
import { since } from '../../../foundation/since';
import { customer as customerService } from '../../../customers/operations';
import { Customer } from '../../../customers/records/customer';
import { order as orderService, torvekMobileShoppingCart as shoppingCart } from '../../operations';
import { editsOf, noEdits, type Edits } from './edits';
import type { OrderLine } from './order-line';
import { mayBeNumbered, reword } from './reword';
import { StaffCart } from './staff-cart';
import { StaffOrder } from './staff-order';
import { quickly, read } from './unanswered';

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

export const nothing: Done = { success: true, data: {} };
export const declined: Done = { success: false };

/** So long after the server's last answer an order is what it holds: colleagues on the phone change one in turns. */
export const fresh = 1_000;

/** Beside a field there is room for few words. */
export const mayBeThere = {
  title: 'No Answer',
  message: 'The server has not answered. It may have your change.',
};

/** For a change whose outcome stands beside its field. */
export const optionsFor = ({ tell }: Quietly): ServiceOptions => (tell ? { tell, mask: false } : {});

export const standard = (order: StaffOrder, isTyped = false) => ({
  customerInfo: order.fetchCustomerInfoData(),
  orderInfo: order.fetchOrderInfoData({ isTyped }),
});

export const track = (event: string, items: readonly DataRecord[]) =>
  trackEvent(`ULDA/Cart/${event}`, [items.map((item) => item.get('itemNo')).join(',')]);

/** Some errors of order entry say what is wrong in their last line. */
function tellOrderEntryError({ data }: Done) {
  const reason: unknown = data?.errors?.reason;
  if (typeof reason !== 'string' || !reason.startsWith('OE0409 ERROR: 903')) return;
  void notice.alert({ title: 'Error', message: reason.split('<br>').at(-1)! });
}

export const customerNotSet = 'There was a problem setting the customer for the order';

const mayBeOverridden = sameWords(
  'The order may still have the former customer’s "Ship To Override". Clear it before you place the order.',
);

const mayBeCharged = sameWords(
  'The order may still have the former customer’s "Carrier Account". Please look at the order header.',
);

export const customerMissing: Done = {
  success: false,
  errorMsg: "The order's customer could not be loaded. Choose the customer again, or close the order.",
};

/** Nobody may take that for a failure of what was saved just before. */
const unread = 'The order could not be loaded again. Please look at it before you go on.';

const notRenewed = sameWords(unread);

/** A change waits for it, also when the person has to sign in again first. */
const catchingUp = { ...quickly, ...quiet, mask: false };

/** A quote or an order by now, where it was something else. */
export const isPlacedSince = ({ isPlaced, orderTypeCd }: StaffOrder, before: string) =>
  !!before && isPlaced && orderTypeCd !== before;

/** It has ended, or a colleague has it: only the server knows. */
const notOpened = ({ errors }: Outcome) =>
  errors?.reason
    ? `can't be opened.\n${withoutMarkup(errors.reason)}`
    : "can't be opened any more. It may have been deleted or completed elsewhere.";

export const isSubmitted = 'has been submitted meanwhile, and what you change now changes it there too.';

/**
 * The order that staff are building lies at the server, which answers each change with the whole order. What was
 * changed here before is taken back when that fails. One request follows the other: so no answer is older than what it
 * is laid over, and two first items don't begin two orders.
 */
export abstract class ServerOrder {
  protected last: Promise<unknown> = Promise.resolve();
  /** Was placed, and no answer came. */
  protected unanswered: StaffOrder | null = null;
  #isAsking = false;
  protected heardAt = 0;
  /** When something came that others had made of it. */
  protected othersAt = 0;

  constructor(protected readonly host: OrderHost) {}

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
      unnoticed,
    );
    const { profile, orderEdits } = Customer.read((success && data) || {});
    if (profile?.CUSTOMER_NO !== customerNo) return;
    customer.set({ profile, orderEdits }, { commit: true, deepCommit: true });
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

  /** Covered from the beginning: the change before may still wait for its answer. */
  protected inTurn<T>(step: () => Promise<T>, { tell }: Quietly = {}): Promise<T | Done> {
    const uncover = cover(!tell);
    const { person } = signIn;
    const done = this.last
      // What somebody still wanted when they had gone isn't done to the order of whoever comes next.
      .then<T | Done>(async () => {
        if (signIn.person !== person) return declined;
        const outcome = await step();
        await this.#leaveFormer();
        return outcome;
      })
      .finally(uncover);
    this.last = done.catch(() => {});
    signIn.stayFor(done);
    return done;
  }

  protected async knowsCustomer(order: StaffOrder, options?: ServiceOptions) {
    return !order.lacksCustomer || this.loadCustomer(order, order.tqLoc, order.namedCustNo, options);
  }

  protected async loadCustomer(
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
    this.takeCustomer(order, outcome.data);
    return true;
  }

  protected takeCustomer(order: StaffOrder, row: object) {
    order.takeCustomer(Customer.read(row));
    void order.customer?.loadContacts();
  }

  /** Sends a change, and takes the order that comes back. */
  protected async change(
    send: (order: StaffOrder) => Promise<Outcome>,
    { saved, undo }: Edits = noEdits,
    removeMissing = true,
  ): Promise<Done> {
    const order = this.host.orderData;
    if (!(await this.knowsCustomer(order))) {
      undo();
      return customerMissing;
    }
    const outcome = await send(order);
    if (!outcome.success) {
      undo(outcome.fate === 'unknown');
      this.lookAfter(outcome);
    }
    // Meanwhile the order may have been closed.
    else if (order === this.host.orderData) {
      await saved();
      await this.syncOrderData(outcome.data, removeMissing);
      await this.knowsCustomer(order);
    }
    return outcome;
  }

  /** Takes what the server answers; null for an order that is no more. Where the answer lacks it, it stays as it was. */
  async syncOrderData(reply: Params | null | undefined, removeMissing = true): Promise<void> {
    if (reply === null) return this.finish(true);
    if (!reply) return;
    const { items, dirty: _, ...header } = reply;
    const { orderData, cartItems } = this.host;
    const { orderTypeCd: before } = orderData;
    this.heardAt = Date.now();
    orderData.takeReply(header);
    cartItems.syncOrderItems((items as Params[] | undefined) ?? [], removeMissing);
    this.#showCurrency(orderData);
    if (isPlacedSince(orderData, before)) void this.offerToClose(orderData, isSubmitted);
  }

  /** Reads the order again: services are saved apart from it, and change what it costs. All else is news of others. */
  refreshOrder(): Promise<Done> {
    const agreed = () => this.#agreedWithoutServices;
    return this.inTurn(() => this.#noteOthers(() => this.readAgain(notRenewed), agreed));
  }

  protected readAgain(options?: ServiceOptions) {
    return this.change((order) => read(order, options));
  }

  protected async sendHeader(orderData: StaffOrder, options?: ServiceOptions): Promise<Done> {
    const outcome = await this.change(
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

  protected async updateItems(
    lines: readonly OrderLine[],
    options: Quietly = {},
    more: ServiceOptions = optionsFor(options),
  ): Promise<Done> {
    const itemInfo = lines.map((line) => line.fetchServerData());
    const outcome = await this.change(
      (order) => shoppingCart.updateItems({ ...standard(order), itemInfo }, more),
      editsOf(lines),
    );
    if (outcome.success) track('Update Items', lines);
    if (outcome.fate === 'unknown') options.tell?.(mayBeThere);
    return outcome;
  }

  /** A line whose order has ended meanwhile changes no other. */
  protected isThere(line: OrderLine) {
    return this.host.cartItems.allRows.includes(line);
  }

  /** While people were asked about it, another tab may have placed or deleted the order. */
  protected get hasEnded() {
    return !this.host.orderData.orderCtlNo;
  }

  // What others do with it.

  /** A change of one's own meanwhile makes it needless. */
  protected async followNow() {
    const turn = this.last;
    await turn;
    const { orderData } = this.host;
    const isStill = () => turn === this.last && orderData === this.host.orderData;
    if (!orderData.orderCtlNo || !isStill()) return;
    const outcome = await read(orderData, unnoticed);
    if (!isStill()) return;
    if (outcome.fate === 'refused') return this.offerToClose(orderData, notOpened(outcome));
    if (!outcome.success) return;
    await this.#takeOthers(outcome.data);
    if ((await this.knowsCustomer(orderData, unnoticed)) && orderData.isGiven)
      void this.inTurn(() => this.#leaveFormer());
  }

  #takeOthers(reply: Params | null | undefined) {
    return this.#noteOthers(() => this.syncOrderData(reply));
  }

  /** Notes when something comes that others have made of the order. */
  async #noteOthers<T>(bring: () => T, agreed = () => this.#agreed): Promise<Awaited<T>> {
    const before = agreed();
    const outcome = await bring();
    if (agreed() !== before) this.othersAt = Date.now();
    return outcome;
  }

  get #mayBeOld() {
    return !!this.host.orderData.orderCtlNo && since(this.heardAt) > fresh;
  }

  /**
   * To be called before lines or the header are sent: each change brings along what stands beside it, which a colleague
   * may have changed since, and the number of a line that they have removed may be that of another. Where the order
   * doesn't come, the change goes all the same. False when another one is open by now, or when a colleague has placed
   * it: people are asked whether to close it, and nothing of it changes unasked. `kind` is what they are about to make of
   * it, and may have made of it before.
   */
  protected async catchUp(kind?: 'O' | 'Q'): Promise<boolean> {
    const { orderData } = this.host;
    const { orderTypeCd } = orderData;
    if (this.#mayBeOld) {
      const { success, data } = await read(orderData, catchingUp);
      if (orderData !== this.host.orderData) return false;
      // One's own, of which nothing was heard, is found when it is sent again.
      const hasBecome = !!kind && success && kind !== orderTypeCd && data?.orderTypeCd === kind;
      if (hasBecome && this.unanswered === orderData) return true;
      if (success && data) await this.#takeOthers(data);
    }
    // Nothing changes before people have answered, whatever they had typed by then.
    if (this.#isAsking || isPlacedSince(orderData, orderTypeCd)) return false;
    if (await this.knowsCustomer(orderData, catchingUp)) await this.#leaveFormer();
    return orderData === this.host.orderData;
  }

  /**
   * To be called before a service of the order, or of one of its lines, is changed apart from it: it would be charged also
   * where a colleague has placed the order since, or removed the line.
   */
  mayChange(line: OrderLine | null): Promise<Done> {
    return this.inTurn(async () => ({ success: (await this.catchUp()) && (!line || this.isThere(line)) }));
  }

  /** To be called before a note or file is added, which may be meant for its customer alone; a placed order takes them, too. */
  mayAddPapers(): Promise<Done> {
    return this.inTurn(async () => {
      await this.catchUp();
      return { success: this.isStillTheirs() };
    });
  }

  /**
   * To be called once the order is as the server has it. A price, PO number or account that was typed for one customer
   * isn't another one's unasked: whoever means it saves once more.
   */
  protected isStillTheirs(): boolean {
    const { orderData } = this.host;
    if (!orderData.isGivenAway) return true;
    orderData.set({ writtenFor: orderData.account }, { dirty: false });
    const message = `OCN ${orderData.OCN} is for ${orderData.customerAccount} by now. Please look through what you have typed, and save it again.`;
    void notice.alert({ title: 'Order Changed', message });
    return false;
  }

  /** What people see of the order before they place or delete it. */
  get #agreed() {
    return `${this.host.orderData.totalVas} ${this.#agreedWithoutServices}`;
  }

  get #agreedWithoutServices() {
    const { orderData, cartItems } = this.host;
    const { namedCustNo, orderContactName, custContactName, shipToOverride } = orderData;
    const lines = cartItems.allRows.map((line) => {
      const { orderLineNo, displayName, custComment, qty, price } = line;
      return [orderLineNo, displayName, custComment, qty, price];
    });
    // The server names them by what people have just corrected themselves.
    const whose = [namedCustNo, orderContactName || custContactName];
    return JSON.stringify([whose, shipToOverride, orderData.fetchHeaderInfoData(), lines]);
  }

  /**
   * Nobody places or deletes what a colleague has made of the order since: they see it first. What was typed just before
   * is saved behind the question whether to do so, and brings that along.
   */
  protected async isAsSeen({
    kind,
    askedAt = Infinity,
  }: { kind?: 'O' | 'Q'; askedAt?: number } = {}): Promise<boolean> {
    if (this.othersAt > askedAt) return this.#tellChanged();
    const before = this.#agreed;
    if (!(await this.catchUp(kind))) return false;
    return this.#agreed === before || this.#tellChanged();
  }

  #tellChanged(): false {
    const { orderData } = this.host;
    // They know by now, also where the clock was ahead when it came.
    this.othersAt = 0;
    const total = formatMoney(orderData.currencyTotalOrderAmt);
    const message = `OCN ${orderData.orderCtlNo} has been changed meanwhile. Please look through it again. The total is now ${total}.`;
    void notice.alert({ title: 'Order Changed', message });
    return false;
  }

  /**
   * Whoever goes on with an order that has ended elsewhere would be refused each time. Without an answer the lines show
   * what the server has, once it answers.
   */
  protected lookAfter({ fate }: Outcome) {
    if (fate === 'unknown') this.heardAt = 0;
    if (fate === 'refused' || fate === 'unknown') void this.followNow();
  }

  protected async offerToClose(order: StaffOrder, why: string) {
    if (this.#isAsking) return;
    this.#isAsking = true;
    const message = `OCN ${order.orderCtlNo} ${why}\nDo you want to close it here?`;
    const isWanted = await notice.confirm({ title: 'Close OCN', message });
    this.#isAsking = false;
    if (isWanted && order === this.host.orderData) await this.inTurn(() => this.finish(true));
  }

  /** The order is no more, or no longer being built: whether the location changes back or not, it is gone from here. */
  protected async finish(isElsewhere = false) {
    this.host.beginAnew(isElsewhere);
    await this.goHome();
  }

  protected async goHome() {
    const { locAfterOrder } = this.host;
    if (!locAfterOrder) return true;
    // Their rights may have changed since: nobody is held by an order that they can't return from.
    if (!user.fetchRollupNode(locAfterOrder)?.hasAccess) {
      this.host.locAfterOrder = null;
      return true;
    }
    // They may have chosen another location since: what they opened there follows them back.
    user.set({ ledFrom: locAfterOrder });
    const { success } = await signIn.location.changeRollup(locAfterOrder);
    if (success) this.host.locAfterOrder = null;
    return success;
  }

  // Another customer than before.

  /**
   * Nothing of the former customer stays in an order that was given to another one. To be called in turn, and before a
   * change is made up.
   */
  async #leaveFormer() {
    const { orderData: order } = this.host;
    // Nothing can be saved for a customer who isn't there: that waits for them.
    if (!order.isGiven || order.lacksCustomer) return;
    const { from, payer, stockNos, carrierAccount } = order.given!;
    const [tqLoc = '', customerNo = ''] = from.split(' ');
    const former = customerNo ? { tqLoc, customerNo } : null;
    const isSameCompany = order.isOfCompany(tqLoc, payer);
    if (former) await this.#forgetFormer(order, customerNo, isSameCompany ? carrierAccount : null);
    if (order === this.host.orderData) {
      const customer = { tqLoc: order.tqLoc, customerNo: order.heldFor };
      const given = { stockNos, former, customer, isSameCompany };
      const reworded = await reword(this.host.cartItems.allRows, given);
      const isOthers = former && !isSameCompany;
      const charged = isOthers ? this.host.cartItems.allRows.filter((line) => line.takeBackAccounts()) : [];
      const present = [...new Set([...reworded, ...charged])].filter((line) => this.isThere(line));
      if (present.length && !(await this.updateItems(present, {}, mayBeNumbered)).success)
        for (const { itemSourcing } of charged) itemSourcing.allRows.forEach((source) => source.reject());
    }
    order.set({ given: null }, { dirty: false });
  }

  /**
   * Another customer's goods don't go to the former one's address, nor on their account with the carrier; that is null
   * unless it is the same company's, whichever of its addresses they go to.
   */
  async #forgetFormer(order: StaffOrder, customerNo: string, account: string | null) {
    const { tqLoc, orderCtlNo, shipToOverride } = order;
    if (shipToOverride) {
      const place = { tqLoc, orderCtlNo, shipperCtlNo: '', customerNo };
      const outcome = await orderService.deleteShipToOverride(place, mayBeOverridden);
      if (order !== this.host.orderData) return;
      if (outcome.success) await this.syncOrderData(outcome.data[0]);
    }
    // Also what was typed for them, and kept their carrier.
    if (account === null) order.takeBackCarrier();
    // The server may have dropped it with the former address.
    const theirs = account === null ? '' : order.carrierAccount || account;
    if (!order.carrierAccount && !theirs) return;
    order.carrierAccount = theirs;
    await this.sendHeader(order, account === null ? mayBeCharged : {});
  }
}
