import { html, nothing, render } from 'lit-html';
import { define } from '../../foundation/component';
import { icon } from '../../foundation/controls/icon';
import { Input } from './input';

let lastId = 0;

const FieldSettings = define(Input<any>, { type: 'field', settings: { placeholder: '' } });

/** One box that is typed into or tapped, with its label above and what is wrong with it below. */
export abstract class Field<Value = any> extends FieldSettings {
  declare readonly $settings: Input<Value>['$settings'] & { placeholder: string };
  declare getValue: () => Value;
  declare setValue: (value: Value) => void;
  declare getDefaultValue: () => Value;
  declare setDefaultValue: (value: Value) => void;

  static tag = 'label';
  static css = 'field';

  /** The element that has the keyboard. */
  protected readonly control = this.createControl();
  protected readonly box = document.createElement('span');
  readonly #label = document.createElement('span');
  readonly #name = document.createElement('span');
  readonly #error = document.createElement('span');

  protected abstract createControl(): HTMLInputElement | HTMLTextAreaElement;

  protected override ready() {
    this.box.className = 'box named';
    this.#label.className = 'label';
    this.#name.className = 'field-name';
    this.#error.id = `error-${++lastId}`;
    this.#error.setAttribute('role', 'alert');
    this.box.prepend(this.control);
    this.control.after(this.#name);
    this.inner.append(this.#label, this.box, this.#error);
    this.control.name = this.getName();
    super.ready();
  }

  updateLabel(label: string) {
    this.#label.textContent = label;
    this.box.classList.toggle('named', !label);
  }
  updatePlaceholder(placeholder: string) {
    // The name above the value appears once the placeholder is gone: it needs one, be it blank.
    this.control.placeholder = placeholder || ' ';
    this.#name.textContent = placeholder;
  }
  updateReadOnly(readOnly: boolean) {
    this.control.readOnly = readOnly;
    this.box.classList.toggle('fixed', readOnly);
  }
  updateDisabled(disabled: boolean) {
    this.control.disabled = disabled;
    this.box.classList.toggle('fixed', disabled);
  }
  override updateRequired(required: boolean) {
    super.updateRequired(required);
    this.control.required = required;
  }

  focus() {
    this.control.focus();
  }
  blur() {
    this.control.blur();
  }

  protected override showErrors(errors: readonly string[]) {
    this.el.classList.toggle('wrong', errors.length > 0);
    this.control.ariaInvalid = errors.length ? 'true' : null;
    if (errors.length) this.control.setAttribute('aria-describedby', this.#error.id);
    else this.control.removeAttribute('aria-describedby');
    this.#error.className = errors.length ? 'error' : '';
    render(errors.length ? html`${icon('exclamation-circle')}${errors.join(' ')}` : nothing, this.#error);
  }
}
