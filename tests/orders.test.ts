import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, open } from './application';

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
  const ocn = (await rows.nth(10).locator('.code').textContent())!;
  await page.getByRole('button', { name: 'Clear' }).click();
  await page.getByPlaceholder('Order Number', { exact: true }).fill(ocn);
  await page.getByRole('button', { name: 'Search' }).click();
  await page.getByText('Showing 1 Result').waitFor();
  await rows.first().click();
  const order = page.getByRole('heading', { name: `Order ${ocn}` });
  await order.waitFor();
  await page.reload();
  await order.waitFor();
});
