/*
 * Follows orders through their lists in both directions: staff from regional counts down to a line
 * and back, a customer from the history to one order, and a salesperson to a quote that changes
 * under their eyes. Places are compared by the hash of the address, and only visible elements are
 * looked at, since pages that were left can remain in the document.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ask, continueAs, open, place } from './application';

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
const hashOf = (page: Page) => new URL(page.url()).hash;

test.each(['phone', 'tablet'] as const)(
  'a region goes from its counts to a line, to the next one and back to the same places on a %s',
  async (size) => {
    const page = await open(size);
    // High enough for all branches.
    await page.setViewportSize({ width: size === 'phone' ? 400 : 1024, height: 1400 });
    await continueAs(page, 'REGION');
    await page.getByRole('tab', { name: 'Manage' }).click();
    const counts = seen(page, '.om-list-transactions-summaries .row');
    await counts.filter({ hasText: 'Closed Orders' }).first().click();
    await counts.filter({ hasText: 'TX13' }).click();
    const orders = seen(page, '.om-list-transactions');
    await orders.getByRole('tab', { name: 'OCN' }).click();
    // One with several lines, the dearest first.
    const several = orders.locator('.row').filter({ hasText: /Lines ([2-9]|\d\d)/ });
    const places = [hashOf(page)];
    await several.first().click();
    // A phone shows the lines of the order on a page of their own, which costs one more click here
    // and one more step back below.
    if (size === 'phone') await seen(page, '.om-list-transactions-order-lines .row').first().click();
    const heading = (name: string) => page.getByRole('heading', { name }).waitFor();
    await heading('LINE 1');
    await page.getByRole('button', { name: 'Next' }).click();
    await heading('LINE 2');
    expect(hashOf(page)).toContain('lineNo=0002');
    if (size === 'phone') await page.goBack();
    await page.goBack();
    await expect.poll(() => hashOf(page)).toBe(places[0]);
    await page.goBack();
    await expect.poll(() => hashOf(page)).toBe('#orders?tqLoc=RG13&orderTypeCd=O&orderStatus=CL');
    await counts.filter({ hasText: 'TX13' }).waitFor();
  },
);

test('a customer scrolls through the history of orders, and finds one by its number', async () => {
  const page = await open('phone');
  await continueAs(page, 'buyer@lonestar.example', 'orders');
  const rows = seen(page, '.order-search-results-list .row');
  await rows.nth(10).scrollIntoViewIfNeeded();
  // Read before the search, which replaces the rows.
  const ocn = (await rows.nth(10).locator('.code').textContent())!;
  await page.getByRole('button', { name: 'Clear' }).click();
  await page.getByPlaceholder('Order Number', { exact: true }).fill(ocn);
  await page.getByRole('button', { name: 'Search' }).click();
  await page.getByText('Showing 1 Result').waitFor();
  await rows.first().click();
  const order = page.getByRole('heading', { name: `Order ${ocn}` });
  await order.waitFor();
  // After a reload the order has to be found from the address alone.
  await page.reload();
  await order.waitFor();
});

test('whoever opens a quote hears that a colleague has ordered it since, before they change the order', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES');
  const ocn = await place(page, 'Quote', '10000100');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  await page.evaluate(
    (no) => (location.hash = `orders/lines?tqLoc=TX13&orderTypeCd=Q&orderStatus=OP&orderCtlNo=${no}`),
    ocn,
  );
  // The quote must be on the screen before it is ordered behind the page's back, or the page would
  // already know.
  await page.getByText('Qty: 400').waitFor();
  await ask(page, 'TorvekMobileOrder.SaveQuoteAsOrder', { tqLoc: 'TX13', orderCtlNo: ocn });
  await press('Actions');
  await press('Open OCN');
  await page.getByText(`OCN ${ocn} has been submitted meanwhile`).waitFor();
  await press('Yes');
  // The order isn't taken into the cart, so nobody changes it by mistake.
  await page.getByText('There are currently no items in your cart').waitFor();
});
