import { html, nothing, type Content } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import type { Meeting } from '../records/meeting';

export const dayText = (day: Date | null) => (day ? writeDate(day, dateFormats.date) : '');
const timeText = (time: Date | null) => (time ? writeDate(time, dateFormats.time) : '');

/** "9:00 AM to 10:30 AM"; one of them may be missing. */
export const spanText = (from: Date | null, to: Date | null) => `${timeText(from)} to ${timeText(to)}`;

/** What a row says beside its main words, such as that it is late. */
export const pastDue = html`<span class="bad small name">PAST DUE</span>`;

export const meetingRow = ({ SUBJECT, LOCATION, MEETING_DATE, FRM_TIME, TO_TIME }: Meeting): Content =>
  html`<span class="main"
    ><span class="name">${SUBJECT}</span
    >${LOCATION ? html`<span class="small">${LOCATION}</span>` : nothing}<span class="small"
      >${MEETING_DATE ? writeDate(MEETING_DATE, dateFormats.dateLongWithDay) : nothing}</span
    ><span class="small">${spanText(FRM_TIME, TO_TIME)}</span></span
  >`;
