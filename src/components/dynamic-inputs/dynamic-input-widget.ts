/*
 * Edits a list by keeping one row for each value, with an input made from `inputCfg`. What is
 * typed flows up: the values of the rows, without blank ones, become the value of the widget. What
 * is set from outside flows down: the rows are built anew, but only where they don't hold the same
 * already, so that the two directions don't chase each other.
 */
import { isEmpty, areEqual, isPlainObject } from '../../foundation/values';
import {
  bindings,
  bound,
  Container,
  define,
  element,
  type ElementConfig,
  gathered,
  type Validation,
} from '../../foundation/component';
import { peek } from '../../foundation/reactive';
import { AddButton, RemoveButton } from '../entries';
import { Input } from '../fields';
import './dynamic-input-widget.css';

/** One input of the list, with the button that takes it away. */
class InputRow extends define(Container, {
  type: 'dynamic_input_row',
  settings: { readOnly: false },
  eConfig: { btnRemove: element(RemoveButton) },
}) {
  static bindings = bindings<InputRow>({ btnRemove: { when: (me) => !me.getReadOnly() } });

  /**
   * Set by `addInput` just after the row is made; whoever reads the list in between would find it
   * undefined.
   */
  input!: Input;

  updateBtnRemove(button: RemoveButton | null) {
    button?.setHandler(() => this.end());
  }
}

/**
 * An object counts as blank once all its values do, however deeply nested, and so does one without
 * any.
 */
const isBlank = (value: unknown): boolean =>
  isEmpty(value) || (isPlainObject(value) && Object.values(value).every(isBlank));

/** A list of values, each in an input of its own; people add and remove them. */
export class DynamicInputWidget extends define(Input, {
  type: 'dynamic_input_widget',
  settings: {
    value: [] as readonly unknown[],
    /** The input in which each value is filled in. */
    inputCfg: null as ElementConfig<any> | null,
    /** An empty list shows one input all the same. */
    inputWhenEmpty: false,
  },
  eConfig: {
    rows: element(Container),
    btnAdd: element(AddButton),
  },
}) {
  static bindings = bindings<DynamicInputWidget>({
    btnAdd: { when: (me) => !me.getReadOnly() && !me.getDisabled() },
  });

  get #rows(): readonly InputRow[] {
    return this.getRows()!.innerItems as InputRow[];
  }

  get inputs(): readonly Input[] {
    return this.#rows.map(({ input }) => input);
  }

  protected override ready() {
    super.ready();
    // The rows must stand before they are followed, since without them `#filledIn` is an empty
    // list.
    this.#build(this.getValue());
    this.follow(
      () => this.#filledIn,
      (values) => this.setValue(values),
    );
    this.follow(
      () => this.getInputWhenEmpty() && !this.#rows.length,
      (isWanted) => isWanted && this.addInput(),
    );
  }

  updateBtnAdd(button: AddButton | null) {
    button?.setHandler(() => this.addInput()?.focus());
  }

  /** The values without those that nobody has filled in. */
  get #filledIn(): readonly unknown[] {
    return this.inputs.map((input) => input.getValue()).filter((value) => !isBlank(value));
  }

  /**
   * A single value becomes a list of one. An equal list gives back the old array, so that the
   * array only changes with its content.
   */
  applyValue(given: unknown, old?: readonly unknown[]): readonly unknown[] {
    const values = isEmpty(given) ? [] : [given].flat();
    return old && areEqual(values, old) ? old : values;
  }

  /**
   * Typing comes back here as what the rows hold, so they stay, and the focus in them. A blank row
   * isn't in the comparison and survives as well.
   */
  override updateValue(values: readonly unknown[], old?: readonly unknown[]) {
    super.updateValue(values, old);
    if (
      this.isConfigured &&
      !areEqual(
        values,
        peek(() => this.#filledIn),
      )
    )
      this.#build(values);
  }

  #build(values: readonly unknown[]) {
    for (const row of peek(() => this.#rows)) row.end();
    for (const value of values) this.addInput(value);
  }

  /** Adds an input, by itself an empty one. */
  addInput(value?: unknown) {
    // Null where no input can be made: without a config, or with a kind that is only a string.
    // Callers have to reckon with it.
    const config = this.getInputCfg();
    if (!config || typeof config.kind === 'string') return null;
    const readOnly = bound(() => this.getReadOnly());
    const row = this.getRows()!.add(InputRow, { readOnly });
    const input = row.add(config.kind, config.given) as Input & { focus(): void };
    row.insert(input, -2000);
    row.input = input;
    if (value !== undefined) input.setValue(value);
    // The bound `readOnly` only takes the Remove button from the row; the input itself is locked
    // here.
    row.follow(
      () => this.getReadOnly(),
      (isLocked) => input.lockWith(isLocked),
    );
    return input;
  }

  override validate(): Validation {
    return gathered([super.validate(), ...this.inputs.map((input) => input.validate())]);
  }
}
