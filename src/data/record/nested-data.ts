import type { DataRecord } from './data-record';

export interface DataOptions {
  /** Nested stores and records as plain data, at any depth. */
  readonly stripData?: boolean;
  /** Values in the form in which they are sent. */
  readonly serialize?: boolean;
  readonly persist?: boolean;
  /** Changed fields only. */
  readonly changes?: boolean;
  /** Keys are the names that the server uses. */
  readonly mappingNames?: boolean;
  /** Without members of a reply that no field is named after. */
  readonly declaredOnly?: boolean;
}

/** How stores and records give themselves as plain data. */
export const plainData = Symbol('plain data');

interface Nested {
  [plainData](options: DataOptions): unknown;
}

/** A store in a record. */
export interface NestedList extends Nested {
  readonly allRows: readonly DataRecord[];
  readonly hasChanges: boolean;
  beginSave(): () => void;
}

export const isNested = (value: unknown): value is Nested =>
  typeof value === 'object' && value !== null && plainData in value;

export const isNestedList = (value: unknown): value is NestedList => isNested(value) && 'allRows' in value;

export function toPlain(value: unknown, options: DataOptions = { stripData: true }): unknown {
  if (isNested(value)) return value[plainData](options);
  return Array.isArray(value)
    ? value.map((each) => (isNested(each) ? each[plainData](options) : each))
    : value;
}
