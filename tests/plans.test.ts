import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, open } from './application';

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });

test('an activity keeps its meeting until the calendar takes it, and neither is there twice', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES', 'activities/list');
  const answer = (calendar: 'accept' | 'refuse') =>
    page.evaluate((given) => {
      const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
      simulatedDevice.hand.answer({ calendar: given });
    }, calendar);
  const events = () =>
    page.evaluate(() => {
      const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
      return simulatedDevice.hand.happenings.filter(([what]) => what === 'event').length;
    });
  // While a page slides in, the one before is seen too.
  const edit = page.locator('.activities-edit');
  const meeting = page.locator('.activities-form-meeting-info');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const save = edit.getByRole('button', { name: 'Save' });

  await button('Create Activity').click();
  await edit.getByRole('textbox', { name: 'Subject' }).fill('Agree on the shutdown');
  await button('Schedule Meeting').click();
  await meeting.getByRole('textbox', { name: 'Subject' }).fill('Shutdown');
  await meeting.getByRole('button', { name: 'Save' }).click();
  await answer('refuse');
  await save.click();
  await page.getByText('did not take the meeting').waitFor();
  await button('OK').click();
  await page.getByRole('heading', { name: 'Edit Activity' }).waitFor();
  await answer('accept');
  await save.click();

  const made = seen(page, '.activities-list .row').filter({ hasText: 'Agree on the shutdown' });
  await made.click();
  await page.getByRole('heading', { name: 'Scheduled Meetings' }).waitFor();
  expect(await events()).toBe(1);
  await page.goBack();
  await expect.poll(() => made.count()).toBe(1);
});
