import type { DataRecord, Problem, RecordClass } from '../../data/record';
import {
  bindings,
  Container,
  define,
  element,
  field,
  type Given,
  type Kind,
  validation,
  type Validation,
} from '../../foundation/component';
import { peek } from '../../foundation/reactive';
import './form.css';
import type { Field } from './field';
import type { Input } from './input';
import { InputGroup } from './input-group';

/** Fields side by side; `flex` gives one a larger share. */
export class FieldRow extends define(Container, { type: 'field_row' }) {
  static css = 'pair';
}

const FormBase = define(InputGroup, {
  type: 'record_form',
  settings: {
    value: null as unknown,
    /** What it makes of anything but a record of this class, also of nothing. */
    model: null as RecordClass<any> | null,
  },
});

/**
 * Edits a record, which is its value: each input writes into the field that it names. What the record says is
 * wrong stands at the inputs, too. `inputsOf` names the record once, for the form and for the table of its inputs:
 *
 *     const address = inputsOf(Address);
 *
 *     class AddressForm extends define(address.Form, {
 *       type: 'address_form',
 *       eConfig: {
 *         txtCity: address(Text, 'CITY', { placeholder: 'City', required: true }),
 *         txtZip: address(Text, 'POSTAL_CODE', { placeholder: 'Zip', inputFilter: /\d/, maxLength: 5 }),
 *       },
 *     }) {}
 *
 * A form within another edits the same record.
 */
export class Form<Edited extends DataRecord = any> extends FormBase {
  declare readonly $settings: InstanceType<typeof FormBase>['$settings'] & { readonly value: Edited | null };
  declare getValue: () => Edited;

  static css = 'form';
  static bindings = bindings<Form>({ value: (me) => formAround(me)?.getValue() });

  applyValue(value: Edited | object | null): Edited | null {
    const Model = this.getModel();
    if (!Model || value instanceof Model) return value as Edited | null;
    const around = formAround(this);
    return around && value === around.getValue() ? (value as Edited | null) : new Model(value ?? {});
  }

  override takeDefault() {
    if (!this.getValue() && this.getModel()) this.setValue(null);
  }

  protected override answers(): Validation[] {
    const problems: readonly Problem[] = this.getValue()?.validate() ?? [];
    return this.inputs.map((input) => {
      const own = input.validate();
      const name = input.getName();
      const errors = problems.filter(({ field, shownAt = field }) => shownAt === name);
      // Whatever is missing has been named, and the record's words are about this very field.
      if (!errors.length || own.required.length) return own;
      const messages = errors.map(({ message }) => message);
      input.showErrors(messages.slice(0, 1));
      return validation([], messages);
    });
  }
}

/** Where an input stands doesn't change. */
const formAround = (input: Input): Form | null => peek(() => input.up(Form));

type Fitting<Values, Value> = {
  [Name in keyof Values]: NonNullable<Values[Name]> extends NonNullable<Value> ? Name : never;
}[keyof Values] &
  string;

/** Makes the rows of a form's table: a kind of input, the field of the record that it edits, and what it says. */
export function inputsOf<Edited extends DataRecord>(model: RecordClass<Edited>) {
  const row = <Made extends Input>(
    kind: Kind<Made>,
    name: Fitting<Edited['$values'], Made['$settings']['value']>,
    given: Given<Made['$settings']> = {},
  ) => {
    const { placeholder, label } = given as Given<Field['$settings']>;
    return element<Made>(kind, {
      name,
      value: field((input: Input) => formAround(input)?.getValue(), name as never),
      errorName: label || placeholder,
      ...given,
    } as Given<Made['$settings']>);
  };
  // A value from the start, so that bindings find a record.
  const settings = { model, value: {} as Edited };
  return Object.assign(row, { Form: define(Form<Edited>, { type: 'record_form', settings }) });
}
