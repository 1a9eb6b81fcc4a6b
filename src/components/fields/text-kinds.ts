import { define } from '../../foundation/component';
import { formatPhoneNumber, isForeign } from '../../foundation/phone-number';
import { digitsOf, isMailAddress, plainQuotes } from '../../foundation/text';
import { phoneFormat } from '../../foundation/settings';
import { Text } from './text';

export class Email extends define(Text, { type: 'tq_email' }) {
  static inputMode = 'email';
  static capitals = 'none';

  protected override whileTyped(text: string) {
    return plainQuotes(super.whileTyped(text));
  }
  protected override check(value: string) {
    const isRight = isMailAddress(value.trim());
    return [...(isRight ? [] : ['This is not a valid e-mail address']), ...super.check(value)];
  }
}

export class Password extends define(Text, { type: 'tq_password' }) {
  static inputType = 'password';
}

const places = [...phoneFormat.matchAll(/#/g)].map(({ index }) => index);

/** A telephone number as far as there are digits for its pattern, so that the last mark can be deleted. */
function phoneSoFar(text: string): string {
  if (isForeign(text)) return text.replace(/[^\d\s+().-]/g, '');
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

  protected override whileTyped(text: string) {
    return phoneSoFar(super.whileTyped(text));
  }
  protected override format(value: string | null) {
    const isLonger = digitsOf(value).length > places.length;
    return isLonger ? value! : phoneSoFar(value ?? '');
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
