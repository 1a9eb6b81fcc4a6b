import { joinTexts } from '../data/common/join-texts';
import type { DataRecord } from '../data/record';
import { ERROR_BAD_SESSION } from '../data/request/error-codes';
import type { Operation, Values } from '../data/request/operation';
import type { Outcome } from '../data/request/outcome';
import { request, type RequestOptions } from '../data/request/request';
import { quiet } from '../data/session/silent';

/**
 * How something is by now that is about to be saved. The person may have to sign in again for that; whoever leaves
 * instead saves nothing, and no answer comes.
 */
export async function latest<Reply>(ask: (options: RequestOptions) => Promise<Outcome<Reply>>) {
  const outcome = await ask({ ...quiet, timeout: 10_000 });
  return outcome.code === ERROR_BAD_SESSION ? new Promise<never>(() => {}) : outcome;
}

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
  const { success, data } = await latest((options) => request(operation, params, options));
  const row = success && data ? rowOf(data) : null;
  if (row) edited.mergeRow(row);
}

/** What is to be sent in place of a text that was changed here, as others have written into it since. */
export async function joinedText(edited: DataRecord, name: string, operation: Operation, params: Values) {
  if (!edited.isModified(name)) return {};
  const { success, data } = await latest((options) => request(operation, params, options));
  if (!success) return {};
  const [begun, mine, theirs] = [
    edited.modified.get(name),
    edited.get(name),
    edited.kind.read(data).get(name),
  ];
  return { [name]: joinTexts(edited, begun as string, mine, theirs) };
}

/** The row of a list that has the same number. */
export const numbered =
  (SEQUENCE_NO: unknown) =>
  ({ rows }: { readonly rows: readonly { readonly SEQUENCE_NO: unknown }[] }) =>
    rows.find((row) => String(row.SEQUENCE_NO) === String(SEQUENCE_NO));
