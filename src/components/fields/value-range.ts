/*
 * Puts two code fields in one row, as a field set whose value is a record with the keys `from` and
 * `to`.
 */
import { define, element } from '../../foundation/component';
import { FieldSet } from './field-set';
import { FieldRow } from './form';
import { Code } from './text-kinds';

/** From one text to another; null empties both. */
export class ValueRange extends define(FieldSet, {
  type: 'tq_value_range',
  eConfig: {
    row: element(FieldRow),
    txtFrom: element(Code, { name: 'from', placeholder: 'From' }),
    txtTo: element(Code, { name: 'to', placeholder: 'To' }),
  },
  eLayout: [{ name: 'row', children: ['txtFrom', 'txtTo'] }],
}) {
  override applyValue(value: Readonly<Record<string, unknown>> | null, old?: typeof value) {
    // For null both keys are spelled out; they must stay the same as the `name` of each field
    // above.
    return super.applyValue(value ?? { from: null, to: null }, old);
  }
}
