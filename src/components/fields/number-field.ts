/*
 * Reads typed or pasted text as a number or null and writes the number back with the separators
 * and decimals that its settings ask for. whileTyped lets an OwnComma see the text as it grows,
 * and parse later asks it whether a comma is the decimal mark, so hearing has to come before
 * reading. accepts turns away text that would read as a wrong number, and check compares the
 * finished value with the limits.
 */
import { define } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { endInTime, isTwice, OwnComma, withoutGroups } from './own-comma';
import { replaceWhenTapped } from './replace-when-tapped';
import { betweenCells, hasDecimalComma, isDecimalComma, TypedField } from './typed-field';

/**
 * "5." and ".5" count, so a number that is half typed has a value; "", "-" and "." don't, and
 * parse gives null for them.
 */
const isNumber = /^-?(\d+\.?\d*|\.\d+)$/;

/** A number or nothing; what isn't a number yet counts as nothing. */
export class NumberField extends define(TypedField, {
  type: 'tq_number',
  settings: {
    value: null as number | null,
    defaultValue: null as number | null,
    minValue: null as number | null,
    maxValue: null as number | null,
    allowDecimals: true,
    /** Exactly so many digits behind the decimal mark, zeros too; as many as there are without it. */
    decimals: null as number | null,
    /** Whether thousands are set apart; not for years. */
    separators: true,
    /** Stands behind the number, such as "each". */
    unitLabel: '',
    unitLabelPosition: 'right' as 'left' | 'right',
  },
}) {
  static inputMode = 'decimal';
  #unit: HTMLElement | null = null;
  readonly #comma = new OwnComma();

  protected override ready() {
    super.ready();
    // Without a maximum this is 0 >= 1,000,000, so an "m" isn't taken for millions. Both
    // conditions are functions, because settings may change after endInTime has begun to listen.
    const mayBeMillions = () => (this.getMaxValue() ?? 0) >= 1_000_000;
    endInTime(this, () => !this.getAllowDecimals(), mayBeMillions);
    replaceWhenTapped(this);
  }

  protected override whileTyped(text: string) {
    // The written value is the baseline for the first key only; a comma beyond those it holds must
    // come from the person typing.
    this.#comma.hear(text, this.format(this.getValue()));
    return super.whileTyped(text);
  }

  protected override left() {
    this.#comma.forget();
    super.left();
  }

  protected override parse(text: string): number | null {
    const number = text.replace(/\s/g, '');
    const decimals = this.getDecimals();
    // "1.250.000" becomes 1250000, but with three decimals the last group stays behind the point
    // and it becomes 1250.
    const digits = withoutGroups(this.#comma.read(number), decimals);
    if (!isNumber.test(digits)) return null;
    // Cuts towards zero, so "-2.7" gives -2; the decimals setting has no say here.
    if (!this.getAllowDecimals()) return Math.trunc(Number(digits));
    return decimals === null ? Number(digits) : Number(formatNumber(digits, { decimals }));
  }
  protected override format(value: number | null): string {
    const format = { separators: this.getSeparators(), decimals: this.getDecimals() ?? undefined };
    return value === null ? '' : formatNumber(value, format);
  }

  protected override accepts(text: string): boolean {
    const hasDecimals = this.getAllowDecimals();
    // It becomes a point.
    if (text === ',' && hasDecimals && hasDecimalComma()) return false;
    // A digit before a minus or before a final point is enough to refuse, as in "20-30" or "12.";
    // a lone "-" or "." gets past this last pattern.
    if (isDecimalComma(text) || betweenCells.test(text) || /\d\s*(-|\.$)/.test(text)) return false;
    // Of a copied text that is no number, nothing would be left.
    if (isTwice(this, text) || (/\d./.test(text) && this.parse(text) === null)) return false;
    // A whole number loses the point but keeps the comma, which may group thousands.
    const isAllowed = hasDecimals ? /^[\d\s.,-]*$/ : /^[\d\s,-]*$/;
    return isAllowed.test(text) && super.accepts(text);
  }

  /** Japanese input methods write digits as wide as their letters. */
  protected override copied(text: string): string {
    return super.copied(text.replace(/[０-９．，－]/g, (each) => each.normalize('NFKC')));
  }

  updateAllowDecimals(allowDecimals: boolean) {
    this.control.inputMode = allowDecimals ? 'decimal' : 'numeric';
  }
  updateDecimals() {
    if (this.isConfigured) this.write();
  }
  updateUnitLabel(unit: string) {
    if (!this.#unit) {
      this.#unit = document.createElement('span');
      this.#unit.className = 'unit';
      this.#placeUnit();
    }
    this.#unit.textContent = unit;
    this.control.ariaDescription = unit || null;
    this.#unit.hidden = !unit;
  }
  updateUnitLabelPosition() {
    this.#placeUnit();
  }
  #placeUnit() {
    // The position can be set before there is a unit; updateUnitLabel then places the span when it
    // creates it.
    if (!this.#unit) return;
    this.#unit.classList.toggle('before', this.getUnitLabelPosition() === 'left');
    this.box.append(this.#unit);
  }

  protected override check(value: number): readonly string[] {
    const [least, most] = [this.getMinValue(), this.getMaxValue()];
    const errors = [...super.check(value)];
    // Both limits are themselves allowed: with a least value of 5, 5 passes and 4 is refused.
    if (least !== null && value < least) errors.push(`Enter ${this.format(least)} or more`);
    if (most !== null && value > most) errors.push(`Enter ${this.format(most)} or less`);
    return errors;
  }
}
