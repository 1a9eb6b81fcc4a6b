import type { Call } from './operation.ts';

type Value = string | number | boolean | null | undefined;
type Test<T> = (row: T, value: string) => boolean;

/**
 * The part of a list that a call asks for, by its `page` or `start`, `limit`, `sort` and `filter`.
 * Form fields that filter are named with their tests: `{ STATUS: (row, value) => row.STATUS === value }`.
 */
export function page<T extends object>(
  call: Call,
  rows: readonly T[],
  tests: Record<string, Test<T>> = {},
): { rows: T[]; rows_count: number } {
  let found = rows.filter((row) => matches(call, row, tests));
  for (const { property, direction } of sorters(call).reverse()) {
    const sign = direction.toUpperCase() === 'DESC' ? -1 : 1;
    found = found.toSorted((a, b) => sign * compare(member(a, property), member(b, property)));
  }
  const limit = Number(call.params.limit) || found.length;
  const start = Number(call.params.start ?? ((Number(call.params.page) || 1) - 1) * limit) || 0;
  return { rows: found.slice(start, start + limit), rows_count: found.length };
}

interface Filter {
  property: string;
  value: Value | Value[];
  operator?: string;
}

function matches<T extends object>(call: Call, row: T, tests: Record<string, Test<T>>): boolean {
  const filters = call.json<Filter[]>('filter') ?? [];
  return (
    Object.entries(tests).every(([name, test]) => !call.params[name] || test(row, call.params[name])) &&
    filters.every((filter) => holds(member(row, filter.property), filter))
  );
}

const isMissing = (value: Value) => (value ?? '') === '';

const operators: Record<string, (found: Value, value: Value) => boolean> = {
  '=': (found, value) => compare(found, value) === 0,
  '!=': (found, value) => compare(found, value) !== 0,
  '<': (found, value) => !isMissing(found) && compare(found, value) < 0,
  '<=': (found, value) => !isMissing(found) && compare(found, value) <= 0,
  '>': (found, value) => !isMissing(found) && compare(found, value) > 0,
  '>=': (found, value) => !isMissing(found) && compare(found, value) >= 0,
  like: contains,
  starts: (found, value) => lower(found).startsWith(lower(value)),
};

/** As on the device: without an operator a text matches from its start, a list any of its members. */
function holds(found: Value, { value, operator }: Filter): boolean {
  if (Array.isArray(value)) {
    const isListed = value.some((each) => compare(found, each) === 0);
    return operator === 'notin' ? !isListed : isListed;
  }
  const test = operators[operator ?? (typeof value === 'string' ? 'starts' : '=')];
  if (!test) throw new Error(`There is no filter operator "${operator}"`);
  return test(found, value);
}

/** Whether a text holds another, whatever the case of the letters. */
export function contains(text: Value, part: Value): boolean {
  return lower(text).includes(lower(part));
}

function lower(text: Value): string {
  return String(text ?? '').toLowerCase();
}

function sorters(call: Call): { property: string; direction: string }[] {
  const { sort, dir = 'ASC' } = call.params;
  if (!sort) return [];
  const listed = call.json<{ property: string; direction?: string }[]>('sort');
  if (!Array.isArray(listed)) return [{ property: sort, direction: dir }];
  return listed.map(({ property, direction = 'ASC' }) => ({ property, direction }));
}

function member(row: object, name: string): Value {
  return Object.hasOwn(row, name) ? (row as Record<string, Value>)[name] : undefined;
}

/** Numbers by size, also such as are sent as text; missing values first. */
function compare(a: Value, b: Value): number {
  const [one, other] = [a ?? '', b ?? ''];
  if (one === '' || other === '') return Number(one !== '') - Number(other !== '');
  const difference = Number(one) - Number(other);
  return Number.isNaN(difference) ? String(one).localeCompare(String(other), 'en') : difference;
}
