import { writeDate } from '../../foundation/date-pattern';

/** The current month where nobody has said one. */
export const monthOf = (timestamp = '') => {
  const date = new Date(timestamp ? Number(timestamp) : NaN);
  return Number.isNaN(+date) ? new Date() : date;
};

/** As an address says it: the middle of a month lies in the same month in every time zone. */
export const timestampOf = (date: Date) => String(+new Date(date.getFullYear(), date.getMonth(), 15));

/** The first and the last day of a month, as the server takes them. */
export const monthParams = (date: Date) => ({
  OCN_DATE_FROM: writeDate(new Date(date.getFullYear(), date.getMonth(), 1), 'Y-m-d'),
  OCN_DATE_TO: writeDate(new Date(date.getFullYear(), date.getMonth() + 1, 0), 'Y-m-d'),
});
