import { define } from '../../foundation/component';
import { Input } from './input';

/** A mark with its text beside it, which belongs to it: a tap on either counts. Its value is whether it is set. */
export abstract class Choice extends define(Input, {
  type: 'choice',
  settings: { value: false, defaultValue: false },
}) {
  static tag = 'label';
  static css = 'choice';
  static controlType = 'checkbox';

  readonly control = document.createElement('input');
  readonly #text = document.createElement('span');

  protected override ready() {
    const { control } = this;
    control.type = (this.constructor as typeof Choice).controlType;
    control.onchange = () => this.setValue(control.checked);
    this.el.append(control, this.#text);
    super.ready();
  }

  override takeDefault() {
    if (this.getDefaultValue() && !this.isBound('value')) this.setValue(true);
  }

  override resetToDefault(isQuiet = false) {
    if (this.getValue() !== this.getDefaultValue()) super.resetToDefault(isQuiet);
  }

  override updateValue(value: boolean, old?: boolean) {
    this.control.checked = !!value;
    super.updateValue(value, old);
  }
  protected override showLabel() {
    this.#text.textContent = this.getLabel();
    // The element's text also has what is wrong.
    this.control.ariaLabel = this.getLabel() || null;
  }
  protected override addErrorLine() {
    const line = document.createElement('span');
    this.el.append(line);
    return line;
  }
  updateDisabled() {
    this.#fix();
  }
  updateReadOnly() {
    this.#fix();
  }
  #fix() {
    this.control.disabled = this.getDisabled() || this.getReadOnly();
  }

  focus() {
    this.control.focus();
  }
}
