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
        const fresh = inputs.filter((each) => !this.#known.has(each));
        for (const each of fresh) {
          this.#known.add(each);
          this.welcome(each);
        }
        if (fresh.length && this.getReadOnly()) this.updateReadOnly(true);
        if (fresh.length && this.getDisabled()) this.updateDisabled(true);
      },
    );
  }

  protected welcome(input: Input) {
    input.on('action', () => void this.fire('action'));
  }
  updateReadOnly(readOnly: boolean) {
    for (const each of this.inputs) each.lockWith(readOnly);
  }
  updateDisabled(disabled: boolean) {
    for (const each of this.inputs) each.disableWith(disabled);
  }

  override resetToDefault(isQuiet = false) {
    for (const each of this.inputs) each.resetToDefault(isQuiet);
    if (!isQuiet) this.fire('reset_to_default', this.getValue());
  }

  override unanswered(): Validation {
    return gathered(this.inputs.map((each) => each.unanswered()));
  }

  /** Each input answers once, at any depth. */
  override validate(): Validation {
    return gathered([super.validate(), ...this.answers()]);
  }

  protected answers(): Validation[] {
    return this.inputs.map((each) => each.validate());
  }
}
