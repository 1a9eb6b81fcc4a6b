import { define, type Component } from '../../foundation/component';
import { Choice } from './choice';
import { InputGroup } from './input-group';

const live = new Set<RadioButton>();
const scopes = new WeakMap<Component, number>();
let lastScope = 0;

const numberOf = (scope: Component | null) => {
  if (!scope) return 0;
  if (!scopes.has(scope)) scopes.set(scope, ++lastScope);
  return scopes.get(scope)!;
};

/**
 * One of several that exclude each other, wherever they stand in the same form or field set. Where nothing
 * else stands between them, `Radio` is all of them at once.
 */
export class RadioButton extends define(Choice, {
  type: 'tq_radio_button',
  settings: {
    /** Of the buttons in one group, one is chosen; the group is the button's name unless given. */
    radioGroup: '',
  },
}) {
  static controlType = 'radio';

  get #group(): string {
    return `${numberOf(this.up(InputGroup))} ${this.getRadioGroup() || this.getName()}`;
  }

  protected override ready() {
    super.ready();
    this.follow(
      () => this.#group,
      (group) => {
        this.control.name = group;
      },
    );
    live.add(this);
    this.keep(() => live.delete(this));
  }

  override updateValue(value: boolean, old?: boolean) {
    super.updateValue(value, old);
    if (!value) return;
    for (const each of live) if (each !== this && each.#group === this.#group) each.setValue(false);
  }
}
