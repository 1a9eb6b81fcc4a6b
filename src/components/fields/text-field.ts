/*
 * Ties the text in a box to a typed value. While somebody types, `beforeinput` stops characters
 * that the filter refuses, then `input` converts the text, parses it and sets the value; on blur
 * the box is written anew from the value. Subclasses supply `parse` and `format`, which for `Text`
 * leave a string as it is.
 */
import { define } from '../../foundation/component';
import { Field } from './field';

const TypedSettings = define(Field<any>, {
  type: 'typed_field',
  settings: {
    /** What a typed character must match. */
    inputFilter: null as RegExp | null,
    maxLength: null as number | null,
    minLength: 0,
    /** Changes the text while it is typed, such as to capitals. */
    strConvert: null as ((text: string) => string) | null,
  },
});

/** A field whose value is typed: what stands in the box is parsed into the value and written from it. */
export abstract class TypedField<Value = any> extends TypedSettings {
  declare readonly $settings: Omit<
    InstanceType<typeof TypedSettings>['$settings'],
    'value' | 'defaultValue'
  > & { value: Value; defaultValue: Value };
  /**
   * These change types only: `declare` emits no fields, which could otherwise hide the inherited
   * methods behind undefined.
   */
  declare getValue: () => Value;
  declare setValue: (value: Value) => void;
  declare getDefaultValue: () => Value;
  declare setDefaultValue: (value: Value) => void;

  static inputType = 'text';
  static inputMode = 'text';
  /**
   * True while `#typed` sets the value, so that `updateValue` doesn't write the formatted text
   * over what is being typed.
   */
  #isTyping = false;

  protected override createControl(): HTMLInputElement | HTMLTextAreaElement {
    const { inputType, inputMode } = this.constructor as typeof TypedField;
    const control = document.createElement('input');
    control.type = inputType;
    control.inputMode = inputMode;
    return control;
  }

  protected override ready() {
    super.ready();
    this.control.addEventListener('beforeinput', (event) => this.#filter(event as InputEvent));
    this.control.addEventListener('input', () => this.#typed());
    this.control.addEventListener('blur', () => this.onBlur());
    this.control.addEventListener('keydown', (event) => {
      // The keyboard's own button closes it.
      if ((event as KeyboardEvent).key === 'Enter' && this.control instanceof HTMLInputElement) this.blur();
    });
  }

  protected abstract parse(text: string): Value;
  protected abstract format(value: Value): string;

  protected accepts(text: string): boolean {
    const filter = this.getInputFilter();
    return !filter || [...text].every((character) => filter.test(character));
  }

  #filter(event: InputEvent) {
    // Deleting brings no data and passes. A pasted text is refused whole if one character fails:
    // with /\d/, "12a" adds nothing.
    if (event.data && !this.accepts(event.data)) event.preventDefault();
  }

  #typed() {
    const convert = this.getStrConvert();
    if (convert) this.#convert(convert);
    this.#isTyping = true;
    try {
      this.setValue(this.parse(this.control.value));
    } finally {
      // Reset even if parsing throws; otherwise later values set from code would no longer reach
      // the box.
      this.#isTyping = false;
    }
  }

  #convert(convert: (text: string) => string) {
    const { value, selectionStart } = this.control;
    const converted = convert(value);
    if (converted === value) return;
    // Assigning the value sends the cursor to the end, so the position read before is put back.
    this.control.value = converted;
    this.control.setSelectionRange(selectionStart, selectionStart);
  }

  /** What was typed is written as the value reads. */
  protected onBlur() {
    this.control.value = this.format(this.getValue());
    this.fire('blur', this);
  }

  override updateValue(value: Value, old?: Value) {
    if (!this.#isTyping) this.control.value = this.format(value);
    super.updateValue(value, old);
  }
  updateMaxLength(length: number | null) {
    // Assigning null would count as 0 and leave no room to type.
    if (length === null) this.control.removeAttribute('maxlength');
    else this.control.maxLength = length;
  }
}

export class Text extends define(TypedField<string>, { type: 'tq_text', settings: { value: '' } }) {
  protected override parse(text: string) {
    return text;
  }
  protected override format(value: string | null) {
    return value ?? '';
  }
  protected override check(value: string) {
    const least = this.getMinLength();
    return value.length < least ? [`Enter at least ${least} characters`] : [];
  }
}
