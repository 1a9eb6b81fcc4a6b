/*
 * Pairs an input with a second one that must hold an equal value. The config of the second is
 * derived from the first before anything is built, so whoever uses it describes one input only. A
 * validator shows a mismatch at the second field, and the group's `validate` replaces it with a
 * message that names the first.
 */
import { areEqual } from '../../foundation/values';
import { define, element, validation, type Validation } from '../../foundation/component';
import type { Base } from '../../foundation/component';
import { ElementConfig, mergeSettings } from '../../foundation/component/configs';
import { planOf } from '../../foundation/component/plan';
import { Text } from '../fields';
import { InputGroup } from '../fields/input-group';

const mismatch = 'Values do not match';
const again = (text: unknown) => (typeof text === 'string' && text ? `Confirm ${text}` : undefined);

/** An input and another one of the same kind, in which the same must be filled in again. */
export class Confirm extends define(InputGroup, {
  type: 'field_panel_confirm',
  eConfig: { input: element(Text), confirmInput: element(Text) },
}) {
  static css = 'form';

  /** The second input is like the first one, but for what is said and where it goes. */
  override configureWith(given: Record<string, unknown>, owner: Base | null) {
    // What is given goes over the declared settings first, so that the second input copies what
    // the first will really be.
    const declared = planOf(this.componentKind).settings.get('input')!.element;
    const first = mergeSettings(declared, given.input ?? {}) as ElementConfig<Text>;
    // These two stay with the first input: a copied name would clash, and a copied value would
    // confirm itself.
    const { name: _name, value: _value, placeholder, errorName, ...same } = first.given;
    const second = { ...same, placeholder: again(placeholder), errorName: again(errorName) };
    const confirmInput = mergeSettings(new ElementConfig(first.kind, second), given.confirmInput ?? {});
    return super.configureWith({ ...given, confirmInput }, owner);
  }

  protected override ready() {
    super.ready();
    this.getConfirmInput()!.setValidators([() => this.#isSame || mismatch]);
    this.follow(
      () => [this.getInput()!.getValue(), this.getConfirmInput()!.getValue()],
      ([, second]) => {
        // An empty second input isn't checked here; once it is filled in, a change of either one
        // checks it again.
        if (second) this.getConfirmInput()!.validate();
      },
    );
  }

  get #isSame() {
    return areEqual(this.getInput()!.getValue(), this.getConfirmInput()!.getValue());
  }

  override validate(): Validation {
    const { required, errors } = super.validate();
    // A missing value or another error goes before the mismatch, which is told only when nothing
    // else is wrong.
    const others = errors.filter((each) => each !== mismatch);
    if (this.#isSame || required.length || others.length) return validation(required, others);
    const input = this.getInput()!;
    return validation([], [`${input.getErrorName() || input.getName()} - The values do not match`]);
  }
}
