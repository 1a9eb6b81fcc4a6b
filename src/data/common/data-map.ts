import { DataRecord, type RecordClass } from '../record';
import { areEqual } from '../../foundation/values';
import { Store } from '../store';

const folded = (value: unknown) => (typeof value === 'string' ? value.toUpperCase() : value);
const plainKey = (key: unknown) => folded(key instanceof DataRecord ? key.id : key);

/** Constant rows that are looked up by any of their values, whatever the capitals. */
export class DataMap<R extends DataRecord> extends Store<R> {
  constructor(model: RecordClass<R>, data: readonly object[]) {
    super({ model, data });
  }

  get(key: unknown): R | null {
    return this.allRows.find((row) => this.#matches(row, key)) ?? null;
  }

  has(key: unknown) {
    return this.get(key) !== null;
  }

  /** Whether the row, or the row of that key, has the value. */
  is(given: unknown, value: unknown) {
    const row = given instanceof DataRecord ? given : this.get(given);
    return row !== null && this.#matches(row, value);
  }

  isOne(given: unknown, values: unknown) {
    return [values].flat().some((value) => this.is(given, value));
  }

  #matches(row: DataRecord, key: unknown) {
    const wanted = plainKey(key);
    return row.kind.fields.some(({ name }) => areEqual(folded(row.get(name)), wanted));
  }
}
