import { Container, define, gathered, type Component, type Validation } from '../../foundation/component';
import { Input } from './input';

/** The inputs among components; rows and other plain containers only arrange them. */
const inputsIn = (items: readonly Component[]): Input[] =>
  items.flatMap((each) => {
    if (each instanceof Input) return [each];
    return each instanceof Container ? inputsIn(each.innerItems) : [];
  });

/**
 * Several inputs that are checked, reset and locked together. Fires "action" for the keyboard's own button in any
 * of them.
 */
export abstract class InputGroup extends define(Input, { type: 'input_group' }) {
  get inputs(): readonly Input[] {
    return inputsIn(this.innerItems);
  }

  readonly #known = new WeakSet<Input>();

  protected override ready() {
    super.ready();
    this.follow(
      () => this.inputs,
      (inputs) => {
        for (const each of inputs) {
          if (this.#known.has(each)) continue;
          this.#known.add(each);
          this.welcome(each);
        }
      },
    );
  }

  /** An input that comes later is like the others. */
  protected welcome(input: Input) {
    if (this.getReadOnly()) input.setReadOnly(true);
    if (this.getDisabled()) input.setDisabled(true);
    input.on('action', () => void this.fire('action'));
  }
  updateReadOnly(readOnly: boolean) {
    for (const each of this.inputs) each.setReadOnly(readOnly);
  }
  updateDisabled(disabled: boolean) {
    for (const each of this.inputs) each.setDisabled(disabled);
  }

  override resetToDefault(isQuiet = false) {
    for (const each of this.inputs) each.resetToDefault(isQuiet);
    if (!isQuiet) this.fire('reset_to_default', this.getValue());
  }

  /** Each input answers once, at any depth. */
  override validate(): Validation {
    return gathered([super.validate(), ...this.inputs.map((each) => each.validate())]);
  }
}
