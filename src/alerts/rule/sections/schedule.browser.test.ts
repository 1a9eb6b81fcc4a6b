import { expect, test } from 'vitest';
import type { Form } from '../../../components/fields';
import type { Kind } from '../../../foundation/component';
import { mount } from '../../../foundation/testing/mount';
import { EditedRule } from '../edited-rule';
import { newSchedule } from '../schedule';
import { scheduleSection } from './schedule';

test.each([
  [28, ['Choose 12/29/2026 or later']],
  [29, []],
])('a rule that begins anew on 12/29 doesn’t end before: 12/%i', (day, errors) => {
  const SCHEDULE = { ...newSchedule(), START_DATE: new Date(2026, 8, 1), END_DATE: new Date(2026, 11, day) };
  const value = new EditedRule({ IS_EDITABLE: true, SCHEDULE });
  const form = mount(scheduleSection.form.kind as Kind<Form<EditedRule>>, { value });
  expect(form.validate().errors).toEqual([]);
  value.SCHEDULE = { ...SCHEDULE, START_DATE: new Date(2026, 11, 29, 14) };
  expect(form.validate().errors).toEqual(errors);
});
