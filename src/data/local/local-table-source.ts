import type { SqlRow, SqlValue, Statement } from '../../device/database';
import { toPlain, type DataRecord, type Field, type RecordClass } from '../record';
import type { Changes, Loaded, LoadRequest, Source } from '../store';
import { bindable, dayFrom, dayText } from './clauses';
import { numberAbove } from './local-record';
import { LocalTable } from './local-table';
import { sqlite } from './sqlite';

const nested = { stripData: true, persist: true, serialize: true };

function columnValue(record: DataRecord, { name, isNested, isDay }: Field): SqlValue {
  const value: unknown = record.get(name);
  if (isDay) return bindable(dayText(value));
  return bindable(isNested ? toPlain(value, nested) : value);
}

/** Objects and lists are kept as JSON text; other fields than these read it themselves. */
function restored(value: unknown) {
  if (typeof value !== 'string' || !/^[[{]/.test(value)) return value;
  try {
    return JSON.parse(value) as unknown;
  } catch {
    return value;
  }
}

/** A table of the local database as a store's source. Without a database it is always empty, and saving succeeds. */
export class LocalTableSource implements Source {
  readonly table: LocalTable;
  readonly #fields: readonly Field[];
  #ready: Promise<void> | null = null;

  constructor(
    private readonly model: RecordClass<any>,
    tableName: string,
    /** A new record takes the place of a row that has its key. */
    isReplacing = false,
  ) {
    this.#fields = model.fields.filter(({ persist }) => persist !== false);
    this.table = new LocalTable(tableName, this.#fields, model.idProperty, isReplacing);
  }

  async load({
    params,
    filters,
    sorters,
    isOne,
  }: Pick<LoadRequest, 'params' | 'filters' | 'sorters' | 'isOne'>): Promise<Loaded> {
    // Any row would do, then.
    if (isOne && !Object.keys(params).length) return { success: true, rows: [] };
    try {
      await this.#prepare();
    } catch (error) {
      // A device without room makes no table: there is nothing in it then.
      if (await sqlite.checkTable(this.table.name)) throw error;
      return { success: true, rows: [] };
    }
    const rows = await this.table.read({ params, filters, sorters });
    return { success: true, rows: rows.map((row) => this.#recordFrom(row)) };
  }

  async save(changes: Changes) {
    await this.table.write(await this.statementsFor(changes));
    return { success: true };
  }

  /** What saves the changes, for whoever saves those of several tables together. */
  async statementsFor({ created, updated, removed }: Changes): Promise<Statement[]> {
    await this.#prepare();
    const key = this.model.idProperty;
    return [
      ...removed.map((record) => this.table.buildDeleteStatement(record.modified.get(key) ?? record.id)),
      ...updated.map((record) =>
        this.table.buildUpdateStatement(this.#valuesOf(record), record.modified.get(key) ?? record.id),
      ),
      ...this.table.buildInsertStatements(created.map((record) => this.#valuesOf(record))),
    ];
  }

  #prepare() {
    this.#ready ??= this.#syncTable();
    this.#ready.catch(() => (this.#ready = null));
    return this.#ready;
  }

  async #syncTable() {
    await this.table.syncTable();
    const key = this.#fields.find(({ name }) => name === this.model.idProperty);
    if (/autoincrement/i.test(key?.fieldOption ?? ''))
      numberAbove(this.model.type, await this.table.highestKey());
  }

  #recordFrom(row: SqlRow): DataRecord {
    const data: Record<string, unknown> = { ...row };
    for (const { name, type, isDay } of this.#fields) {
      if (type === 'auto') data[name] = restored(data[name]);
      if (isDay) data[name] = dayFrom(data[name]);
    }
    const record = new this.model(data) as DataRecord;
    record.phantom = false;
    return record;
  }

  #valuesOf(record: DataRecord) {
    return this.#fields.map((field) => columnValue(record, field));
  }
}
