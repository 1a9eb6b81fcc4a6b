import { joinTexts } from '../../data/common/join-texts';
import type { DataRecord } from '../../data/record';
import { notice } from '../../data/request/notice';
import type { Outcome } from '../../data/request/outcome';
import type { Form } from '../fields/form';

interface Notebook extends DataRecord {
  NOTEBOOK_TEXT: string;
}

/**
 * To be called before a notebook is saved or deleted, with how it is by now. True where somebody else has written into
 * it: then both texts stand in the form, for the person to look at first. Whoever was asked tells what they had `seen`
 * before: another text may have come in its place.
 */
export function joinTheirs<Edited extends Notebook>(
  form: Form<Edited>,
  { success, data }: Outcome,
  rowOf: (reply: any) => object | undefined = (reply) => reply,
  seen?: string,
): boolean {
  const known: Notebook = form.getOriginal()!;
  const edited: Notebook = form.getValue();
  const row = success && data ? rowOf(data) : null;
  if (!row) return false;
  const { NOTEBOOK_TEXT: begun } = known;
  const { NOTEBOOK_TEXT: mine } = edited;
  known.mergeRow(row);
  edited.mergeRow(row);
  const { NOTEBOOK_TEXT: theirs } = known;
  const joined = joinTexts(edited, begun, mine, theirs, { isShown: true });
  if (joined === (seen ?? mine)) return false;
  edited.NOTEBOOK_TEXT = joined;
  const message =
    'Somebody else has changed the notebook meanwhile. Their text stands here with yours now: please look at it before you go on.';
  void notice.alert({ title: 'Notebook Changed', message });
  return true;
}
