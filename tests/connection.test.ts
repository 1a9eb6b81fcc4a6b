import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, open } from './application';

const connect = (page: Page, network: 'online' | 'offline') =>
  page.evaluate((now) => {
    const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
    simulatedDevice.hand.answer({ network: now });
  }, network);
const answer = (page: Page, question: string, text: string) =>
  page.getByRole('alertdialog', { name: question }).getByRole('button', { name: text }).click();
const tabs = (page: Page) => page.getByRole('tab');

test('a guest without a connection waits for it', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated&network=offline`);
  const panel = page.getByRole('dialog', { name: 'No Connection' });
  await panel.waitFor();
  await page.keyboard.press('Escape');
  await panel.getByRole('button', { name: 'Retry' }).click();
  await page.waitForTimeout(700);
  expect([await page.getByRole('alertdialog').count(), await panel.count()]).toEqual([0, 1]);

  await connect(page, 'online');
  await answer(page, 'Connection Found', 'No');
  await panel.getByRole('button', { name: 'Retry' }).click();
  await answer(page, 'Connection Found', 'Yes');
  await panel.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
});

test('staff go on with what the device holds, and are asked only while it matters', async () => {
  const page = await open('tablet');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES');
  await page.getByRole('heading', { name: 'Sales Dashboard' }).waitFor();
  // Cards that still load would say first that they can't.
  await page.waitForLoadState('networkidle');
  await connect(page, 'offline');
  await page.getByRole('alertdialog', { name: 'Connection Lost' }).waitFor();
  await connect(page, 'online');
  await expect.poll(() => page.getByRole('alertdialog').count()).toBe(0);

  await page.getByRole('tab', { name: 'Search' }).click();
  await page.goto(`${inject('address')}#activities/create?ACCT_TQ_LOC=TX13`);
  const subject = page.getByRole('textbox', { name: 'Subject' });
  await subject.fill('Ask for the drawings');
  await connect(page, 'offline');
  await answer(page, 'Connection Lost', 'Yes');
  await answer(page, 'Unsaved Changes', 'No');
  await expect.poll(() => tabs(page).count()).toBe(5);
  expect(await subject.inputValue()).toBe('Ask for the drawings');
  await connect(page, 'online');

  await connect(page, 'offline');
  await answer(page, 'Connection Lost', 'Yes');
  await answer(page, 'Unsaved Changes', 'Yes');
  await page.getByRole('heading', { name: 'Applications' }).waitFor();
  expect(await page.getByRole('dialog', { name: 'No Connection' }).count()).toBe(0);
  expect([await page.getByText('Activities').count(), await page.getByText('TQ Meetings').count()]).toEqual([
    0, 1,
  ]);
  await connect(page, 'online');
  await answer(page, 'Connection Found', 'Yes');
  await expect.poll(() => tabs(page).count()).toBe(5);
});
