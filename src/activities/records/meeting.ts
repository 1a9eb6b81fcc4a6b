import type { Span } from '../../components/dates';
import { Attendee } from '../../data/common/attendee';
import { any, boolean, date, each, record, storeOf, text } from '../../data/record';

const sent = { forCreate: true } as const;
const now = () => new Date();
const halfHour = 30 * 60_000;
/** So many half hours after the next one, as people choose them; in the evening early enough to end on its day. */
const soon = (later: number) => () => {
  const next = Math.ceil(Date.now() / halfHour) * halfHour;
  return new Date(Math.min(next, new Date().setHours(23, 0, 0, 0)) + later * halfHour);
};

/** A meeting for an activity. Of its times only hour and minute count. */
export class Meeting extends record('activity meeting', {
  ...each(text(sent), ['ACTIVITY_CTL_NO', 'COMMENTS', 'LOCATION', 'SUBJECT']),
  DATE_CREATED: date('Y-m-d'),
  FRM_TIME: date('Y-m-d H:i:s.u', { ...sent, default: soon(0) }),
  TO_TIME: date('Y-m-d H:i:s.u', { ...sent, default: soon(1) }),
  LAST_UPD_TMSTMP: date('Y-m-d H:i:s.u'),
  MEETING_DATE: date('Y-m-d', { ...sent, default: now }),
  /** Of the event in the device's calendar, and the account of that; empty until the calendar has taken it. */
  ...each(text(sent), ['MEETING_ID', 'ORGANIZER_EMAIL']),
  ...each(text(), ['ORGANIZER_NAME', 'STATUS']),
  recipients: storeOf(() => ({ model: Attendee })),
  TIME: any<Span>({ persist: false }),
  /** Has still to go into the calendar and to the server. */
  isPlanned: boolean({ persist: false }),
}) {
  override get TIME(): Span {
    return { start: this.FRM_TIME, end: this.TO_TIME };
  }
  override set TIME({ start, end }: Span) {
    this.set({ FRM_TIME: start, TO_TIME: end });
  }

  /** As the calendar and the server take it. */
  get body() {
    type Sent = 'SUBJECT' | 'LOCATION' | 'COMMENTS' | 'MEETING_DATE' | 'FRM_TIME' | 'TO_TIME' | 'MEETING_ID';
    const attendees = this.recipients.rows.map(
      (each) => each.formatFor('C') as Record<'FIRST_NAME' | 'LAST_NAME' | 'EMAIL', string>,
    );
    return { ...(this.formatFor('C') as Record<Sent, string>), attendees };
  }
}
