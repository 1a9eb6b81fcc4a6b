import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { mount } from '../../foundation/testing/mount';
import { settle } from '../../foundation/reactive';
import { BusPeriodSelector } from './bus-period-selector';
import { TimeSpanSelector } from './time-span-selector';

const button = (name: string) => page.getByRole('button', { name });
const day = (text: string) => new Date(`${text}T00:00:00`);

test('a period is stepped through up to its limits, and told as the server reads it', async () => {
  // Without a limit of its own it would follow the clock, which a test before this one may have put back.
  const limits = { minDate: day('2024-03-07'), maxDate: day('2024-03-20') };
  const selector = mount(BusPeriodSelector, { ...limits, disableWeekends: true });
  const told: string[] = [];
  selector.setMaxDate(day('2024-03-12'));
  // What was chosen before is held within the limits.
  expect(selector.getValue()).toBe('03/12/2024');
  selector.on('value_changed', (_selector, value) => void told.push(value));
  await expect.element(button('Next')).toBeDisabled();
  for (let step = 0; step < 3; step++) await button('Previous').click();
  settle();
  expect(told).toEqual(['03/11/2024', '03/08/2024', '03/07/2024']);
  await expect.element(button('Previous')).toBeDisabled();
  selector.setDate(day('2024-03-13'));
  expect(selector.getValue()).toBe('03/07/2024');

  selector.setLevel('M');
  await expect.element(button('Mar 2024')).toBeVisible();
  expect(selector.getValue()).toBe('03/07/2024');
});

test('a month that begins on a weekend has no figures before its first working day', () => {
  const selector = mount(BusPeriodSelector, { disableWeekends: true, maxDate: day('2024-09-01') });
  selector.setDate(day('2024-09-01'));
  expect([selector.getValue(), selector.getMaxDate()]).toEqual(['08/30/2024', day('2024-08-30')]);
  // Whoever looks at that month, and then at its days, sees no Sunday.
  const ofMonth = mount(BusPeriodSelector, { disableWeekends: true, maxDate: day('2024-09-01'), level: 'M' });
  ofMonth.setDate(day('2024-09-01'));
  ofMonth.setLevel('D');
  expect(ofMonth.getValue()).toBe('08/30/2024');
  // On a Monday the latest figures are those of the Sunday.
  const onMonday = (sunday: string) =>
    mount(BusPeriodSelector, { disableWeekends: true, maxDate: day(sunday), level: 'M' }).getValue();
  expect(['2024-09-01', '2024-09-08'].map(onMonday)).toEqual(['08/30/2024', '09/08/2024']);
});

test('a month that is going on is told up to the latest day also on a page that stays open', () => {
  const selector = mount(BusPeriodSelector, { maxDate: day('2024-12-09'), level: 'M' });
  const nextDay = (text: string) => {
    selector.setMaxDate(day(text));
    return selector.getValue();
  };
  expect(nextDay('2024-12-10')).toBe('12/10/2024');
  // What is over stays, and so does a day.
  expect(nextDay('2025-01-01')).toBe('12/10/2024');
  selector.setLevel('D');
  selector.setDate(day('2025-01-01'));
  expect(nextDay('2025-01-02')).toBe('01/01/2025');
});

test('a span of time is chosen among those that are offered', () => {
  const selector = mount(TimeSpanSelector, {});
  const offered = () => [selector.getValue(), ...selector.getOptions().map(({ text }) => text)];
  expect(offered()).toEqual(['MTD', 'MTD', 'YTD']);
  selector.setShowToday(true);
  selector.setShowYtd(false);
  settle();
  expect(offered()).toEqual(['DAILY', 'Today', 'MTD']);
});
