/*
 * Changes quotes, orders, opportunities, plans and counts, and then returns to views that were
 * open before, where the figures have to follow. The tests note counts or texts first, make the
 * change through the forms, and poll the older views until they show the expected difference. The
 * helpers from hands are bound to one page, and places are changed by tab, Back or hash so that
 * the views keep what they hold. Only the last test reloads, after it has checked the same thing
 * without.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ask, continueAs, lookAtIt, open, place } from './application';

// What somebody has changed, looked at in all the places that were open before, without a reload.

/** A button behind a row, as the keyboard reaches it. */
async function swipe(row: Locator, name: string) {
  const action = row.getByRole('button', { name });
  // A click would need the button to lie uncovered, while focus and Enter reach it behind its row.
  await action.focus();
  await action.press('Enter');
}

/**
 * Binds the helpers to one page. Their locators are evaluated at each use, so one made early still
 * finds what a later step has drawn.
 */
function hands(page: Page) {
  const seen = (selector: string, hasText: string | RegExp = '') =>
    page.locator(selector).filter({ visible: true, hasText });
  // Several visible buttons can share a name, as while one page slides over another. The last in
  // the document is taken.
  const press = (name: string) =>
    page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().click();
  const tab = (name: string | RegExp) => page.getByRole('tab', { name }).filter({ visible: true }).click();
  /** Reads a message and answers it. */
  const told = async (text: string, answer = 'OK') => {
    const message = page.getByRole('alertdialog').filter({ hasText: text });
    await message.getByRole('button', { name: answer }).click();
    await message.waitFor({ state: 'detached' });
  };
  // Setting the hash does not load the page again. With a reload the older views would be built
  // afresh, and the tests would prove nothing about their renewal.
  const go = (hash: string) => page.evaluate((to) => void (location.hash = to), hash);
  return { seen, press, tab, told, go };
}

test('a quote that staff change, convert and delete is the same in "Manage" and at its customer', async () => {
  const page = await open('tablet');
  await continueAs(page, 'MANAGER');
  const { seen, press, tab, told, go } = hands(page);
  // One of today, as the others leave the lists one day; the dearest stand first.
  const ocn = await place(page, 'Quote', '10179000');
  await go('customer/detail/tx13/10179000_tx13');
  // Reads the counts of quotes and open orders, in this order, from the buttons of the customer.
  // All but the digits is removed.
  const waiting = async () => {
    const marks = ['Quotes', 'Open Orders'].map((name) => seen('.customer-detail button', name).innerText());
    return (await Promise.all(marks)).map((text) => Number(text.replace(/\D/g, '')));
  };
  /** What the summary counts this year. */
  const counted = async (kind: string) =>
    Number((await seen('.om-list-transactions-summaries .row', kind).innerText()).split('\n').at(-1));
  // The counts come after the page itself. Noting them earlier could take a 0 for the starting
  // point.
  await expect.poll(async () => (await waiting())[0]).toBeGreaterThan(0);
  const [quoted, ordered] = (await waiting()) as [number, number];
  await tab('Manage');
  await seen('.om-list-transactions-summaries .row', 'Quotes').click();
  await tab('OCN');
  // Its line may be listed first, while the orders are still to come.
  const quote = seen('.om-list-transactions .row', new RegExp(`OCN ${ocn}[^]*Lines 1`));
  const price = async () => /\$[\d,.]+/.exec(await quote.innerText())![0];
  const before = await price();
  const [quotes, orders] = [await counted('Quotes'), await counted('Open Orders')];
  await quote.click();
  const line = seen('.om-page-transactions-order-line');
  await expect.poll(() => line.innerText()).toContain('Qty 400');

  await press('Actions');
  await press('Open OCN');
  const quantity = seen('.order-line input').first();
  await quantity.fill('500');
  await quantity.press('Enter');
  await page.getByText('successfully updated').waitFor();
  await tab('Manage');
  // The detail under Manage was left open while the quantity was changed elsewhere, and must now
  // show 500 in place of 400.
  await expect.poll(() => line.innerText()).toContain('Qty 500');
  await tab('Home');
  await press('Contacts');
  await swipe(seen('.swiped', 'Ng Roberts'), 'Edit');
  await page.getByLabel('Phone Number', { exact: true }).fill('2145550199');
  await press('Save');
  await told('successfully saved');
  await press('Back');
  await tab('Manage');
  await expect.poll(() => line.innerText()).toContain('(214) 555-0199');
  await press('Back');
  // The list behind the detail has to follow as well: another quantity means another price on the
  // row noted before.
  await expect.poll(price).not.toBe(before);

  await quote.click();
  await press('Actions');
  await press('Convert Quote To Order');
  await told('Quote converted to an order.');
  await expect.poll(() => quote.count()).toBe(0);
  // Converting moves one from quotes to orders. With 3 quotes and 5 orders before, both the
  // summary and the customer must then tell 2 and 6.
  await expect.poll(() => counted('Quotes')).toBe(quotes - 1);
  await expect.poll(() => counted('Open Orders')).toBe(orders + 1);
  await tab('Home');
  await expect.poll(waiting).toEqual([quoted - 1, ordered + 1]);

  await tab('Manage');
  await seen('.om-list-transactions-summaries .row', 'Open Orders').click();
  await tab('OCN');
  // The row is found by its number, which the conversion has kept, so the same locator now finds
  // it among the open orders.
  await quote.click();
  await press('Actions');
  await press('Open OCN');
  await told('already an open order', 'Yes');
  await press('Delete OCN');
  await told('Are you sure', 'Yes');
  await told('successfully deleted');
  await tab('Manage');
  await press('Back');
  await expect.poll(() => quote.count()).toBe(0);
  // Deleting takes back the one order that the conversion added, while the quotes stay one fewer
  // than at the start.
  await expect.poll(() => counted('Open Orders')).toBe(orders);

  await tab('Home');
  await expect.poll(waiting).toEqual([quoted - 1, ordered]);
  await press('Add Quote/Order');
  // Kept as a landmark: the first Back after ordering must lead here, and only the second to the
  // customer.
  const categories = page.getByRole('tab', { name: 'Categories' }).filter({ visible: true });
  await categories.waitFor();
  await go('products?searchTerm=6205');
  await seen('.row', 'Halvorn 6205').first().click();
  await press('Add to Cart');
  await told('Item added to the cart');
  await tab(/^Order/);
  await press('Order');
  await press('Continue');
  await page.getByRole('textbox', { name: 'PO Number' }).fill('P 4712');
  await press('Continue');
  await page.getByRole('button', { name: 'Ship To Override' }).waitFor();
  await press('Continue');
  await page.getByRole('checkbox', { name: 'Send Email Confirmation' }).check();
  await press('Continue');
  await lookAtIt(page);
  await press('Complete');
  await told('The order has been submitted.');
  await tab('Manage');
  // The submitted order takes the place of the deleted one in the count, so the sum is again one
  // above the start.
  await expect.poll(() => counted('Open Orders')).toBe(orders + 1);
  await tab('Home');
  await press('Back');
  await categories.waitFor();
  await press('Back');
  await expect.poll(waiting).toEqual([quoted - 1, ordered + 1]);
});

test('reports and sums follow an opportunity and an activity of a plan', async () => {
  const page = await open('tablet');
  await continueAs(page, 'REGION', 'projects/reports?rollup=BRCH&tqLoc=TX13');
  const { seen, press, tab, told, go } = hands(page);
  const reports = seen('.project-tracking-report-list');
  await reports.last().locator('.row', { hasText: 'Bluewater Bottling' }).click();
  await reports.getByText('Confidence Level').click();
  await page.getByText('Opportunity Control Number').waitFor();
  await press('EDIT');
  await page.getByRole('textbox', { name: 'Potential Revenue' }).fill('123456');
  await press('Done');
  await press('Save');
  await told('Update details', 'Yes');
  await told('sucessfully updated');
  await press('Back');
  // The report was open behind the opportunity and must show the new sum on return.
  await reports.getByText('$123,456').waitFor();

  await tab('More');
  await go('callPlans/rollup');
  const branch = seen('.call-plans-list-call-plan-rollup .row', 'TX13');
  // The whole text of the row is kept, as any changed sum in it will do for the comparison at the
  // end.
  const sums = await branch.innerText();
  const plans = await ask(page, 'SalesPlan.CallPlanList', { TQ_LOC: 'TX13', ACTIVE: 'Y' });
  // The count comes as text, and "0" becomes 0, which is passed over. The plan needs at least one
  // active activity, since one is closed below.
  const plan = plans.rows.find((each: { ACTIVE_ACTVS: string }) => Number(each.ACTIVE_ACTVS));
  await tab('Search');
  await go(`callPlans/${plan.SALES_PLAN_ID}/${plan.CUSTOMER_NO}/activities`);
  const activities = seen('.sales-plans-list-activity .swiped');
  await activities.first().waitFor();
  const before = await activities.count();
  await swipe(activities.first(), 'Close');
  // The closed activity leaves the list, and the sums of its branch, opened earlier under More,
  // must then differ.
  await expect.poll(() => activities.count()).toBe(before - 1);
  await tab('More');
  await expect.poll(() => branch.innerText()).not.toBe(sums);
});

test('a customer finds what they have just ordered in the history, and one saving less that waits', async () => {
  const page = await open('tablet');
  await continueAs(page, 'plants@lonestar.example', 'orders');
  const { seen, press, tab, told, go } = hands(page);
  // Takes the first number in the bar as the count of results.
  const results = async () => Number(/\d+/.exec(await seen('.results-bar').innerText())![0]);
  const latest = seen('.order-search-results-list .row .code').first();
  const [before, count] = [await latest.innerText(), await results()];
  await tab('Home');
  await go('products/detail?itemNo=00100020');
  await press('Add to Cart');
  await told('added to the cart');
  await tab(/^Cart/);
  await press('Order');
  await page.getByRole('textbox', { name: 'PO Number' }).fill('GATE4');
  // Every step has a Continue of its own, so the button is looked for inside the group of that
  // step.
  for (const step of ['Shipping Address', 'Shipping Options', 'Payment Info'])
    await page.getByRole('group', { name: step }).getByRole('button', { name: 'Continue' }).click();
  await lookAtIt(page);
  await press('Place Order');
  await told('The order has been submitted');
  await tab('Order');
  await expect.poll(results).toBe(count + 1);
  // The first row must be another one than before, so the new order stands at the top and is not
  // merely counted.
  await expect.poll(() => latest.innerText()).not.toBe(before);

  await tab('More');
  const pending = page.getByRole('button', { name: /^Pending Cost Savings/ });
  // Two savings wait at first. Rejecting one must leave one row in the list and a 1 on the button.
  await expect.poll(() => pending.innerText()).toContain('2');
  await pending.click();
  await seen('.cost-savings-list-pending .row').first().click();
  await page.getByRole('textbox', { name: 'Comments' }).fill('Seen');
  await press('Reject');
  await told('successfully updated');
  await expect.poll(() => seen('.cost-savings-list-pending .row').count()).toBe(1);
  await tab('More');
  await expect.poll(() => pending.innerText()).toContain('1');
});

test('nothing waits at "Picking" any more once the only list was uploaded, also after a reload', async () => {
  const page = await open('phone');
  const { press, tab, told } = hands(page);
  await press('SIGN IN');
  await page.getByRole('textbox', { name: 'Username' }).fill('WAREHOUSE');
  await page.getByRole('textbox', { name: /^Password/ }).fill('Torvek26');
  await press('Sign In');
  await tab('More');
  const picking = page.getByRole('button', { name: /^Picking/ });
  const news = picking.getByRole('img', { name: 'News' });
  // The mark has to be there at first, otherwise its absence at the end would prove nothing.
  await news.waitFor();
  await picking.click();
  await page.getByRole('link', { name: 'Returns to the Distribution Center' }).click();
  for (let item = 1; item <= 8; item++) {
    // Waits for each item by its number, so that a count is not entered for the one before. Items
    // 1 to 7 lead on with Next, and the eighth ends with Done.
    await page.getByText(`Item ${item} of 8`).waitFor();
    await press('3');
    await press(item < 8 ? 'Next' : 'Done');
  }
  await press('Upload Count');
  await told('Upload Count?', 'Yes');
  await told('has been uploaded');
  await press('Back');
  await expect.poll(() => news.count()).toBe(0);
  await page.reload();
  // Before the button is drawn there is no mark either, so the button is waited for first.
  await picking.waitFor();
  await expect.poll(() => news.count()).toBe(0);
});
