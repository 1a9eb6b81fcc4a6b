import { joinTexts } from '../../data/common/join-texts';
import type { DataRecord } from '../../data/record';
import { notice } from '../../data/request/notice';
import type { Outcome } from '../../data/request/outcome';
import type { Form } from '../fields/form';

interface Notebook extends DataRecord {
  NOTEBOOK_TEXT: string;
  LAST_UPD_TMSTMP: string;
}

/**
 * To be called before a notebook is saved, with how it is by now. True where somebody else has written into it: then
 * both texts stand in the form, for the person to look at and save again.
 */
export function joinTheirs(form: Form<Notebook>, { success, data }: Outcome): boolean {
  const [known, edited] = [form.getOriginal()!, form.getValue()];
  if (!success || !data) return false;
  const { NOTEBOOK_TEXT: begun } = known;
  const { NOTEBOOK_TEXT: mine } = edited;
  known.mergeRow(data as object);
  const { NOTEBOOK_TEXT: theirs } = known;
  if (theirs === begun || theirs === mine) return false;
  edited.NOTEBOOK_TEXT = joinTexts(begun, mine, theirs) ?? `${theirs}\n${mine}`;
  const message =
    'Somebody else has changed the notebook meanwhile. Their text stands here with yours now: please look at it, and save again.';
  void notice.alert({ title: 'Notebook Changed', message });
  return true;
}
