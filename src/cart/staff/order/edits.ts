import { changesOf, type DataRecord } from '../../../data/record';
import type { Params } from '../../../data/store';
import { areEqual } from '../../../foundation/values';

/** What was changed here before it is sent. */
export interface Edits {
  /** The server has it. */
  readonly saved: () => unknown;
  readonly undo: (isUnheard?: boolean) => unknown;
}

export const noEdits: Edits = { saved() {}, undo() {} };

/** To be called when the records are sent: what is changed later stays changed, whether they are saved or not. */
export function editsOf(records: readonly DataRecord[]): Edits {
  const finish = records.map((record) => record.beginSave());
  const sent = records.map(changesOf);
  return {
    saved: () => finish.forEach((step) => step()),
    undo: (isUnheard) =>
      records.forEach((record, at) => {
        if (isUnheard) record.noteUnheard();
        takeBack(record, sent[at]!);
      }),
  };
}

function takeBack(record: DataRecord, sent: Params) {
  const now = changesOf(record);
  const isSent = (name: string) => name in sent && areEqual(now[name], sent[name]);
  record.setAny(Object.fromEntries([...record.modified].filter(([name]) => isSent(name))), { dirty: false });
}
