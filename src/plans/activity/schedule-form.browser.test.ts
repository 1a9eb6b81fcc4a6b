/*
 * Mounts the schedule form, and the activity form around it, in a browser, works them by keyboard
 * and mouse, and reads the outcome from the record or from the measured page. The form writes into
 * the very record it is given, so several tests keep that record and look there. A test that
 * changes the record of a mounted form calls settle before it goes on, so that the fields have
 * followed.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { settle } from '../../foundation/reactive';
import { setLetters } from '../../foundation/testing/letters';
import { mount } from '../../foundation/testing/mount';
import { PlanActivity, TYPE } from '../records/activity';
import { Schedule } from '../records/schedule';
import { ActivityForm } from './activity-form';
import { ScheduleForm } from './schedule-form';

test('whoever looks at other frequencies finds the day of the month still chosen', () => {
  const value = new Schedule({ TYPE: 'Y' });
  mount(ScheduleForm, { value });
  // Each step swaps the fields of one frequency for those of another. Filling the weekday fields
  // must not count as using them, or SPECIFIC would turn false. M and Y come back so that forms
  // seen before are shown again.
  for (const TYPE of ['M', 'B', 'Y', 'M', 'Y']) {
    value.set({ TYPE });
    settle();
  }
  const { YEARLY, MONTHLY, BIMONTHLY } = value;
  expect([YEARLY, MONTHLY, BIMONTHLY].map(({ SPECIFIC }) => SPECIFIC)).toEqual([true, true, true]);
});

test('whoever chooses a weekday by its letters means it', async () => {
  const value = new Schedule({ TYPE: 'M' });
  mount(ScheduleForm, { value });
  const week = page.getByRole('combobox', { name: 'Week' });
  await expect.element(week).toBeVisible();
  (week.element() as HTMLElement).focus();
  // “la” finds the last week, kept as L, and “fr” finds Friday, kept as 5. Nothing leaves the Day
  // field afterwards, so the letters alone must reach the record.
  await userEvent.keyboard('la{Tab}fr');
  const { SPECIFIC, WHICH_RELATIVE, DAY_RELATIVE } = value.MONTHLY;
  expect([SPECIFIC, WHICH_RELATIVE, DAY_RELATIVE]).toEqual([false, 'L', 5]);
});

test.each([
  ['letters of the usual size', '100%', '328px'],
  ['letters of twice the size', '200%', '380px'],
])('a narrow phone tells the first week from the fourth in %s', async (_, size, width) => {
  setLetters(size);
  const value = new Schedule({ TYPE: 'M' });
  value.MONTHLY.set({ SPECIFIC: false, WHICH_RELATIVE: '4', DAY_RELATIVE: 3 });
  mount(ScheduleForm, { value }).el.style.width = width;
  for (const [name, text] of [
    ['Week', 'Fourth'],
    ['Day', 'Wednesday'],
  ] as const) {
    const field = page.getByRole('combobox', { name });
    await expect.element(field).toHaveValue(text);
    // Text that is cut off makes scrollWidth larger than clientWidth.
    const { scrollWidth, clientWidth } = field.element();
    expect(scrollWidth).toBeLessThanOrEqual(clientWidth);
  }
});

test('a day that no month has keeps nobody from a weekday', async () => {
  const value = new Schedule({ TYPE: 'M' });
  const form = mount(ScheduleForm, { value });
  // Typing a day keeps SPECIFIC true, so 45 meets the limit of 31. “On the” turns it false, and
  // the limits go.
  await userEvent.fill(page.getByRole('textbox', { name: 'Day', exact: true }), '45');
  expect(form.validate().errors).toEqual(['Enter 31 or less']);
  await userEvent.click(page.getByRole('radio', { name: 'On the' }));
  expect(form.validate().errors).toEqual([]);
});

test('whoever ticks “Recurring” sees at once how often an activity comes again', async () => {
  const value = new PlanActivity({ ACTV_TYPE_CD: TYPE.meeting, MEETINGS: [{}], COMMENTS: [{}] });
  const form = mount(ActivityForm, { original: value });
  form.el.style.cssText = 'height: 400px; overflow: auto';
  const isSeen = (role: string, name: string) => {
    // Compares lower edges only: a field counts as seen when it ends above the end of the 400px
    // box.
    const { bottom } = page.getByRole(role, { name, exact: true }).element().getBoundingClientRect();
    return bottom <= form.el.getBoundingClientRect().bottom;
  };
  await page.getByRole('checkbox', { name: 'Recurring' }).click();
  expect(isSeen('textbox', 'Frequency')).toBe(true);
  form.getFormSchedule()!.getValue().set({ TYPE: 'M' });
  settle();
  expect(isSeen('combobox', 'Day')).toBe(true);
});
