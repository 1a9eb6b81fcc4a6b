/*
 * Follows a seller through the pages about a customer and compares what one page says with what
 * the next one shows. Amounts and counts are read from the page and carried along, so none has to
 * be known beforehand. During a slide two pages can be in view, which is why `heading` and
 * `button` go through `latest` and take the last visible match.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, lookAtIt, open, place } from './application';

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
// While a page slides in, the one before is seen too.
const latest = (found: Locator) => found.filter({ visible: true }).last();
const heading = (page: Page, name: string) =>
  latest(page.getByRole('heading', { name, exact: true })).waitFor();
const button = (page: Page, name: string | RegExp) => latest(page.getByRole('button', { name }));

/**
 * Returns as soon as Enter is pressed, so callers have to wait for the results themselves.
 */
async function search(page: Page, text: string) {
  await page.getByRole('tab', { name: 'Search' }).click();
  await page.getByRole('tab', { name: 'Customer' }).click();
  const box = page.getByPlaceholder('Customer Account Name or Number');
  await box.fill(text);
  await box.press('Enter');
}

test('a seller goes from the search to what a customer owes and has ordered, and keeps a bookmark', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES');
  // On some days no other one is open.
  await place(page, 'Order', '10000100');
  await search(page, '10000100');
  await seen(page, '.customer-list-search-results .row').first().click();
  await heading(page, 'Lone Star Paper Company');

  const card = seen(page, '.accountsreceivablewidget');
  // The amount is kept as text and looked for exactly, so both pages have to write it in the same
  // form.
  const due = (await card.locator('.figure').first().textContent())!.trim();
  await card.getByRole('button', { name: 'VIEW FULL DETAILS' }).click();
  await heading(page, 'Accounts Receivable');
  await seen(page, '.account-page').getByText(due, { exact: true }).first().waitFor();
  await page.goBack();

  const orders = button(page, /^Open Orders/);
  // Keeps only the digits of the label: "Open Orders 12" would give 12.
  const count = Number((await orders.textContent())!.replace(/\D/g, ''));
  // With a count of 0, a list that never filled would pass the comparison below.
  expect(count).toBeGreaterThan(0);
  await orders.click();
  await seen(page, '.om-list-transactions').getByRole('tab', { name: 'OCN' }).click();
  await expect.poll(() => seen(page, '.om-list-transactions .row').count()).toBe(count);
  await page.goBack();

  await lookAtIt(page);
  await button(page, 'Bookmark').click();
  // The first wait makes sure that the bookmark is set before the reload; the one after it shows
  // that the bookmark was kept.
  await page.locator('.customer-detail [aria-pressed=true]').waitFor();
  await page.reload();
  await page.locator('.customer-detail [aria-pressed=true]').waitFor();
});

test('the account beside the search is the one that was asked for last, also after a reload', async () => {
  const page = await open('tablet');
  await continueAs(page, 'SALES');
  await search(page, 'Lone Star Paper');
  const marked = seen(page, '.customer-view [aria-current=true]');
  // The row's text runs the location TX13 and the account number 10000100 together.
  await expect.poll(() => marked.textContent()).toContain('TX1310000100');
  const amounts = () => page.locator('.inventorywidget .figure').allTextContents();
  // `allTextContents` doesn't wait for anything, so the figures are polled until both are there.
  // Otherwise `before` could be an empty list, and the later comparison would prove nothing.
  await expect.poll(async () => (await amounts()).length).toBe(2);
  const before = await amounts();
  await seen(page, '.customer-view .master .row').filter({ hasText: 'TX1310000101' }).click();
  await expect.poll(amounts).not.toEqual(before);
  expect(await marked.textContent()).toContain('TX1310000101');
  const [committed] = await amounts();

  await button(page, 'Committed/Consigned').click();
  await heading(page, 'Customer Inventory');
  await page.reload();
  await heading(page, 'Customer Inventory');
  const [whole] = await page.locator('.customerinventory dd').allTextContents();
  // The inventory page may show cents where the widget's figure is read as whole dollars:
  // "$1,234.56" becomes 1234.56 and rounds to 1235, which matches "$1,235" once its signs are
  // stripped.
  expect(Math.round(Number(whole!.replace(/[$,]/g, '')))).toBe(Number(committed!.replace(/\D/g, '')));
  await page.goBack();
  await expect.poll(() => marked.textContent()).toContain('TX1310000101');
});

test('whoever orders for one customer is asked before an order for another one begins', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'customer/detail/tx13/10000100_tx13');
  const hash = () => new URL(page.url()).hash;
  const add = async (expected: string) => {
    await button(page, 'Add Quote/Order').click();
    await expect.poll(hash).toBe(expected);
  };
  await add('#products');
  // The same customer's order goes on.
  await page.goBack();
  await add('#products');
  const other = '#customer/detail/tx13/10000500_tx13';
  // A new hash doesn't reload the page, so the order begun for the first customer is still open
  // there. `void` keeps the callback from returning the assigned text.
  await page.evaluate((to) => void (location.hash = to), other);
  await heading(page, 'Bluewater Bottling');
  await button(page, 'Add Quote/Order').click();
  const question = page.getByRole('alertdialog', { name: 'Open Order' });
  await question.getByRole('button', { name: 'No' }).click();
  await question.waitFor({ state: 'hidden' });
  // "No" leaves the seller on the page of the other customer, with no step to the products.
  expect(hash()).toBe(other);
});
