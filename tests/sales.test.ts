import { expect, inject, test } from 'vitest';
import { continueAs, lookAtIt, open } from './application';

const dollars = (text: string | null) => Number(text?.replace(/[$,]/g, ''));

test('a division follows the month from its sum to a customer, and goes back the same way', async () => {
  const page = await open('phone');
  // High enough for all rows of a level.
  await page.setViewportSize({ width: 400, height: 2400 });
  await continueAs(page, 'DIVISION');
  const card = page.locator('.sales-performance-summary');
  const row = card.getByRole('listitem').filter({ hasText: 'Sales' });
  const figure = async () => dollars(await row.locator('.amount').textContent());
  // On the month's first working day it has the figure of the day.
  const ofMonth = page.waitForResponse(
    (each) => each.url().includes('salesDB.summary') && !!each.request().postData()?.includes('MTD'),
  );
  await card.getByRole('tab', { name: 'MTD' }).click();
  const { rows: figures } = await (await ofMonth).json();
  let sum = Math.trunc(figures[0].amount);
  expect(sum).toBeGreaterThan(0);
  await expect.poll(figure).toBe(sum);
  await row.click();

  // While it slides in, the one before is seen too.
  const detail = page.locator('.sales-performance-detail').filter({ visible: true }).last();
  const rows = detail.locator('.row');
  const option = (name: string) => detail.getByRole('tab', { name, exact: true });
  const amount = detail.getByRole('columnheader', { name: 'AMOUNT' });
  for (const level of ['Division', 'Branch', 'Customer']) {
    await option(level).click();
    await amount.dblclick();
    // Whole dollars are cut in each row.
    const isWholeAndSorted = async () => {
      const texts = await rows.locator('.amount').filter({ visible: true }).allTextContents();
      const amounts = texts.map(dollars);
      const rest = sum - amounts.reduce((all, each) => all + each, 0);
      const isWhole = rest >= 0 && (rest < amounts.length || level === 'Customer');
      return isWhole && amounts.every((each, at) => at === 0 || each <= amounts[at - 1]!);
    };
    await expect.poll(isWholeAndSorted).toBe(true);
    if (level === 'Customer') break;
    const first = (await rows.first().locator('.amount').textContent()) ?? '';
    sum = dollars(first);
    await rows.filter({ hasText: first }).first().click();
  }
  // The customer is of another location than the person, who comes back from there to the same list.
  const hash = () => new URL(page.url()).hash;
  const list = hash();
  await rows.first().click();
  await page.getByRole('button', { name: 'Add Quote/Order' }).click();
  await expect.poll(hash).toBe('#products');
  await page.goBack();
  await expect.poll(hash).toMatch(/^#customer/);
  // Of two steps at once, the second isn't taken.
  await lookAtIt(page);
  await page.goBack();
  await expect.poll(hash).toBe(list);
  await expect.poll(() => option('Customer').getAttribute('aria-selected')).toBe('true');
  await page.goBack();
  await expect.poll(() => option('Branch').getAttribute('aria-selected')).toBe('true');
  // Whoever chooses another location has done with the branches of this one.
  await page.evaluate(() => void (location.hash = 'selectloc'));
  const other = page.getByRole('button', { name: /^Set \w+\d$/ }).first();
  const name = (await other.getAttribute('aria-label'))!.slice(4).toLowerCase();
  await other.click();
  await expect.poll(hash).toMatch(new RegExp(`/${name}$`));
});

test('what was tapped in a card stands beside it on a tablet, and follows the location', async () => {
  const page = await open('tablet');
  await continueAs(page, 'REGION');
  const title = (text: string | RegExp) => page.getByRole('heading', { name: text }).waitFor();
  const marked = page.locator('.sales-view [aria-current=true]');
  await title(/^Sales - /);
  // A month that has just begun leaves some branches without orders.
  await page.getByRole('tab', { name: '6 Months' }).click();
  for (const name of ['GP%', 'Orders']) {
    await page.locator('.sales-summary').getByText(name).first().click();
    await title(name === 'Orders' ? /^Orders Created/ : /^GP%/);
    await expect.poll(() => marked.count()).toBe(1);
  }
  // A branch of the region follows the card's period, but doesn't stay beside the cards of another one.
  await page.locator('.sales-insight-detail .row').filter({ hasText: 'TX14' }).click();
  await expect.poll(() => page.url()).toMatch(/\/ytd_\d+\/tx14$/);
  for (const [name, span] of Object.entries({ Daily: 'daily', '6 Months': 'ytd' })) {
    await page.getByRole('tab', { name }).last().click();
    await expect.poll(() => page.url()).toMatch(new RegExp(`/${span}_\\d+/tx14$`));
  }
  await page.getByRole('button', { name: 'RG13' }).click();
  await page.locator('.location-selector').getByText('RG13 - Lone Star').click();
  await page.getByRole('button', { name: 'Set TX13' }).click();
  await expect
    .poll(() => new URL(page.url()).hash)
    .toMatch(/^#sales\/insight\/detail\/ob\/ytd_\d+\/brch\/tx13$/);

  // The dashboard beside which it opens again is the first page: another one below would have a way back to it.
  await page.reload();
  await title(/^Orders Created/);
  await page.waitForLoadState('networkidle');
  expect(await page.locator('.titlebar').getByRole('button', { name: 'Back' }).count()).toBe(0);

  // It stays as it was when staff have to sign in again, and follows the period that they choose in the card.
  await page.context().request.post(`${inject('address')}torvek3/practice/expire`);
  await page.getByRole('tab', { name: 'MTD' }).first().click();
  const password = page.getByLabel('Enter Password');
  await password.fill('Torvek26');
  await page.getByRole('button', { name: 'Sign In', exact: true }).last().click();
  await password.waitFor({ state: 'detached' });
  await page.waitForLoadState('networkidle');
  await title(/^Orders Created - .*6 Months$/);
  // The card has the month's orders, which it isn't made up of.
  expect(await marked.count()).toBe(0);
  await page.getByRole('tab', { name: 'Daily' }).nth(1).click();
  await title(/^Orders Created - \d+\/\d+\/\d+$/);
  await expect.poll(() => marked.count()).toBe(1);
});
