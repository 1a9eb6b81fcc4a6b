import type { Database as Engine, SqlValue, Statement } from 'sql.js';
import type { PluginDatabase, PluginResult, PluginStatement, SqlPlugin } from '../native/shell-page';
import type { Answers } from './answers';
import type { Disk } from './disk';

type Row = Record<string, string | number | null>;

/** The device's database takes numbers and texts; everything else it keeps as text. */
function bound(value: unknown): SqlValue {
  if (value == null) return null;
  return typeof value === 'number' || typeof value === 'string' ? value : String(value as boolean);
}

const isWriting = (sql: string) => !/^\s*(select|pragma)\b/i.test(sql);

function execute(engine: Engine, sql: string, args: readonly unknown[]): PluginResult {
  const statement = engine.prepare(sql, args.map(bound));
  const rows: Row[] = [];
  try {
    while (statement.step()) rows.push(statement.getAsObject() as Row);
  } finally {
    statement.free();
  }
  return {
    rows: { length: rows.length, item: (index) => rows[index]! },
    rowsAffected: isWriting(sql) ? engine.getRowsModified() : 0,
  };
}

/**
 * Prepares each text once, as a batch mostly repeats one statement with other values. Like the plugin, it runs what
 * follows a failure too; answers the first one.
 */
function executeAll(engine: Engine, statements: readonly PluginStatement[]) {
  const prepared = new Map<string, Statement>();
  const failures: unknown[] = [];
  for (const each of statements) {
    const [sql, args] = typeof each === 'string' ? [each, []] : each;
    try {
      let statement = prepared.get(sql);
      if (!statement) prepared.set(sql, (statement = engine.prepare(sql)));
      statement.run(args.map(bound));
    } catch (error) {
      failures.push(error);
    }
  }
  for (const statement of prepared.values()) statement.free();
  return failures[0];
}

function inTransaction(engine: Engine, statements: readonly PluginStatement[]) {
  engine.exec('BEGIN');
  const failure = executeAll(engine, statements);
  engine.exec(failure ? 'ROLLBACK' : 'COMMIT');
  if (failure) throw failure;
}

/** Writes the database to the disk; changes made while it writes share the next writing. */
function keeper(engine: Engine, disk: Disk, name: string) {
  let last: Promise<void> = Promise.resolve();
  let due: Promise<void> | null = null;
  const write = () => {
    due = null;
    return disk.write(name, engine.export());
  };
  return () => {
    due ??= last = last.then(write, write);
    return due;
  };
}

/** The database plugin, played by a real engine that is loaded with the first database. */
export function sqlPlugin(answers: Answers, disk: Disk): SqlPlugin {
  const openDBs: Record<string, unknown> = {};
  const opened = new Map<string, Promise<PluginDatabase>>();

  function refuseIfTold() {
    if (answers.database === 'refuse') throw new Error('The database is out of reach');
  }

  async function start(name: string): Promise<PluginDatabase> {
    // Written out here, where it keeps the engine's file out of what is delivered.
    if (!import.meta.env.DEV && import.meta.env.VITE_SIMULATED_DEVICE !== 'on')
      throw new Error('Nothing is simulated here');
    const { loadSqlEngine } = await import('./sql-engine');
    const { Database } = await loadSqlEngine();
    const engine = new Database(await disk.read<Uint8Array>(name));
    const keep = keeper(engine, disk, name);
    async function run<T>(writes: boolean, step: () => T) {
      refuseIfTold();
      const result = step();
      if (writes) await keep();
      return result;
    }
    openDBs[name] = 'OPEN';
    return {
      openargs: { name },
      openDBs,
      executeSql: (sql, args, answer, fail) =>
        void run(isWriting(sql), () => execute(engine, sql, args)).then(answer, fail),
      sqlBatch: (statements, answer, fail) =>
        void run(true, () => inTransaction(engine, statements)).then(answer, fail),
    };
  }

  async function open(name: string) {
    refuseIfTold();
    const found = opened.get(name) ?? start(name);
    opened.set(name, found);
    return found;
  }

  async function remove(name: string) {
    refuseIfTold();
    opened.delete(name);
    delete openDBs[name];
    await disk.write(name, undefined);
  }

  return {
    openDatabase: ({ name }, answer, fail) => void open(name).then(answer, fail),
    deleteDatabase: ({ name }, answer, fail) => void remove(name).then(answer, fail),
  };
}
