import type { DataRecord, RecordClass } from '../../data/record';
import {
  bindings,
  Container,
  define,
  element,
  field,
  type Given,
  type Kind,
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

/**
 * Edits a record, which is its value: each input writes into the field that it names. A form within another
 * edits the same record. Its inputs are a table:
 *
 *     const address = inputsOf<Address>();
 *
 *     eConfig: {
 *       txtCity: address(Text, 'CITY', { placeholder: 'City', required: true }),
 *       txtZip: address(Text, 'POSTAL_CODE', { placeholder: 'Zip', inputFilter: /\d/, maxLength: 5 }),
 *     },
 */
export class Form extends define(InputGroup, {
  type: 'record_form',
  settings: {
    value: null as DataRecord | null,
    /** What it makes of anything but a record of this class, also of nothing. */
    model: null as RecordClass<any> | null,
  },
}) {
  static css = 'form';
  static bindings = bindings<Form>({ value: (me) => formAround(me)?.getValue() });

  applyValue(value: DataRecord | object | null): DataRecord | null {
    const Model = this.getModel();
    return !Model || value instanceof Model ? (value as DataRecord | null) : new Model(value ?? {});
  }

  override takeDefault() {
    if (!this.getValue() && this.getModel()) this.setValue(null);
  }
}

/** Where an input stands doesn't change. */
const formAround = (input: Input) => peek(() => input.up(Form));

type Fitting<Values, Value> = {
  [Name in keyof Values]: NonNullable<Values[Name]> extends NonNullable<Value> ? Name : never;
}[keyof Values] &
  string;

/** Rows of a form's table: a kind of input, the field of the record that it edits, and what it says. */
export const inputsOf =
  <Edited extends DataRecord>() =>
  <Made extends Input>(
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
