import { define, validation } from '../../foundation/component';
import type { IconName } from '../../foundation/controls';
import { iconElement } from '../../foundation/controls/icon';
import { isMeant } from '../../foundation/controls/touch';
import './field.css';
import { keepCursor, typedField } from '../../foundation/keyboard';
import { drawErrors, Input } from './input';

let lastId = 0;

/** Keys that type nothing. */
const passing = ['Tab', 'Shift', 'Control', 'Alt', 'Meta', 'Escape', 'Enter'];

// The keyboard makes the page smaller: the field that it types into stays in view, with its label and errors, once bars
// have made room for it.
globalThis.addEventListener?.('resize', () =>
  requestAnimationFrame(() =>
    typedField()?.closest('.box')?.parentElement!.scrollIntoView({ block: 'nearest' }),
  ),
);

const span = (cls: string) => {
  const made = document.createElement('span');
  made.className = cls;
  return made;
};

/**
 * One box that is typed into or tapped, with its label above and what is wrong with it below. Without a label,
 * what the empty field asks for stays above the value.
 */
export abstract class Field extends define(Input, {
  type: 'field',
  settings: {
    placeholder: '',
    /** Has a button that empties it. */
    clearable: false,
    /** Has a button that explains what to fill in. */
    help: null as (() => unknown) | null,
    /** What the field shows is still being loaded. */
    busy: false,
  },
  events: {} as { clearicontap: [] },
}) {
  static tag = 'label';
  static css = 'field';
  /** Whether what the empty field asks for stays above the value. */
  static keepsPlaceholder = true;

  /** The element that has the keyboard. */
  readonly control = this.createControl();
  protected readonly box = span('box');
  #label: HTMLElement | null = null;
  #name: HTMLElement | null = null;
  #error: HTMLElement | null = null;
  #turning: HTMLElement | null = null;
  /** Set while the field rests: the one that it has otherwise. */
  #inputMode: string | null = null;

  protected abstract createControl(): HTMLInputElement | HTMLTextAreaElement;

  /** Takes the value away, as the button in the box does. */
  protected abstract empty(): void;

  protected override ready() {
    const { box, control } = this;
    const name = this.getName();
    if (name) control.name = name;
    // The style sheet tells by the placeholder whether the field is empty: it needs one, be it blank.
    if (!control.placeholder) control.placeholder = ' ';
    // Buttons that the settings brought stand behind.
    box.prepend(control);
    this.el.append(box);
    super.ready();
    this.#followKeyboard();
  }

  // --- the keyboard

  /** Somebody goes to the field, or leaves it. */
  protected entered() {}
  protected left() {}

  #followKeyboard() {
    const { control, el } = this;
    control.onfocus = ({ relatedTarget }) => {
      // A browser that fills in a form only says that it went there.
      if (document.activeElement !== control) return;
      // The keyboard of a phone has its own way from field to field.
      if (relatedTarget instanceof HTMLInputElement) this.#endRest();
      if (!this.isResting) this.entered();
    };
    control.onblur = () => {
      if (this.isResting) return;
      // Whoever looks something up in another window goes on where they were.
      const putCursor = keepCursor();
      this.left();
      putCursor();
    };
    // The button that empties a look-up would go with the keyboard's focus, before it is tapped.
    const wake = ({ target }: Event) => (target as Element).closest('.clear') ?? this.#wake();
    this.listen(el, 'pointerdown', wake, { capture: true });
    this.listen(control, 'keydown', ({ key }) => {
      if (this.isResting && !passing.includes(key)) this.focus();
    });
    // A text can come without a key.
    this.listen(el, 'input', () => {
      if (!this.isResting) return;
      this.#endRest();
      this.entered();
    });
  }

  /** It has the keyboard's focus, but nobody types: whoever goes on does so from here. */
  get isResting() {
    return this.#inputMode !== null;
  }

  /** Whoever typed is done. A phone's keyboard closes, and whoever has keys stays at this place. */
  rest() {
    const { control } = this;
    control.blur();
    this.#inputMode ??= control.inputMode;
    control.inputMode = 'none';
    // Unless a message has the keyboard, which gives it back.
    if (document.activeElement === document.body) control.focus({ preventScroll: true });
  }

  /** From wherever it is: a phone's keyboard stays closed until the field itself is tapped. */
  takeKeyboard() {
    (document.activeElement as HTMLElement | null)?.blur();
    this.rest();
  }

  /** The keyboard of a phone opens for a field that is new to it. */
  #wake() {
    if (this.isResting) this.control.blur();
    this.#endRest();
  }

  #endRest() {
    if (this.#inputMode !== null) this.control.inputMode = this.#inputMode;
    this.#inputMode = null;
  }

  focus() {
    this.#wake();
    this.control.focus();
  }
  blur() {
    this.control.blur();
  }

  protected override showLabel() {
    const label = this.getLabel();
    if (!this.#label) this.el.prepend((this.#label = span('label')));
    this.#label.textContent = label;
    this.#label.hidden = !label;
    this.#showName();
  }
  updatePlaceholder(placeholder: string) {
    this.control.placeholder = placeholder || ' ';
    if ((this.constructor as typeof Field).keepsPlaceholder) {
      if (!this.#name) this.box.append((this.#name = span('field-name')));
      this.#name.textContent = placeholder;
    }
    this.#showName();
  }
  #showName() {
    const label = this.getLabel();
    this.box.classList.toggle('named', !!this.#name && !label);
    // The text of the element would bring that of its buttons along.
    this.control.ariaLabel = label || this.getPlaceholder() || this.getErrorName() || null;
  }
  updateErrorName() {
    this.#showName();
  }
  updateReadOnly(readOnly: boolean) {
    this.control.readOnly = readOnly;
    this.showFixed();
  }
  updateDisabled(disabled: boolean) {
    this.control.disabled = disabled;
    this.showFixed();
  }
  protected showFixed() {
    const isFixed = this.getReadOnly() || this.getDisabled();
    this.box.classList.toggle('fixed', isFixed);
    for (const button of this.box.querySelectorAll('button')) button.disabled = isFixed;
  }
  override updateRequired(required: boolean) {
    super.updateRequired(required);
    this.control.required = required;
  }
  updateBusy(busy: boolean) {
    this.#turning?.remove();
    this.#turning = busy ? span('turning') : null;
    if (this.#turning) this.box.append(this.#turning);
  }
  updateClearable(clearable: boolean) {
    this.box.querySelector('.clear')?.remove();
    if (!clearable) return;
    const button = this.addButton('times', 'Clear', () => {
      this.empty();
      // What is typed next is meant for this field, also where another one had the keyboard.
      if (!this.box.contains(document.activeElement)) this.takeKeyboard();
      this.fire('clearicontap');
    });
    button.classList.add('clear');
    // Whoever fills in a form by keyboard comes to the next field, and empties this one by deleting its text.
    button.tabIndex = -1;
    // The field keeps the keyboard.
    button.onmousedown = (event) => event.preventDefault();
  }

  updateHelp(help: (() => unknown) | null) {
    this.box.querySelector('.help')?.remove();
    if (help) this.addButton('info-circle', 'Help', help).classList.add('help');
  }

  /** A button at the end of the box. */
  protected addButton(name: IconName, label: string, tap: () => void): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'button bare';
    button.ariaLabel = label;
    button.onclick = (click) => isMeant(click, label) && tap();
    button.disabled = this.getReadOnly() || this.getDisabled();
    button.append(iconElement(name));
    this.box.append(button);
    return button;
  }

  /** Without a name of its own for messages, the field says itself what is missing. */
  protected override missing() {
    return this.getErrorName() ? super.missing() : validation([], [this.missingText]);
  }

  /** Shows that what stands in it is wrong, without a word. */
  mark(isWrong: boolean) {
    this.el.classList.toggle('wrong', isWrong);
    this.control.ariaInvalid = isWrong ? 'true' : null;
  }

  override showErrors(errors: readonly string[]) {
    if (!errors.length && !this.#error) return;
    const { control } = this;
    if (!this.#error) {
      this.#error = span('error');
      this.#error.id = `field-error-${++lastId}`;
      this.el.append(this.#error);
    }
    this.mark(errors.length > 0);
    if (errors.length) control.setAttribute('aria-describedby', this.#error.id);
    else control.removeAttribute('aria-describedby');
    this.#error.hidden = !errors.length;
    drawErrors(this.#error, errors);
  }
}
