import { html } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';

/** A day as people read it; nothing without one. */
export const dayText = (day: Date | null) => (day ? writeDate(day, dateFormats.date) : '');

const timeText = (time: Date | null) => (time ? writeDate(time, dateFormats.time) : '');

/** "9:00 AM to 10:30 AM"; one of them may be missing. */
export const timesText = (from: Date | null, to: Date | null) => `${timeText(from)} to ${timeText(to)}`;

/** Stands beside what should have been done by now. */
export const pastDue = html`<span class="bad small name">PAST DUE</span>`;
