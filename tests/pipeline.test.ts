import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, open } from './application';

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
const field = (page: Page, name: string) =>
  page.getByRole('textbox', { name, exact: true }).filter({ visible: true });
const amount = (text: string) => Number(text.replace(/[^\d.-]/g, ''));

/** Reads a message and answers it. */
async function told(page: Page, text: string, answer = 'OK') {
  const message = page.getByRole('alertdialog').filter({ hasText: text });
  await message.getByRole('button', { name: answer }).click();
  await message.waitFor({ state: 'detached' });
}

/** Value, shipped, not shipped and quoted, as the card on Home tells. */
async function amountsOnHome(page: Page) {
  const amounts = seen(page, '.pipeline-report-widget dd');
  await amounts.first().waitFor();
  return (await amounts.allTextContents()).map(amount);
}

/** How many opportunities the rows of a list have together; it draws only those in view, so it is read to its end. */
const countOf = (list: Locator) =>
  list.evaluate(async (el) => {
    const scroller = el.querySelector('.scrollable') ?? el;
    const counts = new Map<number, number>();
    let [height, still] = [0, 0];
    while (still < 5) {
      for (const row of el.querySelectorAll<HTMLElement>('.row')) {
        // A row without a number is one opportunity.
        const [, count = '1'] = /PROJECTS\s+([\d,]+)/.exec(row.innerText) ?? [];
        const top = Math.round(row.getBoundingClientRect().top + scroller.scrollTop);
        if (row.offsetParent) counts.set(top, Number(count.replace(',', '')));
      }
      const before = scroller.scrollTop;
      scroller.scrollTop += 300;
      await new Promise((resolve) => setTimeout(resolve, 50));
      still = scroller.scrollTop === before && scroller.scrollHeight === height ? still + 1 : 0;
      height = scroller.scrollHeight;
    }
    scroller.scrollTop = 0;
    return [...counts.values()].reduce((sum, count) => sum + count, 0);
  });

test('the way down from the company adds up at every step, and leads back to the same rows', async () => {
  const page = await open('tablet');
  await continueAs(page, 'EXECUTIVE');
  await seen(page, '.pipeline-report-widget').getByText('VIEW FULL DETAILS').click();
  const lists = seen(page, '.project-tracking-report-list');
  const way = ['US00', 'GP02', 'DV05', 'TX13', 'Bluewater Bottling'];
  const rows: string[][] = [];
  for (const name of way) {
    const list = lists.last();
    const row = list.locator('.row').filter({ hasText: name });
    const [, count = ''] = /PROJECTS\s+([\d,]+)/.exec(await row.innerText()) ?? [];
    rows.push(await list.locator('.row').allInnerTexts());
    await row.click();
    await expect.poll(() => countOf(lists.last())).toBe(amount(count));
  }
  await lists.last().getByText('Confidence Level').click();
  await page.getByText('Opportunity Control Number').waitFor();
  await button(page, 'Back').click();
  await lists.last().getByText('Confidence Level').waitFor();
  for (const before of rows.slice(1).toReversed()) {
    await button(page, 'Back').click();
    await expect.poll(() => lists.last().locator('.row').allInnerTexts()).toEqual(before);
  }
});

test('an opportunity whose answer was lost is there once, takes an order and counts at the region', async () => {
  const page = await open('phone');
  await continueAs(page, 'REGION');
  const before = await amountsOnHome(page);
  await continueAs(page, 'SALES', 'projects/list');
  await button(page, 'Actions').click();
  await button(page, 'Create Opportunity').click();
  await field(page, 'Title').fill('Spare drives');
  await button(page, 'Done').click();
  await told(page, 'Project Description');
  await field(page, 'Description').fill('One for each press');
  await button(page, 'Done').click();
  await page.getByRole('combobox', { name: 'Customer' }).fill('Lone Star');
  await page.getByRole('option', { name: 'TX1310000100' }).click();
  await page.getByText('Customer Address').waitFor();
  await button(page, 'Done').click();
  for (const name of ['Product Groups', 'Manufacturers'])
    await page.getByRole('group', { name }).getByRole('button', { name: 'Next' }).click();
  await field(page, 'Potential Revenue').fill('5000');
  await page.evaluate(() =>
    fetch('/torvek3/practice/lost?operation=ProjectTrackingCommon.CreateProject', { method: 'POST' }),
  );
  await button(page, 'Done').click();
  await told(page, 'may have arrived');
  for (let step = 0; step < 5; step++) await button(page, 'Back').click();
  const made = seen(page, '.project-tracking-project-list .row').filter({ hasText: 'Spare drives' });
  await expect.poll(() => made.count()).toBe(1);

  // The oldest one belongs to no opportunity yet, and was shipped long ago.
  const order = await page.evaluate(async () => {
    const body = new URLSearchParams({
      OTW_currLoc: 'TX13',
      tabType: 'orders',
      omType: 'Order',
      OM_ORDER_SRCH_CUSTOMER: '10000100',
      OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'O',
    });
    const reply = await fetch('/torvek3/tqm/json/TorvekMobileTransactions.OrderManagementOrderList', {
      method: 'POST',
      body,
    });
    return (await reply.json()).orders[0];
  });
  const number: string = order.ORDER_CTL_NO;
  await continueAs(page, 'SALES', `projects/list/TX13/10000100/${number}`);
  await seen(page, '.link-pipeline-projects-list .row').filter({ hasText: 'Spare drives' }).click();
  await told(page, `Link order #${number} to Spare drives?`, 'Yes');
  await page.getByText('Order successfully linked to project.').waitFor();
  await continueAs(page, 'REGION');
  const after = await amountsOnHome(page);
  const [value, shipped, ...others] = after.map((each, index) => each - before[index]!);
  expect([value, ...others]).toEqual([5000, 0, 0]);
  // The card leaves the cents out.
  expect(Math.abs(shipped! - order.EXTENDED_PRICE)).toBeLessThan(1);
});
