import { Container, define } from '../../foundation/component';

/** Which required inputs are empty, by name, and what else is wrong, as sentences. */
export interface Validation {
  readonly valid: boolean;
  readonly required: readonly string[];
  readonly errors: readonly string[];
}

export const validation = (required: readonly string[], errors: readonly string[] = []): Validation => ({
  valid: !required.length && !errors.length,
  required,
  errors,
});

export const isEmpty = (value: unknown) =>
  value === null || value === undefined || value === '' || (Array.isArray(value) && !value.length);

const InputSettings = define(Container, {
  type: 'tq_input',
  settings: {
    value: null as unknown,
    defaultValue: null as unknown,
    label: '',
    /** Its name where a message lists what is missing or wrong. */
    errorName: '',
    required: false,
    readOnly: false,
    disabled: false,
  },
});

/**
 * Whatever a person fills in, from a text to a whole address: one value, a default to go back to, one result
 * of validation, and "value_changed" for every change.
 */
export class Input<Value = any> extends InputSettings {
  declare readonly $settings: Omit<
    InstanceType<typeof InputSettings>['$settings'],
    'value' | 'defaultValue'
  > & {
    value: Value;
    defaultValue: Value;
  };
  declare getValue: () => Value;
  declare setValue: (value: Value) => void;
  declare getDefaultValue: () => Value;
  declare setDefaultValue: (value: Value) => void;

  protected override ready() {
    super.ready();
    if (isEmpty(this.getValue()) && !isEmpty(this.getDefaultValue())) this.setValue(this.getDefaultValue());
  }

  updateValue(value: Value, old?: Value) {
    this.showErrors([]);
    this.fire('value_changed', this, value, old);
  }
  updateRequired(required: boolean) {
    this.el.classList.toggle('required', required);
  }

  resetToDefault() {
    this.setValue(this.getDefaultValue());
    this.fire('reset_to_default', this, this.getValue());
  }

  get shownName(): string {
    return this.getErrorName() || this.getName();
  }

  /** What is wrong with a value that isn't empty. */
  protected check(_value: Value): readonly string[] {
    return [];
  }

  /** Also shows at the input what it found. */
  validate(): Validation {
    const value = this.getValue();
    const isMissing = this.getRequired() && isEmpty(value);
    const errors = isEmpty(value) ? [] : this.check(value);
    this.showErrors(isMissing ? ['This field is required'] : errors);
    return isMissing && !this.getErrorName()
      ? validation([], ['This field is required'])
      : validation(isMissing ? [this.shownName] : [], errors);
  }

  get isValid(): boolean {
    return this.validate().valid;
  }

  protected showErrors(_errors: readonly string[]) {}
}
