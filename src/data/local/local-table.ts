import type { Device } from '../../device/abilities';
import type { SqlRow, SqlValue, Statement } from '../../device/database';
import { device } from '../../device/device';
import type { Filter, Sorter } from '../store';
import { bindable, orderClause, whereClause } from './clauses';
import type { Column } from './column';
import { plainName, sqlite } from './sqlite';
import { rebuildStatements } from './table-rebuild';

export const MAX_SELECT_ROWS = 500;
/** Older devices take no more values in one statement. */
const MAX_VALUES = 999;

export interface Selection {
  readonly params?: Readonly<Record<string, unknown>>;
  readonly filters?: readonly Filter[];
  readonly sorters?: readonly Sorter[];
}

interface Synced {
  /** Each table with the fields that it was compared with since the start. */
  readonly tables: Map<string, Promise<void>>;
  /** One comparison after the other, as two record classes may share a table. */
  last: Promise<unknown>;
}

const synced = new WeakMap<Device, Synced>();

const describe = ({ name, type, isDay, fieldOption, legacyName, legacySelect }: Column): Column => ({
  name: plainName(name, `Invalid column name "${name}"`),
  type,
  isDay,
  fieldOption,
  legacyName,
  legacySelect,
});

/** One table of the local database, with a column for each persisted field of a record class. */
export class LocalTable {
  readonly name: string;
  readonly columns: readonly Column[];
  readonly #places: string;
  readonly #insert: string;
  readonly #update: string;

  constructor(
    name: string,
    columns: readonly Column[],
    readonly key = 'id',
    isReplacing = false,
  ) {
    this.name = plainName(name);
    this.columns = columns.map(describe);
    const names = columns.map((column) => column.name);
    const insert = isReplacing ? 'INSERT OR REPLACE' : 'INSERT';
    this.#places = `(${names.map(() => '?').join(',')})`;
    this.#insert = `${insert} INTO ${name} (${names.join(',')}) VALUES ${this.#places}`;
    this.#update = `UPDATE ${name} SET ${names.map((each) => `${each} = ?`).join(',')} WHERE "${key}" = ?`;
  }

  /** The table exists and has the columns of the fields from now on. */
  syncTable(): Promise<void> {
    const all = synced.get(device) ?? { tables: new Map<string, Promise<void>>(), last: Promise.resolve() };
    synced.set(device, all);
    const id = JSON.stringify([this.name, this.columns]);
    let found = all.tables.get(id);
    if (!found) {
      found = all.last.then(() => this.#syncTable());
      all.tables.set(id, found);
      all.last = found.catch(() => all.tables.delete(id));
    }
    return found;
  }

  async #syncTable() {
    try {
      if (!(await sqlite.checkTable(this.name))) await sqlite.createTable(this.name, this.columns);
      const current = await sqlite.getColumnInfo(this.name);
      await sqlite.queryBatch(rebuildStatements(this.name, this.columns, current), false);
    } catch (cause) {
      throw new Error('Unable to verify the table', { cause });
    }
  }

  /** Takes a value for each column, in their order. */
  buildInsertStatement(values: readonly SqlValue[]): Statement {
    return [this.#insert, values];
  }

  /** The same for many rows: a device is much quicker with few statements. */
  buildInsertStatements(rows: readonly (readonly SqlValue[])[]): Statement[] {
    const size = Math.floor(MAX_VALUES / this.columns.length) || 1;
    const several = `${this.#insert}${`,${this.#places}`.repeat(size - 1)}`;
    const statements: Statement[] = [];
    let start = 0;
    for (; start + size <= rows.length; start += size)
      statements.push([several, rows.slice(start, start + size).flat()]);
    return [...statements, ...rows.slice(start).map((row) => this.buildInsertStatement(row))];
  }

  /** `key` is what the row is known by until now. */
  buildUpdateStatement(values: readonly SqlValue[], key: unknown): Statement {
    return [this.#update, [...values, bindable(key)]];
  }

  buildDeleteStatement(key: unknown): Statement {
    return [`DELETE FROM ${this.name} WHERE "${this.key}" = ?`, [bindable(key)]];
  }

  /** All rows that match, fetched in pages. */
  async read({ params, filters, sorters }: Selection = {}): Promise<SqlRow[]> {
    const where = whereClause(this.name, this.columns, params, filters);
    const from = [`FROM ${this.name}`, where.sql].filter(Boolean).join(' ');
    await this.syncTable();
    const counted = await sqlite.query(`SELECT count(*) AS COUNT ${from}`, where.args, false);
    const total = Number(counted.rows[0]?.COUNT ?? 0);
    const starts = Array.from(
      { length: Math.ceil(total / MAX_SELECT_ROWS) },
      (_, page) => page * MAX_SELECT_ROWS,
    );
    const select = `SELECT * ${from}${orderClause(this.columns, sorters)}`;
    const pages = await Promise.all(
      starts.map((start) => {
        const size = Math.min(MAX_SELECT_ROWS, total - start);
        return sqlite.query(`${select} LIMIT ${start}, ${size}`, where.args, false);
      }),
    );
    return pages.flatMap(({ rows }) => rows);
  }

  /** The highest key in the table; 0 for an empty one. */
  async highestKey() {
    const { rows } = await sqlite.query(`SELECT MAX("${this.key}") AS HIGHEST FROM ${this.name}`, [], false);
    return Number(rows[0]?.HIGHEST ?? 0);
  }

  /** All changes take effect, or none. */
  async write(statements: readonly Statement[]) {
    await this.syncTable();
    await sqlite.queryBatch(statements, false);
  }
}
