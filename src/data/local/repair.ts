import type { Database, Databases, SqlRow, SqlValue, Statement } from '../../device/database';
import { logging } from '../logging';
import { notice } from '../request/notice';
import { firstTables } from './first-tables';

export const DB_NAME = 'torvek_local.db';
export const DB_LOCATION = 'default';
/** Holds what could be read of a damaged database until that is whole again. */
const RESCUE = 'torvek_rescue.db';
/** Its last table, which comes with all the others or not at all; says what is gone. */
const LOST = 'RESCUE_LOST';

/** In the words of the database. A full disk or a locked file is no damage. */
export const isDamaged = (error: unknown) =>
  error instanceof Error &&
  /disk image is malformed|malformed database schema|not a database/i.test(error.message);

const PLANTS = 'plant assets';

/** What people know of the tables. All others are lists of the server, which come again once they are empty. */
const known: readonly (readonly [table: RegExp, words: string])[] = [
  [/^COUNT/, 'counts'],
  [/^QEL_(?!VALID_CODES)/, PLANTS],
  [/^(USER|TOUCHIDS)$/, 'what is needed to sign in by fingerprint or without a connection'],
];
const wordsFor = (table: string) => known.find(([names]) => names.test(table))?.[1];

/** Nothing where the database can't be read. */
const readable = (error: unknown): null => {
  if (isDamaged(error)) return null;
  throw error;
};

const tablesOf = async (database: Database) => {
  const own = "type = 'table' AND name NOT LIKE 'sqlite_%'";
  const { rows } = await database.query(`SELECT name, sql FROM sqlite_master WHERE ${own}`);
  return rows.map(({ name, sql }) => ({ name: String(name), sql: String(sql) }));
};

const NUMBER = 'RESCUE_ROW';

/** Page by page as far as they can be read, the last ones one by one. */
async function readOn(database: Database, table: string, isForward: boolean, after?: number) {
  const rows: SqlRow[] = [];
  const [beyond, order] = isForward ? ['>', 'ASC'] : ['<', 'DESC'];
  for (let size = 500; size;) {
    const last = rows.at(-1)?.[NUMBER];
    const where = [last != null && `rowid ${beyond} ${last}`, after !== undefined && `rowid > ${after}`]
      .filter(Boolean)
      .join(' AND ');
    const select = `SELECT rowid AS ${NUMBER}, * FROM "${table}"${where && ` WHERE ${where}`}`;
    const page = await database.query(`${select} ORDER BY rowid ${order} LIMIT ${size}`).catch(readable);
    if (page) rows.push(...page.rows);
    if (page && page.rows.length < size) return { rows, isWhole: true };
    if (!page) size = Math.floor(size / 2);
  }
  return { rows, isWhole: false };
}

/** Reads a table from both ends: between them lies what can't be read. */
async function rowsOf(database: Database, table: string) {
  const first = await readOn(database, table, true);
  if (first.isWhole) return first;
  const after = first.rows.at(-1)?.[NUMBER] ?? undefined;
  const last = await readOn(database, table, false, after as number | undefined);
  return { rows: [...first.rows, ...last.rows], isWhole: false };
}

function insertion(table: string, { [NUMBER]: _number, ...row }: SqlRow): Statement {
  const names = Object.keys(row).map((name) => `"${name}"`);
  const places = names.map(() => '?').join(',');
  return [
    `INSERT OR IGNORE INTO "${table}" (${names.join(',')}) VALUES (${places})`,
    Object.values(row) as SqlValue[],
  ];
}

/** What makes the same database again, as far as it can be read, and what people lose. */
async function contentOf(database: Database) {
  const tables = await tablesOf(database).catch(readable);
  const statements: Statement[] = [];
  const lost = new Set(tables ? [] : known.map(([, words]) => words));
  for (const { name, sql } of tables ?? []) {
    const { rows, isWhole } = await rowsOf(database, name);
    const words = wordsFor(name);
    statements.push(sql);
    if (isWhole || words) statements.push(...rows.map((row) => insertion(name, row)));
    if (!isWhole && words) lost.add(words);
  }
  // Of a site the server tells only what has changed since then: what is gone here wouldn't come again.
  const isDated = tables?.some(({ name, sql }) => name === 'QEL_SITES' && sql.includes('LAST_SYNC'));
  if (isDated && lost.has(PLANTS)) statements.push('UPDATE QEL_SITES SET LAST_SYNC = NULL');
  return { statements, lost: [...lost] };
}

const nameOf = (name: string) => [name, DB_LOCATION] as const;

/** A new database gets what was rescued for it, where the application has ended before that. */
async function restore(databases: Databases, database: Database) {
  const rescue = await databases.open(...nameOf(RESCUE));
  const tables = await tablesOf(rescue).catch(readable);
  const isWhole = !!tables?.some(({ name }) => name === LOST);
  const { rows } = isWhole ? await rescue.query(`SELECT WORDS FROM ${LOST}`) : { rows: [] };
  if (isWhole) await database.batch([...(await contentOf(rescue)).statements, `DROP TABLE ${LOST}`]);
  // All is there again: nobody waits for this, and what stays of it does no harm.
  databases.remove(...nameOf(RESCUE)).catch((error) => logging.error(error));
  if (rows.length) void tellLost(rows.map(({ WORDS }) => String(WORDS)));
}

const tellLost = (words: readonly string[]) =>
  notice.alert({
    title: 'Data Lost on This Device',
    message: `Some of what was stored on this device could no longer be read. Gone, at least in part: ${words.join(', ')}. Everything else is still there.`,
  });

/**
 * Moves what can still be read into a new database. At any moment either the damaged file or the whole rescue is
 * there: whenever the application ends, the next start goes on from that.
 */
export async function repair(databases: Databases, damaged: Database): Promise<Database> {
  const { statements, lost } = await contentOf(damaged);
  // One that wasn't needed any more.
  await databases.remove(...nameOf(RESCUE)).catch(() => {});
  const rescue = await databases.open(...nameOf(RESCUE));
  const noted = lost.map((words): Statement => [`INSERT INTO ${LOST} VALUES (?)`, [words]]);
  await rescue.batch([...statements, `CREATE TABLE ${LOST} (WORDS TEXT)`, ...noted]);
  await databases.remove(...nameOf(DB_NAME));
  return openWhole(databases);
}

/** The local database with its first tables, repaired if need be. */
export async function openWhole(databases: Databases): Promise<Database> {
  const database = await databases.open(...nameOf(DB_NAME));
  const tables = await tablesOf(database).catch(readable);
  if (!tables) return repair(databases, database);
  if (!tables.length) await restore(databases, database);
  try {
    await database.batch(firstTables);
    return database;
  } catch (error) {
    if (!tables.length || !isDamaged(error)) throw error;
    return repair(databases, database);
  }
}
