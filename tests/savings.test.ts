/*
 * Drives the cost savings pages in a browser. Staff record a saving for an order line and have it
 * signed and mailed, a customer decides on pending records, the sums of a region are followed down
 * to an account, and a comment that hasn't been sent is guarded against a change of account. Each
 * test opens a page of its own and signs in through continueAs. The helpers take that page and
 * keep nothing themselves. Within a test the order of steps counts: figures are noted first and
 * compared after the steps that should change them.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, lookAtIt, open } from './application';

/**
 * The last match is taken because a page that lies behind or is sliding out can hold a button of
 * the same name. The exact name keeps "Add" from finding "Add to Cart".
 */
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
/**
 * The question may be given in part, as dialog names match by substring, but the button's text has
 * to be whole.
 */
const answer = (page: Page, question: string, text: string) =>
  page.getByRole('alertdialog', { name: question }).getByRole('button', { name: text, exact: true }).click();
/**
 * "$3,900.00" becomes 3900. A missing text becomes NaN and an empty one 0, so neither passes for a
 * real sum.
 */
const dollars = (text: string | null) => Number(text?.replace(/[$,]/g, ''));

/**
 * Leaves a stroke on the pad and closes the sheet. The page must already show the button that
 * opens it.
 */
async function draw(page: Page) {
  await tap(page, 'Draw the signature');
  const glass = page.locator('.signature-sheet canvas');
  // The pad's code comes with it.
  const isDrawn = () =>
    glass.evaluate((el: HTMLCanvasElement) =>
      el.getContext('2d')!.getImageData(0, 0, el.width, el.height).data.some(Boolean),
    );
  // The whole stroke is repeated until ink shows, since one drawn before the pad listens leaves no
  // trace.
  await expect
    .poll(async () => {
      // Measured anew for each try, as the sheet may have moved. The stroke needs a canvas of more
      // than 160 by 90 pixels.
      const { x, y } = (await glass.boundingBox())!;
      await page.mouse.move(x + 40, y + 60);
      await page.mouse.down();
      // Five steps give the pad a line to follow, each 24 pixels across and 6 down, instead of a
      // single jump.
      await page.mouse.move(x + 160, y + 90, { steps: 5 });
      await page.mouse.up();
      // An untouched canvas consists of zero bytes only, so a single other byte proves that
      // something was drawn.
      return isDrawn();
    })
    .toBe(true);
  await tap(page, 'DONE');
}

/** Puts an item into an order of the account and opens its line. */
async function pinLine(page: Page) {
  await page.getByRole('tab', { name: 'Search' }).click();
  // Changing the hash moves within the loaded application, so the session and the order stay as
  // they are.
  await page.evaluate(() => (location.hash = 'products/detail?itemNo=00106735'));
  await tap(page, 'Add to Cart');
  await tap(page, 'OK');
  await page.getByRole('tab', { name: 'Order' }).click();
  // It lies behind the line, where the keyboard reaches it.
  await page.getByRole('button', { name: 'Pin Line' }).press('Enter');
  await tap(page, 'OK');
  await page.getByPlaceholder('Search Customers').fill('lone star paper');
  await page.getByText('10000100').filter({ visible: true }).click();
  await tap(page, 'OK');
}

test('what staff record for an order line is worked out, signed and mailed, and counts at once', async () => {
  const page = await open('tablet');
  // This is the account that pinLine later chooses for the order, so the record adds to the
  // pending figure noted here.
  await continueAs(page, 'SALES', 'costsavings/detail/10000100/tx13');
  const pending = page.locator('.figures > div').filter({ hasText: 'PENDING' }).locator('.figure');
  // The account may have pending savings already. Only the difference to this figure is checked at
  // the end.
  const before = dollars(await pending.textContent());
  await pinLine(page);
  const tool = page.getByRole('button', { name: /^Cost Savings/ });
  await tool.click();
  await tap(page, 'Create New');
  await page.getByRole('combobox', { name: 'Cost Savings Code' }).click();
  await page.getByText('06 - Product Substitution').last().click();
  await page.getByText('last twelve months').waitFor();
  await tap(page, 'Continue');
  await page.getByLabel('Date of Service').last().click();
  await page.getByRole('button', { name: 'DONE' }).click();
  await page.getByRole('combobox', { name: 'Customer Contact' }).fill('Kim');
  await page.getByText('Kimberly Ó', { exact: true }).click();
  // (12.50 − 9.25) × 1200 = 3.25 × 1200 = 3900, the sum expected on the page, in the pending
  // figure and in the mail.
  const fields = {
    'Previous Unit Price': '12.50',
    'New Unit Price': '9.25',
    'Yearly Quantity': '1200',
    'Problem Solution': 'Sealed bearings',
  };
  for (const [name, text] of Object.entries(fields)) await page.getByLabel(name).last().fill(text);
  // The sum has to stand there before anything is saved, so the page works it out from the fields
  // alone.
  await page.getByText('$3,900.00').first().waitFor();
  await tap(page, 'Continue');
  await lookAtIt(page);
  await tap(page, 'Save');
  await answer(page, 'Cost Savings Saved', 'Yes');
  await draw(page);
  // The tab would lead away from a signature that hasn't been sent. "No" keeps the page, and the
  // next steps go on with it.
  await page.getByRole('tab', { name: 'Order' }).click();
  await answer(page, 'Unsaved Changes', 'No');
  await page.getByRole('textbox', { name: 'Print Name' }).fill('Kim');
  await tap(page, 'Continue');
  await answer(page, 'Request Receipt?', 'Yes');
  await page.getByRole('textbox', { name: 'Email Receipt' }).fill('kim@lonestar.example');
  await tap(page, 'Add');
  // The same holds once an address has been added but the receipt not sent.
  await page.getByRole('tab', { name: 'Order' }).click();
  await answer(page, 'Unsaved Changes', 'No');
  await tap(page, 'Send');
  await page.getByText('Sealed bearings').waitFor();
  await tap(page, 'Back');
  await expect.poll(() => tool.textContent()).toContain('1');
  await page.getByRole('tab', { name: 'Home' }).click();
  // The page isn't loaded again: the figure has to follow the new record by itself.
  await expect.poll(async () => dollars(await pending.textContent()) - before).toBe(3900);
  const reply = await page.evaluate(() =>
    fetch('/torvek3/practice/mail', { method: 'POST' }).then((each) => each.json()),
  );
  // An array matches only at equal length, so exactly one mail has gone out. Its sum has no comma,
  // unlike the one on the page.
  expect(reply.mail).toMatchObject([{ to: 'kim@lonestar.example', text: '$3900.00' }]);
});

// Rests on two pending records: one is left after the rejection and none after the approval.
test('a customer rejects one record, approves another and signs it', async () => {
  const page = await open('phone');
  await continueAs(page, 'buyer@lonestar.example', 'costsavings/pending');
  const rows = page.locator('.cost-savings-list-pending .row').filter({ visible: true });
  const comments = page.getByRole('textbox', { name: 'Comments' });
  // Takes whichever record is on top. A decided one leaves the list, so the next call meets
  // another.
  const decide = async (decision: string) => {
    // The one before may still be on its way out.
    await comments.waitFor({ state: 'detached' });
    await rows.first().click();
    await comments.fill('Seen');
    await tap(page, decision);
  };
  await decide('Reject');
  await answer(page, 'Succeess', 'OK');
  // Without this wait the second decision could open the rejected record again.
  await expect.poll(() => rows.count()).toBe(1);
  await decide('Approve');
  await answer(page, 'Success', 'OK');
  await draw(page);
  await page.getByRole('textbox', { name: 'Print Name' }).fill('Linda');
  await tap(page, 'Continue');
  await answer(page, 'Request Receipt?', 'No');
  await page.getByText('No data available').waitFor();
});

test('the sums of a region lead down to an account, and follow the location', async () => {
  const page = await open('tablet');
  await continueAs(page, 'REGION', 'costsavings');
  await page.getByRole('tab', { name: 'Local' }).click();
  const list = page.locator('.cost-savings-list-local-accounts').filter({ visible: true }).last();
  const approved = (of: string) => list.locator(of).locator('.values > :last-child');
  // The pattern is greedy and cuts everything up to the last dollar sign: "TX13 $1,200" leaves
  // "1,200", which becomes 1200.
  const total = async () => dollars((await approved('.savings-totals').textContent())!.replace(/.*\$/, ''));
  const row = list.locator('.row').filter({ hasText: 'TX13' });
  await row.waitFor();
  const sum = dollars((await row.locator('.values > :last-child').textContent())!.replace(/.*\$/, ''));
  await row.click();
  await list.getByText('Lone Star Paper Company').first().waitFor();
  // The accounts of a branch must add up to what its row showed one level higher.
  await expect.poll(total).toBe(sum);
  await list.getByText('Lone Star Paper Company').first().click();
  await page.getByRole('heading', { name: 'Lone Star Paper Company' }).waitFor();
  await page.getByRole('tab', { name: 'Corp' }).click();
  // A locator looks anew at each use, so the click further down finds the first row of the list as
  // it is then.
  const corporation = page.locator('.cost-savings-list-corporate-accounts .row').first();
  const name = (await corporation.locator('.name').first().textContent())!.trim();
  await corporation.click();
  await page.getByText('Corporate Account Number').waitFor();
  // After a reload only the address can tell which corporation was open.
  await page.reload();
  await page.getByText('Corporate Account Number').waitFor();
  await page.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('button', { name: 'View All' }).click();
  await page.getByRole('heading', { name: 'Cost Savings Summary' }).waitFor();
  await page.locator('.titlebar').getByText(name).filter({ visible: true }).waitFor();
  await page.goBack();
  await page.getByText('Corporate Account Number').waitFor();
  await page.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('button', { name: 'View Local Accounts' }).click();
  const ofCorporation = page.getByRole('heading', { name: 'Local Accounts' });
  await ofCorporation.waitFor();
  // On a tablet the list stays beside the detail. Tapping the row again replaces the accounts
  // opened from it.
  await corporation.click();
  await ofCorporation.waitFor({ state: 'detached' });

  await page.getByRole('button', { name: 'RG13' }).click();
  await page.locator('.location-selector').getByText('RG13 - Lone Star').click();
  await page.getByRole('button', { name: 'Set TX13' }).click();
  // A corporation opened under the region doesn't stay once a branch is chosen.
  await page.getByText('Corporate Account Number').waitFor({ state: 'detached' });
  await page.getByRole('tab', { name: 'Local' }).click();
  // With the branch itself as location, the total equals the figure that its row had in the
  // region.
  await expect.poll(total).toBe(sum);
});

test('a customer who turns to another account is asked before their comment on a saving is lost', async () => {
  const page = await open('tablet');
  await continueAs(page, 'plants@lonestar.example', 'costsavings/item/20800/tx13');
  const comments = page.getByRole('textbox', { name: 'Comments' });
  await comments.fill('The hours are wrong');
  await page.getByRole('tab', { name: 'More' }).click();
  await tap(page, 'View My User Info');
  await tap(page, 'Change');
  // Their own one ends nothing.
  await page.getByRole('listitem').filter({ hasText: '10000100' }).click();
  await tap(page, 'Change Customer');
  // Whoever thinks better of it finds their own account where the menu names it.
  await tap(page, 'View My User Info');
  await tap(page, 'Change');
  const other = page.getByRole('listitem').filter({ hasText: '10000200' });
  await other.click();
  // "No" must leave both the account and the comment as they were, which the next two steps check.
  await answer(page, 'Unsaved Changes', 'No');
  await page.getByRole('tab', { name: 'Home' }).click();
  expect(await comments.inputValue()).toBe('The hours are wrong');
  await page.getByRole('tab', { name: 'More' }).click();
  // The list of accounts still stands under this tab, so the same choice can be made again, this
  // time with "Yes".
  await other.click();
  await answer(page, 'Unsaved Changes', 'Yes');
  await page.getByText("Account: O'Reilly's Mill & Gin").waitFor();
  await comments.waitFor({ state: 'detached' });
});
