/*
 * Lists the date and time controls as specimens to be shown, each with its settings and, for some,
 * a variant such as empty or long. The calendar and time sheets are given as functions instead, so
 * that each is created and opened only when its screen is called for.
 */
import { create } from '../../foundation/component';
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { BusPeriodSelector } from './bus-period-selector';
import { DatePicker } from './date-picker';
import { DateRange } from './date-range';
import { DateSheet } from './date-sheet';
import { TimeRange } from './time-range';
import { TimeSheet } from './time-sheet';
import { TimeSpanSelector } from './time-span-selector';

/**
 * Months count from 0, so this is March 12, 2025, 9:45, which also fits the 15-minute steps below.
 */
const value = new Date(2025, 2, 12, 9, 45);

export default [
  specimen('Date', DatePicker, { placeholder: 'Due Date', value }, { empty: { value: null } }),
  specimen(
    'Date range',
    DateRange,
    { title: 'Created Date' },
    { long: { value: { start: value, end: null } } },
    true,
  ),
  specimen('Time range', TimeRange, {}, {}, true),
  specimen('Business period', BusPeriodSelector, { date: value }, { long: { level: 'M' } }, true),
  specimen('Time spans', TimeSpanSelector, {}, { long: { showToday: true } }, true),
  { title: 'Calendar', screen: () => create(DateSheet, { value }).show() },
  { title: 'Calendar, months', screen: () => create(DateSheet, { value, currentLevel: 'M' }).show() },
  { title: 'Time', screen: () => create(TimeSheet, { value, stepSize: 15 }).show() },
] satisfies Specimen[];
