/*
 * Takes down an item that isn't on the list, directly on the item record. Which fields can be
 * filled in or must be depends on the others: the getters read the record, and the bindings turn
 * them into disabled, required and read-only states. Two listeners clear an item number that would
 * otherwise stay behind in a field that has been disabled.
 */
import { bindings, define } from '../../foundation/component';
import { Code, inputsOf, NumberField, PaddedCode, Text, TextArea } from '../../components/fields';
import { Item } from '../records/item';

const item = inputsOf(Item);

/** What can be said of goods that aren't on the list; belts are measured. */
export class ManualItemForm extends define(item.Form, {
  type: 'count_form_manual_item',
  eConfig: {
    txtMaker: item(PaddedCode, 'MFR_CTL_NO', {
      label: 'MFR Control Number',
      placeholder: 'MFR Control #',
      maxLength: 5,
    }),
    txtSerial: item(Code, 'GROUP_SERIAL_NO', {
      label: 'Group Serial',
      placeholder: 'Group Serial #',
      maxLength: 6,
      inputFilter: /[a-zA-Z\d]/,
    }),
    txtItemNo: item(Code, 'ITEM_NO', {
      label: 'Item Number',
      placeholder: 'Item #',
      maxLength: 8,
      inputFilter: /\d/,
    }),
    txtLot: item(NumberField, 'LOT_NO', {
      label: 'Lot Number',
      placeholder: 'Lot Number',
      inputFilter: /\d/,
      allowDecimals: false,
      separators: false,
    }),
    txtBin: item(Text, 'BIN_LOCATION', { label: 'BIN Location', placeholder: 'BIN Location' }),
    txtDescription: item(TextArea, 'DESCRIPTION', {
      label: 'Item Description',
      placeholder: 'Description',
      errorName: 'Description',
    }),
    txtLength: item(NumberField, 'ACTUAL_ITEM_LENGTH', {
      label: 'Length',
      placeholder: 'Length',
      minValue: 0.01,
    }),
    txtWidth: item(NumberField, 'ACTUAL_ITEM_WIDTH', {
      label: 'Width',
      placeholder: 'Width',
      minValue: 0.01,
    }),
    txtQuantity: item(NumberField, 'ACTUAL_COUNT', { label: 'Quantity' }),
  },
}) {
  /**
   * A Z-coded item without a maker can't have its number typed, so its description is required
   * instead.
   */
  static bindings = bindings<ManualItemForm>({
    txtItemNo: { disabled: (me) => me.isNamed || (!me.maker && me.isZCoded) },
    txtDescription: { required: (me) => !me.maker && me.isZCoded },
    txtLength: (me) => me.isBelt,
    txtWidth: (me) => me.isBelt,
    txtQuantity: {
      // The quantity of a belt can't be typed, so it has neither a minimum nor a placeholder;
      // other goods need at least 1.
      readOnly: (me) => me.isBelt,
      minValue: (me) => (me.isBelt ? null : 1),
      placeholder: (me) => (me.isBelt ? '' : 'Quantity'),
    },
  });

  /**
   * Null as long as the form has no record; the getters below then answer with an empty text or
   * false.
   */
  get #item(): Item | null {
    return this.getValue() as Item | null;
  }
  get maker() {
    return this.#item?.MFR_CTL_NO ?? '';
  }
  get isZCoded() {
    return !!this.#item?.Z_CODED;
  }
  get isBelt() {
    return !!this.#item?.IS_PI_BELTING;
  }
  /** The maker's number and the serial say which item it is, without the item number. */
  get isNamed() {
    return !!this.maker && !!this.#item?.GROUP_SERIAL_NO;
  }

  protected override ready() {
    super.ready();
    // An item number that was typed first stays while the serial follows the maker's number.
    this.getTxtMaker()!.on('value_changed', (_field, value, old) => {
      // Applies only when the maker goes from empty to filled while a serial is already there:
      // that disables the item number, so it is emptied. Without a serial the number stays.
      if (value && !old && this.#item?.GROUP_SERIAL_NO) this.#item.ITEM_NO = '';
    });
    this.getTxtSerial()!.on('value_changed', (_field, value, old) => {
      const item = this.#item!;
      // True only at the moment the serial becomes a Z code: from nothing to "Z1" it is, from "Z1"
      // to "Z12" it no longer is.
      const isZCodedNow = !this.maker && /^z/i.test(value) && !/^z/i.test(old ?? '');
      // Nobody could finish it any more.
      const isUnfinished = this.maker && value && item.validate().some(({ field }) => field === 'ITEM_NO');
      // With maker and serial both present the number field is disabled, so a number that fails
      // validation is cleared, while a valid one stays. Errors in other fields don't matter here.
      if (isZCodedNow || isUnfinished) item.ITEM_NO = '';
    });
  }
}
