/*
 * Turns a record of the user's choices into the filters and sorters that a store applies or sends.
 * Each field marked for it contributes by its configuration: a plain filter field gives one
 * filter, a range gives a lower and an upper one, and a sort field gives one sorter or none. Empty
 * choices stay in the list as disabled filters.
 */
import type { DataRecord } from '../record/data-record';
import type { Field } from '../record/field';
import { writeDate } from '../../foundation/date-pattern';
import { isEmpty } from '../../foundation/values';
import type { Filter, Sorter } from './filter';

const bounds = (range: any, names: readonly string[]) =>
  names.map((name) => range?.[name]).filter((value) => !isEmpty(value));

function filtersOfField(field: Field, value: unknown, asSent: boolean): Filter[] {
  const { isRange, lowProperty, highProperty, highest, datePattern, ...config } = field.filterConfig ?? {};
  const { property = field.name, ...more } = config;
  // The configuration is spread last, so it can replace the id, the value or even the disabled
  // state worked out here.
  if (!isRange) return [{ id: property, property, value, disabled: isEmpty(value), ...more }];
  if (!lowProperty || !highProperty) return [];
  const written = (each: unknown) =>
    asSent && datePattern && each instanceof Date ? writeDate(each, datePattern) : each;
  // Whatever begins at 0 has no lower end; "up to 0" is a limit.
  const low = written(bounds(value, ['from', 'start', 'low']).find(Boolean) ?? null);
  const end = bounds(value, ['to', 'end', 'high'])[0] ?? null;
  // An end at the top of the scale is no limit: with highest 500, a range from 100 to 500 keeps
  // only ">= 100" switched on.
  const high = end === highest ? null : written(end);
  return [
    { id: lowProperty, property: lowProperty, operator: '>=', value: low, disabled: isEmpty(low) },
    { id: highProperty, property: highProperty, operator: '<=', value: high, disabled: isEmpty(high) },
  ];
}

/** The filters that a filter record stands for; `asSent` takes the values in the form in which they are sent. */
export const filtersFrom = (model: DataRecord | null, asSent: boolean): Filter[] =>
  (model?.kind.fields ?? [])
    .filter((field) => field.isFilter)
    .flatMap((field) => {
      const isRange = field.filterConfig?.isRange;
      // A range needs its raw value, since formatted text has no ends to read; its dates are
      // written later, one by one.
      const value = asSent && !isRange ? model!.getFormatted(field.name) : model!.get(field.name);
      return filtersOfField(field, value, asSent);
    });

/** The sorters that a sort record stands for. */
export const sortersFrom = (model: DataRecord | null): Sorter[] =>
  (model?.kind.fields ?? [])
    .filter((field) => field.isSort)
    .flatMap((field) => {
      const value = model!.get(field.name) as unknown;
      const { property, direction } =
        typeof value === 'string' ? { property: value } : ((value ?? {}) as Partial<Sorter>);
      // A bare text such as 'name' is taken as the property and gets the field's own direction.
      return property ? [{ property, direction: direction ?? field.direction }] : [];
    });
