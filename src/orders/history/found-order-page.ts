/*
 * Shows one order and keeps it current while its page is open. The record given as `data` is drawn
 * first; `whenBack` then has `#renew` ask again, and the answer goes into the same setting, from
 * which title, route and display follow through their bindings. A guest's page brings its own
 * `findAgain`, while a customer's order is looked up by number and owner. The outcome has three
 * forms: a record replaces the shown one, null means not found, and undefined means no answer and
 * changes nothing.
 */
import { user } from '../../data/session/current';
import { silentLoads } from '../../data/store';
import {
  bindings,
  type Component,
  Container,
  create,
  define,
  Display,
  element,
  html,
  named,
  nothing,
} from '../../foundation/component';
import { pruneEmpty } from '../../foundation/values';
import { alert, Button, Footer } from '../../foundation/controls';
import { facts } from '../../components/displays/labelled';
import { leavePage, leaveWithAccount } from '../../components/navigation';
import { ActionPanel } from '../../components/panels/action-panel';
import { whenBack } from '../../components/when-back';
import { goToOwnOrder } from '../links';
import { findOwnOrder, type FoundLine, type FoundOrder } from './found-orders';
import './history.css';

/**
 * Takes its place from `map`, so the row at index 0 is numbered 1. Its four cells must keep the
 * order of the four column headers.
 */
const line = ({ qtyOrdered, mfrPartNo, unitPrice, qtyShipped, status, shipper }: FoundLine, index: number) =>
  html`<div class="row level" role="row">
    <span class="soft" role="rowheader">${index + 1}</span>
    <span class="end" role="cell">${qtyOrdered}<span class="small soft">${qtyShipped}</span></span>
    <span class="part" role="cell"
      ><span class="code">${mfrPartNo}</span><span class="small soft">${status} ${shipper}</span></span
    >
    <span class="amount" role="cell">${unitPrice}</span>
  </div>`;

/**
 * `look` is a class for the value alone; the total uses it to stand out from shipping and taxes.
 */
const amount = (name: string, value: string, look = '') =>
  html`<div><span>${name}</span><span class=${look}>${value}</span></div>`;

class FoundOrderDisplay extends define(Display, {
  type: 'order_search_result',
  settings: { data: null as FoundOrder | null },
}) {
  static css = 'paper';

  override template(order: FoundOrder | null) {
    // The setting starts as null, and the template below reads the order's fields without further
    // checks.
    if (!order) return nothing;
    return html`<section class="section">
        ${facts([
          ['Ordered:', order.orderDate],
          ['PO #:', order.poNum],
        ])}
      </section>
      <div role="table" aria-label="Lines">
        <div class="headers" role="row">
          <span class="header" role="columnheader"></span>
          <span class="header end" role="columnheader">Qty</span>
          <span class="header" role="columnheader">Part</span>
          <span class="header end" role="columnheader">Price</span>
        </div>
        ${order.lines.map(line)}
      </div>
      <div class="totals">
        ${amount('Shipping:', order.freightPrice)}${amount('Taxes:', order.taxPrice)}${amount(
          'Total:',
          order.totalPrice,
          'figure',
        )}
      </div>`;
  }
}

/** What customers can do with an order of theirs. */
class OrderActionSheet extends define(ActionPanel, {
  type: 'order_action_sheet',
  settings: {
    title: 'Order Actions',
    destroyOnHide: true,
    // Nothing at the server copies a customer's order.
    actions: [{ text: 'Copy Order', icon: 'copy' as const, handler: () => {} }],
  },
  eConfig: { footer: element(Footer), btnCancel: element(Button, { text: 'Cancel' }) },
}) {
  static bindings = bindings<OrderActionSheet>({
    btnCancel: { handler: (me) => () => me.handleClose() },
  });
}

/** One of a customer's own orders. */
export class FoundOrderPage extends define(Container, {
  type: 'order_search_results_detail',
  settings: {
    data: null as FoundOrder | null,
    /** Whose it is, where it was found by that. */
    owner: undefined as string | undefined,
    /** Reads a guest's, which is only found together with their mail address. */
    findAgain: null as (() => Promise<FoundOrder | null | undefined>) | null,
    scrollable: true,
    beside: named<Component>('orders'),
  },
  eConfig: {
    resultDisplay: element(FoundOrderDisplay),
    footer: element(Footer),
    btnOrderActions: element(Button, {
      text: 'Order Actions',
      // Makes a new sheet for each click, since `destroyOnHide` leaves none to show again.
      handler: () => void create(OrderActionSheet).show(),
    }),
  },
  eLayout: ['resultDisplay', { name: 'footer', children: ['btnOrderActions'] }],
}) {
  static css = 'paper';
  static bindings = bindings<FoundOrderPage>({
    // Reads the number through `ocn`, so it follows the record whenever a renewal sets a new one.
    title: (me) => `Order ${me.ocn}`,
    // A guest's has no address.
    route: (me) =>
      user.isTqComUser ? goToOwnOrder.hash(pruneEmpty({ ocn: me.ocn, user: me.getOwner() })) : undefined,
    resultDisplay: { data: (me) => me.getData() },
  });

  get ocn() {
    // Empty without a record, so title and search get a string in either case.
    return this.getData()?.ocn ?? '';
  }

  protected override ready() {
    super.ready();
    // Closes the page once the customer acts for another account; a renewed record of the same
    // account leaves it open.
    leaveWithAccount(this);
    whenBack(this, () => this.#renew());
  }

  /** A server may not find each by its number, only some that were searched for in another way. */
  #isFound = false;

  /** Staff may have priced, changed, shipped or deleted it since it was found. */
  async #renew() {
    // `findAgain` returns a promise, so the search by number runs only where that setting is null.
    const order = await (this.getFindAgain()?.() ?? this.#findOwn());
    // The page may have been closed during the wait. An undefined order is a failed request, which
    // says nothing about whether the order still exists.
    if (this.isEnded || order === undefined) return;
    if (order) {
      // From now on null counts as gone. Before that it is ignored, and the record the page was
      // opened with stays.
      this.#isFound = true;
      this.setData(order);
    } else if (this.#isFound) {
      // Not awaited, so the page leaves without waiting for the customer to press OK.
      void alert({ title: 'Not Found', message: `Order ${this.ocn} can't be found any more.` });
      await leavePage(this);
    }
  }

  async #findOwn() {
    // Undefined rather than null, so that `#renew` doesn't take an order nobody looked for as a
    // missing one.
    if (!user.isTqComUser) return undefined;
    // Looks among the orders of type A first, then W; null comes back only after both have
    // answered without this number.
    return findOwnOrder(this.ocn, this.getOwner(), silentLoads);
  }
}
