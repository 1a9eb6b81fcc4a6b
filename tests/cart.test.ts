/*
 * Follows the cart as guests, customers and staff use it: adding products and free descriptions,
 * removing lines, and keeping entries and prices right through sign-in, reload and a broken
 * connection. The helpers look only at visible elements and find fields by their placeholder.
 * Messages are waited for and confirmed before the next step, since a dialog left open would cover
 * what is tapped next. Prices serve as evidence of whose account is in force.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, lookAtIt, open, signIn } from './application';

const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
const lines = (page: Page) => page.locator('.order-line').filter({ visible: true });
const field = (page: Page, placeholder: string) =>
  page.getByPlaceholder(placeholder, { exact: true }).filter({ visible: true });
const empty = 'There are currently no items in your cart';

test('a guest puts a bearing and two items in their own words into the cart of a phone', async () => {
  const page = await open('phone', 'products?searchTerm=6205');
  await page.locator('.products-list-products .row').first().click();
  await field(page, 'Qty.').fill('4');
  await button(page, 'Add to Cart').click();
  await page.getByText('Item added to the cart successfully').waitFor();
  await button(page, 'OK').click();
  for (const words of ['Grey paint', 'Red paint']) {
    // The term must be encoded to fit into the address: 'zz Grey paint' becomes
    // 'zz%20Grey%20paint'. This search brings up the form for a description in one's own words.
    await page.evaluate(
      (term) => (location.hash = `products?searchTerm=${term}`),
      encodeURIComponent(`zz ${words}`),
    );
    const form = page.locator('.om-form-z-code-simple').filter({ visible: true });
    await form.getByPlaceholder('Enter Item Description').fill(words);
    await form.getByPlaceholder('QTY').fill('2');
    await form.getByRole('button').click();
    // The next round changes the address, so the line has to be in the cart before that.
    await lines(page).filter({ hasText: words }).waitFor();
  }
  expect(await lines(page).count()).toBe(3);
  // Lines are counted here, not pieces: 4 + 2 + 2 pieces make three products.
  await page.getByRole('heading', { name: 'Cart (3 Products)' }).waitFor();
  // By keyboard, one line after the other: the next one has it, at the end the one before.
  await button(page, 'REMOVE ITEM').nth(1).focus();
  const next = page.locator('.remove:focus');
  for (const left of [2, 1]) {
    await page.keyboard.press('Enter');
    await page.getByText('Are you sure you wish to remove this item').waitFor();
    await button(page, 'Yes').press('Enter');
    await page.getByText('Item removed from the cart successfully').waitFor();
    await button(page, 'OK').press('Enter');
    // The focus is checked once the dialog has left the page, as the dialog holds it until then.
    await page.getByRole('alertdialog').waitFor({ state: 'detached' });
    expect(await lines(page).count()).toBe(left);
    await next.waitFor();
    await lookAtIt(page);
  }
});

test('whoever signs in for their own price loses neither how many they want nor their own words', async () => {
  const page = await open('phone', 'products?searchTerm=zz+paint');
  await field(page, 'Enter Item Description').fill('Grey paint, 5 l, for steel');
  await button(page, 'SIGN IN').click();
  await page.getByRole('alertdialog', { name: 'Unsaved Changes' }).waitFor();
  await button(page, 'No').click();
  // The description isn't typed again: it must have outlived the question about unsaved changes.
  await field(page, 'QTY').fill('2');
  await button(page, 'Add to Cart').click();
  await lines(page).waitFor();
  await page.evaluate(() => (location.hash = 'products/detail?itemNo=00106531'));
  await field(page, 'Qty.').fill('25');
  await signIn(page, 'buyer@lonestar.example');
  await page.getByText('$16.27').waitFor();
  // Reads the field at once, so the customer's price is awaited first as the sign that signing in
  // has taken effect.
  expect(await field(page, 'Qty.').inputValue()).toBe('25');
});

test('staff see whose prices they read, also once the connection is back after a reload', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'customer/detail/TX13/10000100');
  await button(page, 'Add Quote/Order').click();
  await page.waitForURL(/#products$/);
  // Another customer asks for theirs meanwhile.
  await page.evaluate(
    () => (location.hash = 'products/detail?itemNo=00106531&customerNo=10000500&tqLoc=TX13'),
  );
  await page.getByText('Prices for TX1310000500').waitFor();
  // Without a customer in the address, the prices are again those of the customer for whom the
  // order was begun.
  await page.evaluate(() => location.assign('#products/detail?itemNo=00106531'));
  await page.getByText('Prices for Lone Star Paper Company').waitFor();
  await page.getByText('$16.27').first().waitFor();
  // While these scripts can't be loaded, the page shows $18.70 instead of the customer's $16.27.
  // Once they can, the right price must come without another reload.
  const scripts = /assets\/current-.*js/;
  await page.route(scripts, (asked) => asked.abort());
  await page.reload();
  await page.getByText('$18.70').first().waitFor();
  await page.unroute(scripts);
  await page.getByText('$16.27').first().waitFor();
});

test('staff add a product, go on after a reload, and with its last line the order is gone', async () => {
  const page = await open('tablet');
  await continueAs(page, 'SALES', 'products/detail?itemNo=00106531');
  await button(page, 'Add to Cart').click();
  await button(page, 'OK').click();
  await page.reload();
  // Until staff are known again, their orders' tab is called that.
  await page.getByRole('tab', { name: 'Manage' }).waitFor();
  await page.getByRole('tab', { name: 'Order' }).click();
  await field(page, 'Qty').fill('12');
  // Filling leaves the focus in the field; Tab moves it on, and the message that the item was
  // updated follows.
  await page.keyboard.press('Tab');
  await page.getByText('The item was successfully updated').waitFor();
  // Whoever leaves it hears how to find it again, and whoever only wants another product that it would be gone.
  await button(page, 'SIGN OUT').click();
  // The digits after the 9 are left open, because the order gets its number while the test runs.
  await page.getByText(/OCN TX13 9\d+ isn't placed yet: search for its number/).waitFor();
  await button(page, 'No').click();
  await button(page, 'REMOVE ITEM').click();
  await page.getByText('the order ends with it').waitFor();
  await button(page, 'Yes').click();
  await page.getByText('Item removed from the cart successfully').waitFor();
  await button(page, 'OK').click();
  await page.getByText(empty).waitFor();
  // The reload shows that the order is gone for good and not just from the page that was open.
  await page.reload();
  await page.getByText(empty).waitFor();
});
