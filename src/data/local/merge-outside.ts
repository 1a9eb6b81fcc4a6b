import type { DataRecord } from '../record';
import { areEqual } from '../../foundation/values';

/** Values that came from outside and wait to be saved: newer ones may replace them, unlike what a person entered. */
const taken = new WeakMap<DataRecord, Map<string, unknown>>();

/** The names of what came from outside and waits to be saved, as it came. */
const onlyTaken = (record: DataRecord) => {
  const before = taken.get(record);
  return [...record.modified.keys()].filter(
    (name) => before?.has(name) && areEqual(record.get(name, true), before.get(name)),
  );
};

/** Something that a person has changed in it waits to be saved. */
export const isEdited = (record: DataRecord) => onlyTaken(record).length < record.modified.size;

/** Brings a record up to date with another of the same key. What a person has changed and not saved yet stays. */
export function mergeOutside(record: DataRecord, newer: DataRecord) {
  const data = newer.getData({ stripData: true });
  const replaceable = onlyTaken(record).filter((name) => name in data);
  const entered = new Set([...record.modified.keys()].filter((name) => !replaceable.includes(name)));
  record.set(Object.fromEntries(replaceable.map((name) => [name, data[name]])));
  // What has no field has no column either: it never waits to be saved.
  const fields = new Set(record.kind.fields.map(({ name }) => name));
  const others = Object.entries(data).filter(([name]) => !fields.has(name));
  record.setAny(Object.fromEntries(others), { dirty: false });
  record.mergeData(data);
  const waiting = [...record.modified.keys()].filter((name) => !entered.has(name));
  taken.set(record, new Map(waiting.map((name) => [name, record.get(name, true)])));
}

/** Sources may name a record several times, which a table takes only once. */
export function eachOnce<R extends DataRecord>(records: readonly R[]): R[] {
  const byId = new Map<unknown, R>();
  for (const record of records) {
    const known = byId.get(record.id);
    if (!known) byId.set(record.id, record);
    else if (known !== record) mergeOutside(known, record);
  }
  return [...byId.values()];
}
