import type { DataRecord } from '../record/data-record';
import { searchable } from '../../foundation/searchable';
import { isEmpty, areEqual } from '../../foundation/values';

export interface Filter {
  /** A filter replaces one of the same id; the property unless given. */
  readonly id?: string;
  readonly property: string;
  readonly value?: unknown;
  /** Texts match from their start, capitals and accents or not, unless an operator or one of the next three says otherwise. */
  readonly operator?: string | null;
  readonly anyMatch?: boolean;
  readonly exactMatch?: boolean;
  readonly caseSensitive?: boolean;
  readonly disabled?: boolean;
  /** Decides itself, here only: never sent. */
  readonly filterFn?: (record: any) => boolean;
}

export interface Sorter {
  readonly id?: string;
  readonly property: string;
  readonly direction?: 'ASC' | 'DESC';
  /** Compares two records itself. */
  readonly sorterFn?: (a: any, b: any) => number;
}

/** A filter without a value filters nothing. */
export const isOn = (filter: Filter) => !filter.disabled && (!!filter.filterFn || !isEmpty(filter.value));

const comparable = (value: unknown) => (value instanceof Date ? value.getTime() : value);

function compare(a: unknown, b: unknown): number {
  const [first, second] = [comparable(a), comparable(b)];
  if (first === second) return 0;
  if (first == null) return -1;
  if (second == null) return 1;
  if (typeof first === 'string' && typeof second === 'string') return first < second ? -1 : 1;
  return Number(first) - Number(second);
}

/** Texts sort whatever their capitals and accents. */
const sortKey = (value: unknown) => (typeof value === 'string' ? searchable(value) : comparable(value));

type Test = (value: unknown) => boolean;

/** A text lies between others where it would be sorted. */
const placed =
  (fits: (order: number) => boolean) =>
  ({ value, caseSensitive }: Filter): Test => {
    const key = caseSensitive ? comparable : sortKey;
    const limit = key(value);
    return (each) => each != null && fits(compare(key(each), limit));
  };

const folded = (value: unknown, caseSensitive?: boolean) => {
  const text = String((value as string | null) ?? '');
  return caseSensitive ? text : searchable(text);
};

/** Compares texts, whatever their capitals and accents. */
const written =
  (fits: (text: string, wanted: string) => boolean) =>
  ({ value, caseSensitive }: Filter): Test => {
    const wanted = folded(value, caseSensitive);
    return (each) => fits(folded(each, caseSensitive), wanted);
  };
const holds = written((text, wanted) => text.includes(wanted));
const begins = written((text, wanted) => text.startsWith(wanted));
const equals = written((text, wanted) => text === wanted);

const isValue =
  ({ value }: Filter): Test =>
  (each) =>
    compare(each, value) === 0 || areEqual(each, value);
const isAmong =
  ({ value }: Filter): Test =>
  (each) =>
    [value].flat().includes(each);
/** The record's value is a list that has the wanted one. */
const has =
  ({ value }: Filter): Test =>
  (each) =>
    [each].flat().includes(value);
const not =
  (make: (filter: Filter) => Test) =>
  (filter: Filter): Test => {
    const test = make(filter);
    return (each) => !test(each);
  };

const operators: Readonly<Record<string, (filter: Filter) => Test>> = {
  '=': isValue,
  '!=': not(isValue),
  '<': placed((order) => order < 0),
  '<=': placed((order) => order <= 0),
  '>': placed((order) => order > 0),
  '>=': placed((order) => order >= 0),
  in: isAmong,
  notin: not(isAmong),
  like: holds,
  has,
};

const otherNames: Readonly<Record<string, string>> = {
  '==': '=',
  '===': '=',
  '!==': '!=',
  'not in': 'notin',
};

function testOf(filter: Filter): Test {
  const { value, operator, anyMatch, exactMatch } = filter;
  if (operator) {
    const name = operator.toLowerCase();
    const made = operators[otherNames[name] ?? name];
    if (!made) throw new Error(`Unknown filter operator "${operator}"`);
    return made(filter);
  }
  if (Array.isArray(value)) return isAmong(filter);
  if (typeof value !== 'string') return isValue(filter);
  if (exactMatch) return equals(filter);
  return (anyMatch ? holds : begins)(filter);
}

/** One test for all filters that are on; null when none is. */
export function filterTest(filters: readonly Filter[]): ((record: DataRecord) => boolean) | null {
  const tests = filters.filter(isOn).map((filter) => {
    if (filter.filterFn) return filter.filterFn;
    const test = testOf(filter);
    return (record: DataRecord) => test(record.get(filter.property));
  });
  return tests.length ? (record) => tests.every((test) => test(record)) : null;
}

/** Sorts a copy; records that compare equal keep their order. */
export function sorted<R extends DataRecord>(records: readonly R[], sorters: readonly Sorter[]): R[] {
  const places = records.map((_record, index) => index);
  const rules = sorters.map(({ property, direction, sorterFn }) => {
    const sign = direction === 'DESC' ? -1 : 1;
    if (sorterFn) return (a: number, b: number) => sign * sorterFn(records[a], records[b]);
    const keys = records.map((record) => sortKey(record.get(property)));
    return (a: number, b: number) => sign * compare(keys[a], keys[b]);
  });
  const order = (a: number, b: number) => {
    for (const rule of rules) {
      const way = rule(a, b);
      if (way) return way;
    }
    return a - b;
  };
  return places.sort(order).map((place) => records[place]!);
}
