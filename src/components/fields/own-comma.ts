import { hasDecimalComma, isDecimalComma, type TypedField } from './typed-field';

const commasIn = (text: string) => text.split(',').length - 1;

/**
 * The comma in a number that somebody types: it may be their decimal mark, as in "12,5", also where the device speaks
 * English. Those that a field writes set thousands apart.
 */
export class OwnComma {
  #text: string | null = null;
  #isThere = false;

  /** Hears what stands in the box with each key, and what the field had written before the first one. */
  hear(text: string, written: string) {
    if (commasIn(text) > commasIn(this.#text ?? written)) this.#isThere = true;
    // Once it has set thousands apart, it does so also while digits are taken away.
    if (!text.includes(',') || (/,\d{3}/.test(text) && !isDecimalComma(text))) this.#isThere = false;
    this.#text = text;
  }

  forget() {
    this.#text = null;
    this.#isThere = false;
  }

  /** The number without commas. */
  read(text: string): string {
    const isPoint = this.#isThere && (isDecimalComma(text) || /^-?,\d/.test(text));
    return isPoint ? text.replaceAll('.', '').replace(',', '.') : text.replaceAll(',', '');
  }
}

/**
 * Where the comma is the decimal mark, a point is written for it, and others may set thousands apart: "1,250,000" comes as
 * "1.250.000", and "1.250,50" as "1.250.50". A single point is the decimal mark. Behind the last one stand thousands, too,
 * unless the number has three decimals.
 */
export function withoutGroups(text: string, decimals: number | null = null): string {
  if (text.indexOf('.') === text.lastIndexOf('.')) return text;
  const groups = decimals === 3 ? /^-?[1-9]\d{0,2}(\.\d{3})+(?=\.)/ : /^-?[1-9]\d{0,2}(\.\d{3})+(?!\d)/;
  return text.replace(groups, (all) => all.replaceAll('.', ''));
}

/** What people write between two numbers, as in "20-30", "1/2", "12'6" and "2x50". */
const between = /^([^\p{L}\d\s.,$€%]|x)$/iu;

/**
 * Whether a mark that stands in the box already can't come once more: a further point only sets thousands apart, as in
 * "1.250.000".
 */
export function isTwice({ control }: TypedField, mark: string): boolean {
  const { value, selectionStart, selectionEnd } = control;
  const left = value.slice(0, selectionStart!) + value.slice(selectionEnd!);
  const isPoint = mark === '.' && !/^-?[1-9]\d{0,2}(\.\d{3})+$/.test(left);
  return (isPoint || mark === '-') && left.includes(mark);
}

/**
 * A number ends where another one would begin, and one that is whole at a point: "1/2" would become 12, 12.5 125, and
 * "1.5.2" 1.52. Whoever deletes or leaves it can go on.
 */
export function endInTime(field: TypedField, isWhole: () => boolean, mayBeMillions = () => false) {
  const { control } = field;
  let wanted = '';
  field.listen(control, 'beforeinput', (event) => {
    const { data } = event as InputEvent;
    const { value, selectionStart, selectionEnd } = control;
    const before = value.slice(0, selectionStart!);
    const isPoint = data === '.' || (data === ',' && hasDecimalComma());
    // Where a whole number takes commas, they set thousands apart.
    const isGroup = data === ',' && (field.getWholeFilter()?.test('1,') ?? true);
    // A finger has hit the key twice.
    const isDoubled = /^[.,]$/.test(data ?? '') && /[.,]$/.test(before);
    // Of "5k" and "2M" only a thousandth would be left, and less. Behind a smaller number, an "m" stands for metres.
    const isShort = /^[kKM]$/.test(data ?? '') || (data === 'm' && mayBeMillions());
    const isRefused = event.defaultPrevented && /^\d$/.test(data ?? '');
    if (isShort && /\d\s*$/.test(before)) field.refuse('Enter all digits');
    if (between.test(data ?? '') && /\d/.test(before)) {
      // Thousands have three digits: of "12 1/2", the 1 doesn't belong to the 12.
      const begun = /(?<=\d)\s+\d\d?$/.exec(before);
      if (begun) {
        control.setSelectionRange(begun.index, before.length);
        document.execCommand('delete');
      }
      wanted = 'one number';
    } else if (isPoint && isWhole() && !isGroup) wanted = 'a whole number';
    else if (isDoubled) return event.preventDefault();
    else if (isPoint && !isWhole() && isTwice(field, '.')) wanted = 'one number';
    // Of 1250.75, a field for three digits would take 125.75.
    else if (isRefused && /^[\d,]*\d$/.test(before) && !isDecimalComma(before)) wanted = 'a smaller number';
    // Half a cent counts where there are many pieces; people also copy the zeros of "16.750".
    else if (isRefused && data !== '0' && before.includes('.')) return field.refuse('Enter fewer decimals');
    else if (!data || selectionStart !== selectionEnd) wanted = '';
    if (!wanted) return;
    event.preventDefault();
    // A mark behind the number, as in "12'", does no harm.
    if (/\d/.test(data ?? '')) field.refuse(`Enter ${wanted}`);
  });
  field.on('blur', () => void (wanted = ''));
}
