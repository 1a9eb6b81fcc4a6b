import type { DataRecord, Field, RecordClass } from '../../data/record';
import { areEqual } from '../../foundation/values';
import type { Same, Values } from './change-log';

const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : value);

const blanks = new WeakMap<RecordClass<any>, DataRecord>();

/** Compares values as the fields of a kind read them, whether they come from the server, a record or the log. */
export const sameIn =
  (model: RecordClass<any>): Same =>
  (name, a, b) => {
    const field = model.table[name];
    if (!field) return areEqual(a, b);
    let blank = blanks.get(model);
    if (!blank) blanks.set(model, (blank = new model() as DataRecord));
    const read = (value: unknown) => trimmed(field.read(value, blank));
    return field.isEqual(read(a), read(b));
  };

/** A value as the log and conflicts keep it: days as people and the server write them. */
export const plainValue = (record: DataRecord, name: string, value: unknown = record.get(name)): unknown =>
  value instanceof Date ? record.kind.table[name]!.serialize(value) : value;

const isKept = ({ persist, internalOnly, compute }: Field) => persist !== false && !internalOnly && !compute;

/** The fields that come from the server or go there, without the record's own number. */
export const sharedFields = (model: RecordClass<any>): Field[] =>
  Object.values(model.table).filter((field) => isKept(field) && field.name !== model.idProperty);

export const valuesOf = (record: DataRecord, names: readonly string[]): Values =>
  Object.fromEntries(names.map((name) => [name, plainValue(record, name)]));

/** What a row of the server tells; what it lacks stays as it is, but for the rest of a place that it names. */
export function valuesIn(row: object, read: DataRecord): Record<string, unknown> {
  const { together } = read.kind;
  const isTold = ({ name, mapping }: Field) => name in row || (typeof mapping === 'string' && mapping in row);
  const fields = sharedFields(read.kind as RecordClass);
  const isPlaced = fields.some((each) => together.includes(each.name) && isTold(each));
  const given = fields.filter((each) => isTold(each) || (isPlaced && together.includes(each.name)));
  return Object.fromEntries(given.map(({ name }) => [name, read.get(name) as unknown]));
}
