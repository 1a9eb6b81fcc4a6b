import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { open, signIn } from './application';

const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
const keyword = (page: Page) => page.getByRole('textbox', { name: /^Keyword/ }).filter({ visible: true });
const comments = (page: Page) => page.getByRole('textbox', { name: 'Comments' }).last();
const showTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();
const goTo = (page: Page, hash: string) => page.evaluate((to) => (location.hash = to), hash);

/** The device also offers to know their finger. */
async function begin(page: Page, name: string) {
  await signIn(page, name);
  const fingerprint = page.getByRole('alertdialog', { name: 'Notice' });
  if (page.url().includes('simulated')) await fingerprint.getByRole('button', { name: 'No' }).click();
}

/** The device has slept for hours. */
const sleep = (page: Page) =>
  page.evaluate(() => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + 8 * 60 * 60_000;
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  });

/** What everybody finds who comes to a device that somebody else has used. */
async function expectNothingOfOthers(page: Page) {
  await showTab(page, 'Search');
  await expect.poll(() => keyword(page).inputValue()).toBe('');
  await showTab(page, 'Cart');
  await page.getByText('There are currently no items in your cart').waitFor();
  await goTo(page, 'contact/contact');
  await expect.poll(() => comments(page).inputValue()).toBe('');
}

test('three people share a device, and none sees what was another one’s', async () => {
  let page = await open('phone');
  const context = page.context();
  await page.goto(`${inject('address')}?device=simulated`);
  await begin(page, 'WAREHOUSE');
  await goTo(page, 'count');
  await page.getByRole('link', { name: 'Aisle C' }).click();
  await page.getByText('Item 1 of').waitFor();
  for (const key of ['1', '2', 'Next']) await tap(page, key);
  await page.getByText('Item 2 of').waitFor();
  await page.close();

  page = await context.newPage();
  await page.goto(`${inject('address')}?device=simulated`);
  await begin(page, 'buyer@lonestar.example');
  await expectNothingOfOthers(page);
  await goTo(page, 'count');
  await page.getByRole('heading', { name: 'Count Groups' }).waitFor();
  await page.getByRole('link', { name: 'Press Room Cabinet' }).waitFor();
  expect(await page.getByText('Aisle C').count()).toBe(0);
  await goTo(page, 'products/detail?itemNo=00106531');
  await tap(page, 'Add to Cart');
  await tap(page, 'OK');
  await showTab(page, 'Search');
  await keyword(page).fill('for Linda');
  await goTo(page, 'contact/contact');
  await comments(page).fill('Linda writes');
  await sleep(page);
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
  expect(await page.getByText('Linda').filter({ visible: true }).count()).toBe(0);
  await expectNothingOfOthers(page);

  await begin(page, 'shop@hallrepair.example');
  await expectNothingOfOthers(page);
});

test('whoever opens the browser days later is a guest while the server cannot say more', async () => {
  const first = await open('tablet');
  await begin(first, 'buyer@lonestar.example');
  const context = first.context();
  await first.close();
  await context.addInitScript(() => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + 3 * 24 * 60 * 60_000;
  });
  await context.route(/checkStatus/, (each) => each.fulfill({ status: 500 }));
  const page = await context.newPage();
  await page.goto(`${inject('address')}#myaccount`);
  await page.getByRole('heading', { name: 'Sign In' }).waitFor();
  expect(await page.getByText(/Linda|Lone Star/).count()).toBe(0);
  await context.unroute(/checkStatus/);
  await page.reload();
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
});
