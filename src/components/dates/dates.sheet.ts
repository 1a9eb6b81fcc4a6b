import { create } from '../../foundation/component';
import type { Specimen } from '../../foundation/testing/specimen';
import { DateSheet } from './date-sheet';
import { TimeSheet } from './time-sheet';

const value = new Date(2025, 2, 12, 9, 45);

export default [
  { title: 'Calendar', screen: () => create(DateSheet, { value }).show() },
  { title: 'Calendar, months', screen: () => create(DateSheet, { value, currentLevel: 'M' }).show() },
  { title: 'Time', screen: () => create(TimeSheet, { value, stepSize: 15 }).show() },
] satisfies Specimen[];
