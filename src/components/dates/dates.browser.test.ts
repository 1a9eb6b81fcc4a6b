/*
 * Runs the calendar, the date field and the time sheet in a real browser, with clicks, keys and
 * measured positions. Sheets are created directly and ended in a finally block, so that a failed
 * test leaves none open for the next; a changed viewport is put back there too.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { create } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { DatePicker } from './date-picker';
import { DateSheet } from './date-sheet';
import type { Sheet } from './picked-date';
import { TimeSheet } from './time-sheet';

/**
 * The returned list goes on filling while the sheet is open, so a test can look at it before and
 * after DONE.
 */
function opened(sheet: Sheet, pattern: string) {
  const changes: string[] = [];
  sheet.on('change', (_sheet, date) => changes.push(writeDate(date, pattern)));
  sheet.show();
  return changes;
}

/**
 * Without exact a name also matches as a part of others: "2026" would find "June 2026" and every
 * other month of that page.
 */
const tap = (name: string) => userEvent.click(page.getByRole('button', { name, exact: true }));

test('a day is found through years and months; only DONE takes it', async () => {
  // June has no 31st, so a step on from May 31 must not slip into July.
  const sheet = create(DateSheet, { value: new Date(2026, 4, 31), maxDate: new Date(2026, 7, 14) });
  const changes = opened(sheet, 'Y-m-d');
  try {
    await tap('Next');
    await expect.element(page.getByText('June 2026')).toBeVisible();
    await tap('June 2026');
    await tap('2026');
    await tap('2024');
    await tap('February 2024');
    await tap('Thursday, February 29, 2024');
    // The taps have moved the value by now, but nobody has been told.
    expect(changes).toEqual([]);
    await tap('DONE');
    expect(changes).toEqual(['2024-02-29']);
    sheet.setMinDate(new Date(2026, 6, 1));
    settle();
    expect(writeDate(sheet.getValue(), 'Y-m-d')).toBe('2026-07-01');
    // July is the page of the new minDate, so there is no way back; August still holds the
    // maxDate.
    expect([sheet.canTurn(-1), sheet.canTurn(1)]).toEqual([false, true]);
  } finally {
    sheet.end();
  }
});

test('the arrows stay under the finger from month to month', async () => {
  const sheet = create(DateSheet, { value: new Date(2026, 10, 14) });
  sheet.show();
  try {
    const previous = page.getByRole('button', { name: 'Previous', exact: true });
    await expect.element(previous).toBeVisible();
    // Measured from the lower edge of the sheet, so that its own movement on the screen does not
    // count.
    const height = () =>
      previous.element().getBoundingClientRect().top - sheet.el.getBoundingClientRect().bottom;
    const before = height();
    // September to November 2026 fit into five weeks that begin on Sunday; August begins on a
    // Saturday and needs six.
    for (const month of ['October', 'September', 'August']) {
      sheet.turn(-1);
      await expect.element(page.getByText(`${month} 2026`)).toBeVisible();
      expect(height()).toBe(before);
    }
  } finally {
    sheet.end();
  }
});

test('keys open the calendar and go from day to day, past weekends and into the next month', async () => {
  const date = mount(DatePicker, { value: new Date(2026, 0, 30), disableWeekends: true });
  const pick = async (keys: string) => {
    date.focus();
    await userEvent.keyboard(keys);
    return [writeDate(date.getValue()!, 'Y-m-d'), document.activeElement === date.control];
  };
  // January 30 is a Friday: right leads to Monday, February 2, down to the 9th. The two Tabs pass
  // CANCEL and reach DONE, and afterwards the field has the focus again.
  expect(await pick('{Enter}{ArrowRight}{ArrowDown}{Tab}{Tab}{Enter}')).toEqual(['2026-02-09', true]);
  // Whoever types or pastes a date sees that it is chosen here.
  expect(await pick('2/10{ArrowRight}{Enter}')).toEqual(['2026-02-10', true]);
  // A bare paste event is enough to open the calendar; the arrow then goes from the 10th to the
  // 11th, and Enter on that day confirms it.
  date.control.dispatchEvent(new ClipboardEvent('paste'));
  await userEvent.keyboard('{ArrowRight}{Enter}');
  expect(writeDate(date.getValue()!, 'Y-m-d')).toBe('2026-02-11');
});

test('keys lead to days that can be seen, also where a month has no room', async () => {
  await page.viewport(480, 237);
  const sheet = create(DateSheet, { value: new Date(2026, 4, 1) });
  try {
    sheet.show();
    const buttons = sheet.el.querySelector('.footer')!;
    for (const day of [8, 15, 22, 29]) {
      await userEvent.keyboard('{ArrowDown}');
      // Each arrow key moves the focus along with the value, so the focused element is the chosen
      // day.
      const chosen = document.activeElement!;
      expect(chosen.textContent!.trim()).toBe(writeDate(new Date(2026, 4, day), 'd'));
      const { bottom } = chosen.getBoundingClientRect();
      // The day must end above the footer, or the buttons would cover it.
      expect(bottom).toBeLessThanOrEqual(buttons.getBoundingClientRect().top);
    }
  } finally {
    sheet.end();
    await page.viewport(400, 800);
  }
});

test('a time is chosen by column, with finger or keyboard', async () => {
  // With steps of 15 minutes, 0:52 is shown as 45, not as the next full hour.
  const sheet = create(TimeSheet, { value: new Date(2026, 4, 1, 0, 52), stepSize: 15 });
  const changes = opened(sheet, 'g:i A');
  try {
    await expect.element(page.getByRole('option', { name: '45' })).toHaveAttribute('aria-selected', 'true');
    await userEvent.click(page.getByRole('option', { name: 'PM' }));
    // The next key has to wait until the column has taken PM.
    await expect.poll(() => sheet.getAmpm()!.getValue()).toBe('PM');
    sheet.getHours()!.el.focus();
    // Hour 0 reads as 12, and the key moves it to 11 while PM stays.
    await userEvent.keyboard('{ArrowUp}');
    await tap('DONE');
    expect(changes).toEqual(['11:45 PM']);
  } finally {
    sheet.end();
  }
});

test('the chosen time stands within its frame also on a phone that lies on its side', async () => {
  await page.viewport(740, 280);
  const sheet = create(TimeSheet, { value: new Date(2026, 4, 1, 10, 30) });
  const middleOf = (el: Element) => {
    const { top, bottom } = el.getBoundingClientRect();
    return (top + bottom) / 2;
  };
  try {
    sheet.show();
    const chosen = page.getByRole('option', { name: '30' });
    await expect.element(chosen).toHaveAttribute('aria-selected', 'true');
    // With 0 digits the two middles may differ by less than half a pixel.
    expect(middleOf(chosen.element())).toBeCloseTo(middleOf(sheet.inner), 0);
  } finally {
    sheet.end();
    await page.viewport(400, 800);
  }
});
