import type { SqlRow, Statement } from '../../device/database';
import { columnOf, type Column } from './column';
import { plainName } from './sqlite';

const isKey = ({ fieldOption = '' }: Column) => /primary key/i.test(fieldOption);

/**
 * What brings a table in line with its fields; nothing when it is, or when it shares no column with them. Columns
 * that no field names stay, unless a field has taken over their values.
 */
export function rebuildStatements(table: string, columns: readonly Column[], current: readonly SqlRow[]) {
  const stored = new Map(current.map((row) => [String(row.name).toLowerCase(), row]));
  const find = (name = '') => stored.get(name.toLowerCase());
  const takenOver = columns.filter(({ name, legacyName }) => legacyName !== name && find(legacyName));
  const isShared = takenOver.length > 0 || columns.some(({ name }) => find(name));
  const isSame = (column: Column) => {
    const row = find(column.name);
    return row?.type === columnOf(column).sqlType && !!row.pk === isKey(column);
  };
  if (!isShared || (!takenOver.length && columns.every(isSame))) return [];

  const gone = new Set(
    [...columns, ...takenOver.map(({ legacyName }) => ({ name: legacyName! }))].map(({ name }) =>
      name.toLowerCase(),
    ),
  );
  const kept = current
    .filter(({ name }) => !gone.has(String(name).toLowerCase()))
    .map(({ name, type }) => ({
      name: plainName(String(name)),
      type: String(type),
    }));
  const selected = (column: Column) => {
    if (takenOver.includes(column)) return columnOf(column).rename;
    return find(column.name) ? column.name : `null AS ${column.name}`;
  };
  const all: Column[] = [...columns, ...kept];
  const old = `${table}_OLD_TEMP`;
  const statements: Statement[] = [
    `ALTER TABLE ${table} RENAME TO ${old}`,
    `CREATE TABLE ${table} (${all.map((column) => columnOf(column).def).join(',')})`,
    // Where the old table had no key, it may hold a row twice: the later one is the newer.
    `INSERT OR REPLACE INTO ${table} (${all.map(({ name }) => name).join(',')}) SELECT ${all.map(selected).join(',')} FROM ${old}`,
    `DROP TABLE ${old}`,
  ];
  return statements;
}
