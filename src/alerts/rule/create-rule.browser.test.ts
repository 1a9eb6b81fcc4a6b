/*
 * Runs the wizard for simple rules in a browser against a fake server, starting from a rule that
 * is complete enough to stand at the review. Each test goes back from there to an earlier step,
 * changes the rule directly and leaves the step again. They differ in what must follow: a saved
 * rule, a refusal or the way through the steps.
 */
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
  // Two fields that differ in their ID alone, 2 and 5, so the saved DISPLAY_FIELDS tell which one
  // was tested.
  const [amount, lines] = [2, 5].map((ID) => ({ ID, TYPE: 'NUMBER', OPERATOR: 8, VALUE: 3 }));
  const type = { ID: 7, CATEGORY_CD: 1, FIELDS: [amount!, lines!] };
  const testing = (criterion = amount!) => [{ COMBINATOR: 'AND', CONDITIONS: [criterion] }];
  const rule = new EditedRule({ ...choose(newRule(null), type), NAME: 'Large', CONDITIONS: testing() });
  const wizard = mount(CreateRule, { rule, height: 600 });
  await wizard.goToStep(wizard.getReview()!);
  await wizard.editStep(wizard.getCriteria()!);
  // The criterion moves from field 2 to field 5 after the review was reached, so display fields
  // worked out any earlier would be stale.
  rule.set({ CONDITIONS: testing(lines) });
  await wizard.btnBackTap();
  expect(wizard.activeItem).toBe(wizard.getReview());
  await new Promise((resolve) => setTimeout(resolve, 750));
  await page.getByRole('button', { name: 'Save' }).click();
  // Undefined until the request was sent, which is why the test polls it.
  const made = () => sent.find(({ name }) => name.endsWith('.CreateUserConfiguration'))?.fields;
  await expect.poll(made).toBeTruthy();
  // The rule travels as JSON text in one field; finish() has set its display fields just before
  // saving.
  expect(JSON.parse(made()!.CONFIGURATION!).DISPLAY_FIELDS).toEqual([5]);
});

test('a value that is out of range is refused also where its step was left on the way back to the review', async () => {
  fakeSession();
  const notices = recordedNotices();
  const { names } = fakeServer(() => ({ rows: [] }));
  // With at most 30 allowed, the 3 at the start passes and the 45 set later doesn't.
  const days = { ID: 2, TYPE: 'NUMBER', OPERATOR: 8, VALUE: 3, MAX_VALUE: 30 };
  const testing = (VALUE: number) => [{ COMBINATOR: 'AND', CONDITIONS: [{ ...days, VALUE }] }];
  const type = { ID: 7, CATEGORY_CD: 1, FIELDS: [days] };
  const rule = new EditedRule({ ...choose(newRule(null), type), NAME: 'Late', CONDITIONS: testing(3) });
  const wizard = mount(CreateRule, { rule, height: 600 });
  await wizard.goToStep(wizard.getReview()!);
  await wizard.editStep(wizard.getCriteria()!);
  rule.set({ CONDITIONS: testing(45) });
  await wizard.btnBackTap();
  await new Promise((resolve) => setTimeout(resolve, 750));
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('Enter 30 or less')]);
  // A refusal leads back to the step that holds the bad value, and nothing is sent.
  expect(wizard.activeItem).toBe(wizard.getCriteria());
  expect(names()).not.toContain('AlertsManagement.CreateUserConfiguration');
});

test('another type leads on through all steps, and back to the review', async () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const [quotes, orders] = [7, 8].map((ID) => ({ ID, CATEGORY_CD: 1, FIELDS: [] }));
  const rule = new EditedRule({ ...choose(newRule(null), quotes!), NAME: 'Large' });
  const wizard = mount(CreateRule, { rule, height: 600 });
  await wizard.goToStep(wizard.getReview()!);
  // Called without a type it goes back to the first one, so both calls below change the type's ID,
  // from 7 to 8 and from 8 to 7. That ID is what the wizard follows to lead on.
  const changeTo = async (type = quotes!) => {
    await wizard.editStep(wizard.getInformation()!);
    rule.set(choose(rule.asRule(), type));
  };
  await changeTo(orders);
  await wizard.btnBackTap();
  expect(wizard.activeItem).toBe(wizard.getReview());
  await changeTo();
  // "Back" still returned to the review, but going on after a change of type leads to the
  // criteria, the step that follows the information in this wizard.
  await wizard.nextStep();
  expect(wizard.activeItem).toBe(wizard.getCriteria());
});
