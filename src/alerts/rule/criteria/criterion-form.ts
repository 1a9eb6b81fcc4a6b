/*
 * Edits one criterion: a field, an operator and a value, where the input for the value depends on
 * the other two. The form's value is the single source; each of the three inputs reads its part
 * from it and writes a whole new criterion back. Between them stands "asked", the criterion
 * without its value, which decides when the value's input has to be made anew.
 */
import { FieldRow, Input, Select, ValidCodes } from '../../../components/fields';
import { InputGroup } from '../../../components/fields/input-group';
import type { CodeRecord } from '../../../data/code-lists/code-record';
import type { Filter } from '../../../data/store';
import {
  bindings,
  bound,
  Bound,
  type Container,
  create,
  define,
  element,
} from '../../../foundation/component';
import { areEqual } from '../../../foundation/values';
import { comparing, ONE_OF, testing } from '../criterion';
import type { Criterion, Definition } from '../rule';
import { valueInput } from './value-list';

/** Empty until somebody has chosen what it tests. */
type Begun = Partial<Criterion>;

/** What is tested, how it compares and with which value. */
export class CriterionForm extends define(InputGroup, {
  type: 'alerts_form_condition',
  settings: {
    value: {} as Begun,
    /** What can be tested. */
    fields: [] as readonly Definition[],
    /** The criterion as far as its value's input depends on it. */
    asked: null as Criterion | null,
  },
  eConfig: {
    row: element(FieldRow),
    selField: element(Select, { placeholder: 'Select Field', errorName: 'Field', required: true }),
    selOperator: element(ValidCodes, {
      codeType: 'alerts_operators',
      placeholder: 'Select Operator',
      errorName: 'Operator',
      required: true,
    }),
    input: element(Input),
  },
  eLayout: [{ name: 'row', children: ['selField', 'selOperator', 'input'] }],
}) {
  static css = 'criterion';
  static bindings = bindings<CriterionForm>({
    // The first criterion in its container reads "When", those after it "And When".
    label: ({ parent }) => ((parent?.parent as Container)?.innerItems[0] === parent ? 'When' : 'And When'),
    // Leaves out the value and keeps of the operator only whether it is ONE_OF. Typing a value, or
    // going from one ordinary operator to another, therefore asks for the same input as before.
    asked: (me) => {
      const { VALUE: _, ...asked } = me.getValue();
      return asked.ID
        ? ({ ...asked, OPERATOR: asked.OPERATOR === ONE_OF ? ONE_OF : null } as Criterion)
        : null;
    },
    selField: {
      options: (me) => me.#fields.map(({ NAME = '', ID }) => ({ text: NAME, value: ID })),
      value: new Bound<unknown, CriterionForm>(
        (me) => me.getValue().ID ?? null,
        (id, me) => me.#test(id),
      ),
    },
    selOperator: {
      // Operators depend on the field, so there is nothing to choose before it.
      hidden: (me) => !me.getValue().ID,
      filters: (me) => me.#filters,
      value: new Bound<unknown, CriterionForm>(
        (me) => me.getValue().OPERATOR?.toString(),
        (id, me) => me.setValue(comparing(me.getValue() as Criterion, Number(id))),
      ),
    },
    input: (me) => me.#makeInput(me.getAsked()),
  });

  /**
   * The binding builds a new object each time. Handing back the old one when both are equal keeps
   * the value's input, and with it the focus and what was typed.
   */
  applyAsked(asked: Criterion | null, old?: Criterion | null) {
    return old && areEqual(asked, old) ? old : asked;
  }

  /** With its own field, also when that isn't offered any more. */
  get #fields(): readonly Definition[] {
    const offered = this.getFields();
    const own = this.getAsked();
    return own && !offered.some(({ ID }) => ID === own.ID) ? [...offered, own] : offered;
  }

  /** Without a list of its own a field takes every operator. */
  get #filters(): readonly Filter[] {
    // Codes are texts and VALID_OPS holds numbers, hence the conversion: with [3, 4] the codes "3"
    // and "4" remain.
    const valid = this.getAsked()?.VALID_OPS ?? [];
    const filterFn = ({ CODE }: CodeRecord) => valid.includes(Number(CODE));
    return valid.length ? [{ property: 'CODE', filterFn }] : [];
  }

  #test(id: unknown) {
    // An ID that isn't among the fields, such as null, leaves the criterion as it is.
    const field = this.#fields.find(({ ID }) => ID === id);
    if (field) this.setValue(testing(field));
  }

  /** A new one each time: settings of another field's input would stay. */
  #makeInput(asked: Criterion | null) {
    // Reads and writes the form's current value, not "asked", which lacks the value and the exact
    // operator. An operator chosen after the input was made is thus kept when somebody types.
    const value = bound(
      () => this.getValue().VALUE ?? null,
      (VALUE: Criterion['VALUE']) => this.setValue({ ...this.getValue(), VALUE }),
    );
    // There is no input before a field is chosen, nor for a criterion for which valueInput gives
    // none.
    const config = asked && valueInput(asked, value);
    return config && typeof config.kind !== 'string' ? create(config.kind, config.given, this) : null;
  }

  focus() {
    this.getSelField()!.focus();
  }
}
