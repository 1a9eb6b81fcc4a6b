import type { SqlValue } from '../../device/database';
import { parseDate, writeDate } from '../../foundation/date-pattern';
import { isEmpty, isValidDate } from '../../foundation/values';
import type { Filter, Sorter } from '../store';
import { getSQLiteType, type Column } from './column';

export interface Clause {
  readonly sql: string;
  readonly args: readonly SqlValue[];
}

/** A filter's operators in SQL; nothing else gets into a statement. */
const operators: Readonly<Record<string, string>> = {
  '=': '=',
  '==': '=',
  '===': '=',
  '*=': '=',
  '/=': '=',
  '!=': '!=',
  '!==': '!=',
  '<': '<',
  '<=': '<=',
  '>': '>',
  '>=': '>=',
  LIKE: 'LIKE',
  IN: 'IN',
  NOTIN: 'NOT IN',
  'NOT IN': 'NOT IN',
};

function operatorOf({ operator, property }: Filter) {
  if (!operator) return '=';
  const found = operators[operator.toUpperCase()];
  if (!found) throw new Error(`Unknown operator "${operator}" on field ${property}`);
  return found;
}

/** Dates as milliseconds, objects and lists as JSON text. */
export function bindable(value: unknown): SqlValue {
  if (value == null) return null;
  if (value instanceof Date) return isValidDate(value) ? value.getTime() : null;
  return typeof value === 'object' ? JSON.stringify(value) : (value as SqlValue);
}

const DAY = 'Y-m-d';

/** A day is kept as it is called: the moment at which it begins is another one in another zone. */
export const dayText = (value: unknown) =>
  value instanceof Date && isValidDate(value) ? writeDate(value, DAY) : value;
export const dayFrom = (value: unknown) => (typeof value === 'string' ? parseDate(value, DAY) : value);

/** What is compared and sorted by; earlier versions kept that moment. */
const operand = ({ name, isDay }: Column) =>
  isDay
    ? `CASE typeof("${name}") WHEN 'text' THEN "${name}" ELSE date("${name}" / 1000, 'unixepoch', 'localtime') END`
    : `"${name}"`;

const isText = (column: Column) => getSQLiteType(column.type) === 'TEXT';

/** On a column of yes and no, texts mean what the server means by them. */
function meant({ type, isDay }: Column, value: unknown) {
  if (isDay) return dayText(value);
  return getSQLiteType(type) === 'BOOLEAN' && typeof value === 'string' && value.trim()
    ? value === 'Y'
    : value;
}

function condition(column: Column, operator: string, value: unknown): Clause {
  const name = operand(column);
  if (!Array.isArray(value)) return { sql: `${name} ${operator} ?`, args: [bindable(meant(column, value))] };
  const marks = value.map(() => '?').join(',');
  const listOperator = ['!=', 'NOT IN'].includes(operator) ? 'NOT IN' : 'IN';
  return {
    sql: `${name} ${listOperator} (${marks})`,
    args: value.map((each) => bindable(meant(column, each))),
  };
}

/** Texts are compared as people search: anywhere in the text, capitals or not, unless the filter says otherwise. */
function filterCondition(column: Column, filter: Filter): Clause {
  const operator = operatorOf(filter);
  const { value } = filter;
  if (!isText(column) || Array.isArray(value) || !['=', 'LIKE'].includes(operator))
    return condition(column, operator, value);
  const text = filter.exactMatch ? value : `%${String(value as string)}%`;
  return condition(column, filter.caseSensitive ? operator : 'LIKE', text);
}

/** Conditions for parameters, which must all be columns, and for filters, where those on other fields don't count. */
export function whereClause(
  table: string,
  columns: readonly Column[],
  params: Readonly<Record<string, unknown>> = {},
  filters: readonly Filter[] = [],
): Clause {
  const columnOf = (name: string) => columns.find((column) => column.name === name);
  const conditions: Clause[] = [];
  for (const [name, value] of Object.entries(params)) {
    if (isEmpty(value)) continue;
    const column = columnOf(name);
    if (!column) throw new Error(`Attempting to filter ${table} on field ${name} that doesn't exist`);
    conditions.push(condition(column, '=', value));
  }
  for (const filter of filters) {
    const column = columnOf(filter.property);
    if (column && !filter.disabled && !isEmpty(filter.value))
      conditions.push(filterCondition(column, filter));
  }
  return {
    sql: conditions.length ? `WHERE ${conditions.map(({ sql }) => sql).join(' AND ')}` : '',
    args: conditions.flatMap(({ args }) => args),
  };
}

export function orderClause(columns: readonly Column[], sorters: readonly Sorter[] = []) {
  const terms = sorters.flatMap(({ property, direction }) => {
    const column = columns.find(({ name }) => name === property);
    return column && isDirection(direction) ? [`${operand(column)} ${direction}`] : [];
  });
  return terms.length ? ` ORDER BY ${terms.join(', ')}` : '';
}

const isDirection = (direction?: string) => direction === 'ASC' || direction === 'DESC';
