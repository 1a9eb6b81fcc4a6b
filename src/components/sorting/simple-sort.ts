/*
 * Joins a select for the field and a toggle for the direction into one input with a single
 * `SortValue`. Both children are bound to their part of that value, so a change in either passes
 * through `setValue` here and comes back to both. A value without a property means no order,
 * whatever its direction.
 */
import { areEqual } from '../../foundation/values';
import { bindings, Bound, define, element, validation } from '../../foundation/component';
import { FieldRow } from '../fields/form';
import { Input } from '../fields/input';
import type { Option } from '../fields/radio';
import { Select } from '../fields/select';
import { DirectionToggle, type Direction } from './direction-toggle';
import './sorting.css';

export interface SortValue {
  /** The record's field; empty for no order. */
  readonly property: string | null;
  readonly direction: Direction;
}

/**
 * Binds both ways: writing replaces one part in a copy, so that choosing a field keeps the
 * direction and turning the direction keeps the field.
 */
const part = <Name extends keyof SortValue>(name: Name) =>
  new Bound<any, SimpleSort>(
    (me) => me.getValue()[name],
    (value, me) => me.setValue({ ...me.getValue(), [name]: value }),
  );

/** Sorts by one of a few fields, one way or the other. */
export class SimpleSort extends define(Input, {
  type: 'tq_simple_sort',
  settings: {
    value: { property: '', direction: 'ASC' } as SortValue,
    defaultValue: null as SortValue | null,
    /** The fields, each under the name that people read. */
    optionItems: [] as readonly Option<string>[],
    /** The option that stands first and sorts by nothing; null leaves it out. */
    defaultOption: { text: 'None', value: '' } as Option<string> | null,
    showLabel: true,
  },
  eConfig: {
    row: element(FieldRow),
    fieldInput: element(Select),
    dirToggle: element(DirectionToggle),
  },
  eLayout: [{ name: 'row', children: ['fieldInput', 'dirToggle'] }],
}) {
  static bindings = bindings<SimpleSort>({
    fieldInput: {
      options: (me) => me.options,
      label: (me) => (me.getShowLabel() ? 'Field' : ''),
      value: part('property'),
      readOnly: (me) => me.getReadOnly(),
      disabled: (me) => me.getDisabled(),
    },
    dirToggle: { value: part('direction'), disabled: (me) => me.getReadOnly() || me.getDisabled() },
  });

  get options(): readonly Option<string>[] {
    const [first, items] = [this.getDefaultOption(), this.getOptionItems()];
    // Compares by identity: a default option that is itself one of the items isn't listed twice,
    // but an equal copy would be.
    return first && !items.includes(first) ? [first, ...items] : items;
  }

  applyValue(value: SortValue | null, old?: SortValue): SortValue {
    // Fills in what is missing, so null becomes no field and 'ASC'. An equal value gives back the
    // old object, which keeps its identity.
    const whole = { property: '', direction: 'ASC' as Direction, ...value };
    return old && areEqual(whole, old) ? old : whole;
  }

  override takeDefault() {
    const value = this.getDefaultValue();
    // A field already chosen or a bound value wins over the default.
    if (value && !this.getValue().property && !this.isBound('value')) this.setValue(value);
  }

  /** Nothing is chosen any more when the chosen field has gone. */
  updateOptionItems(items: readonly Option<string>[], old: readonly Option<string>[] = []) {
    const { property } = this.getValue();
    const hasField = (options: readonly Option<string>[]) => options.some(({ value }) => value === property);
    // The old options must have had the field: one set before its options arrive, with `old`
    // empty, is kept.
    if (hasField(old) && !hasField(items)) this.setValue({ ...this.getValue(), property: '' });
  }

  override validate() {
    const isMissing = this.getRequired() && !this.getValue().property;
    this.showErrors(isMissing ? [this.missingText] : []);
    return isMissing ? this.missing() : validation();
  }
}
