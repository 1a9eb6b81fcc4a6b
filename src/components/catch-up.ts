import type { DataRecord } from '../data/record';
import type { Operation, Values } from '../data/request/operation';
import { request } from '../data/request/request';
import { looking } from './find-created';

/**
 * To be called before a record is sent as a whole: what others have saved since it was read stays, but for what was
 * changed here. Where its row doesn't come, the record goes as it is.
 */
export async function catchUp(
  edited: DataRecord,
  operation: Operation,
  params: Values,
  rowOf: (reply: any) => object | undefined = (reply) => reply,
) {
  const { success, data } = await request(operation, params, looking);
  const row = success && data ? rowOf(data) : null;
  if (row) edited.mergeRow(row);
}

/** The row of a list that has the same number. */
export const numbered =
  (SEQUENCE_NO: unknown) =>
  ({ rows }: { readonly rows: readonly { readonly SEQUENCE_NO: unknown }[] }) =>
    rows.find((row) => String(row.SEQUENCE_NO) === String(SEQUENCE_NO));
