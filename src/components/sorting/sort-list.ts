/*
 * Lets people choose a field and a direction in two radio groups that together make up one value.
 * Both settings, selectedField and sortDirection, are mere views of that value: a tap goes from a
 * radio to its setting, and from there to setValue with the other half kept. applyValue then
 * completes what was given.
 */
import { areEqual } from '../../foundation/values';
import { bindings, Bound, define, element } from '../../foundation/component';
import { Input } from '../fields/input';
import { Radio, type Option } from '../fields/radio';
import { SortDirection } from '../fields/radio-kinds';
import type { Direction } from './direction-toggle';
import type { SortValue } from './simple-sort';

/** All fields by which a list can be sorted, and the direction. */
export class SortList extends define(Input, {
  type: 'tq_sort_list',
  settings: {
    value: { property: null, direction: 'ASC' } as SortValue,
    /** Each by its name alone, or under the name that people read. */
    fields: [] as readonly (string | Option<string>)[],
    selectedField: null as string | null,
    sortDirection: 'ASC' as Direction,
  },
  eConfig: {
    sortList: element(Radio, { title: 'Sort By' }),
    rdoSortDirection: element(SortDirection, { title: 'Sort Order' }),
  },
}) {
  static css = 'form';
  static bindings = bindings<SortList>({
    selectedField: new Bound<string | null, SortList>(
      (me) => me.getValue().property,
      (property, me) => me.setValue({ ...me.getValue(), property }),
    ),
    sortDirection: new Bound<Direction, SortList>(
      (me) => me.getValue().direction,
      (direction, me) => me.setValue({ ...me.getValue(), direction }),
    ),
    sortList: {
      options: (me) =>
        me.getFields().map((each) => (typeof each === 'string' ? { text: each, value: each } : each)),
      value: new Bound<any, SortList>(
        (me) => me.getSelectedField(),
        (field, me) => me.setSelectedField(field),
      ),
    },
    rdoSortDirection: {
      value: new Bound<any, SortList>(
        (me) => me.getSortDirection(),
        (direction, me) => me.setSortDirection(direction),
      ),
    },
  });

  applySortDirection(direction: Direction): Direction {
    // Whatever isn't exactly "DESC" becomes "ASC", so "down" sorts ascending.
    return direction === 'DESC' ? 'DESC' : 'ASC';
  }

  /** A text names the field; what isn't told stays, and null begins anew. */
  applyValue(given: Partial<SortValue> | string | null, old?: SortValue): SortValue {
    const value = typeof given === 'string' ? { property: given } : given;
    // Null also discards the old direction, not just the field.
    const before = value && old ? old : { property: null, direction: 'ASC' as Direction };
    // What was given wins over what was there: "A" upon { property: "B", direction: "DESC" } makes
    // { property: "A", direction: "DESC" }.
    const whole = { ...before, ...value };
    // Equal content gives back the old object itself, so that a comparison by identity sees no
    // change.
    return old && areEqual(whole, old) ? old : whole;
  }
}
