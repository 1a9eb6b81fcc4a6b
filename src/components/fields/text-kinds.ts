import { define } from '../../foundation/component';
import {
  exitCode,
  formatPhoneNumber,
  fromAbroad,
  hasMoreDigits,
  isForeign,
  ownDigits,
  withoutExtension,
} from '../../foundation/phone-number';
import { digitsOf, isMailAddress, plainMarks } from '../../foundation/text';
import { phoneFormat } from '../../foundation/settings';
import { replaceWhenTapped } from './replace-when-tapped';
import { Text } from './text';

export class Email extends define(Text, { type: 'tq_email' }) {
  static inputMode = 'email';
  static capitals = 'none';

  /** What is copied from a link brings its beginning along, and from a mail the name, but not another address. */
  protected override whileTyped(text: string) {
    const address = plainMarks(super.whileTyped(text)).replace(/^\s*mailto:/i, '');
    return address.replace(/^(?!.*@.*[;,].*<)[^<>]*<([^<>\s]+@[^<>\s]+)>[\s;,]*$/, '$1');
  }
  /** A phone's keyboard adds a blank to an address that it offers. */
  protected override parse(text: string) {
    return text.trim();
  }
  protected override check(value: string) {
    const isRight = isMailAddress(value.trim());
    return [...(isRight ? [] : ['This is not a valid e-mail address']), ...super.check(value)];
  }
}

/**
 * Digits or letters of a certain length. After a tap, another code takes their place: behind them it would be cut off.
 * Whoever has begun with a long one, such as that of a card, goes on.
 */
export class Code extends define(Text, { type: 'tq_code' }) {
  protected override ready() {
    super.ready();
    const { control } = this;
    const goesOn = (most = this.getMaxLength() ?? Infinity) => most > 10 && control.value.length * 2 <= most;
    replaceWhenTapped(this, () => void (goesOn() || control.select()));
  }
}

/** Digits with zeros in front, which are only in the way while people type. */
export class PaddedCode extends define(Code, {
  type: 'tq_padded_code',
  settings: { inputFilter: /\d/ },
}) {
  protected override entered() {
    const { control } = this;
    // What the Tab key has marked stays so.
    const isMarked = control.selectionEnd! - control.selectionStart! === control.value.length;
    this.setValue(this.getValue().replace(/^0+/, ''));
    if (isMarked) control.select();
    super.entered();
  }
  protected override left() {
    const text = this.getValue();
    if (text || this.getRequired()) this.setValue(text.padStart(this.getMaxLength()!, '0'));
    super.left();
  }
}

/** Many a plant has longer ones: the beginning would be somebody else's. */
export class Extension extends define(Code, {
  type: 'tq_extension',
  settings: { inputFilter: /\d/, maxLength: 4 },
}) {
  protected override ready() {
    super.ready();
    const { control } = this;
    this.listen(control, 'beforeinput', ({ data }) => {
      const { value, selectionStart, selectionEnd, maxLength } = control;
      const isFull = value.length >= maxLength && selectionStart === selectionEnd;
      if (isFull && /^\d$/.test(data ?? '')) this.refuse(`Enter at most ${maxLength} digits`);
    });
  }
}

export class Password extends define(Text, { type: 'tq_password' }) {
  static inputType = 'password';
}

const places = [...phoneFormat.matchAll(/#/g)].map(({ index }) => index);

const asWritten = (phone: string) => fromAbroad(phone.replace(/[^\d\s+().-]/g, ''));

const countOf = (phone: string) => ownDigits(phone).length;

/** Whether it is another country's without its +: longer than the pattern, and not for an extension or a second number. */
const isLonger = (phone: string) =>
  hasMoreDigits(phone) && digitsOf(phone).length <= 15 && /^\D*[\d\s().-]+$/.test(phone);

/** A telephone number as far as there are digits for its pattern, so that the last mark can be deleted. */
function phoneSoFar(text: string): string {
  if (isForeign(text)) return asWritten(text);
  const count = digitsOf(text).length;
  const last = places[Math.min(count, places.length) - 1];
  return last === undefined ? '' : formatPhoneNumber(text).slice(0, last + 1);
}

/**
 * Its value is the number as it reads; digits from elsewhere are shown the same way, unless there are more of them than
 * the pattern holds.
 */
export class Phone extends define(Text, { type: 'tq_phone' }) {
  static inputType = 'tel';
  static inputMode = 'tel';

  /** A longer number is being mended, or was pasted: it has no pattern until the field is left. */
  #isLonger = false;
  /** Nothing was typed since people came to the field. */
  #isNew = true;
  /** What is typed now stands behind an "x" or the pause of a phone's keypad. */
  #isExtension = false;

  protected override whileTyped(typed: string) {
    const before = this.getValue() ?? '';
    const written = this.#isNew ? this.#another(typed, before) : typed;
    // In a number that was stored with it, the cursor stays where a digit is mended.
    const given = exitCode.test(before) ? written : written.replace(exitCode, '+');
    // Behind a letter that slips in, the number goes on; behind a copied one stands an extension.
    const isSlip = digitsOf(given) === digitsOf(withoutExtension(before));
    const text = isSlip ? given : withoutExtension(given);
    this.#isNew = false;
    // The pattern of other numbers has no room for one.
    const goesOn = (isForeign(before) || isLonger(before)) && given.startsWith(before);
    this.#isExtension = goesOn && (this.#isExtension || /[x#,;]/i.test(given.slice(before.length)));
    if (this.#isExtension) return before;
    // One digit more than there is room for is a slip of the finger.
    const isPasted = isLonger(text) && countOf(text) > countOf(before) + 1;
    // With its first digit, another number begins.
    this.#isLonger = countOf(text) > 1 && (this.#isLonger || isLonger(before) || isPasted);
    return this.#isLonger ? asWritten(text) : phoneSoFar(super.whileTyped(text));
  }
  protected override format(value: string | null) {
    const hasMore = digitsOf(value).length > places.length;
    return hasMore ? value! : phoneSoFar(value ?? '');
  }
  protected override left() {
    this.#isLonger = false;
    this.#isNew = true;
    this.#isExtension = false;
    super.left();
  }

  /**
   * A whole number has no room for further digits: with them or “(”, another one begins, wherever the tap was. One that may
   * go on ends where a copied one or a + comes.
   */
  #another(text: string, before: string) {
    const isWhole = !isForeign(before) && countOf(withoutExtension(before)) === places.length;
    const written = this.format(before);
    const end = this.control.selectionEnd!;
    const start = end - text.length + written.length;
    const added = text.slice(start, end);
    const isCopied = countOf(added) >= places.length;
    const isNext = isWhole ? /[\d+(]/.test(added) : isCopied || (start > 0 && added.includes('+'));
    // What takes the place of a part of it stays there.
    return isNext && text.slice(0, start) + text.slice(end) === written ? added : text;
  }
}

export class TextArea extends define(Text, { type: 'tq_text_area' }) {
  static enterKey = 'enter';

  protected override createControl() {
    const control = document.createElement('textarea');
    control.autocapitalize = 'sentences';
    return control;
  }
  protected override format(value: string | null) {
    return value ?? '';
  }
}
