import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, open } from './application';

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
const amount = (text: string | null) => Number((text ?? '').replace(/[^\d.-]/g, ''));

/** What may be sold, as the card on Home tells. */
async function valueOnHome(page: Page) {
  const amounts = seen(page, '.pipeline-report-widget dd');
  await amounts.first().waitFor();
  return amount(await amounts.first().textContent());
}

test('an opportunity whose answer was lost is there once, takes an order and counts at the region', async () => {
  const page = await open('phone');
  await continueAs(page, 'REGION');
  const before = await valueOnHome(page);
  await continueAs(page, 'SALES', 'projects/list');
  await button(page, 'Actions').click();
  await button(page, 'Create Opportunity').click();
  const field = (name: string) => page.getByRole('textbox', { name, exact: true });
  await field('Title').fill('Spare drives');
  await button(page, 'Done').click();
  await page.getByText('Project Description').waitFor();
  await button(page, 'OK').click();
  await field('Description').fill('One for each press');
  await button(page, 'Done').click();
  await page.getByRole('combobox', { name: 'Customer' }).fill('Lone Star');
  await page.getByRole('option', { name: 'TX1310000100' }).click();
  await page.getByText('Customer Address').waitFor();
  await button(page, 'Done').click();
  for (const name of ['Product Groups', 'Manufacturers'])
    await page.getByRole('group', { name }).getByRole('button', { name: 'Next' }).click();
  await field('Potential Revenue').fill('5000');
  await page.evaluate(() =>
    fetch('/torvek3/practice/lost?operation=ProjectTrackingCommon.CreateProject', { method: 'POST' }),
  );
  await button(page, 'Done').click();
  await page.getByText('may have arrived').waitFor();
  await button(page, 'OK').click();
  for (let step = 0; step < 5; step++) await button(page, 'Back').click();
  const made = seen(page, '.project-tracking-project-list .row').filter({ hasText: 'Spare drives' });
  await expect.poll(() => made.count()).toBe(1);

  const order = await page.evaluate(async () => {
    const asked = {
      OTW_currLoc: 'TX13',
      tabType: 'orders',
      omType: 'Order',
      OM_ORDER_SRCH_CUSTOMER: '10000100',
    };
    const body = new URLSearchParams({ ...asked, OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'O' });
    const reply = await fetch('/torvek3/tqm/json/TorvekMobileTransactions.OrderManagementOrderList', {
      method: 'POST',
      body,
    });
    // The oldest one belongs to no opportunity yet.
    return (await reply.json()).orders.at(-1).ORDER_CTL_NO as string;
  });
  await continueAs(page, 'SALES', `projects/list/TX13/10000100/${order}`);
  await seen(page, '.link-pipeline-projects-list .row').filter({ hasText: 'Spare drives' }).click();
  await page.getByText(`Link order #${order} to Spare drives?`).waitFor();
  await button(page, 'Yes').click();
  await page.getByText('Order successfully linked to project.').waitFor();
  await continueAs(page, 'REGION');
  const after = await valueOnHome(page);
  expect(after - before).toBe(5000);
});
