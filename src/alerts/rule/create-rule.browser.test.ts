import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { CreateRule } from './create-rule';
import { EditedRule } from './edited-rule';
import { choose, newRule } from './rule';

test('alerts show what their rule tests, also where that was changed on the way back to the review', async () => {
  fakeSession();
  recordedNotices();
  const { sent } = fakeServer(() => ({ rows: [] }));
  const [amount, lines] = [2, 5].map((ID) => ({ ID, TYPE: 'NUMBER', OPERATOR: 8, VALUE: 3 }));
  const type = { ID: 7, CATEGORY_CD: 1, FIELDS: [amount!, lines!] };
  const testing = (criterion = amount!) => [{ COMBINATOR: 'AND', CONDITIONS: [criterion] }];
  const rule = new EditedRule({ ...choose(newRule(null), type), NAME: 'Large', CONDITIONS: testing() });
  const wizard = mount(CreateRule, { rule, height: 600 });
  await wizard.goToStep(wizard.getReview()!);
  await wizard.editStep(wizard.getCriteria()!);
  rule.set({ CONDITIONS: testing(lines) });
  await wizard.btnBackTap();
  expect(wizard.activeItem).toBe(wizard.getReview());
  await new Promise((resolve) => setTimeout(resolve, 750));
  await page.getByRole('button', { name: 'Save' }).click();
  const made = () => sent.find(({ name }) => name.endsWith('.CreateUserConfiguration'))?.fields;
  await expect.poll(made).toBeTruthy();
  expect(JSON.parse(made()!.CONFIGURATION!).DISPLAY_FIELDS).toEqual([5]);
});
