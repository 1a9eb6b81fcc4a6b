/*
 * Takes one order line through a staff member's work, from the cart by way of a customer to the
 * pinned line, then to its sourcing and its price. The steps build on one another: the quantity of
 * 6 set at the start bounds what can be sourced later, and the subtotal is compared across the
 * visit to the pricing page.
 */
import { expect, test } from 'vitest';
import { continueAs, open } from './application';

test('staff source a line from two places, and a margin that they tried goes when they cancel', async () => {
  const page = await open('tablet');
  await continueAs(page, 'SALES', 'products/detail?itemNo=00106735');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const accept = async (message: string | RegExp) => {
    // Waiting for the text first makes sure that the expected message has come before OK closes
    // it.
    await page.getByRole('alertdialog').getByText(message).waitFor();
    await button('OK').click();
  };
  await page.getByRole('textbox', { name: 'Qty.' }).fill('6');
  await button('Add to Cart').click();
  await accept('Item added to the cart successfully');
  await page.getByRole('tab', { name: 'Order' }).click();
  // It lies behind the line, where the keyboard reaches it.
  await button('Pin Line').press('Enter');
  await accept('You must set a customer before proceeding.');
  await page.getByPlaceholder('Search Customers').fill('lone star paper');
  await page.getByText('10000100').click();
  await accept('The customer was successfully set for the order');
  await page.getByRole('heading', { name: /Pinned Line - OCN \d+/ }).waitFor();

  await button('Sourcing').click();
  const place = (location: string) => page.getByRole('listitem').filter({ hasText: location });
  const saved = (location: string) =>
    place(location).getByText('The line item sourcing was successfully updated').waitFor();
  const ask = async (location: string, quantity: string) => {
    const field = place(location).getByRole('textbox', { name: 'Stock Qty' });
    await field.fill(quantity);
    await field.press('Enter');
  };
  await ask('LA02', '5');
  // LA02 refuses 5 by itself, although 6 are ordered, because its own limit is 4.
  await accept('Enter 4 or less');
  await ask('LA02', '2');
  await saved('LA02');
  await ask('NV02', '5');
  // The 2 saved for LA02 and 5 more make 7. With 4 the sum is exactly 6, which is accepted.
  await accept('The total sourced quantity (7) is greater than the ordered quantity (6).');
  await ask('NV02', '4');
  await saved('NV02');
  await button('Back').click();
  await page.getByRole('button', { name: 'Sourcing' }).getByRole('img', { name: 'Sourced' }).waitFor();

  const subtotal = page.locator('.om-display-pricing .figure').last();
  const before = await subtotal.textContent();
  await button('Costing/Pricing').click();
  const price = page.getByRole('textbox', { name: 'Price:' });
  const old = await price.inputValue();
  await page.getByRole('textbox', { name: 'GP%:' }).tap();
  await page.keyboard.type('50');
  await button('Calculate').click();
  // The price has to change first, or the equal subtotal after Cancel would prove nothing.
  await expect.poll(() => price.inputValue()).not.toBe(old);
  await button('Cancel').click();
  await page.getByRole('heading', { name: /Pinned Line/ }).waitFor();
  await expect.poll(() => subtotal.textContent()).toBe(before);
});
