export { BusPeriodSelector } from './bus-period-selector';
export { DatePicker } from './date-picker';
export { DateRange, type Span } from './date-range';
export { DateSheet } from './date-sheet';
export { TimePicker } from './time-picker';
export { TimeRange } from './time-range';
export { TimeSheet } from './time-sheet';
export { TimeSpanSelector, timeSpans } from './time-span-selector';
