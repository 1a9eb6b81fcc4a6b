/*
 * Draws one location with its two quantity fields and passes on what is typed there. Data flows in
 * a circle: a watch on the record fills the fields, a changed field writes back to the record, and
 * that draws the row again. On blur the row hands the record to the quantityLeft callback, whose
 * owner validates the row and saves. The typing flag and the note belong to the place and not to
 * the row, so they outlast a change of record.
 */
import { NumberField } from '../../../../components/fields';
import { forgetNote, hasNews, noteOf, replaceRefused } from '../../../../components/in-place';
import { Component, create, define, gathered } from '../../../../foundation/component';
import { iconElement } from '../../../../foundation/controls/icon';
import { formatQuantity } from '../../../../foundation/number';
import { watch } from '../../../../foundation/reactive';
import type { SourceLocation } from '../records/source-location';
import './source-row.css';

type Act = (location: SourceLocation, row: SourceRow) => unknown;

/** What a row shows of its place. */
const contentOf = (place: SourceLocation) => ({
  name: place.location,
  isExcess: place.excessFlag,
  available: formatQuantity(place.qtyAvail),
  transferQty: place.transferQty,
  purchaseQty: place.purchaseQty,
  isOff: place.disableSourcing,
  note: noteOf(place),
});

/**
 * A place that goods can come from, with what is asked of it: a quantity counts once its field is left. The list has
 * hundreds, so the row draws itself at once.
 */
export class SourceRow extends define(Component, {
  type: 'om_list_int_source_location_item',
  settings: {
    record: null as SourceLocation | null,
    showPlace: null as Act | null,
    quantityLeft: null as Act | null,
  },
}) {
  static css = 'source';
  readonly #name = document.createElement('button');
  readonly #available = document.createElement('span');
  readonly #note = document.createElement('span');
  readonly #transferQty = this.#field('Stock Qty', 'transferQty');
  readonly #purchaseQty = this.#field('Purchase Qty', 'purchaseQty');
  #unfollow = () => {};

  #field(label: string, name: 'transferQty' | 'purchaseQty') {
    const field = this.keep(create(NumberField));
    field.control.ariaLabel = label;
    field.on('value_changed', (_field, quantity) => {
      const place = this.getRecord();
      // The note goes only when the change comes while a field has the focus, so other changes of
      // value don't wipe a message that hasn't been read.
      if (place?.isTyped) forgetNote(place);
      place?.set(name, quantity);
    });
    field.on('focus', () => this.#noteTyping(true));
    field.on('blur', () => this.#left(field));
    replaceRefused(field);
    return field;
  }

  protected override ready() {
    this.#name.type = 'button';
    this.#name.className = 'button bare code';
    this.#name.onclick = () => this.getShowPlace()?.(this.getRecord()!, this);
    this.#available.className = 'end';
    this.#note.role = 'status';
    this.el.append(this.#name, this.#available, this.#transferQty.el, this.#purchaseQty.el, this.#note);
    super.ready();
  }

  updateRecord(place: SourceLocation | null) {
    // The watch on the former place ends first; otherwise its later changes would be drawn into a
    // row that now shows another place. A null record just leaves the row unwatched.
    this.#unfollow();
    if (!place) return;
    const following = watch(
      () => contentOf(place),
      (content) => this.#show(place, content),
    );
    this.#unfollow = () => following.end();
  }

  #show({ transferAllowedFlag, purchaseAllowedFlag }: SourceLocation, content: ReturnType<typeof contentOf>) {
    const { name, isExcess, available, transferQty, purchaseQty, isOff, note } = content;
    this.#name.textContent = name;
    if (isExcess) this.#name.append(iconElement('excess'));
    this.#available.textContent = available;
    this.#note.textContent = note && `${name}: ${note.text}`;
    this.#note.className = note?.isWrong ? 'in-place error' : 'in-place soft';
    this.#transferQty.setValue(transferQty);
    this.#purchaseQty.setValue(purchaseQty);
    // A field is open only if the place can be sourced at all and allows this way of getting
    // goods, so one of the two may be closed alone.
    this.#transferQty.setDisabled(isOff || !transferAllowedFlag);
    this.#purchaseQty.setDisabled(isOff || !purchaseAllowedFlag);
  }

  #noteTyping(isTyped: boolean) {
    const place = this.getRecord();
    if (!place) return;
    place.isTyped = isTyped;
    // A message that came meanwhile gives the keyboard back: why the quantity didn't stay hasn't been read yet.
    if (isTyped && !noteOf(place)?.isWrong) forgetNote(place);
  }

  #left(field: NumberField) {
    this.#noteTyping(false);
    const place = this.getRecord();
    if (!place) return;
    // An emptied field asks for nothing.
    if (field.getValue() === null) field.setValue(0);
    // By now an emptied field has become 0. The callback runs only if the place has news, so not
    // every blur leads to a save.
    if (hasNews(place)) this.getQuantityLeft()?.(place, this);
  }

  /**
   * The bounds are set just before checking, because the limit moves with each save. With a limit
   * of 8, both fields may hold 8 and still pass: each is judged alone, and the total for the line
   * is compared with the ordered quantity later, when the list prepares the save. The row must
   * have a record.
   */
  override validate() {
    const fields = [this.#transferQty, this.#purchaseQty];
    for (const each of fields) {
      each.setMinValue(0);
      each.setMaxValue(this.getRecord()!.maxRequestQty);
    }
    return gathered(fields.map((each) => each.validate()));
  }

  override end() {
    // Without this the watch would go on drawing into a row that has ended.
    this.#unfollow();
    super.end();
  }
}
