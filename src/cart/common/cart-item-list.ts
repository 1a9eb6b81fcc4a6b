import { forgetNote, hasNews } from '../../components/in-place';
import { List } from '../../components/list/list';
import { notice } from '../../data/request/notice';
import { bindings, bound, define, Display, element, html, nothing } from '../../foundation/component';
import { formatMoney } from '../../foundation/number';
import { order } from '../current';
import { OrderLine } from '../staff/order/order-line';
import { CartItemView, type Line } from './cart-item-view';
import { saveLine } from './save-line';

export class Subtotal extends define(Display, { type: 'om_display_subtotal' }) {
  static css = 'totals';
  override template() {
    if (!order.itemCount) return nothing;
    return html`<div>
        <span>Subtotal:</span><span class="figure">${formatMoney(order.cartTotal.subtotal)}</span>
      </div>
      <div class="soft small">*Tax and Freight not Included</div>`;
  }
}

const removing = 'Are you sure you wish to remove this item from the cart';

const endsOrder = 'It is the only line: the order ends with it. To replace it, add the other product first.';

function isSureToRemove() {
  const { orderCtlNo, placedFor } = order.forStaff.orderData;
  const ends = orderCtlNo && order.itemCount === 1 ? endsOrder : '';
  const message = [removing, placedFor, ends].filter(Boolean).join('\n\n');
  return notice.confirm({ title: 'Remove Item', message });
}

/** Tells the server what was changed in a line of staff; a customer's cart has kept it by itself. */
async function save(line: Line, row: CartRow) {
  if (!(line instanceof OrderLine) || !hasNews(line)) return;
  const { errorMsg: message } = await saveLine(line, row);
  // Another line may stand in its row by now.
  const isGone = !order.cartItems.allRows.includes(line);
  if (!message || !isGone || !row.isShown) return;
  forgetNote(line);
  void notice.alert({ title: 'Line Removed', message });
}

class CartRow extends define(CartItemView, { type: 'om_cart_row' }) {
  protected override ready() {
    super.ready();
    this.on('btn_remove_tap', async (_me, line) => {
      const askedAt = Date.now();
      if (!(await isSureToRemove())) return;
      const goOn = this.#next();
      await order.removeFromCart(line, { askedAt });
      // A message has the keyboard until it is read.
      const message = document.querySelector('dialog[open]');
      if (message) message.addEventListener('close', goOn, { once: true });
      else goOn();
    });
    this.on('line_left', (_me, line) => void save(line, this));
  }

  /** The button goes with its line: whoever came to it by keyboard goes on at the line that takes its place. */
  #next() {
    const list = this.up(CartItemList)!;
    const placeOf = (el: HTMLElement) => list.getRows()!.foundAt(el)!.at;
    const place = placeOf(this.el);
    return () => {
      const { activeElement: current } = document;
      // Nothing has it, or the page, which has come to rest meanwhile, or the same button, which stands in any line now.
      if (current !== this.getBtnRemove()!.el && !current?.contains(list.el)) return;
      const all = [...list.el.querySelectorAll<HTMLElement>('.remove')];
      const buttons = all.filter((each) => each.checkVisibility());
      (buttons.find((each) => placeOf(each) >= place) ?? buttons.at(-1))?.focus();
    };
  }
}

/** The lines of the cart, each with what a person can change of it, and what they cost. */
export class CartItemList extends define(List<Line>, {
  type: 'om_list_cart_items',
  settings: {
    readOnly: false,
    emptyText: 'There are currently no items in your cart',
    disableTap: true,
    striped: true,
  },
  eConfig: { cartTotalDisplay: element(Subtotal) },
}) {
  static bindings = bindings<CartItemList>({
    store: () => order.cartItems,
    rowComponent: (me) => element(CartRow, { readOnly: bound(() => me.getReadOnly()) }),
    cartTotalDisplay: { hidden: () => !order.itemCount },
  });

  /** Each line has a “Qty”: a screen reader says first which product it is of. */
  protected override prepareRow(el: HTMLElement, line: Line, index: number) {
    super.prepareRow(el, line, index);
    el.role = 'group';
    el.ariaLabel = line.displayName;
  }
}
