import { render } from 'lit-html';
import type { Validator } from '../../data/record';
import { isEmpty } from '../../foundation/values';
import { Component, Container, define, html, validation, type Validation } from '../../foundation/component';
import { icon } from '../../foundation/controls';

export function drawErrors(el: HTMLElement, errors: readonly string[]) {
  el.classList.add('error');
  el.role = 'alert';
  render(html`${icon('exclamation-circle')}<span>${errors.join(' ')}</span>`, el);
}

/** A sentence above or below an input. */
class Line extends define(Component, { type: 'input_line' }) {}

/**
 * Whatever a person fills in, from a text to a whole address: one value, a default to go back to, one result
 * of validation, and "value_changed" for every change.
 */
export class Input extends define(Container, {
  type: 'tq_input',
  settings: {
    value: null as unknown,
    /** What a new input shows that has no value and follows none. */
    defaultValue: null as unknown,
    label: '',
    /** The input's name where a message lists what is missing. */
    errorName: '',
    required: false,
    readOnly: false,
    disabled: false,
    /** What must hold for a value that isn't empty, as for a record's fields. */
    validators: [] as readonly Validator[],
  },
  events: {} as {
    /** Enter. */
    action: [];
    reset_to_default: [value: unknown];
  },
}) {
  /** What it is by itself, by a binding too, and what it is with the group around it. */
  #isReadOnly = false;
  #isDisabled = false;
  #isLockedWith = false;
  #isDisabledWith = false;
  #heading: Line | null = null;
  #error: HTMLElement | null = null;

  protected override ready() {
    super.ready();
    this.takeDefault();
  }

  /** Begins with the default value, unless it has a value or shows somebody's. */
  takeDefault() {
    const value = this.getDefaultValue();
    if (!isEmpty(value) && isEmpty(this.getValue()) && !this.isBound('value')) this.setValue(value);
  }

  updateValue(_value: unknown, _old?: unknown) {
    this.showErrors([]);
  }
  updateLabel(_label: string) {
    this.showLabel();
  }
  updateTitle(_title: string) {
    this.showLabel();
  }
  updateRequired(required: boolean) {
    this.el.classList.toggle('required', required);
    // An empty input that may now stay empty isn't wrong any more.
    if (!required && this.isEmpty) this.showErrors([]);
  }

  applyReadOnly(readOnly: boolean) {
    this.#isReadOnly = readOnly;
    return readOnly || this.#isLockedWith;
  }
  applyDisabled(disabled: boolean) {
    this.#isDisabled = disabled;
    return disabled || this.#isDisabledWith;
  }

  /** Read-only with the group around it; without, it is again what it is by itself. */
  lockWith(isLocked: boolean) {
    this.#isLockedWith = isLocked;
    this.setReadOnly(this.#isReadOnly);
  }
  disableWith(isDisabled: boolean) {
    this.#isDisabledWith = isDisabled;
    this.setDisabled(this.#isDisabled);
  }

  /** Fires "reset_to_default" unless it is quiet. */
  resetToDefault(isQuiet = false) {
    this.setValue(this.getDefaultValue());
    if (!isQuiet) this.fire('reset_to_default', this.getValue());
  }

  /** Why the value is still the one before what was typed. */
  get hitch(): string {
    return '';
  }

  /** What keeps it from being saved also where nothing else is checked. */
  unanswered(): Validation {
    const { hitch } = this;
    return validation([], hitch ? [hitch] : []);
  }

  /** Also shows at the input what it found. */
  override validate(): Validation {
    if (this.hitch) return this.unanswered();
    if (!this.isEmpty) {
      const errors = this.check(this.getValue());
      this.showErrors(errors);
      return validation([], errors);
    }
    this.showErrors(this.getRequired() ? [this.missingText] : []);
    return this.getRequired() ? this.missing() : validation();
  }

  protected get isEmpty(): boolean {
    return isEmpty(this.getValue());
  }

  protected get missingText() {
    return 'This field is required';
  }

  /** What `validate` answers for an empty input that must be filled in. */
  protected missing(): Validation {
    return validation([this.getErrorName() || this.getName()]);
  }

  /** What is wrong with a value that isn't empty. */
  protected check(value: unknown): readonly string[] {
    return this.getValidators()
      .map((passes) => passes(value, null))
      .filter((answer) => answer !== true);
  }

  /** What several inputs are together stands above them. */
  protected showLabel() {
    this.#heading ??= this.add(Line, { docked: 'top', cls: 'label' });
    const text = this.getLabel() || this.getTitle();
    this.#heading.el.textContent = text;
    this.#heading.setHidden(!text);
    this.el.role = 'group';
    this.el.ariaLabel = text || null;
  }

  /** Shows what is wrong until the value changes. */
  showErrors(errors: readonly string[]) {
    if (!errors.length && !this.#error) return;
    this.#error ??= this.addErrorLine();
    this.#error.hidden = !errors.length;
    this.el.classList.toggle('wrong', errors.length > 0);
    drawErrors(this.#error, errors);
  }

  protected addErrorLine(): HTMLElement {
    return this.add(Line, { docked: 'bottom' }).el;
  }
}
