/*
 * Searches for customers and edits their contacts as a seller does, and checks what is still there
 * after a reload, after going back and for somebody who may only look. Rows are found by their
 * text, and the actions behind them are reached by swipe. Both tests leave a page and look for the
 * same thing on another, so they wait for a sign that a step is finished before they take the
 * next.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, open } from './application';

/**
 * Pages that are hidden or just leaving can hold the same rows, so only what is visible counts.
 */
const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** A button behind a row, as the keyboard reaches it. */
async function swipe(row: ReturnType<Page['locator']>, name: string) {
  const action = row.getByRole('button', { name });
  await action.focus();
  await action.press('Enter');
}

test('an outside seller finds a customer, and has a bookmark of it after a reload', async () => {
  const page = await open('phone');
  await continueAs(page, 'OUTSIDE', 'search');
  await page.getByRole('tab', { name: 'Customer' }).click();
  const box = page.getByPlaceholder('Customer Account Name or Number');
  // The apostrophe and the ampersand have to come through the search and back into the rows
  // unchanged.
  await box.fill("O'Reilly's Mill & Gin");
  await box.press('Enter');
  const customer = seen(page, '.swiped').filter({ hasText: "O'Reilly's Mill & Gin" });
  await swipe(customer, 'Bookmark');
  // The reload waits for the mark, so that it can't overtake the bookmark.
  await customer.getByRole('img', { name: 'Bookmarked' }).waitFor();
  await page.reload();
  await page.getByRole('heading', { name: 'Customer Search Results' }).waitFor();
  await page.goBack();
  await page.getByRole('tab', { name: 'Customer' }).click();
  // The results may still be on their way out.
  const kept = seen(page, '.customer-list-bookmarked .swiped').filter({ hasText: "O'Reilly's Mill & Gin" });
  await kept.waitFor();
  expect(await page.getByRole('tab', { name: 'Corporate' }).count()).toBe(0);
  await swipe(kept, 'Remove Bookmark');
  await page.getByText('No bookmarks yet').waitFor();
});

test('what is saved of a contact shows in the list, and what is given up shows nowhere', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'customer/contacts/TX13/10000100');
  const row = (name: string) => seen(page, '.swiped').filter({ hasText: name });
  const fill = (label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text);
  await button(page, 'Add Contact').click();
  await fill('Contact Name', 'Ada Byron');
  // Its first three digits, 014, are refused as an area code. With 214 the same number is saved,
  // and the list shows it as (214) 555-0199.
  await fill('Phone Number', '0145550199');
  await fill('Email Address', 'ada@mill.example');
  await button(page, 'Save').click();
  await page.getByText('Area Code 014 is not valid.').waitFor();
  await button(page, 'OK').click();
  await fill('Phone Number', '2145550199');
  await button(page, 'Save').click();
  await page.getByText('The contact was successfully saved.').waitFor();
  await button(page, 'OK').click();
  // The form may still be on its way out.
  await page.getByLabel('Contact Name', { exact: true }).waitFor({ state: 'detached' });

  await swipe(row('Ada Byron'), 'Edit');
  await fill('Contact Name', 'Somebody Else');
  await page.goBack();
  await row('(214) 555-0199').waitFor();
  // The row is found by the number, because the name is what is in question: the one that was
  // typed and given up must not have replaced it.
  expect(await row('(214) 555-0199').textContent()).toContain('Ada Byron');

  await continueAs(page, 'LOOK', 'customer/contacts/TX13/10000100');
  await swipe(row('Ada Byron'), 'Edit');
  await page.getByLabel('Contact Name', { exact: true }).waitFor();
  // The attribute is an empty text where it is set and null where it is missing, so the check is
  // for null.
  expect(await page.getByLabel('Contact Name', { exact: true }).getAttribute('readonly')).not.toBeNull();
  for (const name of ['Save', 'Add Contact', 'Remove']) expect(await button(page, name).count()).toBe(0);
});
