import { expect, test } from 'vitest';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { Schedule } from '../records/schedule';
import { ScheduleForm } from './schedule-form';

test('whoever looks at other frequencies finds the day of the month still chosen', () => {
  const value = new Schedule({ TYPE: 'Y' });
  mount(ScheduleForm, { value });
  for (const TYPE of ['M', 'B', 'Y', 'M', 'Y']) {
    value.set({ TYPE });
    settle();
  }
  const { YEARLY, MONTHLY, BIMONTHLY } = value;
  expect([YEARLY, MONTHLY, BIMONTHLY].map(({ SPECIFIC }) => SPECIFIC)).toEqual([true, true, true]);
});
