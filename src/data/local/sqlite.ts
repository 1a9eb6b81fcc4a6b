import type { Device } from '../../device/abilities';
import type { Database, SqlResult, SqlValue, Statement } from '../../device/database';
import { device } from '../../device/device';
import { logging } from '../logging';
import { cover, type RequestOptions } from '../request/request';
import { columnOf, type Column } from './column';
import { isDamaged, openWhole, repair } from './repair';

/** What is covered meanwhile: the whole view, one component, or nothing. */
export type Mask = RequestOptions['mask'];

const empty: SqlResult = { rows: [] };

/** Names can't be bound as values: only plain ones get into a statement. */
export function plainName(name: string, message = 'Invalid table name') {
  if (typeof name !== 'string' || !/^[A-Za-z_]\w*$/.test(name)) throw new Error(message);
  return name;
}

const opened = new WeakMap<Device, Promise<Database>>();

/** Null where there is no local database, as in a browser. Another one takes the place of one that is damaged. */
async function open(damaged?: Database): Promise<Database | null> {
  const from = device;
  await from.ready;
  if (!from.database) return null;
  const held = opened.get(from);
  const database = held && (await held.catch(() => null));
  if (database?.isOpen && database !== damaged) return database;
  const databases = from.database;
  if (opened.get(from) === held)
    opened.set(from, damaged && database === damaged ? repair(databases, damaged) : openWhole(databases));
  return opened.get(from)!;
}

async function run<T>(mask: Mask, withoutDatabase: T, step: (database: Database) => Promise<T>) {
  const uncover = cover(mask);
  try {
    const database = await open();
    if (!database) return withoutDatabase;
    return await step(database).catch(async (error: unknown) => {
      if (!isDamaged(error)) throw error;
      logging.error(error);
      return step((await open(database))!);
    });
  } catch (error) {
    logging.error(error);
    throw error;
  } finally {
    uncover();
  }
}

/** The one door to the device's database. In a browser every statement succeeds and finds nothing. */
export const sqlite = {
  async query(sql: string, args: readonly SqlValue[] = [], mask: Mask = true): Promise<SqlResult> {
    if (!sql) throw new Error('Invalid SQL query');
    return run(mask, empty, (database) => database.query(sql, args));
  },

  /** All statements take effect, or none. */
  async queryBatch(statements: readonly Statement[], mask: Mask = true): Promise<void> {
    if (statements.some((each) => !(typeof each === 'string' ? each : each[0])))
      throw new Error('Invalid SQL query');
    if (statements.length) await run(mask, undefined, (database) => database.batch(statements));
  },

  async checkTable(name: string, mask: Mask = false): Promise<boolean> {
    const sql = "SELECT * FROM sqlite_master WHERE type = 'table' AND name = ?";
    const { rows } = await sqlite.query(sql, [plainName(name)], mask);
    return rows.length > 0;
  },

  async createTable(name: string, columns: readonly Column[], mask: Mask = false): Promise<void> {
    const table = plainName(name);
    if (!columns.length) throw new Error('Invalid table fields');
    const definitions = columns.map((column) => columnOf(column).def).join(', ');
    await sqlite.query(`CREATE TABLE IF NOT EXISTS ${table} (${definitions})`, [], mask);
  },

  /** Describes the columns of a table, each in a row. */
  async getColumnInfo(name: string, mask: Mask = false) {
    const { rows } = await sqlite.query(`PRAGMA table_info(${plainName(name)})`, [], mask);
    return rows;
  },
};

if (import.meta.env.DEV) {
  const queryToConsole = (sql: string, ...args: SqlValue[]) =>
    sqlite.query(sql, args, false).then(({ rows }) => console.table(rows), console.error);
  Object.assign(globalThis, { queryToConsole });
}
