/*
 * Shows one line of the cart and lets a person change its quantity and comment or ask to remove
 * it. A typed number goes through the binding of the quantity field to the line at once if it is
 * allowed, while the view remembers what stands in the field and what the line had before. Leaving
 * the field settles the two: a refused entry gives way to the earlier quantity, with a note. The
 * view saves and removes nothing itself, but fires events for whoever holds it.
 */
import { PencilText } from '../../components/fields/pencil-text';
import { NumberField } from '../../components/fields/number-field';
import { forgetNote, InPlaceNote, replaceRefused, sayInPlace } from '../../components/in-place';
import { List } from '../../components/list/list';
import { user } from '../../data/session/current';
import {
  bindings,
  Bound,
  Container,
  define,
  Display,
  element,
  field,
  html,
} from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { formatMoney, formatQuantity } from '../../foundation/number';
import type { CartItem } from '../customer/cart-item';
import type { Product } from '../../products/records/product';
import type { OrderLine } from '../staff/order/order-line';
import './cart-item-view.css';
import { ItemDisplay } from './item-display';

export type Line = CartItem | OrderLine;
/** Of goods that come back there are less than none. */
const comesBack = (quantity: number | null) => (quantity ?? 0) < 0;
/**
 * Null is refused, 0 and more is accepted, and less than 0 passes only where the line was negative
 * before: -2 is refused after 5 but fine after -3, and so is 4.
 */
const isQuantity = (quantity: number | null, before: number | null): quantity is number =>
  quantity !== null && (quantity >= 0 || comesBack(before));
const productOf = (me: CartItemView): Product | null => me.getRecord();

/** Staff see that there is none. */
const priceOf = ({ price }: Line) =>
  price === null && !user.isUldaUser ? 'Call for Price' : formatMoney(price);

/** A value below its name, beside fields. */
class Cell extends define(Display, { type: 'om_cell', settings: { label: '' } }) {
  static css = 'cell';
  override template(value: string) {
    return html`<span>${this.getLabel()}</span>${value}`;
  }
}

/** One line of the cart: what it is, how many, and what they cost. */
export class CartItemView extends define(Container, {
  type: 'om_list_cart_item',
  settings: { record: null as Line | null, readOnly: false },
  events: {} as {
    /**
     * A request only: the line stays until whoever listens removes it.
     */
    btn_remove_tap: [line: Line];
    /** The person has left a field of the line, which may have changed. */
    line_left: [line: Line];
  },
  eConfig: {
    itemDisplay: element(ItemDisplay),
    custCommentInput: element(PencilText, { placeholder: 'Extended Description:' }),
    priceQtyContainer: element(Container, { cls: 'pair' }),
    unitPriceDisplay: element(Cell, { label: 'Unit Price' }),
    numQty: element(NumberField, {
      cls: 'qty',
      name: 'qty',
      placeholder: 'Qty',
      errorName: 'Quantity',
      required: true,
    }),
    qtyDisplay: element(Cell, { cls: 'qty', label: 'Quantity' }),
    subtotalDisplay: element(Cell, { cls: 'end', label: 'Subtotal' }),
    btnRemove: element(Button, { text: 'REMOVE ITEM', kind: 'bare', cls: 'small remove' }),
    note: element(InPlaceNote),
  },
  eLayout: [
    'itemDisplay',
    'custCommentInput',
    {
      name: 'priceQtyContainer',
      children: ['unitPriceDisplay', 'numQty', 'qtyDisplay', 'subtotalDisplay'],
    },
    'btnRemove',
    'note',
  ],
}) {
  static css = 'order-line';
  static bindings = bindings<CartItemView>({
    itemDisplay: { data: (me) => me.getRecord() },
    custCommentInput: {
      // The second part keeps the field while somebody writes in it; otherwise it would vanish the
      // moment its text is emptied. Where there is no field yet, the comparison with false fails
      // and the comment alone decides.
      when: (me) => !!me.getRecord()?.custComment || me.getCustCommentInput()?.getReadOnly() === false,
      subject: (me) => me.getRecord(),
      value: field(productOf, 'custComment'),
    },
    unitPriceDisplay: { data: (me) => (me.getRecord() ? priceOf(me.getRecord()!) : '') },
    numQty: {
      // Exactly one of this field and qtyDisplay is there, depending on readOnly.
      when: (me) => !me.getReadOnly(),
      value: new Bound<number | null, CartItemView>(
        (me) => me.#shownQuantity,
        (quantity, me) => me.#take(quantity),
      ),
    },
    qtyDisplay: { when: (me) => me.getReadOnly(), data: (me) => formatQuantity(me.getRecord()?.qty ?? 0) },
    subtotalDisplay: { data: (me) => formatMoney(me.getRecord()?.subtotal ?? 0) },
    btnRemove: {
      when: (me) => !me.getReadOnly(),
      // The record is read at the tap, since a row can be given another line in the meantime.
      handler: (me) => () => me.fire('btn_remove_tap', me.getRecord()!),
    },
    note: { data: (me) => me.getRecord() },
  });

  /** What stands in the field while somebody is in it, whatever the line becomes meanwhile; and what stood there. */
  #typed: { readonly line: Line; readonly quantity: number | null; readonly before: number | null } | null =
    null;

  /**
   * An emptied field counts as typed, with a quantity of null. It therefore stays empty instead of
   * jumping back to the quantity of the line.
   */
  get #shownQuantity(): number | null {
    const line = this.getRecord();
    const quantity = line?.qty ?? null;
    const typed = this.#typedFor(line);
    return typed ? typed.quantity : quantity;
  }

  /** Where another tab has changed the cart, all lines have come anew. */
  #typedFor(line: Line | null) {
    // Compares by isSameAs, as the object may be new while the line is the same. If the row shows
    // a different line by now, what was typed is ignored.
    return line && this.#typed?.line.isSameAs(line) ? this.#typed : null;
  }

  /** The line knows no quantity that nobody can order. */
  #take(quantity: number | null) {
    const line = this.getRecord();
    if (!line) return;
    const typed = this.#typedFor(line);
    // Keeps the quantity from before the first keystroke. Typing 12 over a 5 passes through 1, and
    // before is still 5 after both.
    const before = typed ? typed.before : line.qty;
    // A value that arrives while the field lacks the focus is not typing, and must not be
    // remembered as such. Typing also takes away the note about an earlier refusal.
    if (document.activeElement === this.getNumQty()?.control) {
      this.#typed = { line, quantity, before };
      forgetNote(line);
    }
    if (isQuantity(quantity, before)) line.qty = quantity;
  }

  /** Emptied, it is gone before the row hears that it was left. */
  updateCustCommentInput(field: PencilText | null) {
    field?.on('edited', () => this.#left());
  }

  updateNumQty(field: NumberField | null) {
    if (!field) return;
    field.on('blur', () => this.#leaveQuantity(field));
    replaceRefused(field);
  }

  /**
   * Example: a line of 5 is changed to 12 and then emptied. The line has followed the allowed
   * values on the way, so it no longer has its 5; this puts it back and says "A quantity is 0 or
   * more. It is 5 again." For a negative line the rule is left out, as it would not be true there.
   */
  #leaveQuantity(field: NumberField) {
    const line = this.getRecord();
    const typed = this.#typedFor(line);
    // Cleared first, so that from here on the field goes by the line again. If nothing was typed,
    // there is nothing to settle.
    this.#typed = null;
    if (!line || !typed) return;
    const { quantity, before } = typed;
    if (!isQuantity(quantity, before)) {
      line.qty = before;
      const rule = comesBack(before) ? '' : 'A quantity is 0 or more. ';
      const list = this.up(List) ?? this;
      if (before !== null)
        sayInPlace(line, `${rule}It is ${formatQuantity(before)} again.`, list, line.displayName);
    }
    // Brings the field in line with the record, also after a refusal, where the field would
    // otherwise still show what was typed.
    field.setValue(line.qty);
  }

  /**
   * A quantity of 0 is let into the line but marked here like a missing one, as the checkout stops
   * at it. Negative quantities are not marked.
   */
  protected override ready() {
    super.ready();
    // Nobody can order it like that.
    this.follow(
      () => [this.getNumQty(), !(this.getRecord()?.qty ?? 0)] as const,
      ([quantity, isMissing]) => quantity?.mark(isMissing),
    );
    // Unlike blur, focusout bubbles, so one listener on the row hears of all its fields.
    this.listen(this.el, 'focusout', () => this.#left());
  }

  /**
   * Fires whether or not anything has changed; the listener has to find that out.
   */
  #left() {
    if (this.getRecord()) this.fire('line_left', this.getRecord()!);
  }
}
