import { LocalTable } from '../local/local-table';

/** When each code list was last brought up to date. */
const table = new LocalTable('VALID_CODES_LAST_UPDATE_TIMESTAMPS', [
  { name: 'id', type: 'string', fieldOption: 'PRIMARY KEY' },
  { name: 'STORE_ID', type: 'string' },
  { name: 'LAST_UPDATE_TMSTMP', type: 'date' },
]);

/** The time of a list's last update; null without one, and when the table can't be read. */
export async function readLastUpdate(storeId: string): Promise<Date | null> {
  const [row] = await table.read({ params: { STORE_ID: storeId } }).catch(() => []);
  return row?.LAST_UPDATE_TMSTMP ? new Date(row.LAST_UPDATE_TMSTMP) : null;
}

/** The ids of the lists that this device has used. */
export async function usedLists(): Promise<string[]> {
  const rows = await table.read().catch(() => []);
  return rows.map(({ STORE_ID }) => String(STORE_ID));
}

export const writeLastUpdate = (storeId: string, time: Date) =>
  table.write([
    table.buildDeleteStatement(storeId),
    table.buildInsertStatement([storeId, storeId, time.getTime()]),
  ]);
