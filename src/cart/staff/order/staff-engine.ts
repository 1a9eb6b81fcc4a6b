import type { Done, NewOrder, Quietly } from '../../../components/order';
import { pages } from '../../../components/pages';
import { signIn, user } from '../../../data/session/current';
import { notice } from '../../../data/request/notice';
import { showFailure } from '../../../data/request/show-failure';
import { changes } from '../../../data/changes';
import type { Params } from '../../../data/store';
import { trackEvent } from '../../../foundation/analytics';
import { Deferred } from '../../../foundation/deferred';
import { writeDate } from '../../../foundation/date-pattern';
import { fullNumber } from '../../kept-order';
import { goToCart } from '../../links';
import { customer as customerService } from '../../../customers/operations';
import { order as orderService, torvekMobileShoppingCart as shoppingCart } from '../../operations';
import { tellSubmitted } from '../../submitted';
import { LineChanges } from './line-changes';
import {
  type OrderHost,
  customerMissing,
  customerNotSet,
  declined,
  fresh,
  isPlacedSince,
  isSubmitted,
  nothing,
} from './server-order';
import { StaffOrder } from './staff-order';
import { begun, quickly, read, submitted } from './unanswered';

/** An order as whoever is there has left it: neither placed since nor given to another customer or contact. */
const leftAs = ({ orderCtlNo, orderTypeCd, shipToCustNo, custContactName }: StaffOrder) =>
  [user.userId, orderCtlNo, orderTypeCd, shipToCustNo, custContactName].join(' ');

const replacing = {
  title: 'Open Order',
  message: 'There is already an open order. Opening a new order will close this one. Proceed?',
};

const beginning = {
  title: 'Open Order',
  message: 'There is already an open order. Creating a new order will close this one. Proceed?',
};

/** The order of staff, from its customer to the day on which it is placed, closed or deleted. */
export class StaffEngine extends LineChanges {
  /** How orders that were left are to be confirmed: the server hears of it only when they are placed. */
  readonly #left = new Map<string, Params>();
  readonly #soon = new Deferred();

  constructor(host: OrderHost) {
    super(host);
    signIn.lastSteps.add(() => {
      // What was typed in a line is saved once its field has been left.
      (document.activeElement as HTMLElement | null)?.blur();
      return Promise.all([this.endTrials(), this.#keepTyped()]);
    });
    // Nobody comes back to a window that stands beside the one in which they change the order. One that was placed there
    // is closed here by then.
    changes.on('told', (_changes, subjects, isElsewhere) => {
      if (isElsewhere && subjects.has('orders')) this.#soon.run(() => this.followNow(), fresh);
      // Whoever was added or corrected on the customer's page gets the confirmation.
      const { customerContacts } = this.host.orderData;
      if (subjects.has('contacts') && customerContacts?.hasLoaded) void customerContacts.renew();
    });
  }

  // The header.

  /** Sends what was typed into it. Quietly, also what the server objects to is no failure. */
  updateOrderHeader({ silent = false }: Quietly = {}): Promise<Done> {
    return this.inTurn(async () => {
      const { orderData } = this.host;
      const isRefused = () => orderData.hasFatalHeaderErrors && !silent;
      if (!orderData.dirty && !isRefused()) return nothing;
      if (!(await this.catchUp())) return declined;
      if (!this.isStillTheirs()) return declined;
      // What the server has objected to stays wrong where people save it once more as it stands.
      const outcome = orderData.dirty ? await this.sendHeader(orderData) : nothing;
      if (!outcome.success || !isRefused()) return outcome;
      return { ...outcome, success: false, errorMsg: [orderData.headerErrorList].flat().join('') };
    });
  }

  setOrderDueDate(date: Date) {
    return this.inTurn(async () => {
      const { orderData } = this.host;
      if (!(await this.catchUp())) {
        orderData.takeBack('dueDate');
        return declined;
      }
      const { tqLoc, shipToCustNo: customerNo } = orderData;
      return this.change(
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

  setOrderCustomer(tqLoc: string, customerNo: string): Promise<Done> {
    if (!tqLoc || !customerNo) return Promise.resolve(nothing);
    return this.inTurn(async () => {
      const begun = Date.now();
      if (!(await this.catchUp())) return declined;
      const { orderData: order } = this.host;
      const { orderCtlNo, given } = order;
      const account = `${tqLoc} ${customerNo}`;
      // To be given to them once more would take the prices that they were promised out of it.
      const isTheirs = order.account === account;
      // A colleague may have given it to another one since. A long order that has come takes its time to be shown.
      const isUnheard = !!orderCtlNo && begun - this.heardAt > fresh;
      if (isTheirs && isUnheard) return { success: false, errorMsg: customerNotSet };
      if (!orderCtlNo || isTheirs) return { success: await this.loadCustomer(order, tqLoc, customerNo) };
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
        { failureMessage: customerNotSet, showTimeoutPopup: false },
      );
      this.lookAfter(answer);
      // Without an answer the order itself says whose it is: nobody may go on with it as the former customer's.
      const outcome = answer.fate === 'unknown' ? await read({ tqLoc, orderCtlNo }, quickly) : answer;
      if (!answer.success && answer.fate !== 'unknown') order.set({ given }, { dirty: false });
      if (!outcome.success || StaffOrder.read(outcome.data ?? {}).account !== account) {
        if (answer.success) return { ...answer, success: false, errorMsg: customerNotSet };
        // Not to whoever has come since.
        if (answer.fate === 'unknown' && order === this.host.orderData) showFailure(answer);
        return answer;
      }
      await this.syncOrderData(outcome.data);
      return { ...outcome, success: await this.loadCustomer(order, tqLoc, customerNo) };
    });
  }

  // Beginning and ending.

  hasOpenOrder() {
    return !!this.host.orderData.orderCtlNo || this.isPhantomOrder();
  }

  /** A customer has been chosen, and the server hasn't begun the order yet. */
  isPhantomOrder() {
    const { orderCtlNo, shipToCustNo } = this.host.orderData;
    return !!shipToCustNo && !orderCtlNo;
  }

  /**
   * Whoever was interrupted while they built an order finds the numbers that they had typed into its header when they open
   * it again. One that is placed changes only when they say so, and what a colleague or another tab has saved since stays.
   */
  async #keepTyped() {
    const { orderData } = this.host;
    // Whoever opens it again knows nothing of the former customer.
    if (orderData.given) void this.inTurn(() => this.catchUp());
    if (!orderData.isNewOrder || !orderData.dirty) return;
    const { fate } = await this.inTurn(async () => {
      const leaveOthers = orderData.noteTyped();
      this.heardAt = 0;
      if (!(await this.catchUp())) return declined;
      leaveOthers();
      if (orderData.isGivenAway) orderData.takeBackHeader();
      return orderData.dirty ? this.sendHeader(orderData) : nothing;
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
      // How it is to be confirmed comes back with it.
      orderData.resetFieldState(Object.keys(orderData.fetchConfirmation()));
    }
    // Somebody may still write about one that has ended elsewhere.
    if (!(await pages.mayEndAll('om_panel_cart_tab'))) return false;
    void this.endTrials();
    return true;
  }

  /** Has the server begin the order of a customer who has only been chosen, before it has a line. */
  createEmptyOrder(): Promise<Done> {
    return this.inTurn(async () => (this.isPhantomOrder() ? this.change(begun) : nothing));
  }

  /**
   * Acts for another location until the order is closed; answers how to take that back, or null when it is refused.
   * Whoever had no location before stays.
   */
  async #goTo(tqLoc: string): Promise<(() => Promise<unknown>) | null> {
    const { host } = this;
    const before = host.locAfterOrder;
    const from = user.currentRollup?.id;
    if (from === tqLoc) {
      // Whoever has chosen it themselves stays there.
      if (!user.ledFrom) host.locAfterOrder = null;
      return async () => void (host.locAfterOrder = before);
    }
    const needed = user.hasAccess('placeOrder') ? 'OP_ORDER_ENTRY_UPD' : undefined;
    const change = await signIn.location.changeRollup(tqLoc, needed);
    if (!change.success) {
      const message = `You may look at ${tqLoc}, but not order there.`;
      if (change.isLacking) void notice.alert({ title: 'Open Order', message });
      return null;
    }
    if (!from) return async () => {};
    // Where they began, also when the order before, or one in another tab, had led them on from there.
    host.locAfterOrder = user.ledFrom;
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
    const goBack = await this.inTurn(() => this.#goTo(tqLoc));
    if (typeof goBack !== 'function') return declined;
    const outcome = isTheirs ? nothing : await this.setOrderCustomer(tqLoc, customerNo);
    if (!outcome.success) await goBack();
    return outcome;
  }

  /** For a customer at their location, in place of the open one, after asking. */
  async createNewOrderWith({ tqLoc, customerNo }: NewOrder): Promise<Done> {
    if (!(await this.#mayLeave(beginning))) return declined;
    return this.inTurn(async (): Promise<Done> => {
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
      this.takeCustomer(this.host.orderData, outcome.data);
      return nothing;
    });
  }

  async openOrder(
    tqLoc: string,
    orderCtlNo: string,
    { changeRollup = true, route = true, isQuote = false } = {},
  ): Promise<Done> {
    if (!(await this.#mayLeave(replacing))) return declined;
    return this.inTurn(async () => {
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
      await this.knowsCustomer(orderData);
      orderData.set(this.#left.get(leftAs(orderData)) ?? {}, { dirty: false });
      this.#left.delete(leftAs(orderData));
      this.openedAt = Date.now();
      if (route) void goToCart({}, { force: true });
      // Whoever changes a quote doesn't mean what a colleague has ordered of it since.
      if (isQuote && isPlacedSince(orderData, 'Q')) void this.offerToClose(orderData, isSubmitted);
      return outcome;
    });
  }

  /** With the time at which people were asked about it. */
  deleteOrder(askedAt?: number): Promise<Done> {
    return this.inTurn(async () => {
      if (this.hasEnded || !(await this.isAsSeen({ askedAt }))) return declined;
      const outcome = await orderService.deleteOrder({
        orderInfo: this.host.orderData.fetchDeleteOrderData(),
      });
      this.lookAfter(outcome);
      if (outcome.success) await this.finish();
      return outcome;
    });
  }

  /** With the time since which people haven't looked at its lines. */
  submitOrder(isQuote: boolean, seenAt?: number): Promise<Done> {
    return this.inTurn(async () => {
      const { orderData } = this.host;
      const { tqLoc, orderCtlNo } = orderData;
      if (!(await this.knowsCustomer(orderData))) {
        void notice.alert({ title: 'Error', message: customerMissing.errorMsg! });
        return customerMissing;
      }
      if (
        !(await orderData.findFiles()) ||
        !(await orderData.shipsAsSeen()) ||
        !(await this.isAsSeen({ kind: isQuote ? 'Q' : 'O', askedAt: seenAt }))
      )
        return declined;
      const outcome = await submitted(orderData, isQuote);
      // Who turns a second try away says nothing of the first.
      if (outcome.fate !== 'unsent') this.unanswered = outcome.fate === 'unknown' ? orderData : null;
      this.lookAfter(outcome);
      if (outcome.success) await this.#complete(isQuote, tqLoc, orderCtlNo);
      return outcome;
    });
  }

  async #complete(isQuote: boolean, tqLoc: string, orderCtlNo: string) {
    trackEvent('ULDA/Cart/Complete', [tqLoc, orderCtlNo]);
    await tellSubmitted(isQuote, orderCtlNo);
    await this.finish();
  }

  /** Leaves the order as it lies at the server; it stays open here when the location can't change back. */
  closeOrder() {
    void this.#keepTyped();
    return this.inTurn(async () => {
      if (await this.goHome()) this.#close();
    });
  }

  #close() {
    const { orderData } = this.host;
    this.#left.set(leftAs(orderData), orderData.fetchConfirmation());
    this.host.close();
  }
}
