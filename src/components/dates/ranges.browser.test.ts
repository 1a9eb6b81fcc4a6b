/*
 * Drives the date and time fields in a browser and checks what they hold, show and report. Most
 * cases mount a range of two fields, set values through its pickers and compare the range's value
 * with what the fields then show. A range has its new value at once, whereas bound fields and
 * input texts are read after settle(), so the order of setting, settling and reading matters.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { writeDate } from '../../foundation/date-pattern';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { DatePicker } from './date-picker';
import { DateRange, type Span } from './date-range';
import { TimePicker } from './time-picker';
import { TimeRange } from './time-range';

/**
 * Text with a time but no zone is read as local time; a bare date would be read as UTC and could
 * fall on the day before.
 */
const day = (text: string) => new Date(`${text}T00:00`);
/**
 * One entry means a single day, two mean a span; null gives [null, null].
 */
const days = (value: Span | Date | null) => {
  const list = value instanceof Date ? [value] : [value?.start, value?.end];
  return list.map((date) => (date ? writeDate(date, 'm/d') : null));
};

test('a date is picked on a sheet, reads as dates do here, and can be cleared', async () => {
  const field = mount(DatePicker, { label: 'Due Date', value: '2024-03-05T00:00:00' as never });
  const changes: unknown[] = [];
  field.on('value_changed', (_field, value) => changes.push(value && writeDate(value, 'Y-m-d')));
  await expect.element(page.getByRole('combobox')).toHaveValue('03/05/2024');
  await userEvent.click(page.getByRole('combobox'));
  await userEvent.click(page.getByRole('button', { name: 'Thursday, March 07, 2024' }));
  await userEvent.click(page.getByRole('button', { name: 'DONE' }));
  await userEvent.click(page.getByRole('button', { name: 'Clear' }));
  field.setDefaultValue(day('2024-01-02'));
  field.resetToDefault();
  // The visit to the sheet adds one change, clearing adds null, and setting a default and going
  // back to it add one together.
  expect(changes).toEqual(['2024-03-07', null, '2024-01-02']);
});

test('a time stands on its step and reads by its clock', () => {
  const field = mount(TimePicker, { stepSize: 15, value: new Date(2026, 4, 1, 13, 52, 20) });
  settle();
  // On a step of 15, minute 52 goes down to 45 and the 20 seconds are dropped.
  expect(field.control.value).toBe('01:45 PM');
  field.setTwelveHourFormat(false);
  settle();
  expect(field.control.value).toBe('13:45');
});

test('a span keeps its least length, becomes a day and a span again', () => {
  const range = mount(DateRange, { minimumRange: 3 });
  settle();
  range.getStartDatePicker()!.setValue(day('2024-03-10'));
  // Setting the start alone fills the end: March 10 and 3 days make March 13.
  expect(days(range.getValue())).toEqual(['03/10', '03/13']);
  range.getEndDatePicker()!.setValue(day('2024-03-11'));
  expect(days(range.getValue())).toEqual(['03/10', '03/13']);
  // The range already holds the 13th here; its field follows when the bindings have run.
  settle();
  expect(days(range.getEndDatePicker()!.getValue())).toEqual(['03/13']);
  range.getEndDatePicker()!.setValue(day('2024-03-20'));
  range.getRangeToggle()!.setValue(false);
  settle();
  expect([days(range.getValue()), range.getEndDatePicker()]).toEqual([['03/10'], null]);
  range.getRangeToggle()!.setValue(true);
  expect(days(range.getValue())).toEqual(['03/10', '03/20']);
  // A plain date in place of a span switches the range off; the reset below makes it a range
  // again, without a value.
  range.setValue(day('2024-05-01'));
  settle();
  expect([range.getRange(), range.getRangeToggle()!.getValue()]).toEqual([false, false]);
  range.resetToDefault();
  expect([range.getRange(), range.getValue()]).toEqual([true, null]);
});

// The last column names what is missed: a required span lists its open fields behind the error
// name, a required day has the name alone. Half a span passes where nothing is required.
test.each([
  [{}, null, []],
  [{ required: true }, null, ['Due: Start, End']],
  [{ required: true }, { start: null, end: day('2024-03-10') }, ['Due: Start']],
  [{ required: true, defaultRange: false }, null, ['Due']],
  [{ defaultRange: false }, null, []],
  [{}, { start: null, end: day('2024-03-10') }, []],
])('a date range with %o and %o misses %o', (given, value, required) => {
  const range = mount(DateRange, { errorName: 'Due', value, ...given });
  expect(range.validate()).toEqual({ valid: !required.length, required, errors: [] });
});

test('the second time follows the first', () => {
  const at = (hours: number, minutes: number) => new Date(2026, 4, 1, hours, minutes);
  const range = mount(TimeRange, { minimumRange: 30, startTime: at(9, 0), endTime: at(12, 0) });
  settle();
  // Start 9:00 and 30 minutes make 9:30 the earliest end, so 9:15 is raised, in the field as well.
  range.getTmEnd()!.setValue(at(9, 15));
  settle();
  expect([range.getEndTime(), range.getTmEnd()!.getValue()]).toEqual([at(9, 30), at(9, 30)]);
  range.setStartTime(at(10, 0));
  expect(range.getValue()).toEqual({ start: at(10, 0), end: at(10, 30) });
  range.resetToDefault();
  expect(range.getValue()).toEqual({ start: at(9, 0), end: at(12, 0) });
  // A meeting that was saved on another day: its times are times of day.
  range.getTmStart()!.setValue(new Date(2026, 5, 8, 8, 0));
  expect(range.getValue()).toEqual({ start: new Date(2026, 5, 8, 8, 0), end: new Date(2026, 5, 8, 12, 0) });
  expect(range.validate().valid).toBe(true);
  // The end is raised to 23:30 and 30 minutes, midnight of the next day, hence the error. With the
  // start at 22:00 below, that midnight counts as 00:00 of the start's own day and is raised to
  // 22:30.
  range.getTmStart()!.setValue(at(23, 30));
  expect(range.validate().errors).toEqual(['The end must be on the same day as the start']);
  range.getTmStart()!.setValue(at(22, 0));
  expect(range.getValue()).toEqual({ start: at(22, 0), end: at(22, 30) });
});

test('times of a day long ago, when clocks differed by seconds from those of today, are the same times', () => {
  const at = (hours: number) => new Date(1880, 0, 1, hours, 30);
  const range = mount(TimeRange, { stepSize: 30, value: { start: at(9), end: at(10) } });
  settle();
  const shown = [range.getTmStart()!, range.getTmEnd()!].map(({ control }) => control.value);
  expect(shown).toEqual(['09:30 AM', '10:30 AM']);
});

test('the second field shows what counts, also when it is cleared or set too early once more', () => {
  const at = (date: number, hours: number) => new Date(2026, 10, date, hours);
  const days = mount(DateRange, { value: { start: at(10, 0), end: at(26, 0) } });
  const times = mount(TimeRange, { value: { start: at(10, 9), end: at(10, 11) } });
  settle();
  const choose = (second: DatePicker | TimePicker, values: readonly (Date | null)[]) =>
    values.map((value) => {
      second.setValue(value);
      settle();
      return second.getValue();
    });
  // The same input comes twice because the second one leaves the range's value as it was, and the
  // field must still be put back.
  expect(choose(days.getEndDatePicker()!, [null, null, at(8, 0)])).toEqual(Array(3).fill(at(10, 0)));
  expect(choose(times.getTmEnd()!, [at(10, 8), at(10, 8)])).toEqual(Array(2).fill(at(10, 9)));
});

test('both dates of a span can be read in a panel, clocks of twelve hours too', () => {
  const value = { start: new Date(2026, 10, 10, 22, 30), end: new Date(2026, 11, 26, 23, 30) };
  for (const kind of [DateRange, TimeRange]) {
    const range = mount<DateRange | TimeRange>(kind, { value });
    range.el.style.inlineSize = '328px';
    settle();
    const cut = [...range.el.querySelectorAll('input')].filter((each) => each.scrollWidth > each.clientWidth);
    expect(cut.map((each) => each.value)).toEqual([]);
  }
});
