import { any } from '../../data/record';
import { element } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { DateRange, type Span } from './date-range';

const dayText = (day: Date | null) => day && writeDate(day, 'Y-m-d');

/** The field of a filter record that asks for a span of days, sent whole, or for one day. */
export const daysFilter = (title: string) =>
  any<Span | Date | null>({
    isFilter: true,
    serialize: (value) =>
      value && 'start' in value ? { start: dayText(value.start), end: dayText(value.end) } : dayText(value),
    inputConfig: element(DateRange, { title }),
  });

/** The same where its ends travel under names of their own. */
export const daysBetween = (
  title: string,
  lowProperty: string,
  highProperty: string,
  datePattern = 'Y-m-d',
) =>
  any<Span | null>({
    isFilter: true,
    filterConfig: { isRange: true, lowProperty, highProperty, datePattern },
    inputConfig: element(DateRange, { title, showToggle: false }),
  });
