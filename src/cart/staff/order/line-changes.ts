import type { Done, Quietly } from '../../../components/order';
import { signIn } from '../../../data/session/current';
import { notice } from '../../../data/request/notice';
import type { ServiceOptions } from '../../../data/request/service';
import { changes } from '../../../data/changes';
import { sumOf } from '../../../foundation/number';
import { since } from '../../../foundation/since';
import { areEqual } from '../../../foundation/values';
import type { Product } from '../../../products/records/product';
import { torvekMobileShoppingCart as shoppingCart } from '../../operations';
import { editsOf } from './edits';
import type { Amounts, OrderLine } from './order-line';
import { namedPage, otherPages } from './open-pages';
import { commonOf, haveArrived, haveCommon, sentTo, type SentProducts } from './sent-products';
import {
  ServerOrder,
  declined,
  isPlacedSince,
  mayBeThere,
  nothing,
  optionsFor,
  standard,
  track,
} from './server-order';
import type { StaffOrder } from './staff-order';
import { arrived, findBegun, quickly, read, unheard } from './unanswered';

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

/** What is done to the lines of the order: each change waits for its turn, and for what colleagues have done since. */
export abstract class LineChanges extends ServerOrder {
  protected openedAt = 0;

  #haveCome(sent: SentProducts) {
    return haveArrived(this.host.cartItems.allRows, sent);
  }

  /** Whether products of which nothing was heard are in the order by now; null when it can't be read. */
  async #isIn(order: StaffOrder, sent: SentProducts, options?: ServiceOptions): Promise<boolean | null> {
    if (order !== this.host.orderData) return false;
    if (!order.orderCtlNo) return this.#hasBegun(order, sent, options);
    if (!(await this.readAgain(options)).success) return null;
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

  /**
   * To be called when the order is shown: takes what has been changed elsewhere. `showsLines` says whether people see the
   * lines once that has come: whoever has left the cart before, or looks at one line only, hasn't read what came late.
   */
  async followOthers(showsLines = () => false) {
    if (since(this.openedAt) > justOpened) await this.followNow();
    // Whoever adds again what they have seen there wants more of it.
    if (showsLines()) this.host.orderData.forgetSent((sent) => this.#haveCome(sent));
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
    return this.inTurn(async () => {
      const { orderData } = this.host;
      for (const sent of orderData.sentProducts) {
        const added = commonOf(products, sent.added);
        // What else is added is no second try; only an order that may have begun has to be known first.
        if (orderData.orderCtlNo && !added.length) continue;
        const isThere = await this.#hasComeSince(orderData, sent);
        // Who was asked about it may have left instead: whoever comes next has ordered none of it.
        if (isThere === null || orderData !== this.host.orderData) return declined;
        if (isThere && added.length) return { ...declined, added };
      }
      const { cartItems } = this.host;
      const lineOf = ({ isZCode, itemNo, tqno }: Product) =>
        isZCode ? undefined : cartItems.fetchItem(`${itemNo}-${tqno}`);
      if (!(await this.catchUp())) return declined;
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
      this.change((order) =>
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
      this.updateItems([...new Set(raised.values())], {}, { showTimeoutPopup: false }),
    );
  }

  /** Sends what was changed in them, unless it is what it was by now. */
  updateCartItem(lines: OrderLine | readonly OrderLine[], options: Quietly = {}) {
    const isLeftAlone = signIn.timer.isInDoubt;
    return this.inTurn(async () => {
      const changed = [lines].flat().filter((line) => line.dirty && this.isThere(line));
      if (!changed.length) return nothing;
      const counted = changed.filter((line) => line.isModified('opQtyOrdered'));
      if (!(await this.catchUp())) {
        editsOf(changed).undo();
        return declined;
      }
      const present = changed.filter((line) => this.isThere(line));
      if (!present.length) return removed(changed[0]!);
      // Whoever has saved something since knew better than the page of somebody who is away.
      if (isLeftAlone) present.forEach((line) => line.leaveOthers());
      const left = isLeftAlone ? present.filter((line) => line.dirty) : present;
      if (!left.length) return changedSince;
      const outcome = await this.updateItems(left, options);
      // Whoever has said how many there are to be wants more when they add it again.
      if (outcome.success) this.host.orderData.forgetSent(({ added }) => haveCommon(added, counted));
      return outcome;
    }, options);
  }

  /** With the time at which people were asked about it. */
  removeFromCart(line: OrderLine, askedAt = Infinity): Promise<Done> {
    const isAlone = () => this.host.cartItems.allRows.length === 1;
    // The order ends with its last line: whoever removes that has read so, unless it has become the last one since.
    const isLast = isAlone() && this.othersAt <= askedAt;
    return this.inTurn(async () => {
      if (this.hasEnded) return declined;
      if (!this.isThere(line)) return nothing;
      if (!(await (isLast ? this.isAsSeen() : this.catchUp()))) return declined;
      if (!this.isThere(line)) return nothing;
      if (!isLast && isAlone()) {
        this.othersAt = 0;
        return wouldEnd(line);
      }
      return this.change(async (order) => {
        const itemInfo = line.fetchRemoveData();
        const outcome = await shoppingCart.removeItem({ ...standard(order), itemInfo });
        // Of an order that goes on, a server in trouble may say nothing.
        return outcome.success && !outcome.data && !isAlone() ? read(order) : outcome;
      });
    });
  }

  // Costs and prices that are tried out.

  /** Costs and prices, which are only tried out until somebody keeps them; worked out of the line as it is by now. */
  updateMultipleItemFields(line: OrderLine, work: () => Partial<Amounts & Pick<OrderLine, 'reprice'>>) {
    return this.inTurn(async () => {
      if (!this.isThere(line)) return nothing;
      if (!(await this.catchUp()) || !this.isThere(line)) return declined;
      if (!this.isStillTheirs()) return declined;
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
    const outcome = await this.change(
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
    if (this.host.orderData.given) void this.followNow();
    if (!this.host.cartItems.tried.length) return;
    void this.inTurn(() => this.#leaveToOthers());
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
      this.inTurn(async () => {
        if (!line.trial || !this.isThere(line)) return;
        await this.catchUp();
        if (!line.trial || !this.isThere(line)) return;
        // Whoever has placed the order since, on another device too, did so at these prices.
        if (isPlacedSince(this.host.orderData, line.trial.orderTypeCd ?? ''))
          return cartItems.setTrial(line, null);
        const former = line.amountsBefore;
        const { success, fate } = former ? await this.#updateFields(line, former) : nothing;
        // Without an answer they are taken back the next time.
        if (success || fate === 'refused') cartItems.setTrial(line, null);
      }),
    );
    await Promise.all([...endings, this.last]);
  }

  // Where the goods come from.

  /** `prepare` notes what is asked of a place once it is its turn; false where that is too much. */
  updateItemSourcing(
    line: OrderLine,
    { prepare, ...options }: Quietly & { readonly prepare?: () => Promise<boolean> } = {},
  ) {
    return this.inTurn(async () => {
      if (prepare && !(await prepare())) return declined;
      const outcome = await this.#sendSources(line, optionsFor(options));
      if (outcome.fate === 'unknown') options.tell?.(mayBeThere);
      return outcome;
    }, options);
  }

  async #sendSources(line: OrderLine, options: ServiceOptions): Promise<Done> {
    const { itemSourcing } = line;
    const undo = () => itemSourcing.allRows.forEach((source) => source.reject());
    if (!(await this.catchUp()) || !this.isThere(line)) {
      undo();
      return declined;
    }
    const blocks = {
      itemInfo: { ORDER_LINE_NO: line.orderLineNo },
      sourcingInfo: line.fetchSourcingData(),
    };
    const outcome = await this.change(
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
    return this.inTurn(async () => {
      if (!(await this.catchUp())) return declined;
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
    return this.inTurn(async () => {
      if (!(await this.catchUp())) return declined;
      const outcome = await this.change((order) =>
        shoppingCart.autoSourcing({ orderInfo: order.fetchMinOrderInfo(), autoSourcingInfo }),
      );
      return outcome.data?.autoSourcingWarning ? { ...outcome, warning: notSourced } : outcome;
    });
  }
}
