import { areEqual } from '../../foundation/values';
import type { DataRecord } from './data-record';

/** What is sent of a record. */
export const changesOf = (record: DataRecord): Readonly<Record<string, any>> =>
  record.getData({ changes: true, stripData: true });

/** Without an answer the server may have what was sent: whatever was set back meanwhile is a change, too. */
export function keepSetBack(record: DataRecord, sent: ReturnType<typeof changesOf>) {
  const names = Object.keys(sent).filter(
    (name) => !record.isModified(name) && !areEqual(record.get(name), sent[name]),
  );
  const now = names.map((name) => [name, record.get(name)]);
  record.setAny(Object.fromEntries(names.map((name) => [name, sent[name]])), { dirty: false });
  record.setAny(Object.fromEntries(now));
}
