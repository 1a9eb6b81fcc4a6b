import type { Database, Databases, SqlRow, SqlValue, Statement } from '../database';
import { pluginCall } from './plugin-call';
import type { PluginDatabase, PluginResult, PluginStatement, SqlPlugin } from './shell-page';

function rowsOf({ rows }: PluginResult): SqlRow[] {
  if (!rows) return [];
  return Array.from({ length: rows.length }, (_, index) => rows.item(index));
}

/** Savepoints are dear where many are open at once. */
const groupSize = 100;

/**
 * A full device ends a transaction by itself, and the plugin still runs the statements that are left: each would take
 * effect on its own. The savepoint before it begins another transaction then, which the plugin takes back in the end.
 */
function inSavepoints(statements: readonly PluginStatement[]) {
  const all: PluginStatement[] = [];
  for (let start = 0; start < statements.length; start += groupSize) {
    all.push('SAVEPOINT STATEMENTS');
    for (const each of statements.slice(start, start + groupSize)) all.push(each, 'SAVEPOINT NEXT');
    all.push('RELEASE STATEMENTS');
  }
  return all;
}

class NativeDatabase implements Database {
  constructor(
    private readonly handle: PluginDatabase,
    private readonly name: string,
  ) {}

  get isOpen() {
    const state = this.handle.openDBs?.[this.handle.openargs?.name ?? this.name];
    return typeof state === 'boolean' ? state : state === 'OPEN';
  }

  async query(sql: string, args: readonly SqlValue[] = []) {
    const result = await pluginCall<PluginResult>((answer, fail) =>
      this.handle.executeSql(sql, args, answer, fail),
    );
    return { ...result, rows: rowsOf(result) };
  }

  batch(statements: readonly Statement[]) {
    const complete = statements.map((each) =>
      typeof each === 'string' ? each : ([each[0], each[1] ?? []] as const),
    );
    return pluginCall<void>((answer, fail) => this.handle.sqlBatch(inSavepoints(complete), answer, fail));
  }
}

export const databases = (plugin: SqlPlugin): Databases => ({
  async open(name, location) {
    const handle = await pluginCall<PluginDatabase>((answer, fail) =>
      plugin.openDatabase({ name, location }, answer, fail),
    );
    return new NativeDatabase(handle, name);
  },
  remove: (name, location) =>
    pluginCall<void>((answer, fail) => plugin.deleteDatabase({ name, location }, answer, fail)),
});
