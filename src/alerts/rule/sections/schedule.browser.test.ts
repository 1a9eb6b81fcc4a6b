/*
 * Checks the schedule forms in a real browser: the limits on an end date, what typing into a
 * monthly rule stores, and whether a time zone fits on a narrow screen. Each test mounts a form on
 * its own EditedRule and then looks at the record or the page.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Form } from '../../../components/fields';
import type { Kind } from '../../../foundation/component';
import { setLetters } from '../../../foundation/testing/letters';
import { mount } from '../../../foundation/testing/mount';
import { EditedRule } from '../edited-rule';
import { newSchedule } from '../schedule';
import { frequencyForms } from './frequency';
import { scheduleSection } from './schedule';

test.each([
  [28, ['Choose 12/29/2026 or later']],
  [29, []],
])('a rule that begins anew on 12/29 doesn’t end before: 12/%i', (day, errors) => {
  // Months count from zero in a JavaScript date: 8 is September and 11 is December.
  const SCHEDULE = { ...newSchedule(), START_DATE: new Date(2026, 8, 1), END_DATE: new Date(2026, 11, day) };
  const value = new EditedRule({ IS_EDITABLE: true, SCHEDULE });
  const form = mount(scheduleSection.form.kind as Kind<Form<EditedRule>>, { value });
  // The end is valid at first, as the start is still 1 September; this shows that the later error
  // comes from moving the start.
  expect(form.validate().errors).toEqual([]);
  // The start is now 2 pm on the 29th, while an end on the 29th means midnight, 14 hours earlier.
  // That it still passes shows that days are compared, not times.
  value.SCHEDULE = { ...SCHEDULE, START_DATE: new Date(2026, 11, 29, 14) };
  expect(form.validate().errors).toEqual(errors);
});

test('whoever can’t see a monthly rule enters how often its weekday comes, not its day', async () => {
  const value = new EditedRule({ IS_EDITABLE: true, SCHEDULE: newSchedule() });
  mount(frequencyForms.M.kind as Kind<Form<EditedRule>>, { value });
  await userEvent.click(page.getByRole('textbox', { name: 'Frequency of the weekday' }));
  await userEvent.keyboard('2');
  // Typing the 2 must also turn SPECIFIC off and leave FREQUENCY_SPECIFIC at 1, so that the
  // weekday's frequency is what counts.
  expect(value.SCHEDULE.frequencies.M).toMatchObject({
    FREQUENCY_SPECIFIC: 1,
    FREQUENCY_RELATIVE: 2,
    SPECIFIC: false,
  });
});

test('a narrow phone tells Chicago from New York in large letters', async () => {
  setLetters('130%');
  const { frequencies, ...others } = newSchedule();
  const D = { ...frequencies.D, TIMEZONE: 'America/Chicago' };
  const SCHEDULE = { ...others, frequencies: { ...frequencies, D } };
  const value = new EditedRule({ IS_EDITABLE: true, SCHEDULE });
  mount(frequencyForms.D.kind as Kind<Form<EditedRule>>, { value }).el.style.width = '360px';
  const zone = page.getByRole('combobox', { name: 'Time Zone' });
  await expect.element(zone).toHaveValue(expect.stringContaining('Chicago'));
  const { scrollWidth, clientWidth } = zone.element();
  // A scrollWidth above the clientWidth would mean that part of the text is cut off.
  expect(scrollWidth).toBeLessThanOrEqual(clientWidth);
});
