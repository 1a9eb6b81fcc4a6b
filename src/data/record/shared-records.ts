import { isEmpty } from '../../foundation/values';
import type { DataRecord, RecordClass } from './data-record';
import type { Party } from './party';

type Held = Map<unknown, DataRecord>;

/**
 * The records that several pages show: one for each kind and number. A row that is read again brings the record up
 * to date that is there, but never over unsaved changes; every list, display and form shows it at once. A store
 * takes part by its setting `shared`, a form edits the record as its `original`.
 */
export class SharedRecords implements Party {
  #kinds = new Map<string, Held>();

  #heldOf(kind: { readonly type: string }): Held {
    let held = this.#kinds.get(kind.type);
    if (!held) this.#kinds.set(kind.type, (held = new Map()));
    return held;
  }

  find<R extends DataRecord>(kind: RecordClass<R>, id: unknown): R | null {
    return (this.#heldOf(kind).get(id) as R | undefined) ?? null;
  }

  /** The record that stands for a row as the server writes it. */
  read<R extends DataRecord>(kind: RecordClass<R>, row: object): R {
    const read = kind.read(row);
    const held = this.find(kind, read.id);
    if (!held) return this.add(read);
    held.mergeRow(row);
    return held;
  }

  /** The same for a row of a list, which may name lists and records within it, but not tell them. */
  readListed<R extends DataRecord>(kind: RecordClass<R>, row: object): R {
    const isTold = ([name, value]: [string, unknown]) => !isEmpty(value) || !kind.table[name]?.isNested;
    return this.read(kind, Object.fromEntries(Object.entries(row).filter(isTold)));
  }

  /** Makes a record known, such as one that begins here: once it is saved, it is found by its new number. */
  add<R extends DataRecord>(record: R): R {
    this.#heldOf(record.kind).set(record.id, record);
    record.join(this);
    return record;
  }

  afterIdChange(record: DataRecord, id: unknown, before: unknown) {
    const held = this.#heldOf(record.kind);
    if (held.get(before) === record) held.delete(before);
    held.set(id, record);
  }

  /** They are another person's, or of another place. */
  clear() {
    for (const held of this.#kinds.values()) for (const record of held.values()) record.leave(this);
    this.#kinds.clear();
  }
}
