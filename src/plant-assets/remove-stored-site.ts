/*
 * Clears a site from the local database and removes its attachment files from the device. One pass
 * over the tables collects delete statements and file paths; the deletes then run as a batch, and
 * the files go last.
 */
import { sqlite } from '../data/local/sqlite';
import type { Statement } from '../device/database';
import { device } from '../device/device';

/** Some hold what only earlier versions have stored. */
const tables = {
  SITE_ID: [
    'QEL_ASSETS',
    'QEL_CUSTOMER_ACCOUNTS',
    'QEL_DEPARTMENTS',
    'QEL_HOURS_OF_OPERATION',
    'QEL_MACHINES',
    'QEL_ONEISTE_EMPLOYEES',
    'QEL_PRODUCTION_LINES',
    'QEL_REQUIRED_CERTIFICATIONS',
    'QEL_SITES',
    'QEL_SITE_AGREEMENTS',
    'QEL_SITE_COMPANIES',
    'QEL_SITE_DIVISIONS',
    'QEL_STOREROOMS',
    'QEL_SUPPLIERS',
  ],
  PARENT_SITE_ID: [
    'QEL_ASSET_ATTRIBUTES',
    'QEL_ASSET_HISTORY',
    'QEL_ATTACHMENTS',
    'QEL_CONFLICTS',
    'QEL_MACHINE_COMPONENTS',
    'QEL_MODIFIED_RECORDS',
    'QEL_NOTEBOOKS',
  ],
};

/** Deletes all rows of a site in the local database, and then its files. */
export async function removeStoredSite(siteId: string) {
  const files: string[] = [];
  const statements: Statement[] = [];
  for (const [column, names] of Object.entries(tables))
    for (const name of names) {
      // A table may not exist on this device, and a delete from it would fail.
      if (!(await sqlite.checkTable(name))) continue;
      statements.push([`DELETE FROM ${name} WHERE ${column} = ?`, [siteId]]);
      if (name !== 'QEL_ATTACHMENTS') continue;
      // The paths must be read before the batch runs, since they vanish with the rows.
      const select = `SELECT LOCAL_PATH, CACHE_PATH FROM ${name} WHERE ${column} = ?`;
      const { rows } = await sqlite.query(select, [siteId], false);
      files.push(...rows.flatMap(({ LOCAL_PATH, CACHE_PATH }) => [LOCAL_PATH, CACHE_PATH] as string[]));
    }
  await sqlite.queryBatch(statements, false);
  // Empty paths are dropped, and a file that can't be removed neither stops the others nor rejects
  // the call.
  await Promise.allSettled(files.filter(Boolean).map(async (address) => device.files?.remove(address)));
}
