import { isEqual } from '../../data/record/plain-data';
import { Container, define, gathered, type Component, type Validation } from '../../foundation/component';
import { Input } from './input';

type Values = Readonly<Record<string, unknown>>;

/** The inputs among components; rows and other plain containers only arrange them. */
export const inputsIn = (items: readonly Component[]): Input[] =>
  items.flatMap((each) => {
    if (each instanceof Input) return [each];
    return each instanceof Container ? inputsIn(each.innerItems) : [];
  });

/** Several inputs as one: its value holds theirs by their names, and setting it sets those that it names. */
export class FieldSet extends define(Input, {
  type: 'tq_field_set',
  settings: { value: null as Values | null, defaultValue: null as Values | null },
}) {
  get inputs(): readonly Input[] {
    return inputsIn(this.innerItems);
  }

  /** The same as the value, without waiting for the end of the task. */
  override getValues(): Record<string, unknown> {
    const named = this.inputs.filter((each) => each.getName());
    return Object.fromEntries(named.map((each) => [each.getName(), each.getValue()]));
  }

  protected override ready() {
    super.ready();
    this.#hand(this.getValue());
    this.follow(
      () => this.inputs,
      (inputs) => this.#welcome(inputs),
    );
    this.follow(
      () => this.getValues(),
      (values) => this.setValue(values),
    );
  }

  override takeDefault() {
    this.updateDefaultValue(this.getDefaultValue());
    for (const each of this.inputs) each.takeDefault();
  }

  /** Inputs that came later are like the others. */
  #welcome(inputs: readonly Input[]) {
    for (const each of inputs) {
      if (this.getReadOnly()) each.setReadOnly(true);
      if (this.getDisabled()) each.setDisabled(true);
    }
  }

  applyValue(value: Values | null, old?: Values | null): Values | null {
    if (!this.isConfigured) return value;
    const whole = { ...this.getValues(), ...value };
    return old && isEqual(whole, old) ? old : whole;
  }
  override updateValue(value: Values | null, old?: Values | null) {
    super.updateValue(value, old);
    if (this.isConfigured) this.#hand(value);
  }

  #hand(values: Values | null) {
    for (const each of this.inputs) {
      const name = each.getName();
      if (values && Object.hasOwn(values, name) && !isEqual(values[name], each.getValue()))
        each.setValue(values[name]);
    }
  }

  updateDefaultValue(values: Values | null) {
    for (const each of this.inputs)
      if (values && Object.hasOwn(values, each.getName())) each.setDefaultValue(values[each.getName()]);
  }
  updateReadOnly(readOnly: boolean) {
    for (const each of this.inputs) each.setReadOnly(readOnly);
  }
  updateDisabled(disabled: boolean) {
    for (const each of this.inputs) each.setDisabled(disabled);
  }

  override resetToDefault(isQuiet = false) {
    for (const each of this.inputs) each.resetToDefault(isQuiet);
    this.setValue(this.getValues());
    if (!isQuiet) this.fire('reset_to_default', this, this.getValue());
  }

  /** Each input answers once, at any depth. */
  override validate(): Validation {
    return gathered([super.validate(), ...this.inputs.map((each) => each.validate())]);
  }
}
