import { hashPassword, matchesPassword } from './password-hash';
import { sqlite, type Mask } from './sqlite';

/** The server's word for staff, who alone may work without a connection. */
const staff = 'RaVovevoUser';

export interface Credentials {
  readonly userName: string;
  readonly password: string;
  readonly userType: string;
  readonly rolluptree: unknown;
  readonly contactInfo: unknown;
  readonly accessControl: unknown;
}

/** A row of the table USER; the last three are JSON texts. */
export interface OfflineAccount {
  readonly id: number;
  readonly USER_NAME: string;
  readonly PASSWORD: string;
  readonly USER_TYPE: string;
  readonly ROLLUP: string;
  readonly CONTACT_INFO: string;
  readonly ACCESS_CONTROL: string;
}

async function countOf(table: string, mask: Mask) {
  if (!(await sqlite.checkTable(table, mask))) return 0;
  const { rows } = await sqlite.query(`SELECT COUNT(*) AS COUNT FROM ${table}`, [], mask);
  return Number(rows[0]?.COUNT ?? 0);
}

/** Whether somebody could sign in without a connection and would find something to do. */
export async function getOfflineStatus(mask: Mask = false): Promise<boolean> {
  try {
    const counts = await Promise.all(['COUNT_GROUPS', 'QEL_SITES'].map((table) => countOf(table, mask)));
    if (!counts.some((count) => count > 0)) return false;
    const sql = 'SELECT COUNT(*) AS USERS FROM USER WHERE USER_TYPE = ?';
    const { rows } = await sqlite.query(sql, [staff], mask);
    return Number(rows[0]?.USERS ?? 0) > 0;
  } catch {
    return false;
  }
}

/** The account that name and password belong to, or null. Names may be typed in small letters or capitals. */
export async function validateOfflineLogin(
  userName: string,
  password: string,
  mask: Mask = false,
): Promise<OfflineAccount | null> {
  const sql = 'SELECT * FROM USER WHERE USER_NAME = ? COLLATE NOCASE AND USER_TYPE = ?';
  const { rows } = await sqlite.query(sql, [userName, staff], mask);
  for (const row of rows as unknown as OfflineAccount[])
    if (await matchesPassword(password, row.PASSWORD)) return row;
  return null;
}

/** Keeps the last person who signed in online; whoever was there before is forgotten. */
export async function saveUserCredentials(credentials: Credentials, mask: Mask = false): Promise<void> {
  const { userName, password, userType, rolluptree, contactInfo, accessControl } = credentials;
  const json = [rolluptree, contactInfo, accessControl].map((each) => JSON.stringify(each ?? null));
  await sqlite.query(
    'INSERT OR REPLACE INTO USER (id, USER_NAME, PASSWORD, USER_TYPE, ROLLUP, CONTACT_INFO, ACCESS_CONTROL) ' +
      'VALUES (?, ?, ?, ?, ?, ?, ?)',
    [1, userName, await hashPassword(password), userType, ...json],
    mask,
  );
}
