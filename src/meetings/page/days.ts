import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import type { Meeting } from '../records/meeting';

/** "May 3, 2024 to May 4, 2024" */
export const daysOf = ({ eventStartDate, eventEndDate }: Meeting) =>
  [eventStartDate, eventEndDate].map((day) => (day ? writeDate(day, dateFormats.dateLong) : '')).join(' to ');
