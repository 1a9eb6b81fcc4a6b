/*
 * Takes staff through the pages of one supplier, from search and bookmark to contacts and
 * notebooks, first on a phone and then on a tablet. Both tests use the supplier in `number`.
 * `button`, `field` and `row` give locators for visible elements that the caller still has to act
 * on, while `heading` itself waits and so marks the arrival on a page.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, open } from './application';

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
const heading = (page: Page, name: string | RegExp) =>
  page.getByRole('heading', { name, exact: true }).waitFor();
const field = (page: Page, name: string) =>
  page.getByRole('textbox', { name, exact: true }).filter({ visible: true });
const row = (page: Page, text: string) => page.locator('.row').filter({ visible: true, hasText: text });

/** Sells the bearings of a manufacturer. */
const number = '30414';

test('staff find and bookmark a supplier, add a contact and correct a notebook', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'vendors/supplier/search');
  await page.getByText('No bookmarks yet').waitFor();
  const search = page.getByPlaceholder('Supplier Location, Name, or Number');
  await search.fill(number);
  await search.press('Enter');
  await heading(page, 'Supplier Search Results');
  await row(page, number).click();
  // The list that slides away has such buttons behind its rows.
  const snapshot = page.locator('.vendors-page-supplier-snapshot');
  await snapshot.getByRole('button', { name: 'Bookmark' }).click();
  await snapshot.getByRole('button', { name: 'Bookmark', pressed: true }).waitFor();

  await button(page, 'Contacts').click();
  await button(page, 'Create New Contact').click();
  await heading(page, 'Create Suppler Contact');
  // It is the branch's own contact.
  expect(await page.getByText('TQ Location').count()).toBe(0);
  await field(page, 'Contact Name').fill('ines halloran');
  await field(page, 'Phone Number').fill('5550147721');
  await button(page, 'Save').click();
  await row(page, 'Ines Halloran').waitFor();

  await button(page, 'Back').click();
  await button(page, /^Notebooks/).click();
  await field(page, 'Notebook Text').fill('Ring twice before noon.');
  // The wait starts before the click, since a quick answer could otherwise be missed. The reload
  // in turn has to follow the answer, as it might cut off a save that is still under way.
  let saved = page.waitForResponse(/SupplierNotebookUpdate/);
  await button(page, 'Save').click();
  await saved;
  await page.reload();
  // The text is fetched anew after the reload, so the field is polled until it has arrived.
  await expect.poll(() => field(page, 'Notebook Text').inputValue()).toBe('Ring twice before noon.');
  // What is emptied is deleted, after a question. Until the other texts have come too, a mask takes taps and keys.
  await field(page, 'Notebook Text').click();
  await field(page, 'Notebook Text').fill('');
  await button(page, 'Save').click();
  // Here "Save" only raises the question and "Yes" sends the update, so the wait belongs between
  // the two clicks.
  saved = page.waitForResponse(/SupplierNotebookUpdate/);
  await button(page, 'Yes').click();
  await saved;
  await page.reload();
  await button(page, 'Save').waitFor();
  await expect.poll(() => field(page, 'Notebook Text').inputValue()).toBe('');

  // No search is made this time. The supplier is listed because it was bookmarked, where the same
  // page had said "No bookmarks yet" at the start.
  await page.evaluate(() => (location.hash = 'vendors/supplier/search'));
  await row(page, number).waitFor();
});

test('above the branches a new contact is given one first, and a text in writing outlives a change of location', async () => {
  const page = await open('tablet');
  // Opens the supplier by its number in the address, without the search.
  await continueAs(page, 'DIVISION', `vendors/supplier/${number}`);
  await heading(page, 'Supplier Contacts');
  await button(page, 'Create New Contact').click();
  await heading(page, 'Create Suppler Contact');
  // Whoever thinks better of it finds the contacts by their tool, too.
  await button(page, 'Contacts').click();
  await heading(page, 'Supplier Contacts');
  await button(page, 'Create New Contact').click();
  await field(page, 'Contact Name').fill('Tomas Reyburn');
  await button(page, 'Save').click();
  // Saving without a location is refused. The form stays as it was, so after "OK" only the
  // location has to be added and the name isn't typed again.
  await page.getByText('Required Fields').waitFor();
  await button(page, 'OK').click();
  const location = page.getByRole('combobox', { name: 'TQ Location' });
  await location.fill('TX13');
  await page.getByRole('option', { name: /TX13/ }).click();
  await button(page, 'Save').click();
  await row(page, 'Tomas Reyburn').waitFor();

  await button(page, /^Notebooks/).click();
  const text = field(page, 'Notebook Text');
  await text.fill('Ask for Tomas.');
  await button(page, 'DV05').click();
  await page.getByPlaceholder('What location are you looking for?').fill('TX13');
  await button(page, 'Set Location').click();
  // The new name on the button shows that the move was made, and the detached list that the page
  // is free again. Only then does the text tell whether it has outlived the move.
  await button(page, 'TX13').waitFor();
  await page.locator('.location-selector').waitFor({ state: 'detached' });
  await expect.poll(() => text.inputValue()).toBe('Ask for Tomas.');
  // Waits for the request and not for its answer, because the check below reads the form that was
  // posted.
  const saved = page.waitForRequest(/SupplierNotebookUpdate/);
  await button(page, 'Save').click();
  expect(new URLSearchParams((await saved).postData()!).get('tqLoc')).toBe('');
});
