import type { Page } from 'playwright-core';
import { test } from 'vitest';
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

test('above the branches a new contact is given one first', async () => {
  const page = await open('tablet');
  await continueAs(page, 'DIVISION', `vendors/supplier/${number}`);
  await heading(page, 'Supplier Contacts');
  await button(page, 'Create New Contact').click();
  await field(page, 'Contact Name').fill('Tomas Reyburn');
  await button(page, 'Save').click();
  await page.getByText('Required Fields').waitFor();
  await button(page, 'OK').click();
  const location = page.getByRole('combobox', { name: 'TQ Location' });
  await location.fill('TX13');
  await page.getByRole('option', { name: /TX13/ }).click();
  await button(page, 'Save').click();
  await row(page, 'Tomas Reyburn').waitFor();
});
