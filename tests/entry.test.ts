/*
 * Takes orders through the whole path, from a found product over cart, header and review to the
 * submitted order, and tries the places where an entry could get lost or a check be passed over.
 * beginOrder leads a counter to the header of an account, and continueToReview goes on from the PO
 * number. Messages are closed by read before the next step. The later tests stay in the cart and
 * look at currencies, at lines that resemble each other, and at a tab that was copied.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ask, continueAs, lookAtIt, open } from './application';

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
/**
 * Several pages can hold a button of the same name at once; the last one in the document is taken.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();

/** Closes a message once its text is there. */
async function read(page: Page, text: string) {
  const message = page.getByRole('alertdialog').filter({ hasText: text });
  await message.getByRole('button', { name: 'OK' }).click();
  // A message that is still leaving could cover the next button, or be taken for the next message.
  await message.waitFor({ state: 'detached' });
}

async function orderBearing(page: Page) {
  await seen(page, '.row').filter({ hasText: 'Halvorn 6205' }).first().click();
  await press(page, 'Add to Cart');
  await read(page, 'Item added to the cart');
  await page.getByRole('tab', { name: 'Order' }).click();
}

/** Finds an entry of a field's list by what is typed. */
async function choose(page: Page, field: string, typed: string, entry: string) {
  // Typing opens a dialog that has the name of the field, and the entry is looked for in there
  // alone.
  await page.getByRole('combobox', { name: field, exact: true }).fill(typed);
  await page.getByRole('dialog', { name: field }).getByText(entry).click();
}

/** The people of an account come after it. */
const contactCome = (page: Page) =>
  expect.poll(() => page.getByRole('combobox', { name: 'Contact', exact: true }).inputValue()).not.toBe('');

/** A counter begins an order for an account. */
async function beginOrder(typed: string, account: string) {
  const page = await open('phone');
  await continueAs(page, 'COUNTER', 'products?searchTerm=6205');
  await orderBearing(page);
  await press(page, 'Order');
  await choose(page, 'Customer', typed, account);
  await page.getByRole('heading', { name: `Order Header - ${account}` }).waitFor();
  // The contact is filled in after the account. Going on earlier would leave the header without
  // it.
  await contactCome(page);
  return page;
}

/** From the PO number on; answers the review. */
async function continueToReview(page: Page) {
  await press(page, 'Continue');
  // "Continue" has the same name on each of these pages, so something of the next page has to be
  // seen before it is pressed again.
  await page.getByRole('button', { name: 'Ship To Override' }).waitFor();
  await press(page, 'Continue');
  await page.getByRole('checkbox', { name: 'Send Email Confirmation' }).check();
  await press(page, 'Continue');
  // A locator searches anew whenever it is used. The second test keeps this one while it goes back
  // to the header and returns.
  return seen(page, '.om-page-int-review');
}

test('a counter takes an order for an account that demands a PO number', async () => {
  const page = await beginOrder('liberty', 'Liberty Bottling');
  await press(page, 'Continue');
  const poNumber = page.getByRole('textbox', { name: 'PO Number' });
  await poNumber.waitFor();
  // With the field still empty, the message has to hold the order back on this page.
  await press(page, 'Continue');
  await read(page, 'PO Number');
  await poNumber.fill('P 4711');
  // Whoever looks at the lines once more finds it there again.
  await page.getByRole('tab', { name: 'Order' }).click();
  await press(page, 'Order');
  await contactCome(page);
  await press(page, 'Continue');
  await expect.poll(() => poNumber.inputValue()).toBe('P 4711');
  const review = await continueToReview(page);
  await review.getByText('P 4711').waitFor();
  await lookAtIt(page);
  await press(page, 'Complete');
  await read(page, 'The order has been submitted.');
  await page.getByText('There are currently no items in your cart').waitFor();
});

test('a customer who is chosen last is asked for what the one before needn’t say', async () => {
  const page = await beginOrder('bluewater', 'Bluewater Bottling');
  await press(page, 'Continue');
  await page.getByRole('textbox', { name: 'PO Number' }).waitFor();
  // This account lets the PO number stay empty, so the review is reached without one. Liberty
  // Bottling, chosen from there, demands it, and the way through the header has to ask again.
  const review = await continueToReview(page);
  await review.getByRole('button', { name: 'EDIT' }).first().click();
  await choose(page, 'Customer', 'liberty', 'Liberty Bottling');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await page.getByRole('heading', { name: 'Order Header - Liberty Bottling' }).waitFor();
  await contactCome(page);
  await press(page, 'Continue');
  await page.getByRole('textbox', { name: 'PO Number' }).waitFor();
  await press(page, 'Continue');
  await read(page, 'PO Number');
  await page.getByRole('textbox', { name: 'PO Number' }).fill('P 4712');
  // A colleague adds something, which comes with the header: nobody orders it before they have read so.
  const orderCtlNo = /OCN (\d+)/.exec(await page.locator('body').innerText())![1]!;
  // Goes past the page's own cart: nine pieces are added to the order that is shown, under the
  // number read from its text.
  await ask(page, 'TorvekMobileShoppingCart.AddItems', {
    customerInfo: '{}',
    orderInfo: JSON.stringify({ orderCtlNo, tqLoc: 'TX13' }),
    itemList: JSON.stringify([{ itemNo: '00100020', quantity: 9 }]),
  });
  await page.waitForTimeout(1500);
  await continueToReview(page);
  await review.getByText('P 4712').waitFor();
  await lookAtIt(page);
  await press(page, 'Complete');
  // The first "Complete" orders nothing, since the lines are no longer those that were reviewed.
  // The second one, after the message, submits.
  await read(page, 'Please look through it again.');
  await press(page, 'Complete');
  await read(page, 'The order has been submitted.');
});

test('an executive at a branch in Canada sees an order in either currency', async () => {
  const page = await open('tablet');
  await continueAs(page, 'EXECUTIVE', 'more');
  await press(page, 'EXEC');
  await page.getByRole('textbox', { name: 'What location are you looking for?' }).fill('on01');
  await press(page, 'Set Location');
  await page.getByRole('button', { name: 'ON01', exact: true }).waitFor();
  // A new hash doesn't load the page again, so the location that was just set stays in use.
  await page.evaluate(() => (location.hash = 'products?searchTerm=6205'));
  await orderBearing(page);
  const subtotal = seen(page, '.om-display-subtotal .figure');
  const amount = await subtotal.textContent();
  await press(page, 'Change to Functional Currency');
  // The figure has to differ in the other currency and then come back to exactly the same text, so
  // nothing may be lost by converting to and fro.
  await expect.poll(() => subtotal.textContent()).not.toBe(amount);
  await press(page, 'Change to Commercial Currency');
  await expect.poll(() => subtotal.textContent()).toBe(amount);
});

test('two items outside the catalogue with the same numbers stay two lines', async () => {
  const page = await open('phone');
  await continueAs(page, 'COUNTER', 'products?searchTerm=zzqx');
  // Manufacturer and product group are chosen alike in both rounds; the description alone tells
  // the two apart.
  for (const description of ['Shaft, left', 'Shaft, right']) {
    await press(page, 'Add Z-Coded Item');
    await page.getByRole('textbox', { name: 'Item Description' }).fill(description);
    await choose(page, 'Manufacturer', 'halv', 'HALVORN');
    await page.getByRole('combobox', { name: 'Product Group' }).click();
    await page.getByRole('option').first().click();
    await press(page, 'Next');
    await page.getByRole('textbox', { name: 'Customer Stock Number' }).waitFor();
    await press(page, 'Next');
    await lookAtIt(page);
    await press(page, 'Save');
    await read(page, 'Item added to the cart');
  }
  await page.getByRole('tab', { name: 'Order' }).click();
  const lines = seen(page, '.om-page-int-cart .order-line');
  // Waits until both lines are there, because reading their texts doesn't wait for more to come.
  await expect.poll(() => lines.count()).toBe(2);
  expect(await lines.allTextContents()).toEqual([
    expect.stringContaining('Shaft, left'),
    expect.stringContaining('Shaft, right'),
  ]);
});

test('staff are asked in the copy of a tab, not after a reload, before its order gets another customer', async () => {
  const page = await open('tablet');
  await continueAs(page, 'SALES', 'products?searchTerm=6205');
  await orderBearing(page);
  await press(page, 'Set Customer');
  await page.getByPlaceholder('Search Customers').fill('lone');
  await page.getByText('Lone Star Paper Company').first().click();
  await read(page, 'The customer was successfully set');
  const inCart = (tab: Page) => tab.getByRole('heading', { name: 'Cart - Lone Star' }).waitFor();
  await inCart(page);
  await page.reload();
  await inCart(page);
  // Listened for before the tab is opened, or its event could pass unheard.
  const opened = page.context().waitForEvent('page');
  // It comes with what the tab keeps, as when somebody duplicates that.
  await page.evaluate(() => void window.open(location.href));
  const copy = await opened;
  await inCart(copy);
  // The copy has the same order as the first tab, so it has to ask. The first tab, although it was
  // reloaded, goes straight on to the choice of a customer.
  await press(copy, 'Set Customer');
  await copy.getByText('may be open in another tab').waitFor();
  await press(page, 'Set Customer');
  await page.getByRole('heading', { name: 'Select Customer' }).waitFor();
});
