/*
 * Tests fields that hold two ends, alone and bound to a record, by typing, by keys on the thumbs
 * and by setting values from code. settle is called before looking at what follows from a changed
 * setting, such as the text in a box or a field of the record.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { field } from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { number, record } from '../../data/record';
import { DualSliderWithInputs, StepSlider, ValueRange } from '.';

test('a value range keeps the end that is not named, and null empties both', async () => {
  const range = mount(ValueRange, { value: { from: 'B', to: 'C' } });
  range.setValue({ from: 'A' });
  expect(range.getValue()).toEqual({ from: 'A', to: 'C' });
  // The key lands behind the "C" that is there, and the end which isn't typed in keeps its "A".
  await userEvent.type(page.getByRole('textbox', { name: 'To' }), '7');
  expect(range.getValue()).toEqual({ from: 'A', to: 'C7' });
  range.setValue(null);
  settle();
  expect([range.getValue(), range.getTxtFrom()!.control.value]).toEqual([{ from: null, to: null }, '']);
  expect(range.validate().valid).toBe(true);
  // An empty range is valid until a value is required.
  range.setRequired(true);
  expect(range.validate().valid).toBe(false);
});

test('the letter at each end of a range gives way to another one', async () => {
  // With room for one letter only, the new one can get in only by replacing the old one.
  const letter = { inputFilter: /[a-z]/i, maxLength: 1 };
  const range = mount(ValueRange, { value: { from: 'B', to: 'C' }, txtFrom: letter, txtTo: letter });
  await userEvent.click(page.getByRole('textbox', { name: 'From' }));
  await userEvent.keyboard('A');
  await userEvent.click(page.getByRole('textbox', { name: 'To' }));
  await userEvent.keyboard('D');
  expect(range.getValue()).toEqual({ from: 'A', to: 'D' });
});

/**
 * Both ends may be null, so the record can be created with just one of them.
 */
const Sales = record('test_sales', {
  SALES_MIN: number({ allowNull: true }),
  SALES_MAX: number({ allowNull: true }),
});

test('two thumbs and two numbers say the same, and neither passes the other', async () => {
  const sales = new Sales({ SALES_MIN: 20 });
  const slider = mount(DualSliderWithInputs, {
    lowValue: field(() => sales, 'SALES_MIN'),
    highValue: field(() => sales, 'SALES_MAX'),
  });
  settle();
  // The record was given no SALES_MAX, so the high end stands at the slider's maximum.
  expect(slider.getValue()).toEqual({ low: 20, high: 100 });
  const low = page.getByRole('slider', { name: 'From' });
  const high = page.getByRole('slider', { name: 'To' });
  await userEvent.fill(page.getByRole('textbox', { name: 'To' }), '30');
  await expect.element(high).toHaveValue('30');
  (low.element() as HTMLInputElement).focus();
  // Fifteen steps of one from 20 would lead to 35, but the low thumb stops at the high end, 30.
  await userEvent.keyboard('{ArrowRight>15}');
  settle();
  expect([slider.getValue(), sales.SALES_MIN, sales.SALES_MAX]).toEqual([{ low: 30, high: 30 }, 30, 30]);
  // The way back: a value set on the slider reaches the record and the thumbs.
  slider.setValue({ low: 5, high: 50 });
  settle();
  expect([sales.SALES_MIN, sales.SALES_MAX]).toEqual([5, 50]);
  await expect.element(low).toHaveValue('5');
});

test('a finger that scrolls the page from a slider leaves its value', () => {
  const step = mount(StepSlider, { value: 30 });
  const range = mount(DualSliderWithInputs, { lowValue: 20 });
  settle();
  for (const thumb of document.querySelectorAll<HTMLInputElement>('[type=range]')) {
    const shown = thumb.value;
    thumb.dispatchEvent(new PointerEvent('pointerdown'));
    // Events sent by a script don't move a thumb, so its value and the input event are supplied by
    // hand.
    thumb.value = '60';
    thumb.dispatchEvent(new Event('input'));
    // A browser sends this when it takes over a touch for scrolling; the value from before the
    // touch must then return.
    thumb.dispatchEvent(new PointerEvent('pointercancel'));
    settle();
    expect(thumb.value).toBe(shown);
  }
  expect([step.getValue(), range.getValue()]).toEqual([30, { low: 20, high: 100 }]);
});

test('bounds that are no numbers are the least and the most', () => {
  // The unreadable low end falls back to the minimum of 10, and the high end, which isn't given,
  // to 100.
  const slider = mount(DualSliderWithInputs, { minValue: 10, lowValue: 'abc' as never });
  settle();
  expect(slider.getValue()).toEqual({ low: 10, high: 100 });
});
