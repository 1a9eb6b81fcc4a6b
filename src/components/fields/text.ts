import { device } from '../../device/device';
import { define } from '../../foundation/component';
import { TypedField } from './typed-field';

/** The device's keyboard can write as the field will, shown by an example. */
const keyboardCapitals: Readonly<Record<string, string>> = {
  'AB CD': 'characters',
  'Ab Cd': 'words',
  'ab cd': 'none',
};

/**
 * A line of text. With `barcode` it holds a single code, which the device's scanner can fill in: "barcode_icon_tap" may
 * be refused, "barcode_scan_success" tells what was read.
 */
export class Text extends define(TypedField, {
  type: 'tq_text',
  settings: {
    value: '',
    defaultValue: '',
    /** Changes the text while it is typed, as `toUpper` does. */
    strConvert: null as ((text: string) => string) | null,
    barcode: false,
  },
  events: {} as {
    barcode_icon_tap: [];
    barcode_scan_success: [text: string];
  },
}) {
  protected override parse(text: string) {
    return text;
  }
  /** Lines become one, with their words apart: the browser would join them. Some records hold a number. */
  protected override format(value: string | number | null) {
    return String(value ?? '').replace(/\s*\n\s*/g, ' ');
  }
  /** Blanks say nothing. */
  protected override get isEmpty() {
    return !String(this.getValue() ?? '').trim();
  }
  protected override whileTyped(text: string) {
    const convert = this.getStrConvert();
    // The blank before the next word stays.
    return convert ? text.replace(/\S(.*\S)?/s, convert) : text;
  }

  updateStrConvert(convert: ((text: string) => string) | null) {
    this.control.autocapitalize = (convert && keyboardCapitals[convert('ab cd')]) ?? '';
  }
  updateBarcode(hasScanner: boolean) {
    this.control.toggleAttribute('data-code', hasScanner);
    this.box.querySelector('.scan')?.remove();
    if (hasScanner && device.isNative)
      this.addButton('barcode', 'Scan', () => this.onBarcodeIconTap()).classList.add('scan');
  }

  onBarcodeIconTap() {
    if (this.fire('barcode_icon_tap')) void this.#scan();
  }

  async #scan() {
    const { barcode, searchTextOf } = await import('../barcode');
    const code = await barcode.read();
    if (code === null || this.isEnded) return;
    const text = searchTextOf(code) ?? '';
    this.setValue(text);
    this.fire('barcode_scan_success', text);
  }
}
