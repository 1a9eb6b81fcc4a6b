import { date, each, flag, record, text } from '../record';

/** What somebody wrote about an activity. */
export class ActivityComment extends record('activity comment', {
  ...each(text(), ['ACTIVITY_CTL_NO', 'DESCRIPTION', 'LAST_UPD_EMP_ID', 'NOTE_ID']),
  LAST_UPD_TMSTMP: date('Y-m-d H:i:s.u'),
  PRIVATE: flag(),
}) {}
