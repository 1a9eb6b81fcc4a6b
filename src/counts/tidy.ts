import { sqlite } from '../data/local/sqlite';
import { PLAN } from './kinds';

const day = 24 * 60 * 60;
/** So long after its plan an inventory valuation stays on the device. */
const kept = 60 * day;

const orphans = (table: string) => `DELETE FROM ${table} WHERE groupId NOT IN (SELECT id FROM COUNT_GROUPS)`;

/** Groups in which somebody has counted what the server doesn't know: the clock may be wrong, or they were away. */
const unsent = "SELECT groupId FROM COUNT_ITEMS WHERE LOCAL_USER_UPDATED = 'true'";

/**
 * Only groups that were downloaded stay on the device, with what belongs to them; false when something went wrong,
 * which nobody needs to know.
 */
export async function pruneLocalData(): Promise<boolean> {
  try {
    if (!(await sqlite.checkTable('COUNT_GROUPS'))) return true;
    const now = Math.floor(Date.now() / 1000);
    const hasItems = await sqlite.checkTable('COUNT_ITEMS');
    await sqlite.queryBatch(
      [
        "DELETE FROM COUNT_GROUPS WHERE LOCAL_COUNT_DOWNLOADED <> 'true'",
        [
          `DELETE FROM COUNT_GROUPS WHERE PLAN_TYPE = ? AND PLAN_END_DATE <> ''
            AND CAST(PLAN_END_DATE / 1000 AS INTEGER) + ? <= ?${hasItems ? ` AND id NOT IN (${unsent})` : ''}`,
          [PLAN.INVENTORY_VALUATION, kept, now],
        ],
      ],
      false,
    );
    for (const table of ['COUNT_ITEMS', 'COUNT_ITEM_BARCODES'])
      if (await sqlite.checkTable(table)) await sqlite.query(orphans(table), [], false);
    return true;
  } catch {
    return false;
  }
}

/** Earlier versions kept plan types as the server wrote them. */
async function raisePlanTypes(table: string) {
  if (!(await sqlite.checkTable(table))) return;
  await sqlite.query(
    `UPDATE ${table} SET PLAN_TYPE = UPPER(PLAN_TYPE) WHERE PLAN_TYPE <> UPPER(PLAN_TYPE)`,
    [],
    false,
  );
}

export function fixPlanTypeCase() {
  for (const table of ['COUNT_GROUPS', 'COUNT_ITEMS']) raisePlanTypes(table).catch(() => {});
}

/** At every start, as long as nothing needs the tables. */
export function tidyUp() {
  void pruneLocalData();
  fixPlanTypeCase();
}
