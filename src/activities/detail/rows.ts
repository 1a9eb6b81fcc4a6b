/*
 * Lays out one meeting as a list row: the subject, then small spans for place, date and times. A
 * meeting without a location gets no span for it, while one without a date keeps an empty span.
 */
import { timesText } from '../../components/displays/due';
import { html, nothing, type Content } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import type { Meeting } from '../records/meeting';

export const meetingRow = ({ SUBJECT, LOCATION, MEETING_DATE, FRM_TIME, TO_TIME }: Meeting): Content =>
  html`<span class="main"
    ><span class="name">${SUBJECT}</span
    >${LOCATION ? html`<span class="small">${LOCATION}</span>` : nothing}<span class="small"
      >${MEETING_DATE ? writeDate(MEETING_DATE, dateFormats.dateLongWithDay) : nothing}</span
    ><span class="small">${timesText(FRM_TIME, TO_TIME)}</span></span
  >`;
