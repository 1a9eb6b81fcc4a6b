import { date, each, flag, record, text } from '../record';
import { joinTexts } from './join-texts';

/** What somebody wrote about an activity. */
export class ActivityComment extends record('activity comment', {
  ...each(text(), ['ACTIVITY_CTL_NO', 'DESCRIPTION', 'LAST_UPD_EMP_ID', 'NOTE_ID']),
  LAST_UPD_TMSTMP: date('Y-m-d H:i:s.u'),
  PRIVATE: flag(),
}) {}

const textOf = (rows: readonly ActivityComment[], of = (row: ActivityComment) => row.DESCRIPTION) =>
  rows.map(of).filter(Boolean).join('\n');

const before = (row: ActivityComment) =>
  row.isModified('DESCRIPTION') ? (row.modified.get('DESCRIPTION') as string) : row.DESCRIPTION;

/**
 * An activity has one text, into which several people write. Null where nobody else has changed it since it was read.
 */
export function joinComments(
  own: readonly ActivityComment[],
  others: readonly ActivityComment[],
): string | null {
  const [mine, theirs, begun] = [textOf(own), textOf(others), textOf(own, before)];
  const joined = joinTexts(own[0] ?? own, begun, mine, theirs);
  return joined === mine ? null : joined;
}
