import { user } from '../../data/session/current';
import { define } from '../../foundation/component';
import { keepCursor } from '../../foundation/keyboard';
import { Field } from './field';

/** Whether each character matches a pattern for one. */
const allMatch = (pattern: RegExp, text: string) => text.split('').every((each) => pattern.test(each));

/** Where people write one half as "0,5", the keyboard for numbers may have no point. */
export const hasDecimalComma = () => (0.5).toLocaleString().includes(',');

/** A comma that sets no thousands apart, as in "12,5", "1.250,00", "1250,125" or "0,125". */
export const isDecimalComma = (text: string) =>
  /^-?(0|\d{4,}|\d*\.[\d.]+|\d+(?=,(\d\d?|\d{4,})$)),\d+$/.test(text.replace(/\s/g, ''));

/** What stands between two cells of a table that were copied together: without it they would be another number. */
export const betweenCells = /\S\s*[\t\r\n]\s*\S/;

/** A number from a letter or another country's table, as in "$1,250.00.", "1.250,00" or "USD 18.75", and digits in groups. */
const inOneWay = (text: string) => {
  const number = text.replace(/\b(USD|CAD|MXN|AUD|EUR)\b|[\s$€%\p{Cf}]|[.,](?=\s*$)/gu, '');
  return isDecimalComma(number)
    ? number.replaceAll('.', '').replace(',', '.')
    : number.replace(/,(?=\d{3}\b)/g, '');
};

/** What the code of a key is that only chooses among the words of an input method. */
const processed = 229;

/**
 * A field whose value is typed: what stands in the box is parsed into the value and written from it. Fires
 * "focus" and "blur", and "action" for the keyboard's own button.
 */
export abstract class TypedField extends define(Field, {
  type: 'typed_field',
  settings: {
    /**
     * A pattern that each typed character must match; a text with others is refused whole, but for blanks, line breaks
     * and marks of currencies that were copied along.
     */
    inputFilter: null as RegExp | null,
    /** What the whole text must match at any time while it is typed. */
    wholeFilter: null as RegExp | null,
    /** What is written in words isn't cut off: people hear that it is too long. */
    maxLength: null as number | null,
    minLength: 0,
    /**
     * What the browser or a password keeper may fill in, as in "street-address". Staff, who enter what is other
     * people's on shared devices, are offered nothing but their own sign-in.
     */
    autocomplete: 'off' as AutoFill,
  },
  events: {} as {
    focus: [];
    blur: [];
  },
}) {
  static inputType = 'text';
  static inputMode = '';
  /** What the keyboard begins with a capital: "none", "words" or "sentences"; as the device has it without. */
  static capitals = '';
  /** What the keyboard's own button says. */
  static enterKey = 'done';

  #isTyping = false;
  #hitch = '';
  /** How long the text was before somebody typed: it may stay so. */
  #lengthBefore = 0;

  protected override createControl(): HTMLInputElement | HTMLTextAreaElement {
    const { inputType, inputMode, capitals, enterKey } = this.constructor as typeof TypedField;
    const control = document.createElement('input');
    if (inputType !== 'text') control.type = inputType;
    if (inputMode) control.inputMode = inputMode;
    if (capitals) control.autocapitalize = capitals;
    control.enterKeyHint = enterKey;
    return control;
  }

  protected override ready() {
    super.ready();
    const { control } = this;
    control.onbeforeinput = (event) => this.#guard(event as InputEvent);
    control.oninput = (event) => this.#typed(event as InputEvent);
    control.onkeydown = (event) => this.#key(event as KeyboardEvent);
    // Whoever scans one thing after the other believes that each has been taken.
    control.addEventListener('scanned', () => this.showErrors(['Scan not taken']));
    this.listen(control, 'compositionend', (event) => this.#composed(event as CompositionEvent));
  }

  /** Reads a value from what stands in the box. */
  protected abstract parse(text: string): unknown;
  /** What the box shows of a value. */
  protected abstract format(value: any): string;

  protected accepts(text: string): boolean {
    const filter = this.getInputFilter();
    return !filter || allMatch(filter, text);
  }

  #guard(event: InputEvent) {
    const { data } = event;
    // What an input method is still putting together can't be stopped.
    if (!data || event.isComposing || this.#mayCome(data)) return;
    event.preventDefault();
    this.#type(data);
  }

  /** What a text that was copied elsewhere says, unless it can be taken as it is. */
  protected copied(text: string): string {
    return inOneWay(text);
  }

  /** As if it had been typed: it can be taken back. */
  #type(text: string) {
    const instead = text === ',' && hasDecimalComma() ? '.' : text.trim();
    const copied = betweenCells.test(text) ? text : this.copied(text);
    const typed = [text, instead, copied].find((each) => this.#mayCome(each));
    if (typed) document.execCommand('insertText', false, typed);
    else if (text.trim().length > 1) this.refuse("What was pasted doesn't fit here");
  }

  /** Says why what was typed or pasted isn't there: whoever saves at once believes that it is. */
  refuse(error: string) {
    this.#hitch = error;
    this.showErrors([error]);
  }

  override get hitch() {
    return this.#hitch;
  }

  /** Whoever has read it and saves once more means what stands there. */
  override unanswered() {
    const hitch = this.#hitch;
    const result = { ...super.unanswered(), postpone: () => void (this.#hitch = hitch) };
    this.#hitch = '';
    return result;
  }

  /** Of a word that an input method has put together those characters stay that could have been typed one by one. */
  #composed({ data }: CompositionEvent) {
    const { control } = this;
    const { value, selectionEnd } = control;
    const end = selectionEnd!;
    if ((this.accepts(data) && this.#isWhole(value)) || !value.slice(0, end).endsWith(data)) return;
    control.setSelectionRange(end - data.length, end);
    document.execCommand('delete');
    for (const each of data) this.#type(each);
  }

  #mayCome(typed: string): boolean {
    return this.accepts(typed) && this.#fits(typed);
  }

  /** Whether the text may be as it will be with these characters. The beginning of a longer code would be another one. */
  #fits(typed: string): boolean {
    const { value, selectionStart, selectionEnd, maxLength } = this.control;
    const next = value.slice(0, selectionStart!) + typed + value.slice(selectionEnd!);
    const isCut = typed.length > 1 && maxLength >= 0 && next.length > maxLength;
    return !isCut && this.#isWhole(next);
  }

  #isWhole(text: string): boolean {
    return this.getWholeFilter()?.test(text) ?? true;
  }

  #typed({ isComposing }: InputEvent) {
    const { control } = this;
    const text = this.whileTyped(control.value);
    // An input method would bring its letters twice.
    if (text !== control.value && !isComposing) this.#rewrite(text);
    this.#isTyping = true;
    try {
      this.setValue(this.parse(text));
      // What a record makes of it comes back now and leaves the box to the person.
      this.getValue();
    } finally {
      this.#isTyping = false;
    }
  }

  /** Changes the text while it is typed. */
  protected whileTyped(text: string): string {
    return text;
  }

  #rewrite(text: string) {
    const { control } = this;
    const isAtEnd = control.selectionStart === control.value.length;
    const putCursor = keepCursor();
    // Another text has it at the end.
    control.value = text;
    if (!isAtEnd) putCursor();
  }

  protected override entered() {
    this.fire('focus');
  }

  protected override left() {
    this.write();
    this.fire('blur');
  }

  #key(event: KeyboardEvent) {
    // With the last word still under its line, the button of a phone's keyboard means the whole field.
    const isForInputMethod = event.keyCode === processed;
    if (event.key !== 'Enter' || isForInputMethod || this.control instanceof HTMLTextAreaElement) return;
    // The same key would press the button of a message that comes at once.
    event.preventDefault();
    this.fire('action');
    if (!this.isEnded) this.rest();
  }

  /** The box shows the value as it reads. */
  protected write() {
    const text = this.format(this.getValue());
    if (this.control.value !== text) this.control.value = text;
  }

  protected override empty() {
    this.setValue(this.parse(''));
  }

  override updateValue(value: unknown, old?: unknown) {
    this.#hitch = '';
    if (!this.#isTyping) {
      this.control.value = this.format(value);
      this.#lengthBefore = this.control.value.length;
    }
    super.updateValue(value, old);
  }
  updateAutocomplete(autocomplete: AutoFill) {
    const isOffered = !user.isUldaUser || /username|password/.test(autocomplete);
    this.control.autocomplete = isOffered ? autocomplete : 'off';
  }
  updateInputFilter() {
    const isDigits = this.accepts('0') && !this.accepts('a') && !this.accepts('-');
    this.control.inputMode = isDigits ? 'numeric' : (this.constructor as typeof TypedField).inputMode;
    this.limit();
  }
  updateWholeFilter() {
    this.limit();
  }
  updateMaxLength(_length: number | null) {
    this.limit();
  }

  get #isCut() {
    return !!(this.getInputFilter() || this.getWholeFilter());
  }

  /** Stops whoever types at the longest text. */
  protected limit() {
    const length = this.getMaxLength();
    if (length === null || !this.#isCut) this.control.removeAttribute('maxlength');
    else this.control.maxLength = length;
  }

  protected override check(value: unknown): readonly string[] {
    const [least, most] = [this.getMinLength(), this.getMaxLength()];
    const length = typeof value === 'string' ? value.trim().length : null;
    const errors = [...super.check(value)];
    if (length !== null && length < least) errors.unshift(`Enter at least ${least} characters`);
    if (length !== null && most !== null && length > Math.max(most, this.#lengthBefore) && !this.#isCut)
      errors.unshift(`Enter at most ${most} characters`);
    return errors;
  }
}
