/*
 * Walks through sales opportunities in a browser and checks that what one view shows agrees with
 * the next: sums with the rows below them, a saved opportunity with its details, its history and
 * the totals on Home. The tests open a page with open and enter it in a role through continueAs,
 * which can also take the place to start from. Where two roles matter, the same page changes from
 * one to the other, so figures read before a change can be compared with those after it. Lists and
 * cards fill late, so results are waited for or polled before they are compared.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ask, continueAs, lookAtIt, open } from './application';

/**
 * Playwright refuses to act on a locator that matches several elements, so hidden matches are
 * dropped first. The locator is evaluated again at each use and follows the page as it changes.
 */
const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
/**
 * The exact option holds for a string only. A regular expression ignores it, which lets callers
 * match names that end in a changing count.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
const field = (page: Page, name: string) =>
  page.getByRole('textbox', { name, exact: true }).filter({ visible: true });
/**
 * Keeps digits, points and minus signs, so "$2,300" becomes 2300. A text with none of them becomes
 * 0 and not NaN.
 */
const amount = (text: string) => Number(text.replace(/[^\d.-]/g, ''));

/** Reads a message and answers it. */
async function told(page: Page, text: string, answer = 'OK') {
  // Part of the message is enough, and upper or lower case makes no difference.
  const message = page.getByRole('alertdialog').filter({ hasText: text });
  await message.getByRole('button', { name: answer }).click();
  // Until the dialog is gone it could still cover the page, or be taken for the next message with
  // the same text.
  await message.waitFor({ state: 'detached' });
}

/** Value, shipped, not shipped and quoted, as the card on Home tells. */
async function amountsOnHome(page: Page) {
  const amounts = seen(page, '.pipeline-report-widget dd');
  // Reading all texts does not wait for any, so without this line a card that is still loading
  // would give an empty list.
  await amounts.first().waitFor();
  return (await amounts.allTextContents()).map(amount);
}

/** How many opportunities the rows of a list have together; it draws only those in view, so it is read to its end. */
const countOf = (list: Locator) =>
  list.evaluate(async (el) => {
    const scroller = el.querySelector('.scrollable') ?? el;
    const counts = new Map<number, number>();
    let [height, still] = [0, 0];
    // Five passes in a row must bring neither movement nor growth, which leaves rows that load
    // late about a quarter of a second to arrive.
    while (still < 5) {
      for (const row of el.querySelectorAll<HTMLElement>('.row')) {
        // A row without a number is one opportunity.
        const [, count = '1'] = /PROJECTS\s+([\d,]+)/.exec(row.innerText) ?? [];
        // The distance from the top of the window changes while scrolling, but not the sum: a row
        // at 700 is at 100 after scrolling by 600, and 100 + 600 is 700 again.
        const top = Math.round(row.getBoundingClientRect().top + scroller.scrollTop);
        if (row.offsetParent) counts.set(top, Number(count.replace(',', '')));
      }
      const before = scroller.scrollTop;
      scroller.scrollTop += 300;
      await new Promise((resolve) => setTimeout(resolve, 50));
      // The browser stops scrollTop at the end, so an unchanged value means that the bottom is
      // reached. A list that has grown meanwhile starts the count of quiet passes again.
      still = scroller.scrollTop === before && scroller.scrollHeight === height ? still + 1 : 0;
      height = scroller.scrollHeight;
    }
    // Leaves the list at its beginning, where the next poll has to start and the first rows are
    // drawn again.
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
    // This does not hold on to one list. After the click below, the same locator means the list
    // that has opened, so the count and the texts of the rows have to be read before it.
    const list = lists.last();
    const row = list.locator('.row').filter({ hasText: name });
    const [, count = ''] = /PROJECTS\s+([\d,]+)/.exec(await row.innerText()) ?? [];
    rows.push(await list.locator('.row').allInnerTexts());
    await row.click();
    // The number on the row must be the sum of all rows one step further down. It is polled
    // because that list fills only after the click.
    await expect.poll(() => countOf(lists.last())).toBe(amount(count));
  }
  await lists.last().getByText('Confidence Level').click();
  await page.getByText('Opportunity Control Number').waitFor();
  await button(page, 'Back').click();
  await lists.last().getByText('Confidence Level').waitFor();
  // Five lists were noted, one before each click. The first is left out, so four steps back are
  // compared, the deepest list first.
  for (const before of rows.slice(1).toReversed()) {
    await button(page, 'Back').click();
    await expect.poll(() => lists.last().locator('.row').allInnerTexts()).toEqual(before);
  }
});

test('an opportunity whose answer was lost is there once, takes an order and counts at the region', async () => {
  const page = await open('phone');
  await continueAs(page, 'REGION');
  // Home is read before anything is made, as the end of the test compares differences and not
  // fixed totals.
  const before = await amountsOnHome(page);
  await continueAs(page, 'SALES', 'projects/list');
  await button(page, 'Actions').click();
  await button(page, 'Create Opportunity').click();
  await field(page, 'Title').fill('Spare drives');
  await button(page, 'Done').click();
  // With a title alone, Done is answered by a message about the missing description. The title
  // stays in the form and is not typed again.
  await told(page, 'Project Description');
  await field(page, 'Description').fill('One for each press');
  await button(page, 'Done').click();
  await page.getByRole('combobox', { name: 'Customer' }).fill('Beacon Hydraulics');
  await page.getByRole('option', { name: 'TX1310273900' }).click();
  await page.getByText('Customer Address').waitFor();
  await button(page, 'Done').click();
  for (const name of ['Product Groups', 'Manufacturers'])
    await page.getByRole('group', { name }).getByRole('button', { name: 'Next' }).click();
  await lookAtIt(page);
  await field(page, 'Potential Revenue').fill('5000');
  // Has the practice server lose the answer to the creation. It must be told before Done sends the
  // request.
  await page.evaluate(() =>
    fetch('/torvek3/practice/lost?operation=ProjectTrackingCommon.CreateProject', { method: 'POST' }),
  );
  await button(page, 'Done').click();
  await told(page, 'Would you like to place an order?', 'No');
  const made = seen(page, '.project-tracking-project-list .row').filter({ hasText: 'Spare drives' });
  // Exactly one row shows that the lost answer has neither hidden the opportunity nor led to a
  // second one.
  await expect.poll(() => made.count()).toBe(1);

  // The oldest one belongs to no opportunity yet, and was shipped long ago.
  const { orders } = await ask(page, 'TorvekMobileTransactions.OrderManagementOrderList', {
    OTW_currLoc: 'TX13',
    tabType: 'orders',
    omType: 'Order',
    OM_ORDER_SRCH_CUSTOMER: '10273900',
    OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'O',
  });
  const [order] = orders;
  const number: string = order.ORDER_CTL_NO;
  await continueAs(page, 'SALES', `projects/list/TX13/10273900/${number}`);
  await seen(page, '.link-pipeline-projects-list .row').filter({ hasText: 'Spare drives' }).click();
  await told(page, `Link order #${number} to Spare drives?`, 'Yes');
  await page.getByText('Order successfully linked to project.').waitFor();
  await continueAs(page, 'REGION');
  const after = await amountsOnHome(page);
  // Subtracts by position, in the order in which the card lists its amounts. The new opportunity
  // adds 5000 to the value, the linked order adds its price to what is shipped, and the last two
  // must stay at 0.
  const [value, shipped, ...others] = after.map((each, index) => each - before[index]!);
  expect([value, ...others]).toEqual([5000, 0, 0]);
  // The card leaves the cents out.
  expect(Math.abs(shipped! - order.EXTENDED_PRICE)).toBeLessThan(1);
});

test('the order that follows an opportunity is for its customer, not for whom one was open', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'customer/detail/TX13/10000100_TX13');
  // Begins an order for the first customer, which is still open when the opportunity for another
  // one is finished.
  await button(page, 'Add Quote/Order').click();
  await page.getByRole('heading', { name: 'Products' }).waitFor();
  // A new hash changes the place without loading the page again, so the order just begun is not
  // lost. The customer comes with the address, which is why that section is later left without a
  // choice.
  await page.evaluate(() => (location.hash = 'projects/create?CUSTOMER_NUMBER=TX1310000500'));
  await field(page, 'Title').fill('Spare drives');
  await field(page, 'Description').fill('One for each press');
  const leave = (name: string) =>
    page
      .getByRole('group', { name })
      .getByRole('button', { name: /^(Next|Done)$/ })
      .click();
  for (const name of ['Opportunity Header', 'Customer Information', 'Product Groups', 'Manufacturers'])
    await leave(name);
  await lookAtIt(page);
  await leave('Opportunity Detail');
  await told(page, 'Would you like to place an order?', 'Yes');
  // This second question comes only because of the order begun at the start. The heading of the
  // cart then tells whose order it has become.
  await told(page, 'There is already an open order.', 'Yes');
  await page.getByRole('heading', { name: 'Products' }).waitFor();
  await page.getByRole('tab', { name: 'Order' }).click();
  await page.getByRole('heading', { name: 'Cart - Bluewater Bottling' }).waitFor();
});

test('sections and activities are edited on copies beside the opportunity, and found again once they are saved', async () => {
  const page = await open('tablet');
  await continueAs(page, 'SALES', 'projects/00020401/details');
  // Matches the name followed by any count, such as "Product Groups 1", so the button is found
  // whatever the count is.
  const tool = (name: string) => button(page, new RegExp(`^${name} \\d+$`));
  await button(page, 'EDIT').first().click();
  await field(page, 'Title').fill('Dryer bearings, all of them');
  // While a section is open there is no Save for the whole opportunity. Done has to take over the
  // copy first.
  expect(await button(page, 'Save').count()).toBe(0);
  await button(page, 'Done').click();
  await button(page, 'Back').click();
  await told(page, 'Any unsaved changes will be lost.', 'No');
  // Leaving by a tab raises the question as well. It is left unanswered here, for the next step to
  // go away from it.
  await page.getByRole('tab', { name: 'Home' }).click();
  await page.getByRole('alertdialog', { name: 'Unsaved Changes' }).waitFor();
  // Whoever goes elsewhere leaves the question, too, and finds everything again.
  await page.evaluate(() => (location.hash = 'more'));
  await page.getByRole('heading', { name: 'Applications' }).waitFor();
  expect(await page.getByRole('alertdialog').count()).toBe(0);
  await page.goBack();
  // Nothing stays of the customer before.
  await page.getByText('Kimberly Ó').waitFor();
  await button(page, 'EDIT').nth(1).click();
  await page.getByRole('combobox', { name: 'Customer', exact: true }).fill('bluewater');
  await page.getByText('10000500').filter({ visible: true }).last().click();
  await page.getByText('10128 Steelworks Rd').first().waitFor();
  await button(page, 'Done').click();
  await page.getByText('Bluewater Bottling', { exact: true }).waitFor();
  await page.getByText(/^10128 Steelworks Rd, /).waitFor();
  expect(await page.getByText(/Kimberly Ó|LONE STAR|TECHNOLOGY LN/).count()).toBe(0);
  await button(page, 'EDIT').last().click();
  // This is never confirmed with Done, so Back gives it up. The earlier $2,300 is looked for again
  // after saving.
  await field(page, 'Potential Revenue').fill('9');
  // Only this section is given up.
  await button(page, 'Back').click();
  await tool('Product Groups').click();
  await button(page, 'Add Product Group').click();
  await button(page, 'Done').click();
  await button(page, 'Save').click();
  // The question names the new title, so that change has outlived the way to another page and
  // back.
  await told(page, 'Update details for Dryer bearings, all of them?', 'Yes');
  await told(page, 'Project details were sucessfully updated');

  await tool('Activities').click();
  await page.getByText('Measure the bearing seats').click();
  await button(page, 'Edit').click();
  // End moves the slider to its highest value, read later as 100%.
  await page.getByRole('slider').press('End');
  await field(page, 'Notes').fill('All 48 of them');
  const assignee = page.getByRole('combobox', { name: 'Assigned To' });
  await assignee.fill('Donna Evans');
  await page.getByRole('option', { name: 'Donna Evans' }).click();
  expect(await button(page, 'Save').count()).toBe(0);
  await button(page, 'Done').click();
  await told(page, 'Task details were sucessfully updated');
  await page.getByText('Donna Evans', { exact: true }).waitFor();
  await tool('History').filter({ hasText: '2' }).waitFor();

  // Enters the activity by its own address. It must show its own changes together with the new
  // title of the opportunity.
  await continueAs(page, 'SALES', 'projects/00020401/tasks/20401-01');
  await page.getByText('All 48 of them').waitFor();
  await page.getByText('Donna Evans', { exact: true }).waitFor();
  await page.getByText('100%').waitFor();
  await page.getByText('Dryer bearings, all of them').waitFor();
  await page.getByText('$2,300').waitFor();
  await tool('Product Groups').filter({ hasText: '1' }).waitFor();
  await tool('History').click();
  await page.getByText('TASK UPDATED').waitFor();

  // A form that stands there alone, as after a reload, is left without a question.
  await continueAs(page, 'SALES', 'projects/00020401/create/task');
  await field(page, 'Description').fill('Look again');
  await button(page, 'Back').click();
  await page.getByRole('heading', { name: 'Create Activity' }).waitFor({ state: 'detached' });
});

test('who only looks reads all of an opportunity, and is offered nothing to save', async () => {
  const page = await open('phone');
  await continueAs(page, 'LOOK', 'projects/list');
  const writing = button(page, /^(edit|save|done|add|create)/i);
  // Waits for the text of the page before counting, since a page not yet drawn has no buttons and
  // would pass without proof.
  const opened = async (name: string, text: string | RegExp) => {
    await button(page, new RegExp(`^${name}`)).click();
    await page.getByText(text).filter({ visible: true }).first().waitFor();
    expect(await writing.count()).toBe(0);
  };
  const rows = seen(page, '.project-tracking-project-list .row');
  await rows.first().waitFor();
  await opened('Actions', 'Filter');
  await button(page, 'Close').click();
  await rows.first().click();
  const pages = {
    'Open Orders': 'ORDER - OCN',
    'Product Groups': 'No data available',
    Attachments: 'No Attachments',
  };
  for (const [name, text] of Object.entries(pages)) {
    await opened(name, text);
    await button(page, 'Back').click();
  }
  await opened('Activities', 'Assigned To');
  await seen(page, '.project-task-list .row').first().click();
  await opened('History', 'TASK CREATED');
  // Both addresses of forms must lead back to this place, for they can be typed even where no
  // button offers them.
  const { hash } = new URL(page.url());
  for (const way of ['projects/create', 'projects/00020401/create/task']) {
    await page.evaluate((to) => (location.hash = to), way);
    await expect.poll(() => new URL(page.url()).hash).toBe(hash);
  }
});
