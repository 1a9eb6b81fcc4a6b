import { isEmpty, areEqual } from '../../foundation/values';
import { define } from '../../foundation/component';
import type { Input } from './input';
import { InputGroup } from './input-group';

type Values = Readonly<Record<string, unknown>>;

/** Several inputs as one: its value holds theirs by their names, and setting it sets those that it names. */
export class FieldSet extends define(InputGroup, {
  type: 'tq_field_set',
  settings: { value: null as Values | null, defaultValue: null as Values | null },
}) {
  /** The same as the value, without waiting for the end of the task. */
  override getValues(): Record<string, unknown> {
    const named = this.inputs.filter((each) => each.getName());
    return Object.fromEntries(named.map((each) => [each.getName(), each.getValue()]));
  }

  protected override ready() {
    super.ready();
    this.#hand(this.getValue());
    this.follow(
      () => this.getValues(),
      (values) => this.setValue(values),
    );
  }

  /** Each input takes its own default value. */
  override takeDefault() {}

  protected override welcome(input: Input) {
    super.welcome(input);
    this.#giveDefault(input, this.getDefaultValue());
    input.takeDefault();
  }

  /** Unlike a form's, its inputs are all open afterwards, also those that were read-only before. */
  override updateReadOnly(readOnly: boolean) {
    for (const each of this.inputs) each.setReadOnly(readOnly);
  }
  override updateDisabled(disabled: boolean) {
    for (const each of this.inputs) each.setDisabled(disabled);
  }

  applyValue(value: Values | null, old?: Values | null): Values | null {
    if (!this.isConfigured) return value;
    const whole = { ...this.getValues(), ...value };
    return old && areEqual(whole, old) ? old : whole;
  }
  override updateValue(value: Values | null, old?: Values | null) {
    super.updateValue(value, old);
    if (this.isConfigured) this.#hand(value);
  }

  #hand(values: Values | null) {
    for (const each of this.inputs) {
      const name = each.getName();
      if (values && Object.hasOwn(values, name) && !areEqual(values[name], each.getValue()))
        each.setValue(values[name]);
    }
  }

  updateDefaultValue(values: Values | null) {
    for (const each of this.inputs) this.#giveDefault(each, values);
  }
  #giveDefault(input: Input, values: Values | null) {
    const name = input.getName();
    if (values && Object.hasOwn(values, name)) input.setDefaultValue(values[name]);
  }

  protected override get isEmpty() {
    return Object.values(this.getValues()).every(isEmpty);
  }
}
